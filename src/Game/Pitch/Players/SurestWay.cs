namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Finds the pass that its receiver is surest to reach first: into his run, to his feet or away from his opponent, along the grass or through the
/// air. Each option is simulated, with everybody running for the ball.
/// </summary>
/// <param name="lifts">Whether the user wants a lifted pass or a flat one. Null: whichever is surer.</param>
internal sealed class SurestWay(SoccerPlayer passer, Ball ball, Team opponents, bool? lifts = null)
{
    // Seconds by which the receiver reaches the ball before the opponents.
    private const float Sure = 0.25f; // a bigger lead is no better
    private const float Theirs = -0.1f; // with less, the opponents get the ball

    // What a place costs, in seconds of that lead.
    private const float PerUnit = 0.012f; // for each unit from the place that was asked for
    private const float PerUnitBack = 0.002f; // for each unit behind the receiver and unit a second of his speed: he would have to turn back
    private const float PerUnitOut = 0.04f; // for each unit towards the goal line or away from the goal if he is close to it: he could no longer shoot
    private const float BeforeTheLine = 16, BeforeTheGoal = 40; // units that count as close

    private const float OpponentsReact = 0.25f; // seconds until they see where the ball goes
    private const float ReceiverTurns = 0.2f; // seconds until the receiver changes direction
    private const float ReceiverPace = 11; // units a second: he must still be able to control the ball
    private const float ReceiverReach = 0.5f; // units
    private const float OpponentReach = 2; // units: an opponent only has to touch the ball
    private const float OpponentBody = 1.3f; // the same right after the kick, when he has no time to stretch

    // Places to try.
    private const float AStep = 3.5f; // units away from the nearest opponent
    private const float ComesForIt = 7; // units towards the ball
    private const float Aside = 0.17f, FarAside = 0.34f; // to either side of the direct way, as shares of its length
    private const float ShortestLift = 16; // units: a shorter lifted pass hangs in the air until everybody is there

    /// <summary>Seconds by which a lifted pass must beat a flat one, which users like better.</summary>
    private readonly float liftGains = passer.IsPlayerControlled ? 0.4f : 0;
    /// <summary>Seconds until the foot reaches the ball. The user's player has already swung back during the press. A throw takes longer.</summary>
    public float Swing { get; init; } = passer.IsPlayerControlled && !passer.BallInHands ? 0.15f : 0.33f;
    /// <summary>Seconds by which the receiver gets the ball before any opponent.</summary>
    public float Lead { get; private set; }

    public Vector3 Place { get; private set; }
    public bool IsLifted { get; private set; }

    /// <returns>Whether the receiver is likely to get the ball.</returns>
    public bool Find(SoccerPlayer receiver, Vector3 asked)
    {
        float most = float.MinValue;
        Vector3 run = receiver.WayIn(1);
        Vector3 feet = receiver.PlaceIn(Swing), halfway = Vector3.Lerp(feet, asked, 0.5f);
        Vector3 away = (feet - Nearest(feet)).Flat().Normalized(), way = (halfway - ball.Position).Flat(), side = new(-way.Z, 0, way.X);
        float attack = receiver.ParentTeam!.FieldSide.Attack();
        var goal = new Vector3(PitchMeasures.HalfLength * attack, 0, 0);
        float toGoal = (goal - feet).Flat().Length();
        foreach (bool lifted in (ReadOnlySpan<bool>)[false, true])
        {
            if (lifts == !lifted) continue;
            foreach (Vector3 place in (ReadOnlySpan<Vector3>)[asked, halfway, feet, feet + away * AStep, feet - way.Normalized() * ComesForIt])
                Try(place, lifted);
            if (lifted) continue;
            foreach (float off in (ReadOnlySpan<float>)[Aside, -Aside, FarAside, -FarAside]) Try(halfway + side * off, lifted);
        }
        return Lead > Theirs;

        void Try(Vector3 place, bool lifted)
        {
            float costs = (place - asked).Flat().Length() * PerUnit + MathF.Max(0, Vector3.Dot(feet - place, run)) * PerUnitBack
                + (lifted && lifts == null ? liftGains : 0) + LeadsOut(place) * PerUnitOut;
            if (Sure - costs <= most || (lifted && (place - ball.Position).Flat().Length() < ShortestLift)) return;
            float lead = LeadOf(receiver, ball.Movement.WouldGo(ReleasePoint(place), place with { Y = Core.BallZeroY }, lifted));
            if (MathF.Min(lead, Sure) - costs > most) (Place, IsLifted, Lead, most) = (place, lifted, lead, MathF.Min(lead, Sure) - costs);
        }

        float LeadsOut(Vector3 place) => MathF.Max(
            feet.X * attack > PitchMeasures.HalfLength - BeforeTheLine ? (place.X - feet.X) * attack : 0,
            toGoal < BeforeTheGoal ? MathF.Max(0, (goal - place).Flat().Length() - toGoal) : 0);
    }

