using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// His place while his team has the ball: the next to the carrier offer themselves, forwards run ahead of him between the defenders, the
/// others keep their places.
/// </summary>
internal sealed class Attacking(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>How readily a carrier runs on to his place in attack, per second.</summary>
    public const float AttackSpeed = 2;
    private const float DodgeFrom = 14, DodgeStep = 30;
    /// <summary>The carrier's next team-mates stand within a short pass of him, apart from each other, and look all round in such steps.</summary>
    private const float SupportFrom = 19, SupportDistance = 28, SupportTurn = 25, ApartFrom = 15, Laziness = 0.15f;
    private const int SupportTurns = 4;
    /// <summary>
    /// Nobody carries the ball nearer to the goal line than the first; the second is a free way along the wing. So near the touch line
    /// as the third there is none past a man on that side.
    /// </summary>
    private const float GoalRoom = 12, WingRoom = 8, NoWayPast = 14;

    /// <summary>So far ahead of the ball forwards and wingers run, and look for a gap so far to both sides.</summary>
    private const float ForwardsLead = 34, WingersLead = 20, GapStep = 7;
    private const int GapSteps = 5;

    /// <summary>From the last defender: any nearer, and the two would drive each other back to the goal.</summary>
    private const float AStepBefore = 4;

    private static readonly (float Careful, float Daring) JoinFrom = (70, 170);
    private const float JoinFully = 60, ForwardsDepth = 16, MidfieldersDepth = 38;

    // ---------------------------------------------------------------- without the ball

    /// <summary>He does not just keep his place, but looks for where a pass can reach him.</summary>
    public bool OffersHimself { get; private set; }

    public Vector3 PlaceInAttack(Ball ball)
    {
        OffersHimself = Man.PositionType != TeamPositionType.Defender || Man.SideType != TeamPositionSide.Center;
        if (!OffersHimself)
            return AiTeam!.AtMost(ElbowRoom.LeaveRoom(AiTeam.TeamBlock.CloseUp(OffTheBall.GetPositionByLerp(AiTeam.LerpPosition) + Man.Offset,
                ball), ball), AiTeam.BackLine);
        Vector3 place = JoinAttack(AiTeam!.TeamBlock.CloseUp(OffTheBall.GetPositionByLerp(AiTeam.LerpPosition) + Man.Offset, ball), ball);
        place.X += AiTeam.GetLerpRolePosition(Man) * Ahead;
        if (Overlaps(ball) is { } pastHim) place = pastHim;
        else if (PlaysOneTwo(ball)) place = RunAhead(Spot, AiTeam.BallSoon);
        else if (AiTeam.Supports(Man)) place = OfferHimself(place, AiTeam.BallSoon);
        else if (Man.PositionType != TeamPositionType.Defender) place = RunAhead(place, AiTeam.BallSoon);
        else place = IntoTheOpen(place, AiTeam.BallSoon);
        return StayOnside(ElbowRoom.LeaveRoom(place, ball), ball);
    }

    /// <summary>Who has played the ball on does not look after it: he runs past the man who has it now, and may get it back there.</summary>
    private bool PlaysOneTwo(Ball ball)
    {
        if (ball.PreviousOwner != Man || !(ball.HasOwner || ball.IsPassed) || Man.PositionType == TeamPositionType.Defender) return false;
        float ahead = (AiTeam!.BallSoon.X - Spot.X) * Ahead;
        return ahead > 0 && ahead < ForwardsLead;
    }

    /// <summary>A full back runs past the man who has the ball on his wing, outside of him: the defender there has two to watch.</summary>
    private Vector3? Overlaps(Ball ball)
    {
        const float goesFromBehind = 45, lead = 18, ownHalf = 15, fromTouchLine = 6;
        if (Man.PositionType != TeamPositionType.Defender) return null;
        if (ball.Owner is not AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier) return null;
        bool isOnMyWing = carrier.OnTheBall.IsOnWing && carrier.Spot.Z * Man.DefaultFormationPosition.Z > 0;
        float ahead = (carrier.Spot.X - Spot.X) * Ahead;
        if (!isOnMyWing || carrier.Spot.X * Ahead < -ownHalf || ahead is < -lead or > goesFromBehind) return null;
        return new Vector3(carrier.Spot.X + lead * Ahead, Spot.Y, MathF.CopySign(PitchMeasures.HalfWidth - fromTouchLine, carrier.Spot.Z));
    }

    /// <summary>Nobody waits behind the last defender, or ahead of the ball once it is past him: there one pass would be a goal.</summary>
    private Vector3 StayOnside(Vector3 place, Ball ball)
    {
        float most = Math.Max(AiTeam!.GetEnemyPlayerClampX(true) * Ahead - AStepBefore, ball.Position.X * Ahead);
        return ball.HasOwner && place.X * Ahead > most ? place with { X = most * Ahead } : place;
    }

    /// <summary>So far ahead of the ball that a pass is worth it, where there is a gap.</summary>
    private Vector3 RunAhead(Vector3 place, Vector3 ball)
    {
        float lead = Man.PositionType == TeamPositionType.Attacker ? ForwardsLead : WingersLead;
        float most = PitchMeasures.HalfLength - ForwardsDepth;
        place.X = Ahead * Math.Max(place.X * Ahead, Math.Min(ball.X * Ahead + lead, most));
        return IntoTheOpen(StayOnside(place, AiTeam!.Ball!), ball);
    }

    /// <summary>A few steps to the side on which the ball can come to him: behind an opponent nobody sees him.</summary>
    private Vector3 IntoTheOpen(Vector3 place, Vector3 ball)
    {
        Vector3 best = place;
        float highest = float.MinValue;
        for (int step = -GapSteps; step <= GapSteps; step++)
        {
            Vector3 point = place with { Z = Math.Clamp(place.Z + step * GapStep, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth) };
            float worth = WorthOffering(point, ball);
            if (worth > highest) (best, highest) = (point, worth);
        }
        return best;
    }

    /// <summary>Near the ball and out of the opponents' shadow, as little out of his way as possible.</summary>
    private Vector3 OfferHimself(Vector3 place, Vector3 ball)
    {
        Vector3 way = (place - ball).Flat(), best = place;
        way = way.Normalized() * Math.Clamp(way.Length(), SupportFrom, SupportDistance);
        float most = float.MinValue;
        for (int turn = -SupportTurns; turn <= SupportTurns; turn++)
        {
            Vector3 point = ball + Vector3.Transform(way, Mathx.Turn(turn * SupportTurn));
            if (Math.Abs(point.Z) > PitchMeasures.HalfWidth || Math.Abs(point.X) > PitchMeasures.HalfLength) continue;
            float worth = WorthOffering(point, ball) + point.X * Ahead * 0.3f;
            if (worth > most) (best, most) = (point, worth);
        }
        return best;
    }

    /// <summary>Can the ball come there, and what could he do with it?</summary>
    private float WorthOffering(Vector3 point, Vector3 ball) =>
        Math.Min(OnTheBall.Room(point), OnTheBall.PressureFrom) + Math.Min(RoomFromMates(point), ApartFrom)
        + OnTheBall.OpenWay * OnTheBall.Openness(ball, point) - Vector3.Distance(point, Spot) * Laziness;

    /// <summary>Also from where they are going, or they would all run to the same place.</summary>
    private float RoomFromMates(Vector3 point)
    {
        float least = float.MaxValue;
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (Object.ReferenceEquals(mate, Man)) continue;
            float now = Vector3.DistanceSquared(point, mate.Spot), soon = Vector3.DistanceSquared(point, mate.TargetPosition);
            least = Math.Min(least, Math.Min(now, soon));
        }
        return MathF.Sqrt(least);
    }

    /// <summary>The nearer the ball to the goal, the more the others go with it: forwards into the box, midfielders to its edge.</summary>
    private Vector3 JoinAttack(Vector3 place, Ball ball)
    {
        if (Man.PositionType is not (TeamPositionType.Attacker or TeamPositionType.Midfielder)) return place;
        float joinFrom = Mathx.Lerp(JoinFrom.Careful, JoinFrom.Daring, AiTeam!.Daring);
        float close = Mathx.InverseLerp(joinFrom, JoinFully, PitchMeasures.HalfLength - ball.Position.X * Ahead);
        float depth = PitchMeasures.HalfLength - (Man.PositionType == TeamPositionType.Attacker ? ForwardsDepth : MidfieldersDepth);
        if (place.X * Ahead >= depth) return place;
        bool keepsWide = Man.PositionType == TeamPositionType.Midfielder && Man.SideType != TeamPositionSide.Center;
        return new Vector3(Mathx.Lerp(place.X, depth * Ahead, close), place.Y, place.Z * (keepsWide ? 1 : Mathx.Lerp(1, 0.7f, close)));
    }

    // ---------------------------------------------------------------- with it

    /// <summary>To his place in attack; one who has come as far neither waits there nor turns back, but goes for the goal.</summary>
    public Vector3 WhereToCarry()
    {
        Vector3 place = Man.OffenseFormationPosition, goal = AiTeam!.Opponents!.BrankaPosition;
        if ((place.X - Spot.X) * Ahead > OffTheBall.SpringStartRange) return place;
        goal.X -= GoalRoom * Ahead;
        // Down the line while nobody bars it, for a cross.
        if (OnTheBall.IsOnWing && OnTheBall.ToGoalLine > 2 * GoalRoom
            && OnTheBall.Room(Spot + new Vector3(WingRoom * Ahead, 0, 0)) > WingRoom) goal.Z = Spot.Z;
        return goal;
    }

    /// <summary>With the ball he goes round whoever bars his way, on the side that is open.</summary>
    public float Dodge()
    {
        AiTestPlayer? man = null;
        float nearest = DodgeFrom;
        foreach (AiTestPlayer enemy in AiTeam!.Opponents!.Players)
        {
            Vector3 way = enemy.Spot - Spot;
            float distance = way.Length();
            if (distance < nearest && way.X * Ahead > Math.Abs(way.Z)) (man, nearest) = (enemy, distance);
        }
        if (man == null) return 0;
        float side = Spot.Z >= man.Spot.Z ? 1 : -1, step = DodgeStep * (1 - nearest / DodgeFrom);
        return man.Spot.Z * side > PitchMeasures.HalfWidth - NoWayPast ? -side * step : side * step;
    }
}
