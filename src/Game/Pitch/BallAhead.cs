using System.Numerics;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>Where the ball will be, step by step, for as long as anybody waits for it.</summary>
/// <remarks>PERF: a dozen men look along the same way in a frame.</remarks>
public sealed class BallAhead(PhysicsBallMovement ball)
{
    /// <summary>Seconds.</summary>
    public const float Step = 1 / 30f, Patience = 3;

    private readonly record struct Start(Vector3 Place, Vector3 Velocity, Vector3 Spin, Vector3 Gravity, float Drag, float Rolling);

    private readonly Vector3[] places = new Vector3[(int)(Patience / Step) + 2];
    private int known;
    private Start start;
    private Vector3 velocity, roll;

    /// <summary>Before somebody looks along it.</summary>
    public BallAhead FromNow()
    {
        SphereBody body = ball.Body;
        var now = new Start(ball.Object.Position, body.Velocity, body.AngularVelocity, FootballMath.BallGravity, body.Drag, body.Rolling);
        if (now.Equals(start)) return this;
        (start, places[0], known) = (now, now.Place, 0);
        (velocity, roll) = (now.Velocity, Vector3.Cross(now.Spin, new Vector3(0, Core.BallZeroY, 0)));
        return this;
    }

    /// <param name="step">0 is where the ball is.</param>
    public Vector3 At(int step)
    {
        for (; known < step; known++)
        {
            Vector3 at = places[known];
            Flight.Step(ref at, ref velocity, start.Gravity, start.Drag, Step);
            FootballMath.TouchGround(places[known], ref at, ref velocity, ref roll, start.Rolling, Step);
            places[known + 1] = at;
        }
        return places[step];
    }
}
