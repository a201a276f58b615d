using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>A thin light line behind a ball that flies or was hit hard. In front of the crowd it is stronger and has dark edges.</summary>
/// <param name="radius">The drawn radius of the ball.</param>
internal sealed class BallTrail(BallRim rim, float radius) : Component
{
    // Values with "InCrowd" apply in front of the crowd.
    private const float Seconds = 0.28f; // of the ball's way that the line shows
    private const float SecondsInCrowd = 0.45f;
    private const float Strength = 0.7f;
    private const float StrengthInCrowd = 0.95f;
    private const float Thin = 0.55f; // width at the ball, as a share of the ball's: a wider line would hide players
    private const float ThinInCrowd = 0.7f;

    private const float Low = 2.5f; // height of the ball at which the line begins to show
    private const float High = 6; // height at which it shows fully
    // A free ball on the grass has a fainter line. Speeds in units a second.
    private const float Slow = 14; // it begins to show
    private const float Fast = 34; // it shows fully
    private const float Loose = 0.55f; // its strength

    private const float EdgeWidth = 2.2f; // of the dark edge, in widths of the line
    private const float EdgeStrength = 0.7f;

    private readonly Queue<float> ages = [];
    private readonly LineRenderer line = Line(Colour.White, []);
    private LineRenderer edge = null!;
    private float now;

    private static LineRenderer Line(Colour colour, List<Vector3> points) =>
        new(GroundPictures.SoftLine) { Points = points, Flat = false, StartWidth = 0.05f, StartColour = colour.Fade(0), Visible = false };

    protected override void Awake()
    {
        edge = Object.Add(Line(GroundPictures.Dark, line.Points));
        edge.Order = -1;
        Object.Add(line);
    }

    protected override void LateUpdate()
    {
        if (Time.DeltaTime <= 0) return;
        now += Time.DeltaTime;
        Vector3 ball = Ball.Instance?.SeenAt ?? Object.Position;
        if (line.Points.Count > 0 && Ball.WasMoved(line.Points[^1], ball))
        {
            line.Points.Clear();
            ages.Clear();
        }
        line.Points.Add(ball);
        ages.Enqueue(now);
        bool isLoose = Ball.Instance is { HasOwner: false };
        float crowd = isLoose ? rim.BeforeCrowd : 0;
        while (ages.Peek() < now - Mathx.Lerp(Seconds, SecondsInCrowd, crowd))
        {
            line.Points.RemoveAt(0);
            ages.Dequeue();
        }
        float high = Mathx.InverseLerp(Low, High, ball.Y), pace = isLoose ? Mathx.InverseLerp(Slow, Fast, Ball.Instance!.Speed) * Loose : 0;
        float shows = MathF.Max(high, pace);
        line.Visible = shows > 0 && line.Points.Count > 1;
        line.EndColour = Colour.White.Fade(shows * Mathx.Lerp(Strength, StrengthInCrowd, crowd));
        line.EndWidth = 2 * radius * Mathx.Lerp(Thin, ThinInCrowd, crowd);
        edge.EndWidth = line.EndWidth * EdgeWidth;
        (edge.Visible, edge.EndColour) = (line.Visible && crowd > 0, GroundPictures.Dark.Fade(shows * crowd * EdgeStrength));
    }
}
