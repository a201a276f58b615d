using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A ball that flies or is hit hard draws a thin light line behind it. Before the crowd that is stronger and has dark edges.
/// </summary>
/// <param name="radius">As it looks.</param>
internal sealed class BallTrail(BallRim rim, float radius) : Component
{
    /// <summary>The line shows where the ball has been for the last so many seconds.</summary>
    private const float Seconds = 0.28f, SecondsInCrowd = 0.45f;
    /// <summary>The line begins to show, and shows fully, at these heights.</summary>
    private const float Low = 2.5f, High = 6;
    private const float Strength = 0.7f, StrengthInCrowd = 0.95f;
    /// <summary>
    /// A free ball on the grass draws a fainter line, at most this strong: it begins to show at the first pace and is full at the second,
    /// in units a second.
    /// </summary>
    private const float Loose = 0.55f, Slow = 14, Fast = 34;
    /// <summary>How broad the line is at the ball, as a part of the ball's width: a broader one would hide whoever it flies past.</summary>
    private const float Thin = 0.55f, ThinInCrowd = 0.7f;
    /// <summary>The dark edge of its line before the crowd: how much wider than the line, and how dark.</summary>
    private const float EdgeWidth = 2.2f, EdgeStrength = 0.7f;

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
