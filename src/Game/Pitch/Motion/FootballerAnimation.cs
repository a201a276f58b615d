using System.Runtime.CompilerServices;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>Provides the animation of players. All players share the graphs, but each has his own records.</summary>
public static class FootballerAnimation
{
    /// <summary>Height of a player's root object above the grass, in game units.</summary>
    public const float RootHeight = 0.2f;

    private sealed class Graphs(ContentFolder content)
    {
        private readonly Dictionary<string, Clip> clips = ClipText.ReadFolder(content);
        private AnimationGraph? outfield, goalkeeper, presented, feelings, first, third;

        public AnimationGraph Outfield => outfield ??= OutfieldGraph.Build(clips);
        public AnimationGraph Presented => presented ??= PresentedGraph.Build(clips);
        public AnimationGraph Feelings => feelings ??= FeelingsGraph.Build(clips);
        public AnimationGraph First => first ??= FirstGraph.Build(clips);
        public AnimationGraph Third => third ??= ThirdGraph.Build(clips);
        public AnimationGraph Goalkeeper => goalkeeper ??= GoalkeeperGraph.Build(clips);
    }

    private static readonly ConditionalWeakTable<ContentFolder, Graphs> Loaded = [];

    public static Animator Outfield(World world) => new(Of(world).Outfield);
    public static Animator Goalkeeper(World world) => new(Of(world).Goalkeeper);

    /// <summary>For a player presented on a screen.</summary>
    public static Animator Presented(World world) => new(Of(world).Presented) { MovesBody = false };

    /// <summary>For close-ups that only show how a player feels.</summary>
    public static Animator Feeling(World world) => new(Of(world).Feelings) { MovesBody = false };

    /// <summary>For first-generation players, whose controllers move them.</summary>
    public static Animator First(World world) => new(Of(world).First) { MovesBody = false };

    /// <summary>For the player on the test pitch, who only dribbles.</summary>
    public static Animator Third(World world) => new(Of(world).Third);

    /// <summary>A clip contains an error.</summary>
    /// <summary>A clip is missing.</summary>
    public static void CheckAll(ContentFolder content)
    {
        var graphs = new Graphs(content);
        _ = (graphs.Outfield, graphs.Goalkeeper, graphs.Presented, graphs.Feelings, graphs.First, graphs.Third);
    }

    private static Graphs Of(World world) => Loaded.GetValue(world.Content, static content => new Graphs(content));

    /// <summary>How far a tackle and a slide carry a player, and when the foot gets there.</summary>
    public static ProceduralAnimation[] OutfieldRecords(AnimationGraph graph) =>
    [
        Record(graph, "tackle_R_move_L", "TackleDoneEvent"),
        Record(graph, "tackle_L_move_R", "TackleDoneEvent"),
        Record(graph, "slide", "SlideDoneEvent"),
    ];

    /// <summary>
    /// One record for each way to save a shot. Until the catch, the root object covers <c>share</c> of the distance to the ball, and the stretched
    /// body the rest.
    /// </summary>
    public static ProceduralAnimation[] GoalkeeperRecords(AnimationGraph graph)
    {
        return
        [
            .. OutfieldRecords(graph),
            Record(graph, "vybeh_catch", "Zakrok"),
            Save("master_catch", GoalkeeperGraph.MasterCatch, share: 0.72f, most: 7.5f),
            Save("medium_jump_catch", GoalkeeperGraph.MediumCatch, share: 0.72f, most: 7.5f),
            Save("dive_catch", GoalkeeperGraph.DiveCatch, share: 0.66f, most: 7),
            Save("catch_easy_jump", GoalkeeperGraph.EasyJump, share: 1, most: 2.5f),
            Save("easycatch", GoalkeeperGraph.EasyCatch, share: 0.8f, most: 2.5f),
            Save("zdvihnutie_lopty", GoalkeeperGraph.PickUp, share: 0.8f, most: 2.5f),
            Save("jumptoside_fail_backup", GoalkeeperGraph.FailedJump, share: 0.66f, most: 7),
        ];

        ProceduralAnimation Save(string state, int type, float share, float most)
        {
            Clip clip = ClipOf(graph, state);
            float covered = MathF.Abs(clip.Root(clip.EventTime("Dummy") / clip.Length).X) * Skeleton.UnitsPerMetre;
            return Record(graph, state, "", type, Math.Max(0.5f, covered) / share, most);
        }
    }

    internal static ProceduralAnimation Record(AnimationGraph graph, string state, string eventName, int type = 0, float unit = 1, float most = 0)
    {
        Clip clip = ClipOf(graph, state);
        var record = new ProceduralAnimation
        {
            StateName = state, ClipName = clip.Name, EventName = eventName, TypeParam = type, BaseDistanceUnit = unit, MaxDistance = most,
            XCurve = Path(clip, r => -r.X), YCurve = new Curve((0, 0), (clip.Length, 0)), ZCurve = Path(clip, r => r.Z),
            RotXCurve = new Curve((0, 0)), RotYCurve = Path(clip, r => MathF.Sin(-r.Turn * Mathx.Deg2Rad / 2), 1),
            RotZCurve = new Curve((0, 0)), RotWCurve = Path(clip, r => MathF.Cos(r.Turn * Mathx.Deg2Rad / 2), 1),
            RotationChange = clip.Stride.Turn != 0,
        };
        record.SetEventTime(clip.EventTime(eventName.Length > 0 ? eventName : "Dummy"));
        return record;
    }

    private static Clip ClipOf(AnimationGraph graph, string state) =>
        graph.Layers.SelectMany(l => l.States).First(s => s.Name == state).Motion!.Clips[0];

    private static Curve Path(Clip clip, Func<RootPlace, float> value, float unit = Skeleton.UnitsPerMetre)
    {
        const int steps = 24;
        return new Curve([.. Enumerable.Range(0, steps + 1).Select(i => i / (float)steps)
            .Select(t => (t * clip.Length, value(clip.Root(t)) * unit))]);
    }
}
