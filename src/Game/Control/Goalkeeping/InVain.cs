using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Chooses the dive of a goalkeeper whom a shot beats. One has to see why it does: when the ball passes he is stretched out to it, and it
/// is just beyond his fingers. The clips tell where his body is at each moment of a dive, and the way of the ball is known; so all dives
/// are compared, low and high, short and long, and the best-looking one is taken.
/// </summary>
internal sealed class InVain(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <param name="Height">0 along the grass, 1 through the air, 2 straight up: see <see cref="MissMix"/>.</param>
    /// <param name="Stretched">Part of the way until he is wholly stretched, when the ball passes.</param>
    /// <param name="Flies">Units aside that his clip carries him until then.</param>
    /// <param name="Takes">Seconds until then.</param>
    public readonly record struct Dive(float Height, float Stretched, float Flies, float Takes);

    /// <summary>His body at one moment of a dive, in units aside and up from where he began. His arms go on where his trunk points.</summary>
    private readonly record struct Moment(Vector2 Shoulders, Vector2 Hands, float Low, float Top);

    private const int Heights = 8, Steps = 8;
    /// <summary>Units, as large as he is drawn: an arm with its hand, and from there to the ball.</summary>
    private const float Arm = 1.85f, Beyond = 1.4f, NotFar = 1.6f;
    /// <summary>A ball for which he goes down, wherever it passes.</summary>
    private const float Low = 2.4f;
    /// <summary>Times his usual pace.</summary>
    private const float Calmest = 0.85f;

    /// <summary>
    /// How odd it looks, most of it for each unit: the ball is seen before his body or behind it, far from his hands, too high or too low for him.
    /// </summary>
    private const float Covered = 3, FarAway = 1, OverHim = 0.3f, BelowHim = 1;
    /// <summary>And so does he: his hands are at it, he is only on his way, leaps when it is gone, hops on the spot.</summary>
    private const float AtIt = 1.5f, Unready = 1.5f, Late = 1.5f, OnTheSpot = 1;

    private static readonly Bone[] Outline =
        [Bone.Head, Bone.UpperArmL, Bone.UpperArmR, Bone.Pelvis, Bone.ShinL, Bone.ShinR, Bone.FootL, Bone.FootR];

    private Moment[,] Moments => field ??= ReadClips();
    private ProceduralAnimation Clip => keeper.GetAnimationByHash(NewBrankarController.failedJump)!;

    private static float HeightOf(int index) => index * 2f / Heights;

    private Moment[,] ReadClips()
    {
        ClipMix mix = Animator!.Graph.Layers.SelectMany(l => l.States).First(s => s.Id == NewBrankarController.failedJump).Motion!;
        var (moments, solver, frames) = (new Moment[Heights + 1, Steps + 1], new PoseSolver(), new Matrix4x4[Skeleton.Count]);
        float[] pose = new float[Pose.Count], one = new float[Pose.Count];
        for (int height = 0; height <= Heights; height++)
            for (int step = 0; step <= Steps; step++)
            {
                Array.Clear(pose);
                for (int i = 0; i < mix.Clips.Length; i++)
                {
                    mix.Clips[i].Sample(Clip.EventTime / mix.Clips[i].Length * step / Steps, one);
                    for (int k = 0; k < pose.Length; k++) pose[k] += one[k] * MissMix.Share(i, HeightOf(height));
                }
                solver.Solve(Skeleton.Model, pose, frames);
                Vector2 shoulders = (At(Bone.UpperArmL) + At(Bone.UpperArmR)) / 2;
                Vector2 hands = shoulders + Vector2.Normalize(shoulders - At(Bone.Pelvis)) * Arm;
                float low = Outline.Min(b => At(b).Y), top = Outline.Max(b => At(b).Y);
                moments[height, step] = new Moment(shoulders, hands, MathF.Min(hands.Y, low), MathF.Max(hands.Y, top));
            }
        return moments;

        Vector2 At(Bone bone) =>
            new Vector2(MathF.Abs(frames[(int)bone].M41), frames[(int)bone].M42) * (Skeleton.UnitsPerMetre * PitchMeasures.Stature);
    }

    /// <param name="ball">Where it passes him.</param>
    /// <param name="time">Seconds until then.</param>
    public Dive At(Vector3 ball, float time)
    {
        const float waits = 0.2f, step = 0.5f, room = 0.5f, flies = 1.5f; // seconds, units
        var there = new Vector2((ball - Position).Flat().Length(), ball.Y);
        float deeper = MathF.Sign(ball.Z - Position.Z), least = float.MaxValue;
        int highest = ball.Y < Low ? 1 : Heights; // nobody leaps over a ball that rolls
        Dive best = default;
        for (int height = 0; height <= highest; height++)
            for (int part = 1; part <= Steps; part++)
            {
                float stretched = part / (float)Steps, clip = Clip.EventTime * stretched;
                float takes = clip / Math.Clamp(clip / MathF.Max(time, 0.01f), Calmest, NewBrankarController.FastestDive);
                if (part > 1 && takes > time + 0.01f) break;
                if (part < Steps && takes < time - waits) continue; // what for?
                Moment moment = Moments[height, part];
                float carries = NewBrankarController.TopPace * takes * stretched * MathF.Min(1, 2 - HeightOf(height));
                float farthest = MathF.Min(carries, there.X - moment.Shoulders.X - room);
                float himself = Unready * (1 - stretched) + Late * MathF.Max(0, Moments[height, Steps].Shoulders.Y - moment.Shoulders.Y);
                for (float far = 0; far == 0 || far <= farthest; far += step)
                {
                    float hops = OnTheSpot * (1 - MathF.Abs(HeightOf(height) - 1)) * MathF.Max(0, flies - far);
                    float odd = himself + hops + Oddity(moment, there - new Vector2(far, 0), deeper);
                    if (odd < least) (least, best) = (odd, new Dive(HeightOf(height), stretched, far, takes));
                }
            }
        return best;
    }

    /// <summary>How odd it looks when the ball passes there.</summary>
    /// <param name="deeper">1 on his far side, as one sees him from the stand, and -1 on this side.</param>
    private static float Oddity(Moment body, Vector2 ball, float deeper)
    {
        const float clear = 0.9f, turned = 0.7f; // units; the part of his way that leads towards whoever looks on, or away from him
        Vector2 way = ball - body.Hands;
        float gap = way.Length(), seen = ball.Y + MainStand.LooksDown * deeper * (ball.X - turned * body.Shoulders.X);
        float beside = MathF.Max(body.Low - seen, seen - body.Top);
        return Covered * MathF.Max(0, clear - beside) + FarAway * MathF.Max(0, gap - Beyond - NotFar) + AtIt * MathF.Max(0, Beyond - gap)
            + (way.Y < 0 ? BelowHim : OverHim) * MathF.Abs(way.Y);
    }
}
