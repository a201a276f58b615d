using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Keeps the drawn bodies of players apart when a lunge, a slide or a step aside brings them together. Every body first goes where it wants to. Then
/// overlapping ones push each other away and slide along each other. Nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    // Units from spine to spine.
    private const float Feels = 3.5f; // closer than this, players begin to give way
    private const float Firm = 2.1f; // they never get closer than this
    private const float FirmLying = 1.8f; // from the spine of a player on the ground to the shins of one on his feet
    private const float Lunging = 6; // two players whose places are farther apart can't touch, however they lunge

    private const float LowHips = 1.5f; // hips lower than this belong to a player who lies or slides
    private const float OverHim = 0.8f; // feet higher than this jump over him

    private const float Beside = 1.5f; // how much players prefer to give way across the picture
    private const float Softness = 20; // how quickly a body gives way (1/s)
    private const float Gives = 10; // and its top speed (units a second)
    private const float Staggers = 0.55f; // a player who is pushed farther than this loses his balance and catches himself with a step

    /// <summary>A player's spine where he wants it, and how far it is pushed from there.</summary>
    private struct Trunk
    {
        public bool IsKnown, Lies, Jumps;
        public Vector3 Hips, Neck, Push;
    }

    protected override void FollowPicture()
    {
        if (!isOn) return;
        Span<Man> here = men.AsSpan(0, count);
        for (int round = 0; round < Rounds; round++)
            foreach ((int one, int other) in closePairs)
                if (Vector3.DistanceSquared(here[one].Place, here[other].Place) < Lunging * Lunging)
                    HoldOff(ref here[one], ref here[other], isFirst: round == 0);
        foreach (ref Man man in here)
        {
            if (man.Body == null) continue;
            Vector3 by = (man.Trunk.Push - man.Body.Pushed) * (1 - MathF.Exp(-Time.DeltaTime * Softness));
            man.Body.Pushed += by.Normalized() * MathF.Min(by.Length(), Gives * Time.DeltaTime);
            if (man.Trunk.Push.Length() > Staggers) Stagger(man, man.Trunk.Push);
        }
    }

    private static void Know(ref Man man)
    {
        if (man.Trunk.IsKnown) return;
        Vector3 hips = At(Bone.Pelvis, man);
        man.Trunk = new Trunk
        {
            IsKnown = true, Hips = hips, Neck = At(Bone.Neck, man), Lies = hips.Y < LowHips,
            Jumps = MathF.Min(At(Bone.FootL, man).Y, At(Bone.FootR, man).Y) > OverHim,
        };

        static Vector3 At(Bone bone, in Man man) => man.Player.Object.ToWorld(man.Body!.Joint(bone)) - man.Body.Pushed;
    }

    /// <param name="isFirst">In the first round players give way a little before they touch, so that nobody stops dead.</param>
    private void HoldOff(ref Man one, ref Man other, bool isFirst)
    {
        if (one.Body == null || other.Body == null) return;
        Know(ref one);
        Know(ref other);
        Trunk a = one.Trunk, b = other.Trunk;
        bool overHim = a.Lies != b.Lies;
        if (overHim && (a.Jumps || b.Jumps)) return;
        if (a.Lies && overHim && !one.Slides) a = Whole(a);
        if (b.Lies && overHim && !other.Slides) b = Whole(b);
        Vector3 way = BetweenSpines(a, b), room = (other.Place - one.Place).Flat().Normalized();
        if (overHim) way = way.Flat();
        float near = way.Length(), firm = overHim ? FirmLying : isFirst ? SoftlyApart(near) : Firm;
        if (isFirst && near < Firm)
        {
            Sway(one, other, room);
            Sway(other, one, -room);
        }
        if (near >= firm) return;
        // Pushes him to the side where he really is, so that nobody is pushed through another player, and mostly across the picture, where both can
        // be seen.
        Vector3 outwards = way.Flat() + room;
        outwards = (outwards + one.Right * Math.Clamp(Vector3.Dot(outwards, one.Right) * Beside, -Beside, Beside)).Normalized();
        if (outwards == default) return;
        float along = Vector3.Dot(way, outwards), by = MathF.Sqrt(along * along + firm * firm - near * near) - along;
        float first = StepsAside(one), share = first / (first + StepsAside(other));
        one.Trunk.Push -= outwards * (by * share);
        other.Trunk.Push += outwards * (by * (1 - share));
    }

    /// <summary>Adds his legs and head, so that nobody walks through them. Not for slides, whose legs go for the ball.</summary>
    private static Trunk Whole(Trunk lying)
    {
        const float legs = 1.1f, head = 0.7f; // lengths of his spine
        Vector3 spine = lying.Neck - lying.Hips;
        return lying with { Hips = lying.Hips - spine * legs, Neck = lying.Neck + spine * head };
    }

    /// <summary>How far apart two players this close must be. The closer they are, the more each of them gives way.</summary>
    private static float SoftlyApart(float near) => near < Feels ? Mathx.Lerp(Firm, Feels, near / Feels) : 0;

    /// <summary>
    /// Players also sway when a diving or sliding player hits them, or when they are hit during a kick. That doesn't slow them down.
    /// <see cref="Collide"/> handles all other collisions.
    /// </summary>
    /// <param name="way">Towards the player who runs into him.</param>
    private void Sway(in Man man, in Man other, Vector3 way)
    {
        const float least = 3, hard = AbstractController.HardPush; // units a second
        float force = Vector3.Dot(man.Pace - other.Pace, way);
        bool collides = !other.Lies && man.Player.Controller.CanUpdateMovement;
        if (!collides && force >= least) Stagger(man, way * (-force / hard));
    }

    private readonly Dictionary<SoccerPlayer, double> swayed = [];

    /// <param name="push">A hard push has length 1.</param>
    private void Stagger(in Man man, Vector3 push)
    {
        const float recovers = 0.8f; // seconds
        bool stands = !man.Lies && !man.Trunk.Lies && !man.Player.Controller.IsTackling;
        if (!stands || (swayed.TryGetValue(man.Player, out double last) && Time.Now - last < recovers)) return;
        swayed[man.Player] = Time.Now;
        man.Body!.Jolt(push.Normalized() * MathF.Min(1, push.Length()));
    }

    /// <summary>The shortest way between two spines.</summary>
    private static Vector3 BetweenSpines(in Trunk one, in Trunk other)
    {
        Vector3 way = other.Hips + other.Push - one.Hips - one.Push, up = one.Neck - one.Hips, his = other.Neck - other.Hips;
        float here = 0.5f, there = 0.5f;
        for (int i = 0; i < 3; i++)
        {
            here = Mathx.Clamp01(Vector3.Dot(way + his * there, up) / up.LengthSquared());
            there = Mathx.Clamp01(Vector3.Dot(up * here - way, his) / his.LengthSquared());
        }
        return way + his * there - up * here;
    }
}
