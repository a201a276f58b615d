using System.Numerics;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>
/// Finds what nobody notices while watching eighty clips: a foot that slides, a leg that is too short, a kick that misses the ball.
/// </summary>
public class ClipTests
{
    private static readonly Dictionary<string, Clip> Clips = ClipText.ReadFolder(ContentFolder.Beside);
    private static readonly PoseSolver Solver = new();

    private static Matrix4x4[] Solve(Clip clip, float phase, out float[] pose)
    {
        var frames = new Matrix4x4[Skeleton.Count];
        pose = new float[Pose.Count];
        clip.Sample(phase, pose);
        Solver.Solve(Skeleton.Model, pose, frames);
        return frames;
    }

    private static Vector3 OnGrass(Clip clip, float phase, Vector3 place)
    {
        RootPlace root = clip.Root(phase);
        return Vector3.Transform(place, Mathx.Turn(root.Turn)) + new Vector3(root.X, 0, root.Z);
    }

    [Fact]
    public void Soles_on_the_grass_stay_where_they_are()
    {
        var faults = new List<string>();
        foreach (Clip clip in Clips.Values.Where(c => !c.Loops || c.Stride.Turn == 0)) // a circling run has no straight path to compare with
            for (int side = 0; side < 2; side++)
            {
                Bone heel = side == 0 ? Bone.FootL : Bone.FootR, toe = side == 0 ? Bone.ToeL : Bone.ToeR;
                int height = Pose.Index(side == 0 ? "footL y" : "footR y"), free = Pose.Index(side == 0 ? "legL free" : "legR free");
                float slid = 0, worst = 0, at = 0;
                Vector3 heelBefore = default, toeBefore = default;
                for (float t = 0; t <= 1; t += 1 / (60 * clip.Length))
                {
                    Matrix4x4[] frames = Solve(clip, t, out float[] pose);
                    Vector3 heelHere = OnGrass(clip, t, frames[(int)heel].Translation), toeHere = OnGrass(clip, t, frames[(int)toe].Translation);
                    float way = MathF.Min((heelHere - heelBefore).Flat().Length(), (toeHere - toeBefore).Flat().Length()); // heel or toe may turn
                    bool stands = pose[height] < 0.4f && pose[free] < 0.1f;
                    slid = stands && t > 0 ? slid + way * 100 : 0;
                    if (slid > worst) (worst, at) = (slid, t);
                    (heelBefore, toeBefore) = (heelHere, toeHere);
                }
                if (worst > 8) faults.Add($"{clip.Name}: {toe} slides {worst:0} cm until {at * 100:0} %");
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A body with values that aren't finite isn't drawn at all.</summary>
    [Fact]
    public void Every_clip_has_a_pose_at_each_moment()
    {
        float[] pose = new float[Pose.Count];
        var faults = new HashSet<string>();
        foreach (Clip clip in Clips.Values)
            for (float t = 0; t <= 1; t += 0.01f)
            {
                clip.Sample(t, pose);
                if (!Array.TrueForAll(pose, float.IsFinite)) faults.Add(clip.Name);
            }
        Assert.Empty(faults);
    }

    [Fact]
    public void Legs_are_long_enough_for_their_feet()
    {
        var faults = new List<string>();
        foreach (Clip clip in Clips.Values)
        {
            float worst = 0, at = 0;
            for (float t = 0; t <= 1; t += 1 / (60 * clip.Length))
            {
                Solve(clip, t, out _);
                if (Solver.Overreach > worst) (worst, at) = (Solver.Overreach, t);
            }
            if (worst > 0.12f) faults.Add($"{clip.Name}: {worst * 100:0} cm too far at {at * 100:0} %");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Kicks_and_throws_touch_the_ball_when_they_release_it()
    {
        string[] releases = ["PassingBall", "ShootingDoneEvent", "PenaltyDoneEvent", "ThrowinDoneEvent", "ShootHands", "PassHands"];
        var faults = new List<string>();
        foreach (Clip clip in Clips.Values)
            foreach (ClipEvent e in clip.Events.Where(e => releases.Contains(e.Name)))
            {
                Matrix4x4[] frames = Solve(clip, e.Phase, out float[] pose);
                int x = Pose.Index("ball x");
                Vector3 ball = new Vector3(pose[x], pose[x + 1], pose[x + 2]) / 100;
                float gap = new[] { Bone.ToeL, Bone.ToeR, Bone.FootL, Bone.FootR, Bone.FingersL, Bone.FingersR }
                    .Min(b => (frames[(int)b].Translation - ball).Length()) * 100 - 13;
                // Or the forehead, 13 cm above the neck joint and 11 cm thick.
                gap = MathF.Min(gap, Vector3.Distance(Vector3.Transform(new Vector3(0, 0.13f, 0.02f), frames[(int)Bone.Head]), ball) * 100 - 13 - 11);
                if (gap is < -6 or > 9)
                    faults.Add($"{clip.Name}: {gap:0} cm between body and ball at {ball * 100:0}, "
                        + $"right palm at {frames[(int)Bone.FingersR].Translation * 100:0}");
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void No_state_is_left_before_its_last_event()
    {
        var world = new World();
        foreach (AnimationGraph graph in new[] { FootballerAnimation.Outfield(world).Graph, FootballerAnimation.Goalkeeper(world).Graph })
            foreach (Transition way in graph.Layers.SelectMany(l => l.Transitions).Where(t => t.ExitPhase >= 0 && t.From!.Name != "Stopping"))
                foreach (ClipEvent e in way.From!.Motion!.Clips[0].Events)
                    Assert.True(e.Phase < way.ExitPhase, $"{way.Name} cuts off {e.Name}");
    }
}
