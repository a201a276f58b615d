using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>To whom the user means to pass. Where the ball must go for that man knows <see cref="Delivery"/>.</summary>
internal sealed class Receivers(PlayerInputManager hands) : HandsPart(hands)
{
    public const float ShortestMeant = 12;
    private const float PassCone = 0.6f;
    /// <summary>Where aiming is the task: a third of the usual angle.</summary>
    private const float ExactCone = 0.95f;
    /// <summary>A man beside the line counts as this many times farther off than one too near or too far on it.</summary>
    private const float AsideCounts = 1.6f;
    /// <summary>
    /// Degrees in the picture: so far beside a push nobody is meant, and as so many units each of them counts. A stick knows all ways, arrows
    /// only eight.
    /// </summary>
    private const float BesideStick = 30, BesideArrows = 42, DegreeOfStick = 2, DegreeOfArrows = 1;
    /// <summary>Degrees: from there on he would have pressed the next arrows, and so many units each of them counts more.</summary>
    private const float NextArrow = 22.5f, NotThere = 3;
    /// <summary>Degrees, too: if nobody is there whoever stands roughly on that side is meant.</summary>
    private const float RoughlyThere = 70;
    /// <summary>In units, too: rather one whom he sees, and rather the one who is marked already.</summary>
    private const float OutOfSight = 40, WasMarked = 20;
    /// <summary>Part of the way to a man: if that much is in the picture one knows that he is there.</summary>
    private const float JustOutside = 0.8f;
    /// <summary>One at the passer's feet, right before the ball, as so many: it has to go over him.</summary>
    private const float Blocked = 30;
    /// <summary>In matches nobody means a man who is so much farther away than the press was long.</summary>
    private const float OutOfMind = 45;
    /// <summary>Whoever holds on wants the ball to go far: each unit less than half of that counts as so many more.</summary>
    private const float NotFar = 4;

    /// <summary>In a match a goalkeeper's throw, too; some lessons ask him for a place.</summary>
    public bool PassesToAMan => SteersOutfield || (OpenPlay && Game is { IsMatch: true });
    public Vector3 PassAim(Team team) => SteersOutfield ? Aiming.Aim : Aiming.OutOfTheGoal(Aiming.Aim, team);
    public static float LongestPassOf(SoccerPlayer player) =>
        player is { Type: FieldObjectType.Goalkeeper, BallInHands: true } ? Kicks.MaxPassDistanceGk : Kicks.MaxPassDistance;

    /// <summary>To whom a pass would go now: the same man for the mark under him, the camera and the pass.</summary>
    public SoccerPlayer? LikelyReceiver => PassPress.Lit ?? Find();

    /// <summary>While the bar fills it looks farther.</summary>
    public SoccerPlayer? Find()
    {
        if (State == GameState.BrankarKickIn && PassPress.PassDown) return SetPieceReceivers.OfShortGoalKick();
        if (State == GameState.BrankarKickIn) return SetPieceReceivers.OfGoalKick(ShootPress.ShootDown && PowerBooster != null ? PowerBooster.ShotPower : 0);
        if (!PassesToAMan || Player is not { HasBall: true, ParentTeam: { } team } player) return null;
        if (player.PassTarget is { } chosen) return chosen;
        if (CanThrowIn) return SetPieceReceivers.OfThrow(team, player, ShootPress.ShootDown && PowerBooster != null ? PowerBooster.ShotPower : 0);
        if (Situation.IsCorner) return SetPieceReceivers.OfCorner(team, ShootPress.ShootDown && PowerBooster != null ? PowerBooster.ShotPower : 0);
        if (!OpenPlay) return null;
        if (ShootPress.ShootDown && IsKeepersKick) return SetPieceReceivers.OfKickOut(team, player, ShootPress.PowerOfKickOut(PowerBooster?.ShotPower ?? 0));
        float power = PassPress.PassDown && PowerBooster != null ? PowerBooster.ShotPower : 0;
        return MeantReceiver(team, player, PassAim(team), Game is { IsMatch: true } ? FindsAt(power) : MeantLength(power));
    }

    public bool IsKeepersKick => OpenPlay && !SteersOutfield && Game is { IsMatch: true };

    /// <summary>
    /// How far off the man is whom a press in a match finds: a short one means somebody nearby, and then the ring goes on outwards for as long as he
    /// holds. Into the air it goes only later: see <see cref="MeantLength"/>.
    /// </summary>
    private static float FindsAt(float power) =>
        Mathx.InverseLerp(ShortPress, 1, power) is > 0 and var part ? Mathx.Lerp(ShortestMeant, Kicks.MaxPassDistance, part) : Kicks.MinPassDistance;

    /// <summary>How far off the man is who is meant: any tap, however short, means one nearby, and whoever holds on a long ball.</summary>
    public static float MeantLength(float power)
    {
        const float longBall = 30;
        return Beyond(power) is > 0 and var part ? Mathx.Lerp(longBall, Kicks.MaxPassDistance, part) : Kicks.MinPassDistance;
    }

