using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Guesses to whom the user wants to pass. <see cref="Delivery"/> then decides where to play the ball for that receiver.</summary>
internal sealed class Receivers(PlayerInputManager hands) : HandsPart(hands)
{
    public const float ShortestMeant = 12; // units: a shorter press means a receiver at about this distance

    // Cosine of the widest angle between push and receiver.
    private const float PassCone = 0.6f;
    private const float ExactCone = 0.95f; // in lessons about aiming

    // Degrees on the screen between push and receiver. A stick can point anywhere, arrows only in eight directions.
    private const float WidestByStick = 30, WidestByArrows = 42;
    private const float NextArrow = 22.5f; // from here on the user would have pressed other arrows
    private const float RoughlyThere = 70; // for a second try, if nobody is found

    // Candidates are compared by a cost in units. It begins with the distance to the place that is meant, and these are added.
    private const float AsideFactor = 1.6f; // a unit beside the line costs more than one too near or too far along it
    private const float DegreeByStick = 2, DegreeByArrows = 1; // for each degree beside the push
    private const float DegreeBeyondNextArrow = 3; // for each degree beyond NextArrow
    private const float OutOfSight = 40;
    private const float WasMarked = 20; // less for the receiver who is marked already
    private const float Blocked = 30; // an opponent stands right in front of the ball
    private const float TooNearPerUnit = 4; // for each unit below half of what a long press asks for

    private const float TooFar = 45; // units: in matches nobody means a receiver who is this much farther away than the press was long
    private const float JustOutside = 0.8f; // if this share of the way to a receiver is in the picture, the user knows that he is there

    /// <summary>Passes go to a player, not to a place. In lessons a goalkeeper throws to a place.</summary>
    public bool PassesToAMan => SteersOutfield || (OpenPlay && Game is { IsMatch: true });
    public Vector3 PassAim(Team team) => SteersOutfield ? Aiming.Aim : Aiming.OutOfTheGoal(Aiming.Aim, team);
    public static float LongestPassOf(SoccerPlayer player) =>
        player is { Type: FieldObjectType.Goalkeeper, BallInHands: true } ? Kicks.MaxPassDistanceGk : Kicks.MaxPassDistance;

    /// <summary>The player to whom a pass would go now. Mark, camera and pass all use him.</summary>
    public SoccerPlayer? LikelyReceiver => PassPress.Lit ?? Find();

    /// <summary>Finds that player anew. While the gauge fills, he is farther away.</summary>
    public SoccerPlayer? Find()
    {
        float gauge = PowerBooster?.ShotPower ?? 0, shot = ShootPress.ShootDown ? gauge : 0;
        if (State == GameState.BrankarKickIn && PassPress.PassDown) return SetPieceReceivers.OfShortGoalKick();
        if (State == GameState.BrankarKickIn) return SetPieceReceivers.OfGoalKick(shot);
        if (!PassesToAMan || Player is not { HasBall: true, ParentTeam: { } team } player) return null;
        if (player.PassTarget is { } chosen) return chosen;
        if (CanThrowIn) return SetPieceReceivers.OfThrow(team, player, shot);
        if (Situation.IsCorner) return SetPieceReceivers.OfCorner(team, shot);
        if (!OpenPlay) return null;
        if (ShootPress.ShootDown && IsKeepersKick) return SetPieceReceivers.OfKickOut(team, player, ShootPress.PowerOfKickOut(shot));
        float power = PassPress.PassDown ? gauge : 0;
        return MeantReceiver(team, player, PassAim(team), Game is { IsMatch: true } ? FindsAt(power) : MeantLength(power));
    }

    /// <summary>The user steers his goalkeeper in open play, so shoot kicks the ball out.</summary>
    public bool IsKeepersKick => OpenPlay && !SteersOutfield && Game is { IsMatch: true };

    /// <summary>
    /// The distance at which a press in a match looks for the receiver. A short press means somebody nearby, and the mark moves outwards while the
    /// key is held: slowly at first, so that it leaves out nobody. The pass is lifted only later: see <see cref="MeantLength"/>.
    /// </summary>
    private static float FindsAt(float power) =>
        Mathx.InverseLerp(ShortPress, 1, power) is > 0 and var part
            ? Mathx.Lerp(ShortestMeant, Kicks.MaxPassDistance, part * part) : Kicks.MinPassDistance;

    /// <summary>The distance that the length of a press stands for: any tap means somebody nearby, a longer press a long ball.</summary>
    public static float MeantLength(float power)
    {
        const float longBall = 30; // units
        return Beyond(power) is > 0 and var part ? Mathx.Lerp(longBall, Kicks.MaxPassDistance, part) : Kicks.MinPassDistance;
    }

    /// <summary>Cost of a receiver who is nearer or farther than the press asks for.</summary>
    private static float BesideLength(float distance, float length)
    {
        float wanted = MathF.Max(length, ShortestMeant), tooNear = length > ShortestMeant ? MathF.Max(0, length / 2 - distance) : 0;
        return MathF.Abs(distance - wanted) + tooNear * TooNearPerUnit;
    }

