using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Decides when a goalkeeper leaves his place. If he comes out and doesn't get to the ball, his goal is empty.</summary>
internal sealed class ComingOut(NewBrankarController keeper) : LegsPart(keeper)
{
    private const float HandReach = 2.6f; // units
    private bool isOut; // for a free ball

    private Vector3 Home => keeper.BasePosition;

    /// <summary>
    /// Whether he goes for a free ball. Right in front of his goal he does even if an opponent may be a little sooner, but the farther away it is, the
    /// more clearly he has to be the first.
    /// </summary>
    public bool For(Ball ball)
    {
        const float reachableHeight = 4.8f; // units
        const float inFront = 8; // units from his place in goal
        const float marginPerUnit = 0.03f; // seconds before the first opponent
        if (Game is not { IsMatch: true }) return true;
        (Vector3 at, float after) = ball.Movement.Meet(Position, NewBrankarController.RunningPace, reachableHeight);
        if (!keeper.IsWithinPenalty(at)) return false;
        float margin = marginPerUnit * (Vector3.Distance(at, Home) - inFront);
        return isOut = after + (isOut ? MathF.Min(margin, 0) : margin) < TheirTimeTo(ball);
    }

    /// <summary>Seconds until the first opponent can play the ball, with foot or head.</summary>
    private float TheirTimeTo(Ball ball)
    {
        float first = float.MaxValue;
        foreach (SoccerPlayer? man in Game!.OtherTeam(Player.ParentTeam!)?.Players ?? [])
            if (man is { Type: FieldObjectType.FieldPlayer })
                first = MathF.Min(first, ball.Movement.Meet(man.Position, height: PhysicsBallMovement.LeapHigh).After);
        return first;
    }

    /// <summary>
    /// Finds the place for catching a cross right in front of the goal: he goes through the crowd, because his hands reach higher than any head.
    /// </summary>
    /// <returns>The place, and the seconds until the ball is there.</returns>
    public (Vector3 At, float After)? OverTheirHeads(Ball ball)
    {
        const float handHeight = 5.7f; // units
        const float depth = 13, width = 16; // units from the goal line and from the middle
        const float mayBeLate = 0.1f; // seconds after the first opponent
        if (Game is not { IsMatch: true, State: GameState.Match } || !ball.Movement.InAir || !ball.IsPassed || ball.WasReflected) return null;
        (Vector3 at, float after) = ball.Movement.Meet(Position, NewBrankarController.RunningPace, handHeight);
        if (at.Y < PhysicsBallMovement.LeapHigh || PitchMeasures.HalfLength - MathF.Abs(at.X) > depth || MathF.Abs(at.Z) > width) return null;
        return TheirTimeTo(ball) + mayBeLate < after ? null : (at, after);
    }

    /// <summary>Finds the place for catching a shot over his head: he runs back and takes it under the bar.</summary>
    /// <returns>The place, and the seconds until the ball is there. Null if he comes too late.</returns>
    public (Vector3 At, float After)? UnderTheBar(Ball ball)
    {
        const float handHeight = 5.8f, line = PitchMeasures.HalfLength - 0.5f; // units
        (Vector3 at, float after) = ball.Movement.Meet(Position, NewBrankarController.RunningPace, handHeight);
        return at.Y < handHeight && MathF.Abs(at.X) < line ? (at, after) : null;
    }

    /// <summary>Whether he throws himself at the feet of an opponent with the ball.</summary>
    public bool At(BallOwner carrier)
    {
        const float ahead = 5; // units
        isOut = false;
        if (keeper.IsBeaten) return false; // this opponent has just won the ball from him
        if (!keeper.IsWithinPenalty(carrier.Position) || carrier.Controller.IsSpecialMove) return false;
        if (StandsBeforeHim(carrier)) return FreeWay(Ball!.Position) >= 1;
        Vector3 inFront = carrier.Position + (Home - carrier.Position).Normalized() * ahead;
        bool isNear = Vector3.DistanceSquared(Position, inFront) < ReachSquared(carrier) || (Ball!.Position - Position).Flat().Length() < HandReach;
        return isNear && !MatesCanStop(carrier) && (Game is not { IsMatch: true } || IsWorthGoingDown(carrier));
    }

