namespace Corvane.Dravolin.Pitch;

/// <summary>
/// In the game, the winner of a tackle has the ball at once, and nobody would see why. So the touch is drawn: the ball jumps out of the loser's
/// reach, and the winner takes it along.
/// </summary>
public sealed partial class SeenBall
{
    private SoccerPlayer? carrier;
    /// <summary>How far such a touch moves the drawn ball from its real place, and the speed of that.</summary>
    private Vector3 knocked, knocking;

    private void JumpFree(bool wasMoved, in View view, float dt)
    {
        const float close = 5; // units
        const float reachesWinner = 0.3f; // seconds
        const float hops = 4.5f; // units a second
        const float onTheGround = 1e-3f; // units
        SoccerPlayer? now = Get<Ball>()?.Owner is SoccerPlayer { BallInHands: false } man ? man : null, loser = carrier;
        carrier = now;
        if (wasMoved) (knocked, knocking) = (default, default);
        else if (now != null && loser != null && now.ParentTeam != loser.ParentTeam && Vector3.Distance(now.Position, loser.Position) < close)
            knocking = AwayFrom(loser, now, view) + Vector3.UnitY * hops;
        Vector3 over = knocking.Flat();
        float up = MathF.Max(0, knocked.Y + knocking.Y * dt), rises = up < onTheGround ? 0 : knocking.Y + FootballMath.BallGravity.Y * dt;
        knocked = Mathx.SmoothDamp(knocked.Flat(), default, ref over, reachesWinner, dt) + Vector3.UnitY * up;
        knocking = over + Vector3.UnitY * rises;
    }

    /// <summary>How much closer to its carrier the ball is drawn because an opponent is near, and the speed of that.</summary>
    private Vector3 shielded, shielding;

    /// <summary>A ball midway between two players could belong to either. So next to an opponent it is drawn at its carrier's foot.</summary>
    private void Shield(bool wasMoved, in View view, float dt)
    {
        const float atHisFoot = 1.4f, farthest = 2, low = 0.8f; // units
        const float soon = 0.08f; // seconds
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

    /// <summary>How closely an opponent challenges for the ball in the picture: 1 when he is right at it.</summary>
    private float Contest(SoccerPlayer owner, Vector3 ball, in View view)
    {
        const float begins = 3.6f; // units to the nearest opponent where the duel begins
        const float fully = 2.2f; // and where it fully counts
        const float depthCounts = 0.45f; // distances into the picture look shorter than those across it
        float nearest = begins;
        foreach (Man man in men)
            if (man.Player is { Type: FieldObjectType.FieldPlayer } rival && rival.ParentTeam != owner.ParentTeam)
            {
                Vector3 way = (ball - man.Figure.Feet).Flat();
                nearest = MathF.Min(nearest, (way - view.Into * (Vector3.Dot(way, view.Into) * (1 - depthCounts))).Length());
            }
        return Mathx.InverseLerp(begins, fully, nearest);
    }

    /// <summary>
    /// The ball jumps to the winner's side and where he is running, towards the camera and mostly across the picture, where it is easiest to see.
    /// </summary>
    private static Vector3 AwayFrom(SoccerPlayer loser, SoccerPlayer winner, in View view)
    {
        const float pace = 23; // units a second
        const float ahead = 0.5f, across = 0.6f, nearer = 0.3f; // weights of these directions
        Vector3 way = (winner.Position - loser.Position).Flat().Normalized() + winner.Object.Forward * ahead;
        return (way + view.Across * (Vector3.Dot(way, view.Across) * across) - view.Into * nearer).Flat().Normalized() * pace;
    }
}
