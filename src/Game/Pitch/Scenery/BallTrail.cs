using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A dot alone is lost before thousands of shirts, and among white lines, snow and rain: a ball that nobody has draws a white line
/// behind it, is larger, and has a dark rim; the more, the higher it flies. At somebody's feet it is as large as it is.
/// </summary>
/// <param name="picture">Of the ball.</param>
/// <param name="outline">Where its rim is drawn.</param>
internal sealed class BallTrail(SceneObject picture, SceneObject outline) : Component
{
    /// <summary>Where the line is so old, it ends.</summary>
    private const float Seconds = 0.28f;
    /// <summary>The line begins to show, and shows fully, at these heights.</summary>
    private const float Low = 2.5f, High = 6;
    private const float Strength = 0.8f;
    /// <summary>On the grass: as if it were so high, and so fast it draws its line there, too.</summary>
    private const float Loose = 0.55f, Slow = 14, Fast = 34;
    /// <summary>How much larger the highest ball looks, and how wide its rim is beside it: near the grass, and up before the crowd.</summary>
    private const float Grows = 0.4f, Rim = 1.14f, HighRim = 1.34f;
    /// <summary>Of the picture's height: it grows to no more, or it would hide whoever it flies past.</summary>
    private const float Largest = 0.03f;
    /// <summary>The dark edge of a high ball's line: how much wider than the line, and how dark.</summary>
    private const float EdgeWidth = 1.7f, EdgeStrength = 0.7f;
    private static readonly Colour Dark = new(0, 0.04f, 0.08f);
    /// <summary>Parts of that in a second: it neither swells nor shrinks in a single frame.</summary>
    private const float GrowsBy = 6;

    private readonly Queue<float> ages = [];
    private readonly SpriteRenderer dark = new(GroundPictures.Halo, default) { FacesCamera = true, Visible = false };
    private readonly LineRenderer line = Line(Colour.White, []);
    private LineRenderer edge = null!;
    private float usual, now, grown;

    private static LineRenderer Line(Colour colour, List<Vector3> points) =>
        new(GroundPictures.Line) { Points = points, Flat = false, StartWidth = 0.05f, StartColour = colour.Fade(0), Visible = false };

    protected override void Awake()
    {
        usual = picture.LocalScale.X;
        outline.Add(dark);
        edge = Object.Add(Line(Dark, line.Points));
        edge.Order = -1;
        Object.Add(line);
    }

    protected override void LateUpdate()
    {
        if (Time.DeltaTime <= 0) return;
        now += Time.DeltaTime;
        Vector3 ball = Object.Position;
        if (line.Points.Count > 0 && Ball.WasMoved(line.Points[^1], ball))
        {
            line.Points.Clear();
            ages.Clear();
        }
        line.Points.Add(ball);
        ages.Enqueue(now);
        while (ages.Peek() < now - Seconds)
        {
            line.Points.RemoveAt(0);
            ages.Dequeue();
        }
        bool isLoose = Ball.Instance is { HasOwner: false };
        float high = Mathx.InverseLerp(Low, High, ball.Y), pace = isLoose ? Mathx.InverseLerp(Slow, Fast, Ball.Instance!.Speed) * Loose : 0;
        float shows = MathF.Max(high, pace);
        line.Visible = shows > 0 && line.Points.Count > 1;
        line.EndColour = Colour.White.Fade(shows * Strength);
        grown = Mathx.MoveTowards(grown, isLoose ? MathF.Max(high, Loose) : 0, Time.DeltaTime * GrowsBy);
        float size = MathF.Min(usual * (1 + grown * Grows), MathF.Max(usual, LargestRadius()));
        picture.LocalScale = new Vector3(size);
        line.EndWidth = size * 2;
        (edge.Visible, edge.EndWidth, edge.EndColour) = (line.Visible && high > 0, size * 2 * EdgeWidth, Dark.Fade(high * EdgeStrength));
        dark.Visible = grown > 0;
        dark.Size = new Vector2(size * 2 * Mathx.Lerp(Rim, HighRim, high) / GroundPictures.HaloRim);
        dark.Colour = Colour.White.Fade(MathF.Min(1, grown / Loose));
    }

    private float LargestRadius() => World.Stage.Camera is not { } camera ? float.MaxValue
        : Largest * Vector3.Distance(camera.Object.Position, Object.Position) * MathF.Tan(camera.FieldOfView / 2 * Mathx.Deg2Rad);
}