    /// <summary>An opponent stands about with the ball within a dive of him. He always goes for it, wherever his goal is.</summary>
    public bool StandsBeforeHim(BallOwner carrier)
    {
        const float oneDive = 5; // units
        const float stands = 4; // units a second
        return Game is { IsMatch: true } && carrier.Controller.RealAvgSpeed < stands && (Ball!.Position - Position).Flat().Length() < oneDive;
    }

    /// <summary>
    /// One team-mate stands in the carrier's way, or two are beside him, and the goal is not too near. They can deal with him, and the goalkeeper
    /// would only leave the goal empty.
    /// </summary>
    private bool MatesCanStop(BallOwner carrier)
    {
        const float nearby = 11, inHisWay = 3.5f; // units from the carrier, and from his way to the goal
        const float nearGoal = 16; // units
        const int enough = 2;
        Vector3 way = Home - carrier.Position;
        float toGoal = way.Length();
        if (Game is not { IsMatch: true } || toGoal < nearGoal) return false;
        int mates = 0;
        foreach (SoccerPlayer? mate in Player.ParentTeam?.Players ?? [])
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer, Controller.IsOnTheGround: false }) continue;
            Vector3 there = mate.Position - carrier.Position;
            if (there.Length() > nearby || Vector3.Distance(mate.Position, Home) > toGoal) continue;
            if (++mates >= enough || (there - way * Vector3.Dot(there, way) / (toGoal * toGoal)).Length() < inHisWay) return true;
        }
        return false;
    }

    /// <summary>
    /// A goalkeeper on the ground is easy to pass. While the carrier keeps the ball at his foot, he stays up and narrows the angle. He only goes down
    /// when the carrier is right in front of him, or when the ball is too far from the carrier's foot.
    /// </summary>
    private bool IsWorthGoingDown(BallOwner carrier)
    {
        const float awayFromFoot = 2.1f, extraReach = 2; // units; for a ball that is this far from the carrier
        Vector3 toHim = (Position - Ball!.Position).Flat();
        float comes = MathF.Max(0, Vector3.Dot(carrier.Transform.Forward, toHim.Normalized())) * carrier.Controller.RealAvgSpeed;
        float reach = HandReach + comes * keeper.RunOutTakes;
        bool isAway = (Ball.Position - carrier.Position).Flat().Length() > awayFromFoot;
        return toHim.Length() < reach + (isAway ? extraReach : 0) && FreeWay(Ball.Position) >= 1;
    }

    /// <summary>Share of the way to a ball that he can dive without landing on a team-mate.</summary>
    public float FreeWay(Vector3 ball)
    {
        const float widest = 1.8f; // units that his body needs to each side
        const float widthShare = 0.4f; // of the way: for a ball at his feet he needs less room
        Vector3 way = (ball - Position).Flat();
        float free = 1, wide = MathF.Min(widest, way.Length() * widthShare);
        foreach (SoccerPlayer? mate in Player.ParentTeam?.Players ?? [])
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer }) continue;
            Vector3 there = (mate.Position - Position).Flat();
            float along = Mathx.Clamp01(Vector3.Dot(there, way) / MathF.Max(way.LengthSquared(), 0.01f));
            if (along > 0 && (there - way * along).Length() < wide) free = MathF.Min(free, along);
        }
        return free;
    }

    /// <summary>He meets a carrier who sprints or runs at him from farther away.</summary>
    private float ReachSquared(BallOwner carrier)
    {
        float sameWay = Mathx.Clamp01((Vector3.Dot(carrier.Transform.Forward, Legs.Transform.Forward) + 1) / 2);
        return carrier.Controller.IsSprinting ? 100 - 75 * sameWay : 25 - 18.75f * sameWay;
    }
}
