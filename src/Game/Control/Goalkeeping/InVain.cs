using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Chooses the dive of a goalkeeper who is beaten by a shot. Everybody should see why: when the ball passes he is fully stretched, and it is just
/// beyond his fingers. His body at each moment of a dive is known from the clips, and the ball's path too. So all dives are compared, low and high,
/// short and long, and the one that looks best is taken.
/// </summary>
internal sealed class InVain(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <param name="Height">0 along the grass, 1 through the air, 2 straight up: see <see cref="MissMix"/>.</param>
    /// <param name="Stretched">Share of the dive that is done when the ball passes; at 1 he is fully stretched.</param>
    /// <param name="Flies">Units to the side until then.</param>
    /// <param name="Takes">Seconds until then.</param>
    public readonly record struct Dive(float Height, float Stretched, float Flies, float Takes);

    /// <summary>His body at one moment of a dive, in units to the side and up from where he began. The arms continue the line of his trunk.</summary>
    private readonly record struct Moment(Vector2 Shoulders, Vector2 Hands, float Low, float Top);

    private const int Heights = 8, Steps = 8;
    // Units.
    private const float Arm = 1.85f; // with the hand
    private const float JustBeyond = 1.4f, Tolerated = 1.6f; // the best distance from hands to ball, and how much more looks fine
    private const float GoesDownBelow = 2.4f; // he never leaps for a lower ball

    private const float SlowestPace = 0.85f; // of the dive's usual pace

    // How bad a dive looks, mostly for each unit of the fault. The ball:
    private const float Covered = 3; // is in front of his body or behind it, as seen from the stand
    private const float FarAway = 1; // is too far from his hands
    private const float Touched = 1.5f; // is too near to them for a miss
    private const float AboveHim = 0.3f, BelowHim = 1;
    // The goalkeeper:
    private const float Unready = 1.5f; // isn't stretched yet
    private const float Late = 1.5f; // leaves the ground when the ball is gone
    private const float OnTheSpot = 1; // hops without diving to the side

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

    /// <summary>The best-looking dive for a ball that beats him.</summary>
    /// <param name="ball">The place where it passes him.</param>
    /// <param name="time">Seconds until then.</param>
    public Dive At(Vector3 ball, float time)
    {
        const float waits = 0.2f; // seconds: a short dive is only for when there is no time for a long one
        const float step = 0.5f, room = 0.5f, fullFlight = 1.5f; // units
        var there = new Vector2((ball - Position).Flat().Length(), ball.Y);
        float deeper = MathF.Sign(ball.Z - Position.Z), least = float.MaxValue;
        int highest = ball.Y < GoesDownBelow ? 1 : Heights;
        Dive best = default;
        for (int height = 0; height <= highest; height++)
            for (int part = 1; part <= Steps; part++)
            {
                float stretched = part / (float)Steps, clip = Clip.EventTime * stretched;
                float takes = clip / Math.Clamp(clip / MathF.Max(time, 0.01f), SlowestPace, NewBrankarController.FastestDive);
                if (part > 1 && takes > time + 0.01f) break;
                if (part < Steps && takes < time - waits) continue;
                Moment moment = Moments[height, part];
                float carries = NewBrankarController.TopPace * takes * stretched * MathF.Min(1, 2 - HeightOf(height));
                float farthest = MathF.Min(carries, there.X - moment.Shoulders.X - room);
                float himself = Unready * (1 - stretched) + Late * MathF.Max(0, Moments[height, Steps].Shoulders.Y - moment.Shoulders.Y);
                for (float far = 0; far == 0 || far <= farthest; far += step)
                {
                    float hops = OnTheSpot * (1 - MathF.Abs(HeightOf(height) - 1)) * MathF.Max(0, fullFlight - far);
                    float odd = himself + hops + Oddity(moment, there - new Vector2(far, 0), deeper);
                    if (odd < least) (least, best) = (odd, new Dive(HeightOf(height), stretched, far, takes));
                }
            }
        return best;
    }

    /// <summary>How bad it looks when the ball passes there.</summary>
    /// <param name="deeper">1 if the ball passes on his far side, as seen from the stand, and -1 on the near side.</param>
    private static float Oddity(Moment body, Vector2 ball, float deeper)
    {
        const float clear = 0.9f; // units between body and ball on the screen
        const float depthShare = 0.7f; // of his way to the side: that much leads away from the viewer or towards him
        Vector2 way = ball - body.Hands;
        float gap = way.Length(), seen = ball.Y + MainStand.LooksDown * deeper * (ball.X - depthShare * body.Shoulders.X);
        float beside = MathF.Max(body.Low - seen, seen - body.Top);
        return Covered * MathF.Max(0, clear - beside) + FarAway * MathF.Max(0, gap - JustBeyond - Tolerated)
            + Touched * MathF.Max(0, JustBeyond - gap) + (way.Y < 0 ? BelowHim : AboveHim) * MathF.Abs(way.Y);
    }
}
