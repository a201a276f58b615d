using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Chooses the dive of a goalkeeper who is beaten by a shot. Everybody should see why: the ball passes beyond his gloves, and never along his body or
/// through it. Or his fingertips reach it, and it goes in another way. His body at each moment of a dive is known from the clips, and the ball's path
/// too. So all dives are compared as the main stand sees them while the ball goes past: low and high, short and long, straight to the side or aslant.
/// The one that looks best is taken.
/// </summary>
internal sealed class InVain(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <param name="Height">0 along the grass, 1 through the air, 2 straight up: see <see cref="MissMix"/>.</param>
    /// <param name="Pushes">Factor of the clip's own flight.</param>
    /// <param name="Pace">Factor of the clip's pace.</param>
    /// <param name="Begins">Seconds before the ball passes the place where he stood.</param>
    /// <param name="Side">Where he dives.</param>
    /// <param name="Touches">His fingertips reach the ball.</param>
    public readonly record struct Dive(float Height, float Pushes, float Pace, float Begins, Vector3 Side, bool Touches = false);

    /// <summary>
    /// His body at one moment of a dive, in units to the side and up from where his root is. The arms swing out until they continue the line
    /// of his trunk.
    /// </summary>
    /// <param name="Root">Units that the clip has flown until then.</param>
    private readonly record struct Moment(Vector2 Feet, Vector2 Hips, Vector2 Shoulders, Vector2 Hands, float Root);

    private const int Heights = 8;
    private const int Steps = 8, Last = 14; // of a dive: when he is fully stretched, and when he lies
    // Units.
    private const float Arm = 2.3f; // to the fingertips
    private const float JustBeyond = 1.7f, Tolerated = 1.3f; // the best distance from hands to ball, and how much more looks fine
    private const float Bends = 0.4f; // how much higher or lower than in the clip his arms can reach

    // Of the dive's usual pace. He can jump off faster, but not fall faster.
    private const float SlowestPace = 0.85f, FastestDrop = 1.4f;
    private static float FastestPace(int height) => Mathx.Lerp(FastestDrop, NewBrankarController.FastestDive, MathF.Min(1, HeightOf(height)));

    // How bad a dive looks, mostly for each unit of the fault. The ball:
    private const float Covered = 2; // is behind his body or in front of it, as seen from the stand, for each frame
    private const float ComesAlong = 0.5f; // the same before it touches his hands
    private const float FarAway = 1; // is too far from his hands
    private const float Touched = 3; // is too near to them for a miss
    private const float SeemsTouched = 1.5f; // the same in the picture
    private const float AboveHim = 0.3f, BelowHim = 1;
    private const float LeapsOver = 4, DropsBelow = 3; // he dives at another height than the ball's
    // The goalkeeper:
    private const float Unready = 3; // isn't stretched yet
    private const float Late = 1.5f; // leaves the ground when the ball is gone
    private const float OnTheSpot = 1; // hops without diving to the side
    private const float Fumbled = 0.5f; // touches the ball, and can't keep it out
    private const float Short = 4.5f; // is seen from his head or feet, so that he looks short
    private const float Bundled = 12; // is a small bundle in the picture, without arms and legs
    private const float Aslant = 0.06f, Straight = 10; // doesn't dive square to the ball's path, for each degree beyond these

    private Moment[,] Moments => field ??= ReadClips();
    private ProceduralAnimation Clip => keeper.GetAnimationByHash(NewBrankarController.failedJump)!;

    private static float HeightOf(int index) => index * 2f / Heights;

    private Moment[,] ReadClips()
    {
        const float armsOut = 6; // steps
        ClipMix mix = Animator!.Graph.Layers.SelectMany(l => l.States).First(s => s.Id == NewBrankarController.failedJump).Motion!;
        var (moments, solver, frames) = (new Moment[Heights + 1, Last + 1], new PoseSolver(), new Matrix4x4[Skeleton.Count]);
        float[] pose = new float[Pose.Count], one = new float[Pose.Count];
        for (int height = 0; height <= Heights; height++)
            for (int step = 0; step <= Last; step++)
            {
                Array.Clear(pose);
                float root = 0.01f;
                for (int i = 0; i < mix.Clips.Length; i++)
                {
                    float part = Clip.EventTime / mix.Clips[i].Length * step / Steps, share = MissMix.Share(i, HeightOf(height));
                    mix.Clips[i].Sample(part, one);
                    for (int k = 0; k < pose.Length; k++) pose[k] += one[k] * share;
                    root += MathF.Abs(mix.Clips[i].Root(part).X) * Skeleton.UnitsPerMetre * share;
                }
                solver.Solve(Skeleton.Model, pose, frames);
                Vector2 hips = At(Bone.Pelvis), shoulders = Between(Bone.UpperArmL, Bone.UpperArmR);
                Vector2 hands = Vector2.Lerp(Between(Bone.HandL, Bone.HandR), shoulders + Vector2.Normalize(shoulders - hips) * Arm,
                    MathF.Min(1, step / armsOut));
                moments[height, step] = new Moment(Between(Bone.FootL, Bone.FootR), hips, shoulders, hands, root);
            }
        return moments;

        Vector2 Between(Bone left, Bone right) => (At(left) + At(right)) / 2;
        Vector2 At(Bone bone) =>
            new Vector2(-frames[(int)bone].M41, frames[(int)bone].M42) * (Skeleton.UnitsPerMetre * PitchMeasures.Stature)
                - Vector2.UnitY * FootballerAnimation.RootHeight;
    }

    /// <summary>The ball is already past him, so no dive fits.</summary>
    private static readonly Dive TooLate = new(0, 0, Pace: 1, Begins: -1, Vector3.Zero);

    /// <summary>The best-looking dive for a ball that beats him.</summary>
    /// <param name="ball">The place where it passes him.</param>
    /// <param name="pace">Its velocity there.</param>
    /// <param name="time">Seconds until then.</param>
    /// <param name="ready">Seconds until he can begin to dive.</param>
    public Dive At(Vector3 ball, Vector3 pace, float time, float ready)
    {
        const float waits = 0.2f; // seconds: a short dive is only for when there is no time for a long one
        const float step = 0.5f, room = 0.5f, fullFlight = 1.5f; // units
        const float forward = 40, back = 30, leanStep = 10; // degrees from the shortest way to the ball's path
        const float mostAfter = 0.2f; // seconds
        const float seenApart = 1.6f; // units between hands and ball in the picture
        const float besideHim = 1.5f; // units: a ball that passes nearer in the picture is on neither side of him
        time -= ready;
        Vector3 there = ball - Position;
        float far = there.Flat().Length();
        float ballsSide = Seen(there).X;
        Vector3 along = pace.Flat().Normalized(), square = new(-along.Z, 0, along.X);
        if (Vector3.Dot(square, there) < 0) square = -square;
        (float least, Dive best) = (float.MaxValue, TooLate);
        for (float lean = -forward; lean <= back; lean += leanStep)
        {
            Vector3 line = Mathx.Direction(lean), side = square * line.Z + along * line.X;
            if (MathF.Abs(ballsSide) > besideHim && Seen(side).X * ballsSide < 0) continue; // in the picture he would dive away from the ball
            float lies = LiesAslant(side, pace) + LooksShort(side);
            for (int height = 0; height <= Heights; height++)
                for (int part = 1; part <= Steps; part++)
                {
                    Moment moment = Moments[height, part];
                    float stretched = part / (float)Steps, clip = Clip.EventTime * stretched;
                    float himself = Unready * (1 - stretched) + Late * MathF.Max(0, Moments[height, Steps].Shoulders.Y - moment.Shoulders.Y)
                        + lies + Misjudges(height, there.Y);
                    for (float flies = 0; flies == 0 || flies <= far - moment.Shoulders.X - room; flies += step)
                    {
                        Vector3 hands = Place(moment.Hands, side, flies);
                        float after = Math.Clamp(Vector3.Dot(hands - there, pace) / pace.LengthSquared(), -mostAfter, mostAfter);
                        float takes = clip / Math.Clamp(clip / MathF.Max(time + after, 0.01f), SlowestPace, FastestPace(height));
                        if ((part > 1 && takes > time + after + 0.01f) || (part < Steps && takes < time + after - waits)
                            || flies > NewBrankarController.TopPace * takes * stretched * MathF.Min(1, 2 - HeightOf(height))
                            || MathF.Abs(Position.X + side.X * flies) > MathF.Max(MathF.Abs(Position.X), NewBrankarController.DiversLine)) continue;
                        float hops = OnTheSpot * (1 - MathF.Abs(HeightOf(height) - 1)) * MathF.Max(0, fullFlight - flies);
                        Vector3 passes = there + pace * after;
                        float odd = himself + hops + AtHisHands(passes - hands)
                            + SeemsTouched * MathF.Max(0, seenApart - Seen(passes - hands).Length());
                        if (odd < least) odd += Covered * Hides(height, part, clip / takes, side, flies, passes, pace);
                        if (odd < least) (least, best) = (odd, new Dive(HeightOf(height), flies / moment.Root, clip / takes, takes - after, side));
                    }
                }
        }
        for (float after = -mostAfter; after <= mostAfter; after += mostAfter / Steps)
            for (int height = 0; height <= Heights; height++)
                if (Touching(there + pace * after, pace, time + after, height) is var (odd, dive) && odd < least)
                    (least, best) = (odd, dive with { Begins = dive.Begins - after });
        return best;
    }

    /// <summary>A dive in which his fingertips reach the ball.</summary>
    /// <param name="ball">Where it is then, as seen from him.</param>
    /// <param name="pace">Its velocity.</param>
    /// <param name="time">Seconds until then.</param>
    /// <returns>How bad it looks, and the dive. Null if he doesn't get there.</returns>
    private (float Odd, Dive Dive)? Touching(Vector3 ball, Vector3 pace, float time, int height)
    {
        const float tooHigh = 0.7f, tooNear = 0.7f; // units that arms can bend or reach further than in the clip
        const float beforeLine = 1.2f; // units
        const float mostAslant = 0.95f; // 70 degrees from the goal line: farther out he would throw himself at the shooter
        const int isNear = 2; // frames before and after the touch in which the ball may cover his arms
        Moment moment = Moments[height, Steps];
        Vector3 side = ball.Flat().Normalized();
        float flies = ball.Flat().Length() - moment.Hands.X, bends = MathF.Abs(ball.Y - moment.Hands.Y);
        float hurry = Math.Clamp(Clip.EventTime / MathF.Max(time, 0.01f), SlowestPace, FastestPace(height));
        float takes = Clip.EventTime / hurry;
        if (bends > tooHigh || flies < -tooNear || takes > time + 0.01f || flies > NewBrankarController.TopPace * takes
            || MathF.Abs(side.X) > mostAslant || MathF.Abs(Position.X + ball.X) > PitchMeasures.HalfLength - beforeLine
            || Pitch.Ball.Brushed(Position + ball, pace) is not { } goesOn) return null;
        flies = MathF.Max(0, flies);
        float odd = Fumbled + bends + LooksShort(side) + LiesAslant(side, pace)
            + ComesAlong * Hides(height, Steps, hurry, side, flies, ball, pace, until: -isNear)
            + Covered * Hides(height, Steps, hurry, side, flies, ball, goesOn, from: isNear);
        return (odd, new Dive(HeightOf(height), flies / moment.Root, hurry, takes, side, Touches: true));
    }

    /// <summary>How bad it looks that he flies over the ball, or drops below it.</summary>
    private float Misjudges(int height, float ball)
    {
        float over = Moments[height, Steps].Hands.Y - ball;
        return (over > 0 ? LeapsOver : DropsBelow) * MathF.Max(0, MathF.Abs(over) - Bends);
    }

    /// <summary>How bad it looks that he throws himself at the shooter, or back into his goal, instead of into the ball's way.</summary>
    private static float LiesAslant(Vector3 side, Vector3 pace) => Aslant * MathF.Max(0, MathF.Abs(90 - Mathx.Angle(side, pace.Flat())) - Straight);

    /// <summary>How bad it looks to see him from his head or feet.</summary>
    private float LooksShort(Vector3 side)
    {
        const float narrowest = 0.55f; // share of his length
        Vector2 seen = Seen(side);
        return Short * (1 - seen.Length()) + Bundled * MathF.Max(0, narrowest - MathF.Abs(seen.X));
    }

    /// <summary>How bad it looks when the ball passes his hands there.</summary>
    private float AtHisHands(Vector3 way)
    {
        float gap = way.Length(), above = Seen(way).Y;
        return FarAway * MathF.Max(0, gap - JustBeyond - Tolerated) + Touched * MathF.Max(0, JustBeyond - gap)
            + (above < 0 ? BelowHim : AboveHim) * MathF.Abs(above);
    }

    /// <summary>For how many frames ball and body cover each other in the picture while the ball goes past him.</summary>
    private float Hides(int height, int part, float speed, Vector3 side, float flies, Vector3 ball, Vector3 pace, int from = -16, int until = 8)
    {
        const float clear = 1; // units between the ball and the middle of a limb
        const float bounces = 0.5f; // share of its speed
        const float inFront = 0.8f; // of the fault remains when the ball is nearer to the stand than he is
        float covered = 0, stepTakes = Clip.EventTime / Steps / speed, root = Moments[height, part].Root;
        for (int frame = from; frame <= until; frame++)
        {
            float time = frame / 60f;
            int now = Math.Clamp(part + (int)MathF.Round(time / stepTakes), 0, Last);
            Moment body = Moments[height, now];
            float far = flies * body.Root / root;
            Vector3 passes = ball + pace * time;
            float above = passes.Y + FootballMath.BallGravity.Y / 2 * time * time - PitchMeasures.BallRadius;
            passes.Y = PitchMeasures.BallRadius + MathF.Max(above, -above * bounces);
            Vector2 at = Seen(passes), feet = On(body.Feet), hips = On(body.Hips), shoulders = On(body.Shoulders), hands = On(body.Hands);
            float gap = MathF.Min(Gap(at, feet, hips), MathF.Min(Gap(at, hips, shoulders), Gap(at, shoulders, hands)));
            covered += MathF.Max(0, 1 - gap / clear) * (passes.Z < side.Z * far ? inFront : 1);

            Vector2 On(Vector2 joint) => Seen(Place(joint, side, far));
        }
        return covered;
    }

    private static Vector3 Place(Vector2 joint, Vector3 side, float flies) => side * (flies + joint.X) + Vector3.UnitY * joint.Y;

    /// <summary>A way as it is seen from the main stand: to the right and up in the picture.</summary>
    public Vector2 Seen(Vector3 way)
    {
        Vector3 across = MainStand.Across(Position.X);
        return new Vector2(Vector3.Dot(way, across), way.Y + MainStand.LooksDown * Vector3.Dot(way, Vector3.Cross(across, Vector3.UnitY)));
    }

    private static float Gap(Vector2 point, Vector2 from, Vector2 to)
    {
        Vector2 way = to - from;
        return Vector2.Distance(point, from + way * Mathx.Clamp01(Vector2.Dot(point - from, way) / MathF.Max(way.LengthSquared(), 0.01f)));
    }
}
