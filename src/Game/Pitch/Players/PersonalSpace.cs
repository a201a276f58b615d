using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Footballers are solid: who runs into somebody is turned aside, and both lose a step. Two on the ground lie beside each other, and
/// who is up goes round somebody who lies there. Mostly they see each other come, and make way.
/// </summary>
public sealed partial class PersonalSpace : Component
{
    /// <summary>
    /// Between the middles of two on their feet who are beside each other for the stand: with less they look like one man. Rivals who reach
    /// for a ball that nobody runs with get nearer, or they would never have it.
    /// </summary>
    private const float Width = 2.5f, WidthAtBall = 1.7f, WidthOfKeeper = 4;
    /// <summary>One behind the other covers him: into the picture room counts so much less, and who comes from there is turned to his side.</summary>
    private const float Deep = 0.5f;
    /// <summary>So near they lean into each other.</summary>
    private const float Shoulder = 2.8f;
    /// <summary>
    /// Part of the overlap that is gone after one frame, and so many units a second faster than they close in: nobody gets any nearer.
    /// With more than the hardest push he would leap aside.
    /// </summary>
    private const float Firmness = 0.55f, Shoves = 5, Hardest = 11;

    /// <summary>Units a second: so fast everybody leaves a goalkeeper alone who has just taken the ball.</summary>
    private const float StepsAway = 11;
    private const float LyingWidth = 2.8f, LyingFirmness = 0.15f;
    /// <summary>Of a man on his feet from the long axis of one who lies or slides, and how far that reaches from his middle.</summary>
    private const float Clear = 1.5f, ClearOfKeeper = 3, Beside = 1.25f, HalfLength = 1.6f, AsideFirmness = 0.4f;
    /// <summary>A man's length counts too, or the others would meet it all at once.</summary>
    private const float Close = HalfLength + ClearOfKeeper;
    /// <summary>Of the way that the two must part, he who lies goes so much.</summary>
    private const float Lying = 0.2f;
    /// <summary>So near, each takes care of the other with his arms; and so near a ball they struggle for it.</summary>
    private const float ArmLength = 3.2f, AtTheBall = 3.5f;

    /// <summary>Whoever jumps over a slide with the ball at his feet is thrown out of his step: as a push of so many units a second.</summary>
    private const float Stumbles = 9;

    private readonly Man[] men = new Man[22];
    private readonly List<(int, int)> closePairs = [];

