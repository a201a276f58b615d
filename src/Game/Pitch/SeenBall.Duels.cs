namespace Corvane.Dravolin.Pitch;

/// <summary>
/// In the game whoever wins a tackle has the ball from one moment to the next. One would not see why: so his touch is drawn. The ball jumps
/// out of the other one's reach, and he takes it along.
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
        else if (now != null && loser != null && now.ParentTeam != loser.ParentTeam && Vector3.Distance(now.Position, loser.Position) < close)
            knocking = AwayFrom(loser, now, view) + Vector3.UnitY * hops;
        Vector3 over = knocking.Flat();
        float up = MathF.Max(0, knocked.Y + knocking.Y * dt), rises = up < soon ? 0 : knocking.Y + FootballMath.BallGravity.Y * dt;
        knocked = Mathx.SmoothDamp(knocked.Flat(), default, ref over, reachesHim, dt) + Vector3.UnitY * up;
        knocking = over + Vector3.UnitY * rises;
    }

    /// <summary>How far the ball is drawn nearer to its carrier because an opponent is at it, and how that changes.</summary>
    private Vector3 shielded, shielding;

    /// <summary>A ball right between two men could be either's: so beside an opponent it is drawn at its carrier's foot.</summary>
    private void Shield(bool wasMoved, in View view, float dt)
    {
        const float atHisFoot = 1.4f, farthest = 2, soon = 0.08f, low = 0.8f; // units, seconds
        Vector3 wanted = default, ball = Object.Position + along;
        foreach (Man his in men)
            if (his is { IsHis: true, Player: { Type: FieldObjectType.FieldPlayer } owner } && ball.Y < low)
            {
                Vector3 way = (ball - his.Figure.Feet).Flat();
                wanted = way.Normalized() * -Math.Clamp(way.Length() - atHisFoot, 0, farthest) * Contest(owner, ball, view);
            }
        if (wasMoved) (shielded, shielding) = (wanted, default);
        else shielded = Mathx.SmoothDamp(shielded, wanted, ref shielding, soon, dt, Quickest);
    }

    /// <summary>1 when an opponent is seen right at the ball.</summary>
    private float Contest(SoccerPlayer owner, Vector3 ball, in View view)
    {
        const float begins = 3.6f, fully = 2.2f, deep = 0.45f; // units; so much counts one into the picture
        float nearest = begins;
        foreach (Man man in men)
            if (man.Player is { Type: FieldObjectType.FieldPlayer } rival && rival.ParentTeam != owner.ParentTeam)
            {
                Vector3 way = (ball - man.Figure.Feet).Flat();
                nearest = MathF.Min(nearest, (way - view.Into * (Vector3.Dot(way, view.Into) * (1 - deep))).Length());
            }
        return Mathx.InverseLerp(begins, fully, nearest);
    }

    /// <summary>
    /// To the winner's side and where he runs, before his feet for whoever looks on, and rather across the picture: there one sees it best.
    /// </summary>
    private static Vector3 AwayFrom(SoccerPlayer loser, SoccerPlayer winner, in View view)
    {
        const float pace = 23, ahead = 0.5f, across = 0.6f, nearer = 0.3f; // units a second; parts of the way to his side
        Vector3 way = (winner.Position - loser.Position).Flat().Normalized() + winner.Object.Forward * ahead;
        return (way + view.Across * (Vector3.Dot(way, view.Across) * across) - view.Into * nearer).Flat().Normalized() * pace;
    }
}
