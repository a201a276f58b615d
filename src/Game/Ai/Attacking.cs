using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Where a player goes while his team has the ball: to his <see cref="Post"/> in its shape, and from there a few steps to where a pass can
/// reach him. Those next to the carrier offer themselves, and now and then somebody leaves his post to run past the ball or behind the
/// defence.
/// </summary>
internal sealed class Attacking(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>How readily a carrier runs on to his place in attack, per second.</summary>
    public const float AttackSpeed = 2;
    private const float DodgeFrom = 14, DodgeStep = 30;
    /// <summary>The carrier's next team-mates stand within a short pass of him, apart from each other, and look all round in such steps.</summary>
    private const float SupportFrom = 19, SupportDistance = 28, SupportTurn = 25, ApartFrom = 15;
    private const int SupportTurns = 4;
    /// <summary>
    /// What a place loses with each unit from where he is, and from his post: who forgets his post ends up round the ball with all others.
    /// What it gains with each unit up the pitch.
    /// </summary>
    private const float Laziness = 0.15f, Discipline = 0.3f, Onwards = 0.1f;
    /// <summary>
    /// Nobody carries the ball nearer to the goal line than the first; the second is a free way along the wing. So near the touch line
    /// as the third there is none past a man on that side.
    /// </summary>
    private const float GoalRoom = 12, WingRoom = 8, NoWayPast = 14;

    /// <summary>From the goal line: so near to it nobody thinks of his place any more.</summary>
    private const float GoesForGoal = 80;

    /// <summary>So far to both sides of his post he looks for a gap.</summary>
    private const float GapStep = 7;
    private const int GapSteps = 2;

    private const int StayBack = 2;

    /// <summary>From the last defender: any nearer, and the two would drive each other back to the goal.</summary>
    private const float AStepBefore = 4;

    // ---------------------------------------------------------------- without the ball

    /// <summary>He does not just keep his place, but looks for where a pass can reach him.</summary>
    public bool OffersHimself => Man.Post != Post.CentreBack;

    /// <summary>Where his post is now.</summary>
    public Vector3 AtPost { get; private set; }

    /// <summary>
    /// Two defenders always stay nearer to their goal than the foremost opponent: at a corner, when the centre backs are before the other goal, the
    /// full backs do.
    /// </summary>
    private bool IsAmongTheLast
    {
        get
        {
            if (Man.PositionType != TeamPositionType.Defender) return false;
            int behind = 0;
            foreach (AiTestPlayer mate in AiTeam!.Players)
                if (mate.Type == FieldObjectType.FieldPlayer && (mate.Spot.X - Spot.X) * Ahead < 0) behind++;
            return behind < StayBack;
        }
    }

    public Vector3 PlaceInAttack(Ball ball)
    {
        Vector3 at = AiTeam!.BallSoon;
        AtPost = Man.Post.Place(Man, at) + Man.Offset + new Vector3(AiTeam.GetLerpRolePosition(Man) * Ahead, 0, 0);
        if (!OffersHimself || IsAmongTheLast) return AiTeam.AtMost(ElbowRoom.LeaveRoom(AtPost, ball), AiTeam.BackLine);
        if (RunsBehind(ball)) return IntoTheOpen(Spot with { X = MathF.Min(TheirLine + BehindThem, PitchMeasures.HalfLength - GoalRoom) * Ahead }, at);
        Vector3 place = Overlaps(ball) ?? OneTwo(ball) ?? (AiTeam.Supports(Man) ? OfferHimself(at) : IntoTheOpen(AtPost, at));
        return StayOnside(ElbowRoom.LeaveRoom(place, ball), ball);
    }

    // ---------------------------------------------------------------- runs

    /// <summary>Units that a run leads behind their last defender, and seconds that it lasts.</summary>
    private const float BehindThem = 18, RunsFor = 1.5f;

    private double ranAt = double.NegativeInfinity;
    private float SinceRun => (float)(Man.World.Time.Now - ranAt);
    private bool IsOnRun => SinceRun < RunsFor;

    /// <summary>How far their last defender is up the pitch.</summary>
    private float TheirLine => AiTeam!.GetEnemyPlayerClampX(true) * Ahead;

    public bool IsBehindThem => Spot.X * Ahead > TheirLine;

    /// <summary>
    /// As soon as the passer has time to look up, one of those near their last line starts behind it. If the ball does not come, he
    /// comes back and tries it again.
    /// </summary>
    private bool RunsBehind(Ball ball)
    {
        const float rests = 2.5f, near = 25; // seconds between two starts, units
        if (IsOnRun) return true;
        bool isReady = Man.Post.Lead > 0 && SinceRun >= rests && TheirLine - Spot.X * Ahead <= near;
        bool hasRoom = TheirLine < PitchMeasures.HalfLength - GoalRoom;
        if (!isReady || !hasRoom || !MayBeFoundBy(ball.Owner)) return false;
        foreach (AiTestPlayer mate in AiTeam!.Players)
            if (mate.Attacking.IsOnRun) return false;
        ranAt = Man.World.Time.Now;
        return true;
    }

    private bool MayBeFoundBy(BallOwner? carrier)
    {
        const float nearest = 18, farthest = 70;
        return carrier is AiTestPlayer { Type: FieldObjectType.FieldPlayer } passer && passer.Room(passer.Spot) >= Outlook.CloseQuarters
            && Vector3.Distance(passer.Spot, Spot) is >= nearest and <= farthest;
    }

    /// <summary>
    /// Who has played the ball on near their goal does not look after it: he runs past the man who has it now, and may get it back there. In
    /// midfield he only would be one more round it.
    /// </summary>
    private Vector3? OneTwo(Ball ball)
    {
        const float farthest = 34, lead = 20, nearTheirGoal = 66;
        if (ball.PreviousOwner != Man || !(ball.HasOwner || ball.IsPassed) || Man.PositionType == TeamPositionType.Defender
            || Outlook.ToGoalLine > nearTheirGoal) return null;
        Vector3 at = AiTeam!.BallSoon;
        return (at.X - Spot.X) * Ahead is > 0 and < farthest ? IntoTheOpen(Spot with { X = at.X + lead * Ahead }, at) : null;
    }

    /// <summary>A full back runs past the man who has the ball on his wing, outside of him: the defender there has two to watch.</summary>
    private Vector3? Overlaps(Ball ball)
    {
        const float goesFromBehind = 45, lead = 18, ownHalf = 15, fromTouchLine = 6;
        if (Man.PositionType != TeamPositionType.Defender) return null;
        if (ball.Owner is not AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier) return null;
        bool isOnMyWing = carrier.Outlook.IsOnWing && carrier.Spot.Z * Man.DefaultFormationPosition.Z > 0;
        float ahead = (carrier.Spot.X - Spot.X) * Ahead;
        if (!isOnMyWing || carrier.Spot.X * Ahead < -ownHalf || ahead is < -lead or > goesFromBehind) return null;
        return new Vector3(carrier.Spot.X + lead * Ahead, Spot.Y, MathF.CopySign(PitchMeasures.HalfWidth - fromTouchLine, carrier.Spot.Z));
    }

    // ---------------------------------------------------------------- the last steps

    /// <summary>
    /// Nobody waits behind the last defender, or ahead of the ball once it is past him: there one pass would be a goal. Nor on the goal line:
    /// there nobody can do anything with it.
    /// </summary>
    private Vector3 StayOnside(Vector3 place, Ball ball)
    {
        float most = PitchMeasures.HalfLength - GoalRoom;
        if (ball.HasOwner) most = Math.Min(most, Math.Max(TheirLine - AStepBefore, ball.Position.X * Ahead));
        return place.X * Ahead > most ? place with { X = most * Ahead } : place;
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
    private Vector3 OfferHimself(Vector3 ball)
    {
        Vector3 way = (AtPost - ball).Flat(), best = AtPost;
        way = way.Normalized() * Math.Clamp(way.Length(), SupportFrom, SupportDistance);
        float most = float.MinValue;
        for (int turn = -SupportTurns; turn <= SupportTurns; turn++)
        {
            Vector3 point = ball + Vector3.Transform(way, Mathx.Turn(turn * SupportTurn));
            if (Math.Abs(point.Z) > PitchMeasures.HalfWidth || Math.Abs(point.X) > PitchMeasures.HalfLength) continue;
            float worth = WorthOffering(point, ball) + point.X * Ahead * Onwards;
            if (worth > most) (best, most) = (point, worth);
        }
        return best;
    }

    /// <summary>Can the ball come there, and what could he do with it?</summary>
    private float WorthOffering(Vector3 point, Vector3 ball) =>
        Math.Min(Outlook.Room(point), Outlook.PressureFrom) + Math.Min(RoomFromMates(point), ApartFrom)
        + Outlook.OpenWay * Outlook.Openness(ball, point)
        - Vector3.Distance(point, Spot) * Laziness - Vector3.Distance(point, AtPost) * Discipline;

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

    // ---------------------------------------------------------------- with it

    /// <summary>To his place in attack; near the goal, or once he has come as far, he neither waits there nor turns back, but goes for it.</summary>
    public Vector3 WhereToCarry()
    {
        Vector3 place = Man.OffenseFormationPosition, goal = AiTeam!.Opponents!.BrankaPosition;
        if (Outlook.ToGoalLine > GoesForGoal && (place.X - Spot.X) * Ahead > OffTheBall.SpringStartRange) return place;
        goal.X -= GoalRoom * Ahead;
        // Down the line while nobody bars it, for a cross.
        if (Outlook.IsOnWing && Outlook.ToGoalLine > 2 * GoalRoom
            && Outlook.Room(Spot + new Vector3(WingRoom * Ahead, 0, 0)) > WingRoom) goal.Z = Spot.Z;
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
