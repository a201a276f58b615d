using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films open play from the main stand. It looks ahead of the ball, keeps the place where a pass will come down in the
/// picture, widens for long balls, and near a goal turns towards it. All of that follows from the ball's place without a
/// step, so the three cameras of open play film alike and the change between them is not seen.
/// </summary>
public sealed class TelevisionCamera : VirtualCamera
{
    private const float Height = 27.5f, Away = 35.5f, Lens = 34;
    private const float FocusTime = 0.32f, ZoomTime = 0.7f;
    /// <summary>What is comfortably seen to either side of the middle.</summary>
    private const float HalfSeen = 17;

    private Vector3 focus, focusVelocity, lastBall;
    private float zoom = 1, zoomVelocity;
    private bool begun;

    public TargetGroup? Group { get; set; }

    public TelevisionCamera() => FieldOfView = Lens;

    protected override void OnEnabled()
    {
        begun = false;
        base.OnEnabled();
    }

    /// <summary>Goes on from where a colleague films, so that nobody notices the change.</summary>
    public void TakeOver(TelevisionCamera from) =>
        (focus, focusVelocity, lastBall, zoom, zoomVelocity, begun) = (from.focus, from.focusVelocity, from.lastBall, from.zoom, from.zoomVelocity, from.begun);

    public override View Film(float dt)
    {
        Vector3 ball = Ball.Instance?.Position ?? Group?.Middle(default) ?? default;
        Vector3 middle = Group?.Middle(ball) ?? ball;
        Vector3 speed = dt > 0 && begun ? (ball - lastBall) / dt : default;
        if (speed.LengthSquared() > 120 * 120) speed = default; // it was put somewhere else
        lastBall = ball;

        // The nearer the goal, the more it belongs in the picture.
        float end = MathF.Sign(ball.X) * PitchMeasures.HalfLength, near = Smooth(Mathx.InverseLerp(30, 72, MathF.Abs(ball.X)));
        Vector3 wish = middle.Flat();
        wish.X += Math.Clamp(speed.X * 0.45f, -9, 9) * (1 - near * 0.6f);
        wish.Z += Math.Clamp(speed.Z * 0.25f, -4, 4);
        wish.X = Mathx.Lerp(wish.X, (ball.X + end) / 2, near * 0.75f);
        wish.Z = Mathx.Lerp(wish.Z, ball.Z * 0.72f, near);

        float spread = MathF.Abs(ball.X - wish.X);
        if (Ball.Instance is { HasOwner: false, IsMoving: true } free)
        {
            Vector3 landing = free.Target;
            wish = Vector3.Lerp(wish, ((ball + landing) / 2).Flat(), 0.5f);
            spread = MathF.Max(spread, MathF.Abs(landing.X - ball.X) / 2 + 4);
        }
        wish.X = Math.Clamp(wish.X, -90, 90);
        wish.Z = Math.Clamp(wish.Z, -52, 44);
        float wide = Math.Clamp(spread / HalfSeen, 1, 1.3f);

        if (!begun) (focus, focusVelocity, zoom, begun) = (wish, default, wide, true);
        focus = Mathx.SmoothDamp(focus, wish, ref focusVelocity, FocusTime, dt);
        zoom = Mathx.SmoothDamp(zoom, wide, ref zoomVelocity, ZoomTime, dt);

        // A few degrees towards the goal show its mouth instead of its post.
        float turn = MathF.Sign(focus.X) * 13 * Smooth(Mathx.InverseLerp(25, 80, MathF.Abs(focus.X)));
        Vector3 back = Vector3.Transform(new Vector3(0, Height, -Away) * zoom, Mathx.Turn(turn));
        Object.Position = focus + back;
        Object.Rotation = Mathx.LookRotation(focus + new Vector3(0, 0.5f, 0) - Object.Position);
        return new View(Object.Position, Object.Rotation, FieldOfView);
    }

    private static float Smooth(float t) => t * t * (3 - 2 * t);
}
