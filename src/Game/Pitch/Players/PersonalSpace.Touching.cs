using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Keeps the drawn bodies of players apart when a lunge, a slide or a step aside brings them together. Every body first goes where it wants to. Then
/// overlapping ones push each other away and slide along each other: softly at first, and firmly once they touch. Nothing here changes a match.
/// </summary>
public sealed partial class PersonalSpace
{
    // Units from spine to spine.
    private const float Feels = 3.5f; // closer than this, players begin to give way
    private const float Firm = 2.1f; // they want to stay this far apart
    private const float FirmLying = 1.8f; // from the spine of a player on the ground to the shins of one on his feet
    private const float Touch = 0.9f; // they never get closer than this share of it, however fast they meet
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
        closePairs.RemoveAll(AreFar);
        for (int round = 0; round < Rounds; round++)
            foreach ((int one, int other) in closePairs) HoldOff(ref here[one], ref here[other], isFirst: round == 0);
        foreach (ref Man man in here)
        {
            ClearPost(ref man);
            if (man.Body == null) continue;
            if (man.Trunk.Push.Length() > Staggers) Stagger(man, man.Trunk.Push);
            Vector3 by = (man.Trunk.Push - man.Body.Pushed) * (1 - MathF.Exp(-Time.DeltaTime * Softness));
            man.Trunk.Push = man.Body.Pushed + by.Normalized() * MathF.Min(by.Length(), Gives * Time.DeltaTime);
        }
        for (int round = 0; round < Rounds; round++)
            foreach ((int one, int other) in closePairs) Bump(ref here[one], ref here[other]);
        foreach (ref Man man in here) man.Body?.Pushed = man.Trunk.Push;
    }

    /// <summary>Nobody stands in a goalpost: he is drawn beside it, on the side where he was before. Goalkeepers look after themselves.</summary>
    private static void ClearPost(ref Man man)
    {
        const float room = 0.95f; // units from its middle to a spine
        const float nearby = 3;
        const float rounds = 0.2f; // who runs straight at it slides past it
        Vector3 post = new(MathF.CopySign(PitchMeasures.HalfLength, man.Place.X), 0,
            MathF.CopySign(PitchMeasures.GoalHalfWidth + PitchMeasures.PostRadius, man.Place.Z));
        if (man.Body is not { } body || man.Player.Type == FieldObjectType.Goalkeeper
            || Vector3.DistanceSquared(man.Place.Flat(), post) > nearby * nearby) return;
        Know(ref man);
        Vector3 off = ((man.Trunk.Hips + man.Trunk.Neck) / 2 - post).Flat();
        if ((off + man.Trunk.Push).Flat().Length() >= room) return;
        Vector3 seen = off + body.Pushed.Flat() + Vector3.UnitZ * MathF.CopySign(rounds, off.Z);
        man.Trunk.Push = seen.Normalized() * room - off;
    }

    private bool AreFar((int One, int Other) pair) =>
        men[pair.One].Body == null || men[pair.Other].Body == null
        || Vector3.DistanceSquared(men[pair.One].Place, men[pair.Other].Place) >= Lunging * Lunging;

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
        Know(ref one);
        Know(ref other);
        if (Between(one, other, out bool overHim) is not { } way) return;
        Vector3 room = (other.Place - one.Place).Flat().Normalized();
        float near = way.Length();
        if (isFirst && near < Firm)
        {
            Sway(one, other, room);
            Sway(other, one, -room);
        }
        // Pushes him to the side where he really is, so that nobody is pushed through another player, and mostly across the picture, where both can
        // be seen.
        Vector3 outwards = way.Flat() + room;
        outwards += one.Right * Math.Clamp(Vector3.Dot(outwards, one.Right) * Beside, -Beside, Beside);
        Push(ref one, ref other, way, outwards, overHim ? FirmLying : isFirst ? SoftlyApart(near) : Firm);
    }

    /// <summary>The soft push came too late, so they slide off each other.</summary>
    private static void Bump(ref Man one, ref Man other)
    {
        if (Between(one, other, out bool overHim) is { } way) Push(ref one, ref other, way, way.Flat(), (overHim ? FirmLying : Firm) * Touch);
    }

    /// <param name="outwards">The direction in which the other one is pushed.</param>
    /// <param name="apart">How far apart they must be.</param>
    private static void Push(ref Man one, ref Man other, Vector3 way, Vector3 outwards, float apart)
    {
        float near = way.Length();
        outwards = outwards.Normalized();
        if (near >= apart || outwards == default) return;
        float along = Vector3.Dot(way, outwards), by = MathF.Sqrt(along * along + apart * apart - near * near) - along;
        float first = StepsAside(one), share = first / (first + StepsAside(other));
        one.Trunk.Push -= outwards * (by * share);
        other.Trunk.Push += outwards * (by * (1 - share));
    }

    /// <summary>The way between two bodies as they are pushed now. Null if one jumps over the other.</summary>
    /// <param name="overHim">One of them lies on the ground.</param>
    private static Vector3? Between(in Man one, in Man other, out bool overHim)
    {
        Trunk a = one.Trunk, b = other.Trunk;
        overHim = a.Lies != b.Lies;
        if (!overHim) return BetweenSpines(a, b);
        if (a.Lies ? b.Jumps : a.Jumps) return null;
        return BetweenSpines(a.Lies && !one.Slides ? Whole(a) : a, b.Lies && !other.Slides ? Whole(b) : b).Flat();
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
