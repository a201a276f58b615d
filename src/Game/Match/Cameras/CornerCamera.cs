using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films a corner until it is kicked. It always looks in the same direction, and stands just far enough away to show taker, goal, waiting players and
/// ball.
/// </summary>
/// <param name="end">1 for the right end of the pitch, -1 for the left one.</param>
/// <param name="top">1 for the far touch line, -1 for the near one.</param>
public sealed class CornerCamera(int end, int top) : VirtualCamera
{
    private const float UsedShare = 0.9f; // of the picture; the rest is a margin
    private const float WidestShape = 16 / 9f;
    /// <summary>
    /// Far corners are filmed from far away with a narrow lens, so that the taker is hardly smaller than the players in front of him. At near corners
    /// he is large anyway.
    /// </summary>
    public static float Lens(int top) => top > 0 ? 8 : 12;
    /// <summary>How much of the net is visible: a goal without it looks cut off.</summary>
    private const float NetSeen = 2.5f;
    /// <summary>If the ball is cleared farther up the pitch than this, the next camera shows it.</summary>
    private const float Nearby = 50;
    /// <summary>Degrees down, and towards the goal.</summary>
    public static Vector3 Looks(int end, int top) => new(top > 0 ? 11 : 8.5f, end * (top > 0 ? 12 : 4), 0);

    private readonly Vector3[] points =
    [
        new(end * 103, 0, top * 71), new(end * 102, top < 0 ? 6 : 8, top * 71), // the taker, below score and hints
        new(end * (PitchMeasures.HalfLength + NetSeen), 0, -PitchMeasures.GoalHalfWidth),
        new(end * PitchMeasures.HalfLength, PitchMeasures.GoalHeight, PitchMeasures.GoalHalfWidth),
        new(end * 60, 0, -7), new(end * 66, 0, -15), new(end * 78, 0, -19), // waiting players
        new(end * 83, top > 0 ? 16 : 10, top * 16), // the ball in the air
        top < 0 ? new(end * 70, 7.7f, 71) : new(end * 78, 0, -19), // enough of the stand behind the taker to keep the score off its boards
        default, // the ball
    ];
    private bool IsBehindStand => top < 0;
    private Vector3 velocity;
    private long lastFrame = -2;

    public override View Film(float dt)
    {
        if (Ball.Instance is { } ball) points[^1] = ball.Position with { X = end * MathF.Max(Nearby, end * ball.Position.X) };
        Vector3 place = WhereAllAreSeen();
        bool begins = Time.Frame > lastFrame + 1;
        lastFrame = Time.Frame;
        if (begins) (Object.Position, velocity) = (place, default);
        else Object.Position = Mathx.SmoothDamp(Object.Position, place, ref velocity, SmoothTime, dt);
        return new View(Object.Position, Object.Rotation, FieldOfView);
    }

    private Vector3 WhereAllAreSeen()
    {
        float high = MathF.Tan(FieldOfView / 2 * Mathx.Deg2Rad) * UsedShare;
        float wide = high * MathF.Min(WidestShape, Input.ScreenSize.X / Input.ScreenSize.Y);
        var corner = new Vector2(wide, high);
        Fit fit = Fit.Of(points, Object.Rotation, -corner, corner);
        Vector2 place = (fit.Low + fit.High) / 2;
        if (IsBehindStand) place.Y = fit.Low.Y - high * fit.Far; // below the taker is only the stand
        // On touch screens, moves the goal on the left out from under the stick, as far as everybody else stays in the picture.
        if (end < 0 && PlayerInputManager.Instance is { Joystick.Visible: true }) place.X = fit.High.X + wide * fit.Far;
        return Vector3.Transform(new Vector3(place, fit.Far), Object.Rotation);
    }
}