    /// <summary>Units by which a man is nearer or farther than the press was long.</summary>
    private static float BesideLength(float distance, float length)
    {
        float wanted = MathF.Max(length, ShortestMeant), tooNear = length > ShortestMeant ? MathF.Max(0, length / 2 - distance) : 0;
        return MathF.Abs(distance - wanted) + tooNear * NotFar;
    }

    /// <summary>How much longer than any tap.</summary>
    public static float Beyond(float power) => Mathx.InverseLerp(Tap, 1, power);
    /// <summary>0.4 seconds: so long a press may last that only means the man, and lifts no ball.</summary>
    public const float Tap = 0.6f;
    /// <summary>0.2 seconds: no finger comes up much sooner by itself.</summary>
    public const float ShortPress = 0.3f;

    /// <summary>
    /// Who stands about in this direction and about so far away. The camera looks flat over the pitch, and a user pushes towards the
    /// man as he sees him.
    /// </summary>
    public SoccerPlayer? MeantReceiver(Team team, SoccerPlayer passer, Vector3 direction, float length)
    {
        if (!OpenPlay || Game is not { IsMatch: true })
            return OnHisLine(team, passer, length) ?? PushedAt(team, passer)
                ?? MeantReceiver(team, passer, direction, length, Game is { AimsExactly: true } ? ExactCone : PassCone);
        SoccerPlayer? meant = Aiming.Points ? SeenReceiver(team, passer, length) ?? SeenReceiver(team, passer, length, RoughlyThere) : null;
        // Nobody there: he has run to the edge of the pitch, say, and still wants one of his men to have the ball.
        return meant ?? Freest(team, passer, direction, length);
    }

    /// <summary>
    /// Who stands and turns sees a line over the grass: unless he has only just pushed, it means the man on whom it lies, or will when it has
    /// turned to where he pushes, and nobody whom it passes on the way.
    /// </summary>
    private SoccerPlayer? OnHisLine(Team team, SoccerPlayer passer, float length)
    {
        const float onIt = 0.997f, seesIt = 0.25f; // cosine, seconds
        bool isSeen = CurrentController!.LockedMovement && Steering.PushedFor > seesIt;
        Vector3 line = Steering.IsPushed ? Steering.Pointed.Normalized() : passer.Object.Forward;
        return isSeen ? MeantReceiver(team, passer, line, length, onIt) : null;
    }

    /// <summary>In a lesson one turns him towards the man, or just pushes at him as one sees him: the picture is flatter than the pitch.</summary>
    private SoccerPlayer? PushedAt(Team team, SoccerPlayer passer)
    {
        float beside = Steering.PointedByStick ? 15 : BesideStick; // degrees: arrows often lead between two men
        if (!OpenPlay || !Aiming.HasJustPointed || Eyes == null) return null;
        (SoccerPlayer? best, float least) = (null, beside);
        Vector2 push = StickView.Towards(World, Steering.Pointed), feet = Pointing.PixelOf(passer.Position);
        foreach (SoccerPlayer? mate in team.Players)
            if (mate is { Type: FieldObjectType.FieldPlayer } && mate != passer
                && Mathx.Angle(new Vector3(Pointing.PixelOf(mate.Position) - feet, 0), new Vector3(push, 0)) is var off && off < least)
                (best, least) = (mate, off);
        return best;
    }

    /// <summary>
    /// Whoever stands there in the picture, and rather free than covered, near for a tap, farther for a long press; the goalkeeper only when
    /// nobody else does. PERF: marks and cameras ask in every frame.
    /// </summary>
    /// <param name="within">Degrees beside the push; none: as closely as a stick or arrows point.</param>
    private SoccerPlayer? SeenReceiver(Team team, SoccerPlayer passer, float length, float? within = null)
    {
        if (OtherTeam(team) is not { } opponents) return null;
        (float usual, float degree) = Steering.PointedByStick ? (BesideStick, DegreeOfStick) : (BesideArrows, DegreeOfArrows);
        bool isTurned = SeeWays(team, passer); // arrows and key go down in one moment: the first mark was for where he ran
        bool goesOn = length > Kicks.MinPassDistance; // held on, the key asks for somebody farther away
        float marked = isTurned || goesOn ? 0 : WasMarked;
        float nearest = !isTurned && goesOn && PassPress.Lit is { } lit ? (lit.Position - passer.Position).Flat().Length() : 0;
        (SoccerPlayer? best, float least) = (null, float.MaxValue);
        for (int i = 0; i < team.Players.Length; i++)
        {
            if (team.Players[i] is not { } mate || mate == passer) continue;
            float beside = Mathx.Angle(new Vector3(ways[i], 0), new Vector3(StickView.Towards(World, Steering.Pointed), 0));
            Vector3 way = (mate.Position - passer.Position).Flat();
            float distance = way.Length();
            float off = beside * degree + MathF.Max(0, beside - NextArrow) * NotThere + BesideLength(distance, length)
                - (mate == PassPress.Lit ? marked : 0);
            if (beside > (within ?? usual) || off >= least || (distance < nearest && mate != PassPress.Lit)) continue;
            if (mate.Type == FieldObjectType.Goalkeeper) off += 2 * PitchMeasures.HalfLength;
            else if (!Eyes!.Sees(passer.Position + way * JustOutside)) off += OutOfSight;
            off += Opposition.Costs(opponents, passer, mate, way, distance);
            if (mate != PassPress.Lit && Opposition.Blocks(opponents, passer.Position, way, distance)) off += Blocked;
            if (off < least) (best, least) = (mate, off);
        }
        return best;
    }

