namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Two who are close grow together in the picture when one stands right behind the other for whoever looks on. So they are drawn
/// shoulder beside shoulder, a step from where the game has them. Nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    /// <summary>
    /// Across the picture from spine to spine, and from the ball to a man before it; and within which one may soon be before the other.
    /// </summary>
    private const float Shoulders = 3.4f, ClearOfBall = 2.4f, SoonBefore = 2 * Shoulders;
    /// <summary>So deep in the picture one hides the other.</summary>
    private const float Hides = 9;
    /// <summary>Seconds that a step takes: they begin it so early. And so long before they know on which side they will be.</summary>
    private const float Steps = 0.1f, Foresees = 0.15f;
    /// <summary>Of three in a column the one in the middle has two to get clear of: what one round leaves undone, the next one does.</summary>
    private const int Rounds = 4;
    /// <summary>Nobody changes sides for a trifle: so much counts where he is seen already.</summary>
    private const float Stays = 0.6f;
    /// <summary>Farther from his place nobody is drawn; and whose foot goes for the ball must stand where it can meet it.</summary>
    private const float Farthest = 3.5f, FarthestAtBall = 2.3f;

    /// <summary>
    /// How readily they are drawn elsewhere: hardly where foot or hand must meet the ball, nor while they sit on the grass; less with the ball
    /// or the user's ring.
    /// </summary>
    private const float StaysPut = 0.01f, Carries = 0.5f;

    private void ShowApart(Span<Man> here)
    {
        seenBall = BallSoon();
        if (World.Stage.Camera is { } camera)
            foreach (ref Man man in here) man.Right = Vector3.Cross(Vector3.UnitY, man.Place - camera.Object.Position).Normalized();
        for (int i = 0; i < Rounds; i++)
        {
            foreach ((int one, int other) in closePairs) ShowApart(ref here[one], ref here[other]);
            foreach (ref Man man in here) ShowBall(ref man);
        }
        foreach (ref Man man in here)
        {
            if (man.Body == null || man.TakesKick) continue; // where he runs up from, the ball tells
            bool reaches = man.Player.HasBall || man.Body.Lunges || ballIsFree && man.Body.Meets > 0.5f;
            float farthest = reaches ? FarthestAtBall : Farthest;
            man.Body.StepsTo = man.Right * Math.Clamp(man.Aside, -farthest, farthest);
        }
    }

    /// <summary>Where the ball will be drawn when the step that begins now is done.</summary>
    private static Vector3 BallSoon() => Ball.Instance switch
    {
        { Owner: SoccerPlayer carrier } his => his.SeenAt + carrier.WayIn(Steps),
        { IsMoving: true } free => free.SeenAt + free.Movement.Body.Velocity.Flat() * Steps,
        var still => still?.SeenAt ?? default,
    };

    private static void ShowApart(ref Man one, ref Man other)
    {
        if (one.Body == null || other.Body == null || SlidesForBallOf(one, other) || SlidesForBallOf(other, one)) return;
        Vector3 across = one.Right, way = (other.Place - one.Place + (other.Pace - one.Pace) * Steps).Flat();
        float beside = Vector3.Dot(way, across), seen = Vector3.Dot(other.Place + other.Body.Aside - one.Place - one.Body.Aside, across);
        if ((way - across * beside).Length() > Hides) return;
        float breadth = AreShoulderToShoulder(one, other) ? AbstractController.ShoulderToShoulder : Shoulders;
        float soon = beside + Vector3.Dot(other.Pace - one.Pace, across) * Foresees;
        float lacks = Lacks(beside, Mathx.Lerp(soon, seen, Stays), breadth, other.Aside - one.Aside);
        float first = StepsAside(one), share = first / (first + StepsAside(other));
        one.Aside -= lacks * share;
        other.Aside += lacks * (1 - share);
    }

    /// <summary>Nobody stands between the ball and whoever looks on, but for those who play it.</summary>
    private void ShowBall(ref Man man)
    {
        const float playsIt = 3;
        Vector3 way = seenBall - (man.Place + man.Pace * Steps);
        float deep = Vector3.Dot(way, Vector3.Cross(man.Right, Vector3.UnitY)), beside = Vector3.Dot(way, man.Right);
        if (man.Body == null || deep < 0 || way.Y + deep * MainStand.LooksDown is < SeenBall.Knees or > PitchMeasures.SeenHeight
            || man.Player.HasBall || man.Player.Controller.IsSlideFull()
            || (ballIsFree && way.Flat().LengthSquared() < playsIt * playsIt)) return;
        man.Aside -= Lacks(beside, beside - Vector3.Dot(man.Body.Aside, man.Right) * Stays, ClearOfBall, -man.Aside);
    }

    /// <summary>So much farther to the right the other one must be drawn.</summary>
    /// <param name="beside">How far to the right he really is, or soon will be.</param>
    /// <param name="side">On which side he shall be seen: less than 0 on the left.</param>
    /// <param name="stepped">How far he shall be drawn from there already.</param>
    private static float Lacks(float beside, float side, float breadth, float stepped)
    {
        side = MathF.CopySign(1, side);
        return side * MathF.Max(0, breadth - (beside + stepped) * side);
    }

    /// <summary>His foot must meet the ball where the other has it; everybody else makes room for him.</summary>
    private static bool SlidesForBallOf(in Man man, in Man other) =>
        man.Player.Controller.IsSlideFull() && (other.Player.HasBall || other.IsAtTheBall || other.Player.Controller.IsSlideFull());

    private static float StepsAside(in Man man) =>
        man.TakesKick || man.Player.Type == FieldObjectType.Goalkeeper || man.Player.Controller.IsOnTheGround ? StaysPut
        : man.Player.HasBall || man.Player.IsPlayerControlled ? Carries : 1;
}
