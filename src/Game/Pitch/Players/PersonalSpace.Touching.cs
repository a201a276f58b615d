using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Whatever brought them there, a lunge, a slide or a step out of another's picture: no two trunks share a place. First everybody's body
/// goes where he wants it, then whoever would be in somebody is held off by him, and slides along him. Nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    /// <summary>
    /// From spine to spine: nearer than the first they begin to give way, and never are they nearer than the second. From the spine of a man
    /// who lies there to the shins of one who doesn't.
    /// </summary>
    private const float Feels = 3.5f, Firm = 2.1f, FirmLying = 1.8f;
    /// <summary>Hips lower than this lie or slide; feet higher than this jump over them.</summary>
    private const float LowHips = 1.5f, OverHim = 0.8f;
    /// <summary>How much rather they give way across the picture.</summary>
    private const float Beside = 1.5f;
    /// <summary>A body has weight: it gives way softly (1/s), and never faster (units a second).</summary>
    private const float Softness = 20, Gives = 10;
    /// <summary>Who is held off by so many units does not glide there: it throws him out of his balance, and he catches himself with a step.</summary>
    private const float Staggers = 0.55f;
    /// <summary>Two whose places are farther apart cannot touch, however they lunge.</summary>
    private const float Lunging = 6;

    /// <summary>The spine of a man as he wants to be, and how far he is pushed from there.</summary>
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

    /// <param name="isFirst">They only come near: both give way a little before they touch, so that nobody stops dead.</param>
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
        // Held off to the side where the game has him: nobody is pushed through another. And rather across the picture, where one sees both.
        Vector3 outwards = way.Flat() + room;
        outwards = (outwards + one.Right * Math.Clamp(Vector3.Dot(outwards, one.Right) * Beside, -Beside, Beside)).Normalized();
        if (outwards == default) return;
        float along = Vector3.Dot(way, outwards), by = MathF.Sqrt(along * along + firm * firm - near * near) - along;
        float first = StepsAside(one), share = first / (first + StepsAside(other));
        one.Trunk.Push -= outwards * (by * share);
        other.Trunk.Push += outwards * (by * (1 - share));
    }

    /// <summary>Nobody wades through the legs, head or arms of whoever lies there either. A slide's legs are for the ball.</summary>
    private static Trunk Whole(Trunk lying)
    {
        const float legs = 1.1f, head = 0.7f; // times as long as his spine
        Vector3 spine = lying.Neck - lying.Hips;
        return lying with { Hips = lying.Hips - spine * legs, Neck = lying.Neck + spine * head };
    }

    /// <summary>How far apart two come who are so near: the nearer, the more each gives way.</summary>
    private static float SoftlyApart(float near) => near < Feels ? Mathx.Lerp(Firm, Feels, near / Feels) : 0;

    /// <summary>
    /// Who is run into by a diver, a slider or in the middle of a kick feels it too, though it costs him no step: <see cref="Collide"/> is
    /// for the others.
    /// </summary>
    /// <param name="way">To whoever runs into him.</param>
    private void Sway(in Man man, in Man other, Vector3 way)
    {
        const float least = 3, hard = AbstractController.HardPush; // units a second
        float force = Vector3.Dot(man.Pace - other.Pace, way);
        bool collides = !other.Lies && man.Player.Controller.CanUpdateMovement;
        if (!collides && force >= least) Stagger(man, way * (-force / hard));
    }

    private readonly Dictionary<SoccerPlayer, double> swayed = [];

    /// <param name="push">As long as 1 is a hard one.</param>
    private void Stagger(in Man man, Vector3 push)
    {
        const float recovers = 0.8f; // seconds
        bool stands = !man.Lies && !man.Trunk.Lies && !man.Player.Controller.IsTackling;
        if (!stands || (swayed.TryGetValue(man.Player, out double last) && Time.Now - last < recovers)) return;
        swayed[man.Player] = Time.Now;
        man.Body!.Jolt(push.Normalized() * MathF.Min(1, push.Length()));
    }

    /// <summary>The shortest way from one to the other.</summary>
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