    /// <summary>How much longer a press is than any tap, from 0 to 1.</summary>
    public static float Beyond(float power) => Mathx.InverseLerp(Tap, 1, power);

    // Shares of the gauge.
    public const float Tap = 0.6f; // 0.4 seconds: a press up to this length only chooses the receiver, and the pass stays low
    public const float ShortPress = 0.3f; // 0.2 seconds: hardly any press is shorter

    /// <summary>
    /// The receiver in about this direction and at about this distance. The camera looks flat over the pitch, so the user pushes towards the player
    /// as he appears on the screen.
    /// </summary>
    public SoccerPlayer? MeantReceiver(Team team, SoccerPlayer passer, Vector3 direction, float length)
    {
        if (!OpenPlay || Game is not { IsMatch: true })
            return OnHisLine(team, passer, length) ?? PushedAt(team, passer)
                ?? MeantReceiver(team, passer, direction, length, Game is { AimsExactly: true } ? ExactCone : PassCone)
                ?? (Game?.Interceptors(team) != null ? Freest(team, passer, direction, length) : null); // into the open would be to an opponent
        SoccerPlayer? meant = Aiming.Points ? SeenReceiver(team, passer, length) ?? SeenReceiver(team, passer, length, RoughlyThere) : null;
        // Nobody is there, for example because the player has run to the edge of the pitch. The user still wants to pass.
        return meant ?? Freest(team, passer, direction, length);
    }

    /// <summary>
    /// For a player who stands and only turns, a line on the grass shows the direction. Arrow keys can't point at everybody, so unless the push is too
    /// new for that, they mean the player on this line (as it will be at the end of the turn), and nobody beside it.
    /// </summary>
    private SoccerPlayer? OnHisLine(Team team, SoccerPlayer passer, float length)
    {
        const float onLine = 0.997f; // cosine
        const float seesLineAfter = 0.25f; // seconds
        bool isSeen = !Steering.PointedByStick && CurrentController!.LockedMovement && Steering.PushedFor > seesLineAfter;
        Vector3 line = Steering.IsPushed ? Steering.Pointed.Normalized() : passer.Object.Forward;
        return isSeen ? MeantReceiver(team, passer, line, length, onLine) : null;
    }

    /// <summary>
    /// In a lesson, the receiver nearest to the push on the screen, where directions differ from those on the pitch. A player who only turns has chosen
    /// him by stick for as long as he has the ball.
    /// </summary>
    private SoccerPlayer? PushedAt(Team team, SoccerPlayer passer)
    {
        float beside = Steering.PointedByStick ? 15 : WidestByStick; // degrees; arrows often point between two players
        bool isChosen = Steering.PointedByStick && CurrentController!.LockedMovement && Steering.PointedTime > Kicks.OwnerSince;
        if (!OpenPlay || !(Aiming.HasJustPointed || isChosen) || Eyes == null) return null;
        (SoccerPlayer? best, float least) = (null, beside);
        Vector2 push = StickView.Towards(World, Steering.Pointed), feet = Pointing.PixelOf(passer.Position);
        foreach (SoccerPlayer? mate in team.Players)
            if (mate is { Type: FieldObjectType.FieldPlayer } && mate != passer
                && Mathx.Angle(new Vector3(Pointing.PixelOf(mate.Position) - feet, 0), new Vector3(push, 0)) is var off && off < least)
                (best, least) = (mate, off);
        return best;
    }

    /// <summary>
    /// The receiver in the direction of the push on the screen, at the distance that the press asks for, and preferably unmarked. The goalkeeper only
    /// if there is nobody else. PERF: marks and cameras ask in every frame.
    /// </summary>
    /// <param name="within">Widest angle in degrees. Null: the usual one for a stick or for arrows.</param>
    private SoccerPlayer? SeenReceiver(Team team, SoccerPlayer passer, float length, float? within = null)
    {
        if (OtherTeam(team) is not { } opponents) return null;
        (float usual, float degree) = Steering.PointedByStick ? (WidestByStick, DegreeByStick) : (WidestByArrows, DegreeByArrows);
        bool isTurned = UpdateWays(team, passer); // arrows and key may go down together: then the first mark was for the old direction
        bool goesOn = length > Kicks.MinPassDistance; // holding on asks for somebody farther away
        float marked = isTurned || goesOn ? 0 : WasMarked;
        float nearest = !isTurned && goesOn && PassPress.Lit is { } lit ? (lit.Position - passer.Position).Flat().Length() : 0;
        var push = new Vector3(StickView.Towards(World, Steering.Pointed), 0);
        (SoccerPlayer? best, float least) = (null, float.MaxValue);
        for (int i = 0; i < team.Players.Length; i++)
        {
            if (team.Players[i] is not { } mate || mate == passer) continue;
            float beside = Mathx.Angle(new Vector3(ways[i], 0), push);
            Vector3 way = (mate.Position - passer.Position).Flat();
            float distance = way.Length();
            float off = beside * degree + MathF.Max(0, beside - NextArrow) * DegreeBeyondNextArrow + BesideLength(distance, length)
                - (mate == PassPress.Lit ? marked : 0);
            if (beside > (within ?? usual) || off >= least || (distance < nearest && mate != PassPress.Lit)) continue;
            if (within != null && distance > MathF.Max(length, ShortestMeant) + TooFar) continue;
            if (mate.Type == FieldObjectType.Goalkeeper) off += 2 * PitchMeasures.HalfLength;
            else if (!Eyes!.Sees(passer.Position + way * JustOutside)) off += OutOfSight;
            off += Opposition.Costs(opponents, passer, mate, way, distance);
            if (off >= least) continue;
            if (mate != PassPress.Lit && Opposition.Blocks(opponents, passer.Position, way, distance)) off += Blocked;
            if (off < least) (best, least) = (mate, off);
        }
        return best;
    }

