using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>When a goalkeeper leaves his place. Whoever comes out and doesn't get there leaves his goal empty.</summary>
internal sealed class ComingOut(NewBrankarController keeper) : LegsPart(keeper)
{
    private bool isOut;

    private Vector3 Home => keeper.BasePosition;

    /// <summary>A ball that nobody has: he gets to it before any opponent, and clearly so far from his goal.</summary>
    public bool For(Ball ball)
    {
        const float handsUp = 4.8f; // units
        const float sure = 0.25f, surely = 0.02f; // seconds, and more for each unit of the way out
        if (Game is not { IsMatch: true } || keeper.ShotHasDied) return true;
        (Vector3 at, float after) = ball.Movement.Meet(Position, NewBrankarController.RunningPace, handsUp);
        if (!keeper.IsWithinPenalty(at)) return false;
        return isOut = after + (isOut ? 0 : sure + surely * Vector3.Distance(at, Home)) < TheirTimeTo(ball);
    }

    /// <summary>Seconds until the first opponent can have the ball, with his foot or his head.</summary>
    private float TheirTimeTo(Ball ball)
    {
        float first = float.MaxValue;
        foreach (SoccerPlayer? man in Game!.OtherTeam(Player.ParentTeam!)?.Players ?? [])
            if (man is { Type: FieldObjectType.FieldPlayer })
                first = MathF.Min(first, ball.Movement.Meet(man.Position, height: PhysicsBallMovement.LeapHigh).After);
        return first;
    }

    /// <summary>
    /// A high ball that comes down right before his goal: his hands are higher than any head, so he goes through them all and takes it there.
    /// </summary>
    /// <returns>Where, and after how many seconds.</returns>
    public (Vector3 At, float After)? OverTheirHeads(Ball ball)
    {
        const float hands = 5.7f, depth = 13, aside = 16, inTime = 0.1f; // units, seconds
        if (Game is not { IsMatch: true, State: GameState.Match } || !ball.Movement.InAir || !ball.IsPassed || ball.WasReflected) return null;
        (Vector3 at, float after) = ball.Movement.Meet(Position, NewBrankarController.RunningPace, hands);
        if (at.Y < PhysicsBallMovement.LeapHigh || PitchMeasures.HalfLength - MathF.Abs(at.X) > depth || MathF.Abs(at.Z) > aside) return null;
        return TheirTimeTo(ball) < after + inTime ? null : (at, after);
    }

    /// <summary>A shot that passes over his hands and comes down behind him: he runs back and takes it under the bar.</summary>
    /// <returns>Where, and after how many seconds; none when it is too soon there.</returns>
    public (Vector3 At, float After)? UnderTheBar(Ball ball)
    {
        const float hands = 5.8f, line = PitchMeasures.HalfLength - 0.5f; // units
        (Vector3 at, float after) = ball.Movement.Meet(Position, NewBrankarController.RunningPace, hands);
        return at.Y < hands && MathF.Abs(at.X) < line ? (at, after) : null;
    }

    /// <summary>A carrier: he throws himself at his feet.</summary>
    public bool At(BallOwner carrier)
    {
        const float ahead = 5;
        if (keeper.IsBeaten) return false; // it was his a moment ago
        Vector3 inFront = carrier.Position + (Home - carrier.Position).Normalized() * ahead;
        return keeper.IsWithinPenalty(carrier.Position) && Vector3.DistanceSquared(Position, inFront) < ReachSquared(carrier)
            && !MatesStandRound(carrier) && !carrier.Controller.IsSpecialMove && (Game is not { IsMatch: true } || IsWorthGoingDown(carrier));
    }

    /// <summary>
    /// One bars his way, or two have him between them, away from the goal: a keeper who came out as well would only leave it empty.
    /// </summary>
    private bool MatesStandRound(BallOwner carrier)
    {
        const float round = 11, enough = 2, beforeTheGoal = 16, onHisWay = 3.5f;
        Vector3 way = Home - carrier.Position;
        float toGoal = way.Length();
        if (Game is not { IsMatch: true } || toGoal < beforeTheGoal) return false;
        int mates = 0;
        foreach (SoccerPlayer? mate in Player.ParentTeam?.Players ?? [])
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer, Controller.IsOnTheGround: false }) continue;
            Vector3 there = mate.Position - carrier.Position;
            if (there.Length() > round || Vector3.Distance(mate.Position, Home) > toGoal) continue;
            if (++mates >= enough || (there - way * Vector3.Dot(there, way) / (toGoal * toGoal)).Length() < onHisWay) return true;
        }
        return false;
    }

    /// <summary>
    /// Who goes down is easily passed. He stays on his feet and makes the goal small as long as the ball is at the carrier's foot, and goes
    /// down when the carrier is just about to be upon him.
    /// </summary>
    private bool IsWorthGoingDown(BallOwner carrier)
    {
        const float awayFromFoot = 2.1f, mayGetIt = 2, hands = 2.6f; // units
        Vector3 toHim = (Position - Ball!.Position).Flat();
        float comes = MathF.Max(0, Vector3.Dot(carrier.Transform.Forward, toHim.Normalized())) * carrier.Controller.RealAvgSpeed;
        float reach = hands + comes * keeper.RunOutTakes;
        bool isAway = (Ball.Position - carrier.Position).Flat().Length() > awayFromFoot;
        return toHim.Length() < reach + (isAway ? mayGetIt : 0) && FreeWay(Ball.Position) >= 1;
    }

    /// <summary>How much of the way to a ball he can throw himself without landing in a team-mate, 0..1.</summary>
    public float FreeWay(Vector3 ball)
    {
        const float widest = 1.8f, part = 0.4f; // units, and of the way: past a man at his side he still gets to a ball at his feet
        Vector3 way = (ball - Position).Flat();
        float free = 1, wide = MathF.Min(widest, way.Length() * part);
        foreach (SoccerPlayer? mate in Player.ParentTeam?.Players ?? [])
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer }) continue;
            Vector3 there = (mate.Position - Position).Flat();
            float along = Mathx.Clamp01(Vector3.Dot(there, way) / MathF.Max(way.LengthSquared(), 0.01f));
            if (along > 0 && (there - way * along).Length() < wide) free = MathF.Min(free, along);
        }
        return free;
    }

    /// <summary>A carrier who runs, and runs at him, is met from farther away.</summary>
    private float ReachSquared(BallOwner carrier)
    {
        float sameWay = Mathx.Clamp01((Vector3.Dot(carrier.Transform.Forward, Legs.Transform.Forward) + 1) / 2);
        return carrier.Controller.IsSprinting ? 100 - 75 * sameWay : 25 - 18.75f * sameWay;
    }
}
