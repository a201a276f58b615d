using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>A high ball draws a white line behind it: a dot alone is lost before thousands of shirts.</summary>
internal sealed class BallTrail : Component
{
    /// <summary>Where the line is so old, it ends.</summary>
    private const float Seconds = 0.28f;
    /// <summary>The line begins to show, and shows fully, at these heights.</summary>
    private const float Low = 2.5f, High = 6;
    private const float Strength = 0.7f;

    private readonly Queue<float> ages = [];
    private LineRenderer line = null!;
    private float now;

    protected override void Awake() => line = Object.Add(new LineRenderer(GroundPictures.Line)
    {
        Flat = false, StartWidth = 0.05f, EndWidth = PitchMeasures.BallRadius * 2, StartColour = Colour.White.Fade(0), Visible = false,
    });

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
    }
}
