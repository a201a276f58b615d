using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Guesses where the user aims: keys know eight directions, and thumbs not many more. How far the ball then misses that place is decided in
/// <see cref="Straying"/>.
/// </summary>
internal sealed class Aiming(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Of shots by button, along and up the goal.</summary>
    private const float WidestAim = PitchMeasures.GoalHalfWidth - 1.5f;
    public const float CornerAim = 8.2f, LowestShot = 0.8f, HighestShot = 5;
    /// <summary>
    /// Whoever just shoots at the goal hits it so far beside its middle: one of four gets past a keeper who is on his own, for corners must
    /// be meant.
    /// </summary>
    private const float JustPastHim = 5.2f;
    /// <summary>
    /// Sine of the angle in the picture from which a push is meant for one side of the goal; a thumb that points nearer to a post than to the middle
    /// means it sooner, but no thumb is quite steady.
    /// </summary>
    private const float ClearlyAside = 0.2f, HardlyAside = 0.07f;
    /// <summary>Units: no thumb tells the sides of the goal apart so near its middle.</summary>
    private const float AboutTheMiddle = 3;
    /// <summary>Cosine of the widest angle between where he looks and the goal at which he still means it.</summary>
    private const float MeansTheGoal = 0.5f;
    /// <summary>
    /// In a match, within range, nobody who shoots means anything else than the goal: unless he runs straight away from it. From the near
    /// side of the box "right and down" on the slanted picture leads a third of a turn off the goal, and means its near corner.
    /// </summary>
    public const float BeforeTheGoal = 45, BackToTheGoal = -0.8f;
    private const float WithinRange = 70;
    /// <summary>From farther behind the halfway line he clears the ball.</summary>
    private const float OwnHalf = PitchMeasures.HalfLength + 10;
    /// <summary>
    /// A stick or an arrow key is pushed, or was a moment ago: fingers leave the direction before they kick. What he has shown while he pressed for a
    /// kick counts until the ball has left.
    /// </summary>
    public bool HasJustPointed => Steering.PointedTime > Math.Min(Time.Now, kickBegan) - PointedRemains;
    private const float PointedRemains = 0.15f;
    private double kickBegan = double.PositiveInfinity;

    /// <summary>
    /// The side of the goal that the keeper left open as he began: the mark lies there, and does not jump to the other post with a step of his.
    /// </summary>
    private float openSide;

    public void BeginKick() => (kickBegan, openSide) = (Time.Now, 0);
    public void EndKick() => kickBegan = double.PositiveInfinity;

    /// <summary>And his man may move there.</summary>
    public bool Points => !CurrentController!.LockedMovement && HasJustPointed && Steering.Pointed != Vector3.Zero;

    /// <summary>Where the user points, also while his player cannot follow yet; else where the player looks.</summary>
    public Vector3 Aim => Points ? Steering.Pointed : CurrentController!.LookDirection;

    /// <summary>
    /// The corner towards which he looks, or in a match the one at which the user points; straight at the goal, the one that the keeper
    /// leaves open. Power lifts the ball and in the end scatters it. Whoever shoots in a match and points nowhere means the goal, wherever
    /// his man looks; out of his own half he clears the ball where he points.
    /// </summary>
    /// <returns>None when he looks elsewhere: then the ball just goes there.</returns>
    public Vector3? GoalAim(SoccerPlayer player)
    {
        if (OtherTeam(player.ParentTeam) is not { } other || Stadium.Instance is not { } stadium) return null;
        bool inMatch = Game is { IsMatch: true };
        Branka goal = stadium.Branka((int)other.FieldSide);
        Vector3 from = Ball!.Position, way = (goal.GetCorner(0) with { Z = 0 } - from).Flat();
        Vector3 look = (inMatch && !Points ? way : Aim.Flat()).Normalized();
        bool before = (inMatch || Game is { GoalIsMeant: true }) && way.Length() < (inMatch ? WithinRange : BeforeTheGoal);
        bool sideways = look.X * way.X <= 0;
        if (!IsMeant(before ? BackToTheGoal : MeansTheGoal) || (sideways && !before)) return null;
        float height = Mathx.Lerp(LowestShot, HighestShot, player.ShotPower);
        if (inMatch && way.Length() > OwnHalf) return from + look * way.Length() + Vector3.UnitY * height;

        float z = inMatch ? PostMeant(goal, from) : sideways ? MathF.CopySign(WidestAim, look.Z) : from.Z + look.Z / look.X * way.X;
        if (Game is { AimsExactly: true }) return new Vector3(from.X + way.X, height, z);
        if (MathF.Abs(z) < AboutTheMiddle && Game is { SideMeant: not 0 and var side }) z = MathF.CopySign(CornerAim, side);
        if (MathF.Abs(z) < CornerAim / 2)
            z = inMatch && other.Brankar is { } guard ? PastTheKeeper(guard.Position, from, way.X)
                : CornerAim * ((other.Brankar is { } keeper ? keeper.Position.Z > 0 : z < 0) ? -1 : 1);
        z = InsideTheNearPost(Math.Clamp(z, -WidestAim, WidestAim), from, way.X);
        return new Vector3(from.X + way.X, height, z);

        // Arrows lead only straight or slantwise: from the side of the goal, past the post for which that is meant.
        bool IsMeant(float cone) => Leads(0) >= cone || (!inMatch && MathF.Max(Leads(-WidestAim), Leads(WidestAim)) >= cone);
        float Leads(float toZ) => Vector3.Dot((way with { Z = toZ - from.Z }).Normalized(), look);
    }

    /// <summary>
    /// The keeper lies at his feet: who pushes to one side shoots past him, who just goes on lifts the ball over him.
    /// </summary>
    public Vector3? OverTheKeeper(SoccerPlayer player)
    {
        const float atHisFeet = 7, nearest = 6, height = 2.6f, aside = 4, upAndDown = 1.5f;
        if (Game is not { IsMatch: true } || OtherTeam(player.ParentTeam) is not { Brankar: { Controller.IsDownForMates: true } keeper } other
            || Stadium.Instance?.Branka((int)other.FieldSide) is not { } goal) return null;
        Vector3 from = Ball!.Position, line = goal.GetCorner(0) with { Z = 0 };
        float toLine = MathF.Abs(line.X - from.X);
        bool isInRange = toLine is >= nearest and <= BeforeTheGoal;
        bool liesBeforeHim = Vector3.Distance(keeper.Position, from) <= atHisFeet && MathF.Abs(line.X - keeper.Position.X) <= toLine;
        if (!isInRange || !liesBeforeHim || PostMeant(goal, from) != 0) return null;
        return line with { Y = height + Random.Range(-upAndDown, upAndDown), Z = Random.Range(-aside, aside) };
    }

    /// <summary>
    /// In a match, near the goal, the camera looks slantwise over the pitch, and who pushes up and ahead means the post that he sees
    /// higher up, not where that way would lead over the ground.
    /// </summary>
    /// <returns>How far that post is off the middle; 0 for whoever just pushes towards the goal.</returns>
    private float PostMeant(Branka goal, Vector3 from)
    {
        if (!Points || Eyes == null) return 0;
        Vector2 feet = Pointing.PixelOf(from.Flat()), push = StickView.Towards(World, Steering.Pointed);
        Vector3 near = goal.GetCorner(0), far = goal.GetCorner(1);
        Vector2 middle = Vector2.Normalize(WayTo(near) + WayTo(far)); // right before the goal the middle of its line looks like the farther post
        Vector3 post = Vector2.Dot(push, WayTo(near)) > Vector2.Dot(push, WayTo(far)) ? near : far;
        float clearly = Steering.PointedByStick ? Math.Clamp(Aside(WayTo(post)) / 2, HardlyAside, ClearlyAside) : ClearlyAside;
        return Aside(push) < clearly ? 0 : post.Z;

        Vector2 WayTo(Vector3 place) => Vector2.Normalize(Pointing.PixelOf(place) - feet);
        float Aside(Vector2 way) => MathF.Abs(way.X * middle.Y - way.Y * middle.X);
    }

    /// <summary>On the side that the keeper leaves more open, as the shooter sees it.</summary>
    private float PastTheKeeper(Vector3 keeper, Vector3 from, float ahead)
    {
        const float nearest = 0.1f;
        float share = Math.Clamp((keeper.X - from.X) / ahead, nearest, 1), covered = from.Z + (keeper.Z - from.Z) / share;
        if (openSide == 0 || kickBegan > Time.Now) openSide = covered > 0 ? -1 : 1;
        return JustPastHim * openSide;
    }

    /// <summary>Who shoots from beside the goal has the near post in his way.</summary>
    public static float InsideTheNearPost(float z, Vector3 from, float ahead)
    {
        const float room = 1.2f;
        float aside = MathF.Max(0, MathF.Abs(from.Z) - MathF.Abs(z)) / MathF.Max(1, MathF.Abs(ahead));
        return z * from.Z > 0 ? MathF.CopySign(MathF.Max(0, MathF.Abs(z) - aside * room), z) : z;
    }

    /// <summary>A save may leave the user pressing towards his own goal: his keeper must not throw the ball into it.</summary>
    public static Vector3 OutOfTheGoal(Vector3 direction, Team team)
    {
        float ahead = team.FieldSide.Attack();
        return direction.X * ahead > 0.3f ? direction : new Vector3(ahead, 0, Math.Clamp(direction.Z, -0.7f, 0.7f)).Normalized();
    }
}
