namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// How a pass gets to its man before anybody else does: into his run, to his feet or to the side on which his opponent is not, along the
/// grass or over their heads. It is foreseen as it would fly, with everybody running for it.
/// </summary>
/// <param name="lifts">Whether the user wants it over their heads or along the grass; none: whichever is surer.</param>
internal sealed class SurestWay(SoccerPlayer passer, Ball ball, Team opponents, bool? lifts = null)
{
    /// <summary>Seconds by which he has it before them: more is no better, with fewer than the second it is theirs.</summary>
    private const float Sure = 0.25f, Theirs = -0.1f;
    /// <summary>Seconds that each unit off the place that was asked for must gain.</summary>
    private const float PerUnit = 0.012f;
    /// <summary>And for each unit behind somebody who runs a unit a second: the faster he is, the less he wants to turn back for it.</summary>
    private const float PerUnitBack = 0.002f;
    /// <summary>And for each unit towards the line, if he waits so near before the goal: there he would have nothing left to shoot at.</summary>
    private const float PerUnitToLine = 0.04f, BeforeTheGoal = 16;
    /// <summary>Seconds until they see where it goes, and until the user's man leaves the way on which he runs.</summary>
    private const float SeeIt = 0.25f, TurnsRound = 0.2f;
    /// <summary>
    /// Units a second: he must still be able to take it. And units to which a leg reaches: theirs only has to touch it, and has no time to stretch
    /// right before the kicker.
    /// </summary>
    private const float HisPace = 11, TheirReach = 2, TheirBody = 1.3f, HisReach = 0.5f;
    /// <summary>Units: away from his opponent, or towards the ball; and parts of the way, to one side of whoever bars it or to the other.</summary>
    private const float AStep = 3.5f, ComesForIt = 7, Aside = 0.17f, FarAside = 0.34f;
    /// <summary>Over fewer units it would only hang in the air until everybody is there.</summary>
    private const float ShortestLift = 16;

    /// <summary>Seconds by which a lifted ball must beat a flat one: nobody likes one in the clouds.</summary>
    private readonly float liftGains = passer.IsPlayerControlled ? 0.4f : 0;
    /// <summary>Seconds until the foot is at the ball: the user's has swung back while he pressed, and an arm takes longer.</summary>
    private readonly float swing = passer.IsPlayerControlled && !passer.BallInHands ? 0.15f : 0.33f;
    /// <summary>Seconds by which he has it first, as it goes now.</summary>
    public float Lead { get; private set; }

    public Vector3 Place { get; private set; }
    public bool IsLifted { get; private set; }

    /// <returns>Whether he is likely to get it.</returns>
    public bool Find(SoccerPlayer receiver, Vector3 asked)
    {
        float most = float.MinValue;
        Vector3 run = receiver.WayIn(1);
        Vector3 feet = receiver.PlaceIn(swing), halfway = Vector3.Lerp(feet, asked, 0.5f);
        Vector3 away = (feet - Nearest(feet)).Flat().Normalized(), way = (halfway - ball.Position).Flat(), side = new(-way.Z, 0, way.X);
        float attack = receiver.ParentTeam!.FieldSide.Attack();
        float toLine = feet.X * attack > PitchMeasures.HalfLength - BeforeTheGoal ? PerUnitToLine : 0;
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
                + (lifted && lifts == null ? liftGains : 0) + MathF.Max(0, (place.X - feet.X) * attack) * toLine;
            if (Sure - costs <= most || (lifted && (place - ball.Position).Flat().Length() < ShortestLift)) return;
            float lead = LeadOf(receiver, ball.Movement.WouldGo(LeavesHim(place), place with { Y = Core.BallZeroY }, lifted));
            if (MathF.Min(lead, Sure) - costs > most) (Place, IsLifted, Lead, most) = (place, lifted, lead, MathF.Min(lead, Sure) - costs);
        }
    }

    /// <summary>Until it is kicked he runs on with it; an arm throws from above the head, a step ahead.</summary>
    private Vector3 LeavesHim(Vector3 towards)
    {
        const float aStep = 1.8f, aboveTheHead = 3.6f;
        return passer.BallInHands ? (passer.Position + (towards - passer.Position).Flat().Normalized() * aStep) with { Y = aboveTheHead }
            : ball.Position + passer.WayIn(swing);
    }

    /// <summary>Who of the others gets it most surely.</summary>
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

    /// <summary>Seconds by which he is at the ball before the first of them.</summary>
    private float LeadOf(SoccerPlayer receiver, PhysicsBallMovement.Course way)
    {
        const float never = 3;
        (float his, float theirs, float high) = (never, never, 0);
        while (way.GoesOn() && (his == never || theirs == never))
        {
            bool falls = way.At.Y < high;
            high = way.At.Y;
            float turned = MathF.Max(0, way.After - TurnsRound);
            bool isHis = high < PhysicsBallMovement.ChestHigh
                && (way.At - receiver.PlaceIn(swing + way.After - turned)).Flat().Length() < HisPace * turned + HisReach;
            if (his == never && isHis) his = way.After;
            // Under a ball that comes down they leap for it.
            float reach = falls ? PhysicsBallMovement.LeapHigh : PhysicsBallMovement.ChestHigh;
            if (theirs == never && high < reach && AreThere(way.At, way.After)) theirs = way.After;
        }
        return theirs - his;
    }

    /// <summary>One of them can be at this place after so many seconds, whether he runs on until the kick or waits for it.</summary>
    private bool AreThere(Vector3 place, float after)
    {
        float comes = after < SolidBodies.Surprised ? TheirBody : AbstractController.SprintPace * MathF.Max(0, after - SeeIt) + TheirReach;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man is { Controller.ReachesForBall: true } && !(after < SeeIt && IsPlayedPast(man, place))
                && MathF.Min((man.PlaceIn(swing) - place).Flat().Length(), (man.Position - place).Flat().Length()) < comes) return true;
        return false;
    }

    /// <summary>He stands at the user's back or right before him, and the ball is gone before he moves: that is no reason to lift it over anybody.</summary>
    private bool IsPlayedPast(SoccerPlayer man, Vector3 ball) => passer.IsPlayerControlled
        && (Vector3.Dot((man.Position - passer.Position).Flat(), (ball - passer.Position).Flat()) <= 0
            || Vector3.Distance(man.PlaceIn(swing), passer.PlaceIn(swing)) < SolidBodies.UponHim);

    private Vector3 Nearest(Vector3 place)
    {
        (Vector3 nearest, float least) = (place - Vector3.UnitX, float.MaxValue);
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && Vector3.DistanceSquared(man.Position, place) is var away && away < least) (nearest, least) = (man.Position, away);
        return nearest;
    }
}
