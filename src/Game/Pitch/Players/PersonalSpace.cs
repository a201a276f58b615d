using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Men leave each other room. Who runs goes round the others, and comes to a duel from the side, where one sees both men. Bodies are
/// firm: who runs into somebody in spite of it slides off him. And whoever still covers another for those who look on is drawn a step
/// beside him.
/// </summary>
public sealed partial class PersonalSpace : Component
{
    /// <summary>Who is farther off is nobody's concern.</summary>
    private const float Sight = 16;

    /// <summary>
    /// Between the middles of two on their feet. Rivals who reach for a ball that nobody runs with get nearer, or they would never have it.
    /// From the long axis of somebody who lies there; and from a goalkeeper who has the ball.
    /// </summary>
    private const float Width = 2.5f, WidthAtBall = 1.7f, WidthOfLying = 1.5f, WidthOfPile = 2.6f, WidthOfKeeper = 3.5f;
    /// <summary>One behind the other covers him: into the picture room counts so much less.</summary>
    private const float Deep = 0.7f;
    /// <summary>From his middle to his head or feet.</summary>
    private const float HalfLength = 1.6f, Close = HalfLength + WidthOfKeeper;
    /// <summary>
    /// Part of the overlap that is gone after one frame, and so many units a second faster than they close in: nobody gets any nearer.
    /// With more than the hardest push he would leap aside.
    /// </summary>
    private const float Firmness = 0.5f, Shoves = 5, Hardest = 11;
    /// <summary>
    /// Part of the way that he goes to make room: next to none of a goalkeeper or who takes a set piece, little of who is steered, has the
    /// ball or lies there.
    /// </summary>
    private const float Unmoved = 0.05f, Stubborn = 0.2f;

    /// <summary>So near, each takes care of the other with his arms, or leans into him; and so near a ball they struggle for it.</summary>
    private const float ArmLength = 4.2f, AtTheBall = 3.5f;
    /// <summary>So near they run into each other; and so much farther away than shoulder to shoulder a shoulder has hit.</summary>
    private const float Contact = 3.2f, Hits = 0.5f;
    /// <summary>Whoever jumps over a slide with the ball at his feet is thrown out of his step: as a push of so many units a second.</summary>
    private const float Stumbles = 9;

    private readonly Man[] men = new Man[22];
    private readonly List<(int, int)> closePairs = [];

    private int count;
    private Vector3 ball, seenBall;
    private bool ballIsFree, isOn;

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    private struct Man
    {
        public SoccerPlayer Player;
        public Vector3 Place;
        public BodyPose? Body;
        /// <summary>Squared, to whoever stands nearest.</summary>
        public float Nearest;
        /// <summary>Units a second.</summary>
        public Vector3 Pace;
        public bool IsAtTheBall;
        /// <summary>From his hips to his head while he lies there, else nothing.</summary>
        public Vector3 Along;
        /// <summary>See <see cref="AbstractController.Detour"/>.</summary>
        public Vector3 Detour;
        /// <summary>To his right in the picture, and how far to there he shall be drawn.</summary>
        public Vector3 Right;
        public float Aside;
        /// <summary>As he is drawn: see <see cref="FollowPicture"/>.</summary>
        public Trunk Trunk;

        public readonly bool Lies => Along != default;
        public readonly bool Slides => Player.Controller.IsSlideFull();
        /// <summary>The ball lies before him and waits.</summary>
        public readonly bool TakesKick => Player is { HasBall: true, GameBall: not { Parent: not null } };
        /// <summary>A goalkeeper whom nobody may touch.</summary>
        public readonly bool HasBallInHands => Player is { Type: FieldObjectType.Goalkeeper, HasBall: true, BallInHands: true };

        public void Notice(in Man other, float squared, bool struggles)
        {
            if (squared >= Nearest) return;
            Nearest = squared;
            if (Body != null) (Body.Beside, Body.Struggles) = (other.Place + (other.Body?.Aside ?? default), struggles);
        }

        public void Move(Vector3 by) => Player.Position = Place += by;
    }

    protected override void LateUpdate()
    {
        if (!Game.MenKeepApart)
        {
            if (isOn) LetThemBe();
            return;
        }
        isOn = true;
        (ball, ballIsFree) = (Ball.Instance?.Position ?? default, Ball.Instance is { HasOwner: false });
        Span<Man> here = Gather();
        closePairs.Clear();
        for (int i = 0; i < here.Length; i++)
            for (int k = i + 1; k < here.Length; k++)
                if (KeepApart(ref here[i], ref here[k])) closePairs.Add((i, k));
        foreach (ref Man man in here)
        {
            if (!Game.IsPlaying) man.Detour = KeepOnPitch(man.Detour, man.Place);
            man.Player.Controller.Detour = man.Detour * MathF.Min(1, Widest / MathF.Max(man.Detour.Length(), Widest));
        }
        if (!World.IsUnseen) ShowApart(here);
    }

