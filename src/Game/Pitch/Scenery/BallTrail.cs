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
    /// <summary>How much larger the highest ball looks, and how wide its rim is beside it.</summary>
    private const float Grows = 0.4f, Rim = 1.14f;
    /// <summary>Parts of that in a second: it neither swells nor shrinks in a single frame.</summary>
    private const float GrowsBy = 6;

    private readonly Queue<float> ages = [];
    private readonly SpriteRenderer dark = new(GroundPictures.Halo, default) { FacesCamera = true, Visible = false };
    private readonly LineRenderer line = new(GroundPictures.Line)
    {
        Flat = false, StartWidth = 0.05f, StartColour = Colour.White.Fade(0), Visible = false,
    };
    private float usual, now, grown;

    protected override void Awake()
    {
        usual = picture.LocalScale.X;
        outline.Add(dark);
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
        float size = usual * (1 + grown * Grows);
        picture.LocalScale = new Vector3(size);
        line.EndWidth = size * 2;
        dark.Visible = grown > 0;
        (dark.Size, dark.Colour) = (new Vector2(size * 2 * Rim / GroundPictures.HaloRim), Colour.White.Fade(MathF.Min(1, grown / Loose)));
    }
}
