/*
 * Records the trajectory table, writes it to a file, and measures how far real shots stray from
 * it. Work fires the five fixed shots through Shoot, reports that it is over, and then repeats
 * ShootByHand for as long as the scene lives. Both ways end in Shoot, which draws the prediction,
 * follows the ball frame by frame and adds a row to results. Shots by hand therefore count in the
 * report and in Furthest too.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>
/// Writes the table of trajectories that predicts penalties, then compares five shots with it: the line shows the table, the ball flies with the real
/// physics. After that, Up and Down set the angle, and Space shoots, harder the longer it is held.
/// </summary>
public sealed class TrajectorySamples : TrainingGround
{
    private const float ShotPowerSpeed = 1.5f;
    private static readonly Vector3 Spot = new(-92, 0, 30);
    private static readonly (float Angle, float Power)[] Shots = [(5, 0.3f), (15, 0.5f), (25, 0.4f), (35, 0.2f), (40, 0.6f)];

    /// <summary>
    /// Draw fills it for one angle and power, and Shoot reads the same prediction during the
    /// flight, so Draw has to come first.
    /// </summary>
    private readonly TrajectoryQuery query = new();
    private readonly JsonArray results = [];
    private readonly Text says = new("", Theme.Figures(34));
    private LineRenderer foretold = null!;
    private float angle = 25, power;

    /// <summary>Largest difference between a ball's flight or resting place and the table, in units.</summary>
    public float Furthest { get; private set; }

    public override void WriteInto(JsonObject report) => report["shots"] = results.DeepClone();

    protected override IEnumerator<Wait> Work()
    {
        World.Ui.Add(new Canvas(WindowLayers.Hud)
        {
            Children = { new Plate(Theme.Panel(Theme.Ink.Fade(0.8f))) { Bottom = 40, Children = { says } } },
        }, this);
        foretold = World.Create("foretold").Add(new LineRenderer(GroundPictures.Line)
        {
            StartColour = Theme.Aqua, EndColour = Theme.Aqua, StartWidth = 0.3f, EndWidth = 0.3f, Flat = false,
        });
        Workbench.Write(Folder, "trajectories", Table(BallSampling.Record(World)));
        foreach ((float elevation, float strength) in Shots) yield return Wait.For(Shoot(elevation, strength));
        // Set before the endless loop, because the fixed shots already complete the measurement.
        IsOver = true;
        while (true) yield return Wait.For(ShootByHand());
    }

    private static JsonArray Table(TrajectorySampleData table) => [.. table.Data.Select(s => new JsonObject
    {
        ["angle"] = s.AngleY, ["power"] = MathF.Round(s.ShotPower, 2), ["distance"] = s.Distance, ["x"] = Keys(s.CurveX), ["y"] = Keys(s.CurveY),
    })];

    private static JsonArray Keys(Curve curve) => [.. curve.Keys.Select(k => new JsonArray(k.Time, k.Value))];

    private IEnumerator<Wait> ShootByHand()
    {
        PutBall(Spot);
        // Power 0 means that Space hasn't been pressed yet, so the loop keeps waiting. Once power
        // has grown, letting go of Space ends it. At 1.5 per second, full power takes about 0.67
        // seconds.
        for (power = 0; power == 0 || Input.IsHeld(Key.Space);)
        {
            angle = Math.Clamp(angle + ((Input.IsHeld(Key.Up) ? 1 : 0) - (Input.IsHeld(Key.Down) ? 1 : 0)) * 30 * Time.DeltaTime, 5, 40);
            if (Input.IsHeld(Key.Space)) power = Math.Min(1, power + ShotPowerSpeed * Time.DeltaTime);
            says.Value = string.Create(CultureInfo.InvariantCulture, $"{angle:0}°   {power:0.00}");
            yield return Wait.Frame;
        }
        // Even a short tap shoots with a power of 0.1.
        yield return Wait.For(Shoot(angle, Math.Max(0.1f, power)));
    }

    private IEnumerator<Wait> Shoot(float elevation, float strength)
    {
        PutBall(Spot);
        yield return Wait.Frame;
        Vector3 from = Ball.Position;
        Draw(from, elevation, strength);
        Ball.PenaltyShoot(new Vector2(0, elevation), strength, left: false);
        float t = 0, worst = 0, flown = 0;
        // Ends when the ball rests, or when it is less than one unit from either end of the pitch.
        while (Ball.IsMoving && Math.Abs(Ball.Position.X) < PitchMeasures.HalfLength - 1)
        {
            yield return Wait.Frame;
            flown = Ball.Position.X - from.X;
            // Finds the table's point at the same distance, because frames and physics steps don't coincide.
            while (query.QueryX(t, out float x) && x < flown) t += 0.001f;
            // Heights are compared at equal distance, not at equal time. A ball that is merely
            // slower than the table thus shows no error here.
            if (query.QueryY(t, out float y)) worst = Math.Max(worst, MathF.Abs(y - Ball.Position.Y));
        }
        // The table ends where its ball comes to rest, so the end is compared only if the real
        // ball has stopped. A ball still moving at the end of the pitch counts as 0 here.
        float rest = Ball.IsMoving || !query.QueryX(1, out float end, tIsNormalized: true) ? 0 : MathF.Abs(end - flown);
        worst = Math.Max(worst, rest);
        Furthest = Math.Max(Furthest, worst);
        says.Value = string.Create(CultureInfo.InvariantCulture, $"{elevation:0}°   {strength:0.00}   {flown:0.0}   ± {worst:0.00}");
        results.Add(new JsonObject { ["angle"] = elevation, ["power"] = strength,
            ["flown"] = MathF.Round(flown, 2), ["off"] = MathF.Round(worst, 2) });
        yield return Wait.Seconds(0.5f);
    }

    private void Draw(Vector3 start, float elevation, float strength)
    {
        BallSampling.TrajectoryData.QueryData(elevation, strength, query);
        foretold.Points.Clear();
        // The table's x counts from the start of the shot, but y replaces the height of the start.
        // The line ends at the first t without a value.
        for (float t = 0; query.QueryX(t, out float x) && query.QueryY(t, out float y); t += 0.05f)
            foretold.Points.Add(start with { X = start.X + x, Y = y });
    }
}