    /// <summary>Where the ball leaves the passer. He runs on with it until the kick. A throw starts above his head, a step ahead.</summary>
    private Vector3 ReleasePoint(Vector3 towards)
    {
        const float aStep = 1.8f, aboveTheHead = 3.6f; // units
        return passer.BallInHands ? (passer.Position + (towards - passer.Position).Flat().Normalized() * aStep) with { Y = aboveTheHead }
            : ball.Position + passer.WayIn(Swing);
    }

    /// <summary>The team-mate who is surest to get the ball; the intended one if nobody is surer.</summary>
    public SoccerPlayer FindAnother(SoccerPlayer meant)
    {
        (SoccerPlayer surest, Vector3 place, bool lifted, float most) = (meant, Place, IsLifted, Lead);
        foreach (SoccerPlayer? mate in passer.ParentTeam!.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == meant) continue;
            Find(mate, mate.Position);
            if (Lead > most) (surest, place, lifted, most) = (mate, Place, IsLifted, Lead);
        }
        (Place, IsLifted, Lead) = (place, lifted, most);
        return surest;
    }

    /// <summary>Seconds by which the receiver reaches the ball before the first opponent.</summary>
    private float LeadOf(SoccerPlayer receiver, PhysicsBallMovement.Course way)
    {
        const float never = 3;
        (float his, float theirs, float high) = (never, never, 0);
        while (way.GoesOn() && (his == never || theirs == never) && PitchMeasures.IsOnLawn(way.At))
        {
            bool falls = way.At.Y < high;
            high = way.At.Y;
            if (his == never && IsThere(receiver, way)) his = way.After;
            // Opponents jump for a ball that is coming down.
            float reach = falls ? PhysicsBallMovement.LeapHigh : PhysicsBallMovement.ChestHigh;
            if (theirs == never && high < reach && IsOpponentThere(way.At, way.After)) theirs = way.After;
        }
        return theirs - his;
    }

    /// <summary>Whether the ball leaves the pitch before its receiver can take it, if it is played to this place in the way that was found.</summary>
    public bool RunsOut(SoccerPlayer receiver, Vector3 place)
    {
        PhysicsBallMovement.Course way = ball.Movement.WouldGo(ReleasePoint(place), place with { Y = Core.BallZeroY }, IsLifted);
        while (way.GoesOn() && PitchMeasures.IsOnLawn(way.At))
            if (IsThere(receiver, way)) return false;
        return !PitchMeasures.IsOnLawn(way.At);
    }

    private bool IsThere(SoccerPlayer receiver, PhysicsBallMovement.Course way)
    {
        float turned = MathF.Max(0, way.After - ReceiverTurns);
        return way.At.Y < PhysicsBallMovement.ChestHigh
            && (way.At - receiver.PlaceIn(Swing + way.After - turned)).Flat().Length() < ReceiverPace * turned + ReceiverReach;
    }

    /// <summary>Whether an opponent can be at this place in time, either by running on until the kick or by waiting for it.</summary>
    private bool IsOpponentThere(Vector3 place, float after)
    {
        float comes = after < SolidBodies.Surprised ? OpponentBody
            : AbstractController.SprintPace * MathF.Max(0, after - OpponentsReact) + OpponentReach;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man is { Controller.ReachesForBall: true } && !(after < OpponentsReact && IsPlayedPast(man, place))
                && MathF.Min((man.PlaceIn(Swing) - place).Flat().Length(), (man.Position - place).Flat().Length()) < comes) return true;
        return false;
    }

    /// <summary>An opponent behind the user's player or right in front of him can't react in time, so he is no reason to lift the ball.</summary>
    private bool IsPlayedPast(SoccerPlayer man, Vector3 ball) => passer.IsPlayerControlled
        && (Vector3.Dot((man.Position - passer.Position).Flat(), (ball - passer.Position).Flat()) <= 0
            || Vector3.Distance(man.PlaceIn(Swing), passer.PlaceIn(Swing)) < SolidBodies.UponHim);

    private Vector3 Nearest(Vector3 place)
    {
        (Vector3 nearest, float least) = (place - Vector3.UnitX, float.MaxValue);
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && Vector3.DistanceSquared(man.Position, place) is var away && away < least) (nearest, least) = (man.Position, away);
        return nearest;
    }
}
