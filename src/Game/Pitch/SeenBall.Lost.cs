using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Tells when a player hides the ball. The camera looks at a low angle, so a ball far behind a player disappears behind his back, and drawing it a
/// step aside wouldn't help.
/// </summary>
public sealed partial class SeenBall
{
    /// <summary>The ball is hidden, so something else has to show where it is.</summary>
    public bool IsLost { get; private set; }

    private Vector3 seenBefore;

    private bool IsBehindSomebody(Vector3 eye, float dt)
    {
        const float soon = 0.07f; // seconds ahead: a mark that appears only once the ball is hidden comes too late
        Vector3 ball = Object.Position + Aside, goes = Ball.WasMoved(seenBefore, ball) ? default : (ball - seenBefore) * (soon / MathF.Max(dt, 1e-3f));
        if (dt > 0) seenBefore = ball;
        View view = ViewOf(ball, eye);
        foreach (Man man in men)
            if (IsBehindHim(man, ball, view, eye) || IsBehindHim(man, ball + goes - (man.Player?.WayIn(soon) ?? default), view, eye)) return true;
        return false;
    }

    /// <param name="ball">Where the ball is drawn.</param>
    private bool IsBehindHim(in Man man, Vector3 ball, in View view, Vector3 eye)
    {
        const float shoulders = 0.62f; // units from the line between hips and head at which the ball begins to show
        const float farthest = 3; // units: beyond this nobody hides it
        Vector3 way = ball - man.Figure.Feet;
        float deep = Vector3.Dot(way, view.Into), across = Vector3.Dot(way, view.Across), high = way.Y + deep * view.Rises;
        if (MathF.Abs(across) > farthest || high is < Knees or > PitchMeasures.SeenHeight) return false;
        float nearer = FigureRenderer.Towards(eye, ball, Nearer ?? (ball.Y < Knees ? BallPicture.BeforeLegs.Nearer : 0)).Length();
        if (deep - nearer + FigureRenderer.Towards(eye, man.Figure.Feet, man.Figure.Nearer).Length() < IsBehind) return false;
        // A runner leans: his head is not above his hips.
        if (man.Figure.Pose is not { } pose) return MathF.Abs(across) < shoulders;
        Vector3 hips = man.Figure.Object.ToWorld(pose.Joint(Bone.Pelvis)), head = man.Figure.Object.ToWorld(pose.Joint(Bone.Head)), up = head - hips;
        float leans = Vector3.Dot(up, view.Across) * Mathx.Clamp01((high - hips.Y) / MathF.Max(1, up.Y));
        return MathF.Abs(across - leans) < shoulders;
    }
}
