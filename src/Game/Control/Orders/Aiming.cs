using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Guesses where the user aims, because keys only know eight directions, and thumbs not many more. How much the shot then misses is decided in
/// <see cref="Straying"/>.
/// </summary>
internal sealed class Aiming(PlayerInputManager hands) : HandsPart(hands)
{
    // Places in the goal, in units from its middle and from the ground.
    private const float WidestAim = PitchMeasures.GoalHalfWidth - 1.5f;
    public const float CornerAim = 8.2f;
    private const float UnaimedShot = 5.2f; // beside the middle: one in four beats the goalkeeper, because corners should be aimed at
    private const float AboutTheMiddle = 3; // no thumb can tell the sides of the goal apart this near to the middle
    public const float LowestShot = 0.8f, HighestShot = 5;

    // Sine of the angle on the screen between the push and the middle of the goal from which one side is meant. For a stick, half the angle to the
    // post is enough, within these limits: no thumb is quite steady.
    private const float ClearlyAside = 0.2f, HardlyAside = 0.07f;

    // Cosine of the widest angle between push and goal at which a push leads towards the goal.
    private const float MeansTheGoal = 0.5f;

    // Units to the goal.
    public const float BeforeTheGoal = 45;
    private const float OwnHalf = PitchMeasures.HalfLength + 10; // from farther away a shot is a clearance
    /// <summary>
    /// A stick or key points somewhere, or did so a moment ago, because fingers often release the direction before they kick. A direction that was
    /// pointed at during a press counts until the ball has left.
    /// </summary>
    public bool HasJustPointed => Steering.PointedTime > Math.Min(Time.Now, kickBegan) - PointingLasts;
    private const float PointingLasts = 0.15f; // seconds
    private double kickBegan = double.PositiveInfinity;

    /// <summary>
    /// The side of the goal that the keeper left open at the start of the press, as the sign of z. The aim stays there and doesn't jump when he
    /// moves.
    /// </summary>
    private float openSide;

    public void BeginKick() => (kickBegan, openSide) = (Time.Now, 0);
    public void EndKick() => kickBegan = double.PositiveInfinity;

    /// <summary>The user points somewhere, and his player may move there.</summary>
    public bool Points => !CurrentController!.LockedMovement && HasJustPointed && Steering.Pointed != Vector3.Zero;

    /// <summary>Where the user points, even if his player can't follow yet. Otherwise where the player looks.</summary>
    public Vector3 Aim => Points ? Steering.Pointed : CurrentController!.LookDirection;

    /// <summary>
    /// The place at which a shot by key aims. In a match that is the corner to which the user points, or beside the keeper if he points nowhere or
    /// straight at the goal; from the own half it is a clearance in his direction. A push away from the goal has led the player back to the ball, and
    /// the shot still goes forward. In lessons it depends on where the player looks.
    /// </summary>
    /// <returns>Null if the goal isn't meant: the ball then goes in the player's direction.</returns>
    public Vector3? GoalAim(SoccerPlayer player)
    {
        if (OtherTeam(player.ParentTeam) is not { } other || Stadium.Instance is not { } stadium) return null;
        bool inMatch = Game is { IsMatch: true };
        Branka goal = stadium.Branka((int)other.FieldSide);
        Vector3 from = Ball!.Position, way = (goal.GetCorner(0) with { Z = 0 } - from).Flat();
        Vector3 look = Aim.Flat().Normalized();
        bool isClearance = inMatch && way.Length() > OwnHalf, isIntoTouch = isClearance && Points && MathF.Abs(Leads(0)) < MeansTheGoal;
        if (isIntoTouch) look = (look + way.Normalized() * MeansTheGoal).Normalized(); // a little ahead, and not past his own goal
        else if (inMatch && (!Points || Leads(0) < MeansTheGoal)) look = way.Normalized();
        bool isSure = inMatch || (Game is { GoalIsMeant: true } && way.Length() < BeforeTheGoal), sideways = look.X * way.X <= 0;
        if (!isSure && (sideways || MathF.Max(Leads(0), MathF.Max(Leads(-WidestAim), Leads(WidestAim))) < MeansTheGoal)) return null;
        float height = Mathx.Lerp(LowestShot, HighestShot, player.ShotPower);
        if (isClearance) return from + look * way.Length() + Vector3.UnitY * height;

        float z = inMatch ? PostMeant(goal, from) : sideways ? MathF.CopySign(WidestAim, look.Z) : from.Z + look.Z / look.X * way.X;
        if (Game is { AimsExactly: true }) return new Vector3(from.X + way.X, height, z);
        if (MathF.Abs(z) < AboutTheMiddle && Game is { SideMeant: not 0 and var side }) z = MathF.CopySign(CornerAim, side);
        if (MathF.Abs(z) < CornerAim / 2)
            z = inMatch && other.Brankar is { } guard ? PastTheKeeper(guard.Position, from, way.X)
                : CornerAim * ((other.Brankar is { } keeper ? keeper.Position.Z > 0 : z < 0) ? -1 : 1);
        z = InsideTheNearPost(Math.Clamp(z, -WidestAim, WidestAim), from, way.X);
        return new Vector3(from.X + way.X, height, z);

        float Leads(float toZ) => Vector3.Dot((way with { Z = toZ - from.Z }).Normalized(), look);
    }

