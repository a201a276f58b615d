using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Where a player goes while his team has the ball: to his <see cref="Post"/>, and from there a few steps to where a pass can reach him. The players
/// closest to the carrier offer themselves for a pass. Now and then somebody leaves his post to run past the ball or behind the defence.
/// </summary>
internal sealed class Attacking(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>How quickly a carrier moves on to his place in attack (1/s).</summary>
    public const float AttackSpeed = 2;
    private const float DodgeFrom = 14; // a carrier dodges an opponent this close
    private const float DodgeStep = 30; // and moves aside by this much at most

    private const float SupportFrom = 23; // players who support the carrier stay at least this far from him
    private const float SupportDistance = 33; // and at most this far
    private const float ApartFrom = 15; // distance they keep from each other
    // PERF: the first place is often ideal, and then no other is looked at closely.
    /// <summary>They try places on the direct way and to either side of it.</summary>
    private static readonly Quaternion[] Turns = Array.ConvertAll([0f, 25, -25, 50, -50, 75, -75, 100, -100], Mathx.Turn);
    /// <summary>Others look for a gap at their post and this many units to either side of it.</summary>
    private static readonly float[] Gaps = [0, 7, -7, 14, -14];

    // How each unit changes what a place is worth.
    private const float Laziness = 0.15f; // lost for the way there
    private const float Discipline = 0.3f; // lost for the distance from his post: without this, everybody would end up around the ball
    private const float Onwards = 0.1f; // gained for each unit up the pitch

    private const float GoalRoom = 12; // nobody carries the ball closer to the goal line
    private const float WingRoom = 8; // free room ahead that is enough to run on along the wing
    private const float NoWayPast = 14; // an opponent this close to the touch line can't be passed on that side
    private const float GoesForGoal = 80; // this close to the goal line a carrier forgets his place
    private const int StayBack = 2; // defenders who always stay back
    private const float AStepBefore = 4; // distance to the last defender: any closer, and they would push each other back to the goal

    // ---------------------------------------------------------------- without the ball

    /// <summary>He looks for a place where a pass can reach him, instead of just keeping his own.</summary>
    public bool OffersHimself => Man.Post != Post.CentreBack;

    /// <summary>Where his post is at the moment.</summary>
    public Vector3 AtPost { get; private set; }

    /// <summary>
    /// Two defenders always stay closer to their own goal than the foremost opponent. At a corner, when the centre backs are in front of the other
    /// goal, these are the full backs.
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
        Vector3 place = Overlaps(ball) ?? OneTwo(ball) ?? (AiTeam.Supports(Man, at) ? OfferHimself(at) : IntoTheOpen(AtPost, at));
        return StayOnside(ElbowRoom.LeaveRoom(place, ball), ball.HasOwner ? at : null);
    }

    // ---------------------------------------------------------------- runs

    private const float BehindThem = 18; // units that a run leads behind their last defender
    private const float RunsFor = 1.5f; // seconds

    private double ranAt = double.NegativeInfinity;
    private float SinceRun => (float)(Man.World.Time.Now - ranAt);
    private bool IsOnRun => SinceRun < RunsFor;

    /// <summary>How far up the pitch the opponents' last defender is.</summary>
    private float TheirLine => AiTeam!.GetEnemyPlayerClampX(true) * Ahead;

    public bool IsBehindThem => Spot.X * Ahead > TheirLine;

    /// <summary>
    /// As soon as the passer has time to look up, one of the players near the opponents' last line runs behind it. If the ball doesn't come, he
    /// returns and tries again.
    /// </summary>
    private bool RunsBehind(Ball ball)
    {
        const float rests = 2.5f; // seconds between two runs
        const float near = 35; // units from their last line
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
        const float nearest = 18, farthest = 70; // units from the passer
        const float canLookUp = 6; // units to the passer's closest opponent
        return carrier is AiTestPlayer { Type: FieldObjectType.FieldPlayer } passer && passer.Room(passer.Spot) >= canLookUp
            && Vector3.Distance(passer.Spot, Spot) is >= nearest and <= farthest;
    }

    /// <summary>
    /// A player who has passed near the opponents' goal doesn't stand and watch. He runs past the new carrier and may get the ball back there. In
    /// midfield he would only crowd the ball.
    /// </summary>
    private Vector3? OneTwo(Ball ball)
    {
        const float farthest = 34; // units that the carrier may be ahead of him
        const float lead = 20; // units that he runs past the carrier
        const float nearTheirGoal = 66; // units from the goal line
        if (ball.PreviousOwner != Man || !(ball.HasOwner || ball.IsPassed) || Man.PositionType == TeamPositionType.Defender
            || Outlook.ToGoalLine > nearTheirGoal) return null;
        Vector3 at = AiTeam!.BallSoon;
        return (at.X - Spot.X) * Ahead is > 0 and < farthest ? IntoTheOpen(Spot with { X = at.X + lead * Ahead }, at) : null;
    }

    /// <summary>A full back runs past the carrier on his wing, on the outside, so that the defender there has two players to watch.</summary>
    private Vector3? Overlaps(Ball ball)
    {
        const float goesFromBehind = 45; // units that he may start behind the carrier
        const float lead = 18; // units that he runs past the carrier
        const float ownHalf = 15; // units that the carrier may still be inside it
        const float fromTouchLine = 6;
        if (Man.PositionType != TeamPositionType.Defender) return null;
        if (ball.Owner is not AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier) return null;
        bool isOnMyWing = carrier.Outlook.IsOnWing && carrier.Spot.Z * Man.DefaultFormationPosition.Z > 0;
        float ahead = (carrier.Spot.X - Spot.X) * Ahead;
        if (!isOnMyWing || carrier.Spot.X * Ahead < -ownHalf || ahead is < -lead or > goesFromBehind) return null;
        return new Vector3(carrier.Spot.X + lead * Ahead, Spot.Y, MathF.CopySign(PitchMeasures.HalfWidth - fromTouchLine, carrier.Spot.Z));
    }

    // ---------------------------------------------------------------- the last steps

    /// <summary>
    /// Nobody waits behind the last defender, or ahead of a ball that is already past him: one pass there would be a goal. Nobody waits at the goal
    /// line either, where he could do nothing with the ball.
    /// </summary>
    /// <param name="ball">Null if nobody has it.</param>
    private Vector3 StayOnside(Vector3 place, Vector3? ball)
    {
        float most = PitchMeasures.HalfLength - GoalRoom;
        if (ball is { } at) most = Math.Min(most, Math.Max(TheirLine - AStepBefore, at.X * Ahead));
        return place.X * Ahead > most ? place with { X = most * Ahead } : place;
    }

    /// <summary>Moves him a few steps sideways to where the ball can reach him. Nobody would see him behind an opponent.</summary>
    private Vector3 IntoTheOpen(Vector3 place, Vector3 ball)
    {
        Vector3 best = place;
        float highest = float.MinValue;
        foreach (float gap in Gaps)
        {
            Vector3 point = place with { Z = Math.Clamp(place.Z + gap, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth) };
            float worth = WorthOffering(point, ball, highest);
            bool isNearerToCamera = point.Z < best.Z; // decides between equal places
            if (worth > highest || (worth == highest && isNearerToCamera)) (best, highest) = (point, worth);
        }
        return best;
    }

    /// <summary>Close to the ball and out of the opponents' shadow, but with as short a way as possible.</summary>
    private Vector3 OfferHimself(Vector3 ball)
    {
        Vector3 way = (AtPost - ball).Flat(), best = AtPost;
        way = way.Normalized() * Math.Clamp(way.Length(), SupportFrom, SupportDistance);
        float most = float.MinValue;
        foreach (Quaternion turn in Turns)
        {
            Vector3 point = ball + Vector3.Transform(way, turn);
            if (Math.Abs(point.Z) > PitchMeasures.HalfWidth || Math.Abs(point.X) > PitchMeasures.HalfLength) continue;
            float worth = WorthOffering(point, ball, most, point.X * Ahead * Onwards);
            if (worth > most) (best, most) = (point, worth);
        }
        return best;
    }

    /// <summary>Whether the ball can get there, and what he could do with it.</summary>
    /// <param name="least">PERF: if it is worth less than this, the answer is only some lower value than this.</param>
    private float WorthOffering(Vector3 point, Vector3 ball, float least, float bonus = 0)
    {
        float way = Vector3.Distance(point, Spot) * Laziness, astray = Vector3.Distance(point, AtPost) * Discipline;
        float room = Outlook.PressureFrom, apart = ApartFrom, open = 1; // ideal, until he has looked
        if (Worth() >= least) open = Outlook.Openness(ball, point);
        if (Worth() >= least) apart = Math.Min(RoomFromMates(point), apart);
        if (Worth() >= least) room = Math.Min(Outlook.Room(point), room);
        return Worth();

        float Worth() => room + apart + Outlook.OpenWay * open - way - astray + bonus;
    }

    /// <summary>Includes the places to which they are running. Otherwise everybody would run to the same one.</summary>
    private float RoomFromMates(Vector3 point)
    {
        float least = float.MaxValue;
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (Object.ReferenceEquals(mate, Man)) continue;
            float now = Vector3.DistanceSquared(point, mate.Spot), soon = Vector3.DistanceSquared(point, mate.TargetPosition);
            least = float.MinNative(least, float.MinNative(now, soon));
        }
        return MathF.Sqrt(least);
    }

    // ---------------------------------------------------------------- with it

    /// <summary>He carries the ball to his place in attack. Close to the goal, or once he has come that far, he goes for goal instead.</summary>
    public Vector3 WhereToCarry()
    {
        Vector3 place = Man.OffenseFormationPosition, goal = AiTeam!.Opponents!.BrankaPosition;
        if (Outlook.ToGoalLine > GoesForGoal && (place.X - Spot.X) * Ahead > OffTheBall.SpringStartRange) return place;
        goal.X -= GoalRoom * Ahead;
        // He runs down the wing for a cross while nobody blocks it.
        if (Outlook.IsOnWing && Outlook.ToGoalLine > 2 * GoalRoom
            && Outlook.Room(Spot + new Vector3(WingRoom * Ahead, 0, 0)) > WingRoom) goal.Z = Spot.Z;
        return goal;
    }

    /// <summary>How far to the side a carrier runs to get round an opponent in his way. He chooses the open side.</summary>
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
