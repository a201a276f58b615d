using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// In the game whoever wins a tackle has the ball from one moment to the next. One would not see why: so his touch is drawn. The ball jumps
/// ahead of him, out of the other one's reach, and he runs after it.
/// </summary>
public sealed partial class SeenBall
{
    private SoccerPlayer? carrier;
    /// <summary>How far the ball is drawn from its place after such a touch, and how that changes.</summary>
    private Vector3 knocked, knocking;

    private void JumpFree(bool wasMoved, in View view, float dt)
    {
        const float close = 5, reachesHim = 0.3f, hops = 4.5f, soon = 1e-3f; // units, seconds, units a second
        SoccerPlayer? now = Get<Ball>()?.Owner is SoccerPlayer { BallInHands: false } man ? man : null, loser = carrier;
        carrier = now;
        if (wasMoved) (knocked, knocking) = (default, default);
        else if (now != null && loser != null && now.ParentTeam != loser.ParentTeam
            && (now.Position - loser.Position).Flat() is var free && free.Length() < close) knocking = Touch(now, free.Normalized(), view) + Vector3.UnitY * hops;
        Vector3 over = knocking.Flat();
        float up = MathF.Max(0, knocked.Y + knocking.Y * dt), rises = up < soon ? 0 : knocking.Y + FootballMath.BallGravity.Y * dt;
        knocked = Mathx.SmoothDamp(knocked.Flat(), default, ref over, reachesHim, dt) + Vector3.UnitY * up;
        knocking = over + Vector3.UnitY * rises;
    }

    /// <summary>Where he runs, away from the other one, and rather across the picture: there one sees it best.</summary>
    private static Vector3 Touch(SoccerPlayer winner, Vector3 free, in View view)
    {
        const float pace = 23, across = 0.6f; // units a second
        Vector3 way = winner.Object.Forward + free;
        return (way + view.Across * (Vector3.Dot(way, view.Across) * across)).Flat().Normalized() * pace;
    }
}