    /// <summary>A lob over a keeper who lies at the player's feet. A push to one side shoots past him instead.</summary>
    /// <returns>Null if it isn't the moment for a lob.</returns>
    public Vector3? OverTheKeeper(SoccerPlayer player)
    {
        const float atHisFeet = 7, nearestToGoal = 6; // units
        const float height = 2.6f, heightSpread = 1.5f, sideSpread = 4; // units
        if (Game is not { IsMatch: true } || OtherTeam(player.ParentTeam) is not { Brankar: { Controller.IsDownForMates: true } keeper } other
            || Stadium.Instance?.Branka((int)other.FieldSide) is not { } goal) return null;
        Vector3 from = Ball!.Position, line = goal.GetCorner(0) with { Z = 0 };
        float toLine = MathF.Abs(line.X - from.X);
        bool isInRange = toLine is >= nearestToGoal and <= BeforeTheGoal;
        bool liesBeforeHim = Vector3.Distance(keeper.Position, from) <= atHisFeet && MathF.Abs(line.X - keeper.Position.X) <= toLine;
        if (!isInRange || !liesBeforeHim || PostMeant(goal, from) != 0) return null;
        return line with { Y = height + Random.Range(-heightSpread, heightSpread), Z = Random.Range(-sideSpread, sideSpread) };
    }

    /// <summary>
    /// The post to which the user points in a match. Near the goal the camera looks diagonally over the pitch, so "up and ahead" means the post that
    /// appears higher on the screen, not the one in that direction on the ground.
    /// </summary>
    /// <returns>The post's z, or 0 for a push towards the middle.</returns>
    private float PostMeant(Branka goal, Vector3 from)
    {
        if (!Points || Eyes == null) return 0;
        Vector2 feet = Pointing.PixelOf(from.Flat()), push = StickView.Towards(World, Steering.Pointed);
        Vector3 near = goal.GetCorner(0), far = goal.GetCorner(1);
        // Between the posts as seen: near the goal the real middle appears at the far post.
        Vector2 middle = Vector2.Normalize(WayTo(near) + WayTo(far));
        Vector3 post = Vector2.Dot(push, WayTo(near)) > Vector2.Dot(push, WayTo(far)) ? near : far;
        float clearly = Steering.PointedByStick ? Math.Clamp(Aside(WayTo(post)) / 2, HardlyAside, ClearlyAside) : ClearlyAside;
        return Aside(push) < clearly ? 0 : post.Z;

        Vector2 WayTo(Vector3 place) => Vector2.Normalize(Pointing.PixelOf(place) - feet);
        float Aside(Vector2 way) => MathF.Abs(way.X * middle.Y - way.Y * middle.X);
    }

    /// <summary>A place on the side that the keeper leaves more open, as the shooter sees it.</summary>
    private float PastTheKeeper(Vector3 keeper, Vector3 from, float ahead)
    {
        const float leastShare = 0.1f;
        float share = Math.Clamp((keeper.X - from.X) / ahead, leastShare, 1), covered = from.Z + (keeper.Z - from.Z) / share;
        if (openSide == 0 || kickBegan > Time.Now) openSide = covered > 0 ? -1 : 1;
        return UnaimedShot * openSide;
    }

    /// <summary>Moves the aim towards the middle if the near post is in the way of a shot from the side.</summary>
    public static float InsideTheNearPost(float z, Vector3 from, float ahead)
    {
        const float margin = 1.2f;
        float aside = MathF.Max(0, MathF.Abs(from.Z) - MathF.Abs(z)) / MathF.Max(1, MathF.Abs(ahead));
        return z * from.Z > 0 ? MathF.CopySign(MathF.Max(0, MathF.Abs(z) - aside * margin), z) : z;
    }

    /// <summary>
    /// Turns a direction away from the own goal. After a save the user may still push towards it, and the keeper mustn't throw the ball in.
    /// </summary>
    public static Vector3 OutOfTheGoal(Vector3 direction, Team team)
    {
        float ahead = team.FieldSide.Attack();
        return direction.X * ahead > 0.3f ? direction : new Vector3(ahead, 0, Math.Clamp(direction.Z, -0.7f, 0.7f)).Normalized();
    }
}
