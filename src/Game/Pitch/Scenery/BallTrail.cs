using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A dot alone is lost before thousands of shirts: a high ball draws a white line behind it, is larger, and darkens what is behind it.
/// In somebody's hands it is as large as it is.
/// </summary>
/// <param name="picture">Of the ball.</param>
internal sealed class BallTrail(SceneObject picture) : Component
{
    /// <summary>Where the line is so old, it ends.</summary>
    private const float Seconds = 0.28f;
    /// <summary>The line begins to show, and shows fully, at these heights.</summary>
    private const float Low = 2.5f, High = 6;
    private const float Strength = 0.8f;
    /// <summary>How much larger the highest ball looks, and how wide the dark round it is beside it.</summary>
    private const float Grows = 0.4f, DarkWide = 3.6f;
    /// <summary>Parts of that in a second: it neither swells nor shrinks in a single frame.</summary>
    private const float GrowsBy = 6;

    private readonly Queue<float> ages = [];
    private readonly SpriteRenderer dark = new(GroundPictures.Shadow, default) { FacesCamera = true, Visible = false };
    private readonly LineRenderer line = new(GroundPictures.Line)
    {
        Flat = false, StartWidth = 0.05f, StartColour = Colour.White.Fade(0), Visible = false,
    };
    private float usual, now, grown;

    protected override void Awake()
    {
        usual = picture.LocalScale.X;
        Object.Add(dark);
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
        float shows = Mathx.InverseLerp(Low, High, ball.Y);
        line.Visible = shows > 0 && line.Points.Count > 1;
        line.EndColour = Colour.White.Fade(shows * Strength);
        grown = Mathx.MoveTowards(grown, Ball.Instance is { HasOwner: true } ? 0 : shows, Time.DeltaTime * GrowsBy);
        float size = usual * (1 + grown * Grows);
        picture.LocalScale = new Vector3(size);
        line.EndWidth = size * 2;
        dark.Visible = grown > 0;
        (dark.Size, dark.Colour) = (new Vector2(size * 2 * DarkWide), Colour.White.Fade(grown));
    }
}