    // Directions to the team-mates on the screen, by their index in the team, as they were when the user pointed. While he holds the key they run on,
    // and he still means the one whom he saw there.
    private Vector2[] ways = [];
    private Vector3 pointedThen;

    /// <returns>Whether the user points in another direction than before.</returns>
    private bool UpdateWays(Team team, SoccerPlayer passer)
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
            // Nobody means a player behind the camera.
            ways[i] = to.Z > 0 ? new Vector2(to.X - feet.X, to.Y - feet.Y) : -StickView.Towards(World, Steering.Pointed);
        }
        return isTurned;
    }

    /// <summary>The receiver for a tap on the grass near the passer, which only gives a direction.</summary>
    public SoccerPlayer? ReceiverTowards(Team team, SoccerPlayer passer, Vector3 place)
    {
        Vector3 way = (place - passer.Position).Flat();
        return MeantReceiver(team, passer, way.Normalized(), way.Length(), PassCone) ?? Freest(team, passer, way.Normalized(), way.Length());
    }

    /// <summary>The receiver in this direction on the pitch. The goalkeeper only if there is nobody else.</summary>
    private SoccerPlayer? MeantReceiver(Team team, SoccerPlayer passer, Vector3 direction, float length, float cone)
    {
        Team? opponents = Game is { IsMatch: true } ? OtherTeam(team) : null;
        float farthest = opponents == null ? float.MaxValue : MathF.Max(length, ShortestMeant) + TooFar;
        SoccerPlayer? best = null;
        float least = float.MaxValue;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate == null || mate == passer || mate is { Type: FieldObjectType.Goalkeeper, IsDummy: true }) continue;
            Vector3 way = (mate.Position - passer.Position).Flat();
            float along = Vector3.Dot(way, direction), distance = way.Length();
            if (along <= distance * cone || distance > farthest) continue;
            float aside = MathF.Sqrt(MathF.Max(0, distance * distance - along * along));
            float off = aside * AsideFactor + MathF.Abs(along - MathF.Max(length, ShortestMeant))
                + (mate.Type == FieldObjectType.Goalkeeper ? 2 * PitchMeasures.HalfLength : 0);
            if (off < least && opponents != null) off += Opposition.Costs(opponents, passer, mate, way, distance);
            if (off >= least || (opponents != null && OpenPlay && Opposition.Blocks(opponents, passer.Position, way, distance))) continue;
            (best, least) = (mate, off);
        }
        return best;
    }

    /// <summary>
    /// The user points ahead, but all who could get his pass are behind his player. Once the ball is there, he sees that by the mark. For a pass that
    /// was pressed before, it would be a surprise.
    /// </summary>
    public bool WouldSurprise(float power)
    {
        const float clearlyBehind = -0.4f; // cosine
        return IsMatchPlay && Aiming.Points && Player is { ParentTeam: { } team } me
            && MeantReceiver(team, me, PassAim(team), MeantLength(power)) is { } mate
            && Vector3.Dot((mate.Position - me.Position).Flat().Normalized(), Steering.Pointed.Normalized()) < clearlyBehind;
    }

    /// <summary>
    /// The safest receiver, for a user who points nowhere or where nobody is. He is near, with a free way, and hardly ever behind the passer: a ball
    /// that goes left when the user pushes right looks like a bug.
    /// </summary>
    public SoccerPlayer? Freest(Team team, SoccerPlayer passer, Vector3 direction, float length)
    {
        // Costs in units.
        const float behind = 30; // less by as much for a player straight ahead
        const float againstPush = 60; // on top of that, if the user points the other way
        const float blocked = 40;
        if (OtherTeam(team) is not { } opponents) return null;
        SoccerPlayer? best = null;
        float least = float.MaxValue;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == passer) continue;
            Vector3 way = (mate.Position - passer.Position).Flat();
            float distance = way.Length(), ahead = Vector3.Dot(way, direction) / distance;
            float off = BesideLength(distance, length) - (ahead < 0 && Aiming.Points ? behind + againstPush : behind) * ahead;
            if (off < least) off += blocked * Opposition.InTheWay(opponents, passer.Position, way, distance);
            if (off < least) (best, least) = (mate, off);
        }
        return best;
    }
}
