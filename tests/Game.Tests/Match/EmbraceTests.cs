/*
 * Poses animated figures in a bare world, without a match, and measures how far their palms are
 * from a trunk. Man creates a figure that plays one clip, the tests step the world 60 times a
 * second, and FromSpine turns the joints into metres from the line between hips and neck. One test
 * poses two men in an embrace, the other a man with his hands on his own hips. The clips are read
 * once and shared, while a new world is made for each pose.
 */
using System.Numerics;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class EmbraceTests
{
    /// <summary>
    /// Static, because xUnit creates the class anew for each case and would otherwise read the
    /// folder again each time.
    /// </summary>
    private static readonly Dictionary<string, Clip> Clips = ClipText.ReadFolder(ContentFolder.Beside);

    /// <summary>The embrace, what the other one does meanwhile, and who is how tall, in metres.</summary>
    public static TheoryData<string, string, float, float> Pairs()
    {
        var pairs = new TheoryData<string, string, float, float>();
        // The first name selects an arm of the switch in the test, the second must be a member of
        // Joy, or Enum.Parse throws. Four embraces with three pairs of heights make twelve cases.
        foreach ((string mate, string scorer) in ((string, string)[])[("lifts", "Lifted"), ("hugs", "HeldRight"), ("pats", "Salutes"), ("rides", "Carries")])
            foreach ((float his, float others) in ((float, float)[])[(1.8f, 1.8f), (1.72f, 1.9f), (1.9f, 1.72f)]) pairs.Add(mate, scorer, his, others);
        return pairs;
    }

    [Theory, MemberData(nameof(Pairs))]
    public void Hands_lie_on_the_other_ones_trunk_and_never_in_it(string embrace, string scorers, float his, float others)
    {
        const float deep = 0.12f, near = 0.3f; // metres from the spine: half as deep as a trunk, and just outside
        Reveller part = embrace switch
        {
            "lifts" => Reveller.LiftsHim, "hugs" => Reveller.HugsHim, "pats" => Reveller.PatsHim, _ => Reveller.OnBack,
        };
        foreach (Reveller side in (ReadOnlySpan<Reveller>)[part, part.Mirrored])
        {
            // A place with negative X marks the mirrored pose. The scorer must then play his
            // mirrored joy too, or the hands would meet the wrong side of him.
            bool isMirrored = side.Place.X < 0;
            var world = new World(content: ContentFolder.Beside);
            Animator scorer = Man(world, isMirrored ? Reveller.Mirror(Enum.Parse<Joy>(scorers)) : Enum.Parse<Joy>(scorers), default, 0, others);
            // The scorer has to exist first, because the mate's place is worked out from the
            // direction he faces.
            Animator mate = Man(world, side.How, GoalParty.Beside(scorer.Object.Forward, side.Place), side.Turned, his);
            (mate.Body.Embraces, scorer.Body.Embraces) = (scorer.Body, mate.Body);
            for (int frame = 0; frame < 90; frame++)
            {
                world.Step(1 / 60f);
                // Both distances are taken after the step, so they belong to the same frame. The
                // first five frames are not judged.
                float left = FromSpine(mate, Bone.HandL, scorer), right = FromSpine(mate, Bone.HandR, scorer);
                if (frame < 5) continue;
                // The smaller distance decides both limits: no hand may be nearer than 0.12 m, but
                // one within 0.3 m is enough. 0.20 and 0.50 pass, 0.10 and 0.20 don't.
                Assert.True(MathF.Min(left, right) > deep, $"{side.How}: {left:0.00} and {right:0.00} m from his spine in frame {frame}");
                Assert.True(MathF.Min(left, right) < near, $"{side.How}: {left:0.00} and {right:0.00} m from his spine in frame {frame}");
            }
        }
    }

    [Theory, InlineData(1.7f), InlineData(1.95f)]
    public void Hands_on_his_own_hips_lie_on_the_shirt(float height)
    {
        // The limits grow with the man: 0.17 to 0.272 m at a height of 1.7 m, 0.195 to 0.312 m at
        // 1.95 m. Here each hand must keep within them, from the first frame on.
        float deep = 0.1f * height, near = 0.16f * height; // from the spine, in metres
        foreach (string clip in (ReadOnlySpan<string>)["sadHips", "presentIdle"])
        {
            var world = new World(content: ContentFolder.Beside);
            Animator man = Man(world, clip, default, 0, height);
            for (int frame = 0; frame < 60; frame++)
            {
                world.Step(1 / 60f);
                foreach (Bone hand in (ReadOnlySpan<Bone>)[Bone.HandL, Bone.HandR])
                    Assert.InRange(FromSpine(man, hand, man), deep, near);
            }
        }
    }

    /// <summary>
    /// Clips of joy are named after the enum member, so Joy.Lifted plays "joyLifted".
    /// </summary>
    private static Animator Man(World world, Joy how, Vector3 place, float yaw, float height) => Man(world, $"joy{how}", place, yaw, height);

    private static Animator Man(World world, string clip, Vector3 place, float yaw, float height)
    {
        var graph = new AnimationGraph(Clips) { RootHeight = FootballerAnimation.RootHeight };
        graph.Layer("all").State("clip", clip);
        SceneObject man = world.Create(clip);
        (man.Position, man.Yaw) = (place with { Y = FootballerAnimation.RootHeight }, yaw);
        var body = man.Add(new Animator(graph) { MovesBody = false });
        body.Body.Skeleton = new Skeleton(new Proportions { Height = height });
        return body;
    }

    /// <summary>Metres from the palm to the line between the other one's hips and neck.</summary>
    private static float FromSpine(Animator man, Bone hand, Animator other)
    {
        // The palm is the middle between the hand and the bone that follows it in the enum, so
        // this relies on the order of Bone.
        Vector3 palm = (World(man, hand) + World(man, hand + 1)) / 2, hips = World(other, Bone.Pelvis), spine = World(other, Bone.Neck) - hips;
        // 0 is at the hips and 1 at the neck. Without the clamp, a palm above the neck or below
        // the hips would be measured to a line that goes on beyond the trunk.
        float along = Math.Clamp(Vector3.Dot(palm - hips, spine) / spine.LengthSquared(), 0, 1);
        return Vector3.Distance(palm, hips + spine * along) / Skeleton.UnitsPerMetre;
    }

    /// <summary>
    /// Joints are relative to their own man, so two men can only be compared in world space.
    /// </summary>
    private static Vector3 World(Animator man, Bone bone) => man.Object.ToWorld(man.Body.Joint(bone));
}
