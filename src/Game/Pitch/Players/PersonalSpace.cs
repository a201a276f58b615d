using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Keeps players apart. Runners go round each other, and challengers come at the carrier from the side, where both players can be seen. Those who
/// still collide slide off each other, and those who would hide each other from the camera are drawn a step apart.
/// </summary>
public sealed partial class PersonalSpace : Component
{
    // Distances are in units.
    private const float Sight = 16; // players farther apart ignore each other

    // The smallest distance between two players.
    private const float Width = 2.5f; // both on their feet
    private const float WidthAtBall = 1.7f; // rivals for a ball that nobody runs with, or neither would ever reach it
    private const float WidthOfLying = 1.8f; // from the long axis of a player on the ground
    private const float WidthOfPile = 2.6f; // both on the ground
    private const float WidthOfKeeper = 3.5f; // from a goalkeeper with the ball in his hands
    private const float Deep = 0.7f; // distances into the picture count only this much: there players keep farther apart, or one would hide the other

    private const float HalfLength = 1.6f; // from a lying player's middle to his head or feet
    /// <summary>The drawn body is longer, and nobody should stand in its legs.</summary>
    private const float DrawnHalfLength = HalfLength * PitchMeasures.Stature;
    private const float Close = DrawnHalfLength + WidthOfKeeper; // players farther apart can't touch
    private const float ArmLength = 4.2f; // closer than this, a player holds the other off with his arms or leans into him
    private const float AtTheBall = 3.5f; // two players this close to the ball fight for it
    private const float Contact = 3.2f; // closer than this, two players run into each other
    private const float Hits = 0.5f; // a barge has hit at this distance beyond shoulder to shoulder

    // How players who are too close are pushed apart. Speeds are in units a second.
    private const float Firmness = 0.5f; // share of the overlap that goes away in one frame
    private const float Shoves = 5; // at most this much faster than they approach each other, so that they never get any closer
    private const float Hardest = 11; // a harder push would look like a leap aside
    private const float Stumbles = 9; // push on a carrier who has to jump over a slide

    // How much of the way a player makes when two are pushed apart, compared with others (1).
    private const float Unmoved = 0.05f; // goalkeepers and takers of set pieces
    private const float Stubborn = 0.2f; // the user's player, the carrier and players on the ground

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
        /// <summary>Squared distance to the closest other player.</summary>
        public float Nearest;
        /// <summary>Units a second.</summary>
        public Vector3 Pace;
        public bool IsAtTheBall;
        /// <summary>Direction from his hips to his head while he lies on the ground; otherwise zero.</summary>
        public Vector3 Along;
        /// <summary>See <see cref="AbstractController.Detour"/>.</summary>
        public Vector3 Detour;
        /// <summary>The direction to his right in the picture.</summary>
        public Vector3 Right;
        /// <summary>How far in that direction he should be drawn from his place.</summary>
        public float Aside;
        /// <summary>His body as it is drawn: see <see cref="FollowPicture"/>.</summary>
        public Trunk Trunk;