    /// <summary>
    /// The ways to his men in the picture as he pointed, by their places in the team: while he holds the key they run on, and he still means
    /// whom he saw there.
    /// </summary>
    private Vector2[] ways = [];
    private Vector3 pointedThen;

    /// <returns>Whether he points to another side than before.</returns>
    private bool SeeWays(Team team, SoccerPlayer passer)
    {
        const float sameWay = 0.9f; // cosine
        bool isTurned = Vector3.Dot(pointedThen, Steering.Pointed) <= sameWay;
        if (PassPress.PassDown && ways.Length == team.Players.Length && !isTurned) return false;
        if (ways.Length != team.Players.Length) ways = new Vector2[team.Players.Length];
        pointedThen = Steering.Pointed;
        Vector3 feet = Eyes!.WorldToScreen(passer.Position);
        for (int i = 0; i < ways.Length; i++)
        {
            Vector3 to = team.Players[i] is { } mate ? Eyes.WorldToScreen(mate.Position) : default;
            ways[i] = to.Z > 0 ? new Vector2(to.X - feet.X, to.Y - feet.Y) : -StickView.Towards(World, Steering.Pointed); // behind the eye is nobody
        }
        return isTurned;
    }

    /// <summary>A tap on the grass near the passer himself: nobody is there, but he wants one of his men to have the ball.</summary>
    public SoccerPlayer? ReceiverTowards(Team team, SoccerPlayer passer, Vector3 place)
    {
        Vector3 way = (place - passer.Position).Flat();
        return MeantReceiver(team, passer, way.Normalized(), way.Length(), PassCone) ?? Freest(team, passer, way.Normalized(), way.Length());
    }

    /// <summary>Over the ground; the goalkeeper only when nobody else does.</summary>
    private SoccerPlayer? MeantReceiver(Team team, SoccerPlayer passer, Vector3 direction, float length, float cone)
    {
        Team? opponents = Game is { IsMatch: true } ? OtherTeam(team) : null;
        float farthest = opponents == null ? float.MaxValue : MathF.Max(length, ShortestMeant) + OutOfMind;
        SoccerPlayer? best = null;
        float least = float.MaxValue;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate == null || mate == passer || mate is { Type: FieldObjectType.Goalkeeper, IsDummy: true }) continue;
            Vector3 way = (mate.Position - passer.Position).Flat();
            float along = Vector3.Dot(way, direction), distance = way.Length();
            if (along <= distance * cone || distance > farthest) continue;
            float aside = MathF.Sqrt(MathF.Max(0, distance * distance - along * along));
            float off = aside * AsideCounts + MathF.Abs(along - MathF.Max(length, ShortestMeant))
                + (mate.Type == FieldObjectType.Goalkeeper ? 2 * PitchMeasures.HalfLength : 0);
            if (off < least && opponents != null) off += Opposition.Costs(opponents, passer, mate, way, distance);
            if (off >= least || (opponents != null && OpenPlay && Opposition.Blocks(opponents, passer.Position, way, distance))) continue;
            (best, least) = (mate, off);
        }
        return best;
    }

    /// <summary>
    /// Whoever points nowhere, or where nobody is, just wants to keep the ball: near him, with a free way, and hardly ever behind his back:
    /// a ball that goes left when he pushes right looks like a mistake of the game.
    /// </summary>
    public SoccerPlayer? Freest(Team team, SoccerPlayer passer, Vector3 direction, float length)
    {
        const float turn = 30, barred = 40; // units that a man counts as nearer ahead of him, and as farther off behind an opponent
        if (OtherTeam(team) is not { } opponents) return null;
        SoccerPlayer? best = null;
        float least = float.MaxValue;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == passer) continue;
            Vector3 way = (mate.Position - passer.Position).Flat();
            float distance = way.Length(), ahead = Vector3.Dot(way, direction) / distance;
            float off = BesideLength(distance, length) - turn * ahead
                + barred * Opposition.InTheWay(opponents, passer.Position, way, distance);
            if (off < least) (best, least) = (mate, off);
        }
        return best;
    }
}
