using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// A shot that beats the goalkeeper passes him nearer to the camera or farther away, so in the picture it would often go through his body. It is drawn
/// a little higher, lower or farther aside, so that everybody sees it miss him. The same for players who lie on the grass.
/// </summary>
public sealed partial class SeenBall
{
    private readonly Dictionary<FigureRenderer, Outline> outlines = [];

    /// <returns>How much farther aside the ball must be drawn to miss this player, and the seconds until it is at his body.</returns>
    private (Vector3 Lacks, float In)? FindWayPast(in Man man, Ball ball, in View view)
    {
        const int directions = 8, steps = 6;
        const float step = 0.25f; // units
        const float costs = 0.04f; // what a unit aside counts, compared to a unit of the ball in his body during one picture
        if (!outlines.TryGetValue(man.Figure, out Outline? body)) outlines[man.Figure] = body = new Outline(man.Figure);
        if (!body.Follow(Time, Object.Position + Aside, ball.Movement.Body.Velocity, view.Across, view.Into, view.Rises)) return null;
        (float least, float soon) = body.Covers(default);
        if (least <= 0) return null;
        Vector2 best = default;
        for (int i = 0; i < directions * steps; i++)
        {
            (float sin, float cos) = MathF.SinCos(i % directions * MathF.Tau / directions);
            float far = (i / directions + 1) * step, odd = body.Covers(new Vector2(cos, sin) * far).Sum + costs * far;
            if (odd < least) (least, best) = (odd, new Vector2(cos, sin) * far);
        }
        return (view.Across * best.X + Vector3.UnitY * best.Y, soon);
    }
}