        public readonly bool Lies => Along != default;
        public readonly bool Slides => Player.Controller.IsSlideFull();
        /// <summary>His foot may still win the ball.</summary>
        public readonly bool SlidesForBall => Player.Tackling.MayWinBySlide;
        /// <summary>The ball lies in front of him for a set piece.</summary>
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
        (ball, ballIsFree) = (Ball.Instance?.Position ?? default, Ball.Instance is { HasOwner: false });
        if (!Game.MenKeepApart)
        {
            if (isOn) LetThemBe();
            if (Game.IsPlaying) KeepRivalsApart();
            return;
        }
        isOn = true;
        Span<Man> here = Gather();
        closePairs.Clear();
        for (int i = 0; i < here.Length; i++)
            for (int k = i + 1; k < here.Length; k++)
                if (MathF.Abs(here[i].Place.X - here[k].Place.X) < Sight && KeepApart(ref here[i], ref here[k])) closePairs.Add((i, k));
        foreach (ref Man man in here)
        {
            if (!Game.IsPlaying) man.Detour = KeepOnPitch(man.Detour, man.Place);
            man.Player.Controller.Detour = man.Detour * MathF.Min(1, Widest / MathF.Max(man.Detour.Length(), Widest));
        }
        if (!World.IsUnseen) ShowApart(here);
    }

    /// <summary>In levels players can get past anybody, except in a duel: there one must see who has the ball.</summary>
    private void KeepRivalsApart()
    {
        Span<Man> here = Gather();
        int rivals = 0;
        foreach (Man man in here)
            if (IsInDuel(man.Player)) here[rivals++] = man;
        here = here[..rivals];
        closePairs.Clear();
        for (int i = 0; i < rivals; i++)
            for (int k = i + 1; k < rivals; k++)
            {
                if (here[i].Player.ParentTeam == here[k].Player.ParentTeam) continue;
                Part(ref here[i], ref here[k], (here[k].Place - here[i].Place).Flat(), AbstractController.ShoulderToShoulder);
                closePairs.Add((i, k));
            }
        if (closePairs.Count > 0 && !World.IsUnseen) ShowApart(here);

        static bool IsInDuel(SoccerPlayer man) =>
            man.HasBall || Ball.Instance?.PreviousOwner == man || man.IsFocusing || man.Controller.IsTackling;
    }

    /// <summary>Players must stop avoiding others who are no longer there.</summary>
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
                    Player = p, Place = p.Position, Body = p.Body, Nearest = ArmLength * ArmLength,
                    Pace = p.WayIn(1), IsAtTheBall = p.IsAtTheBall, Along = p.Controller.IsDownForMates ? p.Controller.LiesAlong : default,
                    Right = MainStand.Across(p.Position.X),
                };
            }
        return men.AsSpan(0, count);
    }

    /// <returns>Whether one may hide the other in the picture.</returns>
    private bool KeepApart(ref Man one, ref Man other)
    {
        Vector3 way = (other.Place - one.Place).Flat();
        float squared = way.LengthSquared();
        if (squared >= Sight * Sight) return false;
        if (squared < 1e-4f) way = Vector3.UnitX * 0.02f; // both were put on the same spot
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
            if (!other.Lies) GetOver(one, other, way);
            if (!one.Lies) GetOver(other, one, -way);
        }
        else if (way.Length() < Contact) Collide(one, other, way);
        way = Between(way, one.Along, other.Along, DrawnHalfLength);
        if (AreShoulderToShoulder(one, other) || TacklesHim(one, other) || TacklesHim(other, one))
            Part(ref one, ref other, way, AbstractController.ShoulderToShoulder);
        else if (one.HasBallInHands || other.HasBallInHands) Part(ref one, ref other, way, WidthOfKeeper);
        else if (one.Lies || other.Lies) Part(ref one, ref other, way, one.Lies && other.Lies ? WidthOfPile : WidthOfLying);
        else if (struggle && (ballIsFree || StandsWithBall(one) || StandsWithBall(other))) Part(ref one, ref other, way, WidthAtBall);
        else Part(ref one, ref other, way, Width, Deep);
    }

    /// <summary>A carrier who just stands there must not keep the ball merely because nobody can get close to him.</summary>
    private static bool StandsWithBall(in Man man)
    {
        const float stands = 3;
        return man.Player.HasBall && man.Pace.LengthSquared() < stands * stands;
    }

    /// <param name="deep">How much distances into the picture count. With less than 1, a player has an oval around him, and runners slide along
    /// it.</param>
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
    /// How readily he makes room. Team-mates make room for the user's player and for a goalkeeper with the ball. When rivals go for a free ball, the
    /// one who waits for it stands firm and the one who runs up is turned aside, whoever controls them.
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

    /// <summary>A player who slides or dives for the ball doesn't push away an opponent who has it or goes for it, too.</summary>
    private static bool GlidesPast(in Man lying, in Man upright) => upright.Player.HasBall && lying.Slides
        || !lying.Player.Controller.IsOnTheGround && lying.Player.ParentTeam != upright.Player.ParentTeam;

    /// <summary>Both feel the collision, as hard as they approach each other. A barge always has full force.</summary>
    private static void Collide(in Man one, in Man other, Vector3 way)
    {
        if (AreShoulderToShoulder(one, other) && way.Length() >= AbstractController.ShoulderToShoulder + Hits) return; // not hit yet
        Vector3 aside = way.Normalized();
        float force = MathF.Max(0, Vector3.Dot(one.Pace - other.Pace, aside));
        one.Player.Controller.Jostle(aside * -(other.Player.Controller.IsBarging(one.Player) ? AbstractController.HardPush : force));
        other.Player.Controller.Jostle(aside * (one.Player.Controller.IsBarging(other.Player) ? AbstractController.HardPush : force));
    }

    /// <summary>A tackler may get closer: from an arm's length no foot reaches the ball.</summary>
    private static bool TacklesHim(in Man man, in Man carrier) =>
        carrier.Player.HasBall && man.Player.Controller.IsTackling && man.Player.ParentTeam != carrier.Player.ParentTeam;

    private static bool AreShoulderToShoulder(in Man one, in Man other) =>
        one.Player.Controller.IsBarging(other.Player) || other.Player.Controller.IsBarging(one.Player);

    private const float Soon = 0.12f; // seconds before two players meet in which one of them gets over the other

    /// <summary>A player who is about to run into somebody on the ground has to get over him, unless that one is already getting up.</summary>
    /// <param name="way">From the lying man to the other.</param>
    private static void GetOver(in Man lying, in Man upright, Vector3 way)
    {
        const float slow = 5; // a faster carrier loses his balance (units a second)
        const float legs = 0.8f; // units from the lying player where that happens
        const float legsOfRival = 1.7f; // the same for an opponent who slides
        bool stepsAside = lying.HasBallInHands && -Vector3.Dot(upright.Pace, way.Normalized()) < Hardest;
        if (stepsAside || lying.Player.Controller.IsGettingUp) return;
        bool slides = lying.Slides && lying.Player.ParentTeam != upright.Player.ParentTeam;
        float near = slides ? legsOfRival : legs;
        if (slides) LeapOrTrip(lying, upright, way);
        Vector3 then = way + (upright.Pace - lying.Pace) * Soon;
        bool loses = slides || (upright.Pace.Length() > slow && upright.Player.Controller.CanUpdateMovement);
        if (upright.Player.HasBall && loses && Between(then, lying.Along, default).Length() < near)
            upright.Player.Controller.Jostle(Between(way, lying.Along, default).Normalized() * Stumbles);
    }

    /// <summary>
    /// A runner leaps over a fast slide that comes from ahead. One from behind, or one that meets him while he stands or kicks, takes a foot from under him.
    /// </summary>
    private static void LeapOrTrip(in Man sliding, in Man upright, Vector3 way)
    {
        const float walks = 2; // units a second; a faster player leaps
        const float fast = 10, ends = 6; // units a second; only a fast slide gets under him, and after its end it trips nobody
        const float legs = 1.9f; // units from the middle of the sliding player that his legs reach
        const float ahead = 0.25f; // cosine of the angle between his front and whatever he sees in time
        Vector3 soon = way + (upright.Pace - sliding.Pace) * Soon;
        // The drawn body is longer than the real one.
        float now = Between(way, sliding.Along, default, DrawnHalfLength).Length(), then = Between(soon, sliding.Along, default, DrawnHalfLength).Length();
        float pace = sliding.Pace.Length();
        if (pace < ends || then > MathF.Min(now, legs)) return;
        bool runs = upright.Player.Controller is { CanUpdateMovement: true, RealAvgSpeed: > walks };
        if (!runs || Vector3.Dot(upright.Player.Object.Forward, -way.Normalized()) < ahead) upright.Body?.Trip();
        else if (pace > fast) upright.Body?.Leap();
    }

    /// <summary>The shortest way between two players, each of whom may be lying on the ground.</summary>
    /// <param name="half">Half the length of a lying player.</param>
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