    private Vector3 ball;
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
        /// <summary>Units a second: how he runs, and how he would like to make way for the others.</summary>
        public Vector3 Pace, Wish;
        /// <summary>How readily he makes way.</summary>
        public float Yields;
        public bool IsAtTheBall;
        /// <summary>See <see cref="AbstractController.Detour"/>.</summary>
        public Vector3 Detour;
        /// <summary>To his right in the picture.</summary>
        public Vector3 Right;
        /// <summary>From his place to where he is drawn.</summary>
        public Vector3 Aside;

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
        for (int i = 0; i < here.Length; i++) MakeWay(ref here[i], ref ways[i]);
        ShowApart(here);
    }

    /// <summary>Nobody goes on round somebody who is no longer there.</summary>
    private void LetThemBe()
    {
        isOn = false;
        foreach (ref Man man in Gather())
        {
            man.Player.Controller.Detour = default;
            man.Body?.StepsTo = default;
        }
    }

    private Span<Man> Gather()
    {
        int count = 0;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? p in team.Players)
            {
                if (p is null or { IsDummy: true }) continue;
                p.Controller.Patience = 1;
                p.Controller.MostPace = float.MaxValue;
                p.Controller.IsEntangled = false;
                men[count++] = new Man
                {
                    Player = p, Place = p.Position, Body = p.Object.Get<Animator>()?.Body, Nearest = ArmLength * ArmLength,
                    Pace = p.WayIn(1), Yields = Readiness(p), Right = MainStand.Across(p.Position.X), IsAtTheBall = p.IsAtTheBall,
                };
            }
        return men.AsSpan(0, count);
    }

    /// <returns>Whether one may cover the other in the picture.</returns>
    private bool KeepApart(ref Man one, ref Man other)
    {
        Vector3 way = (other.Place - one.Place).Flat();
        float squared = way.LengthSquared();
        float far = MathF.Max(Sight, HidesWithin(one, other));
        if (squared >= far * far) return false;
        if (squared < 1e-4f) (way, squared) = (Vector3.UnitX * 0.02f, 4e-4f); // put on one spot
        bool oneLies = one.Player.Controller.IsDownForMates, otherLies = other.Player.Controller.IsDownForMates;
        bool reachForBall = ReachForBall(one, other);
        if (!oneLies && !otherLies && !reachForBall)
        {
            StandBesideInPicture(ref one, ref other, way);
            if (squared < Sight * Sight) SeeEachOther(ref one, ref other, way);
        }
        if (squared >= Close * Close) return MathF.Abs(Vector3.Dot(way, one.Right)) < SoonBefore;
        bool struggle = one.Player.ParentTeam != other.Player.ParentTeam && !one.HasBallInHands && !other.HasBallInHands
            && Vector3.DistanceSquared(one.Place + way / 2, ball) < AtTheBall * AtTheBall;
        one.Notice(other, squared, struggle);
        other.Notice(one, squared, struggle);
        if (oneLies || otherLies) one.Player.Controller.IsEntangled = other.Player.Controller.IsEntangled = true;
        if (oneLies && otherLies)
        {
            bool rest = one.Player.Controller.IsOnTheGround && other.Player.Controller.IsOnTheGround;
            Part(ref one, ref other, way, rest ? LyingWidth : Width, LyingFirmness);
            if (rest) Part(ref one, ref other, Aside(way, one.Player.Controller.LiesAlong, other.Player.Controller.LiesAlong), Clear, LyingFirmness);
        }
        else if (oneLies) GoRound(ref one, ref other, way);
        else if (otherLies) GoRound(ref other, ref one, -way);
        else
        {
            Collide(one, other, way);
            if (one.HasBallInHands || other.HasBallInHands) Part(ref one, ref other, way, WidthOfKeeper, Firmness, most: StepsAway * Time.DeltaTime);
            else if (reachForBall || IsRobbed(one, other) || IsRobbed(other, one)) StandClear(ref one, ref other, way, WidthAtBall, 1);
            else StandClear(ref one, ref other, way, Width, Deep);
        }
        return true;
    }

    /// <summary>
    /// Part of the way that the first of two goes when they make room for each other. Of rivals for a ball that nobody has, who waits for it
    /// stands firm and who comes running is turned aside, whoever steers them.
    /// </summary>
    private float Share(in Man one, in Man other)
    {
        if (GivesWayToUser(one.Player, other.Player)) return 1;
        if (GivesWayToUser(other.Player, one.Player)) return 0;
        const float sway = 1;
        bool areRivals = ballIsFree && one.IsAtTheBall && other.IsAtTheBall && one.Player.ParentTeam != other.Player.ParentTeam;
        (float first, float second) = areRivals ? (one.Pace.Length() + sway, other.Pace.Length() + sway) : (one.Yields, other.Yields);
        return first / (first + second);
    }

    /// <summary>Rivals on two sides of a free ball make no way for each other, or neither would ever get to it.</summary>
    private bool ReachForBall(in Man one, in Man other)
    {
        const float near = 2.5f;
        return ballIsFree && one.Player.ParentTeam != other.Player.ParentTeam
            && Vector3.DistanceSquared(one.Place, ball) < near * near && Vector3.DistanceSquared(other.Place, ball) < near * near;
    }

    /// <summary>Who just stands there with the ball must not keep it by his width alone.</summary>
    private static bool IsRobbed(in Man carrier, in Man rival)
    {
        const float stands = 3;
        return carrier.Player.HasBall && carrier.Pace.LengthSquared() < stands * stands
            && rival.IsAtTheBall && rival.Player.ParentTeam != carrier.Player.ParentTeam;
    }

    /// <summary>Bodies are firm: nobody gets into another's oval, and who runs on slides round it.</summary>
    private void StandClear(ref Man one, ref Man other, Vector3 way, float width, float deep)
    {
        Vector3 behind = way - one.Right * Vector3.Dot(way, one.Right);
        float room = (way - behind * (1 - deep)).Length();
        if (room >= width) return;
        Vector3 outwards = (way - behind * (1 - deep * deep)) / room;
        float steep = outwards.Length();
        outwards /= steep;
        float closing = MathF.Max(0, Vector3.Dot(one.Pace - other.Pace, outwards));
        Vector3 steps = outwards * MathF.Min((width - room) / steep * Firmness, MathF.Min(closing + Shoves, Hardest) * Time.DeltaTime);
        float share = Share(one, other);
        one.Move(-steps * share);
        other.Move(steps * (1 - share));
    }

    /// <summary>Both feel it, as hard as they close in on each other.</summary>
    private static void Collide(in Man one, in Man other, Vector3 way)
    {
        if (way.LengthSquared() > Shoulder * Shoulder) return;
        Vector3 aside = way.Normalized();
        float force = MathF.Max(0, Vector3.Dot(one.Pace - other.Pace, aside));
        one.Player.Controller.Jostle(aside * -force);
        other.Player.Controller.Jostle(aside * force);
    }

    /// <param name="way">From the lying man to the other.</param>
    private void GoRound(ref Man lying, ref Man upright, Vector3 way)
    {
        AbstractController diver = lying.Player.Controller;
        Vector3 along = diver.LiesAlong, aside = Aside(way, along);
        // Who slides or dives for the ball glides past the legs of whoever has it or goes for it too, and does not push him off it.
        if (WouldTread(lying, upright, way, along))
        {
            upright.Body?.Leap();
            if (upright.Player.HasBall) upright.Player.Controller.Jostle(aside.Normalized() * Stumbles);
        }
        bool fights = upright.Player.HasBall && diver.IsSlideFull() || !diver.IsOnTheGround && lying.Player.ParentTeam != upright.Player.ParentTeam;
        if (!fights && lying.HasBallInHands) Part(ref lying, ref upright, aside, ClearOfKeeper, AsideFirmness, most: StepsAway * Time.DeltaTime);
        else if (!fights) Part(ref lying, ref upright, aside, Clear, AsideFirmness, Lying);
        else if (aside.Length() is > 0.01f and < Beside and var distance) lying.Move(aside * ((distance - Beside) / distance * AsideFirmness));
    }

    /// <summary>
    /// In a moment one would be in the other: who runs jumps over him, unless he is getting up already; over a slide everybody does.
    /// </summary>
    private static bool WouldTread(in Man lying, in Man upright, Vector3 way, Vector3 along)
    {
        const float takesOff = 0.12f, slow = 5, legs = 0.8f, legsOfRival = 1.7f;
        if (lying.HasBallInHands && -Vector3.Dot(upright.Pace, way.Normalized()) < StepsAway) return false; // he steps aside in time
        bool slides = lying.Player.Controller.IsSlideFull() && lying.Player.ParentTeam != upright.Player.ParentTeam;
        float near = slides ? legsOfRival : legs;
        Vector3 soon = way + (upright.Pace - lying.Pace) * takesOff;
        return (slides || upright.Pace.LengthSquared() > slow * slow && upright.Player.Controller.CanUpdateMovement)
            && !lying.Player.Controller.IsGettingUp && Aside(soon, along).LengthSquared() < near * near;
    }

    /// <summary>From the nearest point of somebody who lies there.</summary>
    private static Vector3 Aside(Vector3 way, Vector3 along) => way - along * Math.Clamp(Vector3.Dot(way, along), -HalfLength, HalfLength);

    /// <summary>Between the nearest points of two who lie there: the head of one must not come down on the other.</summary>
    private static Vector3 Aside(Vector3 way, Vector3 one, Vector3 other)
    {
        float here = 0, there = 0;
        for (int i = 0; i < 3; i++)
        {
            here = Math.Clamp(Vector3.Dot(way + other * there, one), -HalfLength, HalfLength);
            there = Math.Clamp(Vector3.Dot(one * here - way, other), -HalfLength, HalfLength);
        }
        return way + other * there - one * here;
    }

    private static void Part(ref Man one, ref Man other, Vector3 way, float width, float firmness, float part = 0.5f, float most = float.MaxValue)
    {
        float distance = way.Length();
        if (distance >= width || distance < 0.01f) return;
        Vector3 aside = way * (MathF.Min((width - distance) * firmness, most) / distance);
        float share = one.HasBallInHands ? 0 : other.HasBallInHands ? 1 : part;
        one.Move(-aside * share);
        other.Move(aside * (1 - share));
    }
}
