namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Draws two players side by side if one would hide the other from the camera, up to a step from their real places. Only clicks on a player follow
/// that; otherwise nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    // Units across the picture.
    private const float Shoulders = 3.4f; // between the spines of two players
    private const float ClearOfBall = 2.4f; // between the ball and a player in front of it
    private const float SoonBefore = 2 * Shoulders; // closer than this, one player may soon be in front of the other

    private const float Hides = 9; // units into the picture within which one player hides another
    private const float Steps = 0.1f; // seconds that the step aside takes, so it begins that early
    private const float Foresees = 0.15f; // seconds in advance at which the side is chosen
    private const float Stays = 0.6f; // weight of the side on which a player is already drawn, so that nobody keeps changing sides
    private const int Rounds = 4; // in a row of three, the middle player must clear two others, which takes several rounds

    private const float Farthest = 3.5f; // the farthest that a player is drawn from his real place
    private const float FarthestAtBall = 2.3f; // less if his foot has to meet the ball

    // How much of the step aside a player makes, compared with others (1).
    private const float StaysPut = 0.01f; // goalkeepers, takers of set pieces and players on the ground
    private const float Carries = 0.5f; // the carrier and the user's player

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
            if (man.Body == null || man.TakesKick) continue; // SeenBall decides where he runs up from
            bool reaches = man.Player.HasBall || man.Body.Lunges || ballIsFree && man.Body.Meets > 0.5f;
            float farthest = reaches ? FarthestAtBall : Farthest;
            man.Body.StepsTo = BeforeGoalLine(man.Right * Math.Clamp(man.Aside, -farthest, farthest), man.Place);
        }
    }

    /// <summary>Nobody makes room by stepping into a net.</summary>
    private static Vector3 BeforeGoalLine(Vector3 step, Vector3 place)
    {
        float outwards = step.X * MathF.Sign(place.X), room = MathF.Max(0, PitchMeasures.HalfLength - MathF.Abs(place.X));
        return outwards > room ? step * (room / outwards) : step;
    }

    /// <summary>Where the ball will be drawn at the end of a step that begins now.</summary>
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

    /// <summary>Nobody may stand between the camera and the ball, except those who play it.</summary>
    private void ShowBall(ref Man man)
    {
        const float playsIt = 3; // units
        Vector3 way = seenBall - (man.Place + man.Pace * Steps);
        float deep = Vector3.Dot(way, Vector3.Cross(man.Right, Vector3.UnitY)), beside = Vector3.Dot(way, man.Right);
        if (man.Body == null || deep < 0 || way.Y + deep * MainStand.LooksDown is < SeenBall.Knees or > PitchMeasures.SeenHeight
            || man.Player.HasBall || man.Player.Controller.IsSlideFull()
            || (ballIsFree && way.Flat().LengthSquared() < playsIt * playsIt)) return;
        man.Aside -= Lacks(beside, beside - Vector3.Dot(man.Body.Aside, man.Right) * Stays, ClearOfBall, -man.Aside);
    }

    /// <summary>How much farther to the right the other player must be drawn.</summary>
    /// <param name="beside">How far to the right he really is, or soon will be.</param>
    /// <param name="side">The side on which he should be seen: negative is left.</param>
    /// <param name="stepped">How far he is already going to be drawn from there.</param>
    private static float Lacks(float beside, float side, float breadth, float stepped)
    {
        side = MathF.CopySign(1, side);
        return side * MathF.Max(0, breadth - (beside + stepped) * side);
    }

    /// <summary>His foot must meet the ball where the other one has it, so he stays where he is. Everybody else makes room for him.</summary>
    private static bool SlidesForBallOf(in Man man, in Man other) =>
        man.SlidesForBall && (other.Player.HasBall || other.Slides);

    private static float StepsAside(in Man man) =>
        man.TakesKick || man.Player.Type == FieldObjectType.Goalkeeper || man.Player.Controller.IsOnTheGround ? StaysPut
        : man.Player.HasBall || man.Player.IsPlayerControlled ? Carries : 1;
}