    /// <summary>Nobody goes on round somebody who is no longer there.</summary>
    private void LetThemBe()
    {
        isOn = false;
        foreach (ref Man man in Gather())
        {
            man.Player.Controller.Detour = default;
            man.Body?.StepsTo = man.Body.Pushed = default;
        }
    }

    private Span<Man> Gather()
    {
        count = 0;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? p in team.Players)
            {
                if (p is null or { IsDummy: true }) continue;
                p.Controller.MostPace = float.MaxValue;
                p.Controller.IsEntangled = false;
                men[count++] = new Man
                {
                    Player = p, Place = p.Position, Body = p.Object.Get<Animator>()?.Body, Nearest = ArmLength * ArmLength,
                    Pace = p.WayIn(1), IsAtTheBall = p.IsAtTheBall, Along = p.Controller.IsDownForMates ? p.Controller.LiesAlong : default,
                    Right = MainStand.Across(p.Position.X),
                };
            }
        return men.AsSpan(0, count);
    }

    /// <returns>Whether one may cover the other in the picture.</returns>
    private bool KeepApart(ref Man one, ref Man other)
    {
        Vector3 way = (other.Place - one.Place).Flat();
        float squared = way.LengthSquared();
        if (squared >= Sight * Sight) return false;
        if (squared < 1e-4f) way = Vector3.UnitX * 0.02f; // put on one spot
        bool struggle = one.Player.ParentTeam != other.Player.ParentTeam && !one.HasBallInHands && !other.HasBallInHands
            && MathF.Max(Vector3.DistanceSquared(one.Place, ball), Vector3.DistanceSquared(other.Place, ball)) < AtTheBall * AtTheBall;
        if (!one.Lies && !other.Lies) GoRound(ref one, ref other, way, struggle);
        if (squared < Close * Close) Meet(ref one, ref other, way, struggle);
        return MathF.Abs(Vector3.Dot(way, one.Right)) < SoonBefore;
    }

    private void Meet(ref Man one, ref Man other, Vector3 way, bool struggle)
    {
        bool contest = struggle || one.Player.ParentTeam != other.Player.ParentTeam && (one.Player.HasBall || other.Player.HasBall);
        one.Notice(other, way.LengthSquared(), contest);
        other.Notice(one, way.LengthSquared(), contest);
        if (one.Lies || other.Lies)
        {
            one.Player.Controller.IsEntangled = other.Player.Controller.IsEntangled = true;
            if (!other.Lies) JumpOver(one, other, way);
            if (!one.Lies) JumpOver(other, one, -way);
        }
        else if (way.Length() < Contact) Collide(one, other, way);
        way = Between(way, one.Along, other.Along);
        if (AreShoulderToShoulder(one, other) || TacklesHim(one, other) || TacklesHim(other, one))
            Part(ref one, ref other, way, AbstractController.ShoulderToShoulder);
        else if (one.HasBallInHands || other.HasBallInHands) Part(ref one, ref other, way, WidthOfKeeper);
        else if (one.Lies || other.Lies) Part(ref one, ref other, way, one.Lies && other.Lies ? WidthOfPile : WidthOfLying);
        else if (struggle && (ballIsFree || StandsWithBall(one) || StandsWithBall(other))) Part(ref one, ref other, way, WidthAtBall);
        else Part(ref one, ref other, way, Width, Deep);
    }

    /// <summary>Who just stands there with the ball must not keep it by his width alone.</summary>
    private static bool StandsWithBall(in Man man)
    {
        const float stands = 3;
        return man.Player.HasBall && man.Pace.LengthSquared() < stands * stands;
    }

    /// <param name="deep">So much a unit into the picture counts: he has an oval round him, and who runs on slides round it.</param>
    private void Part(ref Man one, ref Man other, Vector3 way, float room, float deep = 1)
    {
        Vector3 behind = way - one.Right * Vector3.Dot(way, one.Right);
        float near = (way - behind * (1 - deep)).Length();
        if (near >= room || near < 0.01f) return;
        Vector3 outwards = (way - behind * (1 - deep * deep)) / near;
        float steep = outwards.Length();
        outwards /= steep;
        float closing = MathF.Max(0, Vector3.Dot(one.Pace - other.Pace, outwards));
        Vector3 steps = outwards * MathF.Min((room - near) / steep * Firmness, MathF.Min(closing + Shoves, Hardest) * Time.DeltaTime);
        float first = Yields(one, other), share = first / (first + Yields(other, one));
        one.Move(-steps * share);
        other.Move(steps * (1 - share));
    }

    /// <summary>
    /// How readily he makes room. His own side does it for the user's man and for a goalkeeper with the ball; of rivals for a ball that
    /// nobody has, who waits for it stands firm and who comes running is turned aside, whoever steers them.
    /// </summary>
    private float Yields(in Man man, in Man other)
    {
        const float never = 1e-4f, sways = 1;
        SoccerPlayer player = man.Player;
        bool areMates = player.ParentTeam == other.Player.ParentTeam;
        if (man.HasBallInHands) return never;
        if (man.Lies) return other.Lies || GlidesPast(man, other) ? 1 : Stubborn;
        if (other.Lies) return GlidesPast(other, man) ? never : 1;
        if (player.IsPlayerControlled && areMates) return never;
        if (ballIsFree && man.IsAtTheBall && other.IsAtTheBall && !areMates) return man.Pace.Length() + sways;
        return player.Type == FieldObjectType.Goalkeeper || (player.HasBall && !Game.IsPlaying) ? Unmoved
            : player.IsPlayerControlled || player.HasBall ? Stubborn : 1;
    }

    /// <summary>Who slides or dives for the ball does not push him off it who has it or goes for it too.</summary>
    private static bool GlidesPast(in Man lying, in Man upright) => upright.Player.HasBall && lying.Slides
        || !lying.Player.Controller.IsOnTheGround && lying.Player.ParentTeam != upright.Player.ParentTeam;

    /// <summary>Both feel it, as hard as they close in on each other; a shoulder that was meant for him is felt fully.</summary>
    private static void Collide(in Man one, in Man other, Vector3 way)
    {
        if (AreShoulderToShoulder(one, other) && way.Length() >= AbstractController.ShoulderToShoulder + Hits) return; // he is not there yet
        Vector3 aside = way.Normalized();
        float force = MathF.Max(0, Vector3.Dot(one.Pace - other.Pace, aside));
        one.Player.Controller.Jostle(aside * -(other.Player.Controller.IsBarging(one.Player) ? AbstractController.HardPush : force));
        other.Player.Controller.Jostle(aside * (one.Player.Controller.IsBarging(other.Player) ? AbstractController.HardPush : force));
    }

    /// <summary>From an arm's length no foot gets to the ball.</summary>
    private static bool TacklesHim(in Man man, in Man carrier) =>
        carrier.Player.HasBall && man.Player.Controller.IsTackling && man.Player.ParentTeam != carrier.Player.ParentTeam;

    private static bool AreShoulderToShoulder(in Man one, in Man other) =>
        one.Player.Controller.IsBarging(other.Player) || other.Player.Controller.IsBarging(one.Player);

    /// <summary>
    /// In a moment one would be in the other: who runs jumps over him, unless he is getting up already; over a slide everybody does.
    /// </summary>
    /// <param name="way">From the lying man to the other.</param>
    private static void JumpOver(in Man lying, in Man upright, Vector3 way)
    {
        const float takesOff = 0.12f, slow = 5, steps = 2, legs = 0.8f, legsOfRival = 1.7f;
        bool stepsAside = lying.HasBallInHands && -Vector3.Dot(upright.Pace, way.Normalized()) < Hardest;
        if (stepsAside || lying.Player.Controller.IsGettingUp) return;
        bool slides = lying.Slides && lying.Player.ParentTeam != upright.Player.ParentTeam, isFree = upright.Player.Controller.CanUpdateMovement;
        float pace = upright.Pace.Length(), near = slides ? legsOfRival : legs;
        Vector3 soon = way + (upright.Pace - lying.Pace) * takesOff;
        // The body that one sees is longer than the game's: nobody wades through its arms or shins either.
        if ((slides || pace > steps && isFree) && Between(soon, lying.Along, default, HalfLength * PitchMeasures.Stature).Length() < near) upright.Body?.Leap();
        if (upright.Player.HasBall && (slides || pace > slow && isFree) && Between(soon, lying.Along, default).Length() < near)
            upright.Player.Controller.Jostle(Between(way, lying.Along, default).Normalized() * Stumbles);
    }

    /// <summary>Between the nearest points of two, each of whom may lie there.</summary>
    /// <param name="half">Of their length.</param>
    private static Vector3 Between(Vector3 way, Vector3 one, Vector3 other, float half = HalfLength)
    {
        float here = 0, there = 0;
        for (int i = 0; i < 3; i++)
        {
            here = Math.Clamp(Vector3.Dot(way + other * there, one), -half, half);
            there = Math.Clamp(Vector3.Dot(one * here - way, other), -half, half);
        }
        return way + other * there - one * here;
    }
}
