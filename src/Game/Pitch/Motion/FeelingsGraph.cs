using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>For players in a close-up of two seconds: each feeling is one clip, and is in full swing when the picture opens.</summary>
public static class FeelingsGraph
{
    private static readonly string[] Feelings =
    [
        "sadHandsOnHead", "sadHips", "sadSit", "sadKick", "sadConsoles", "sadConsoled", "joyFists", "keeperPats", "keeperOrders",
        "wellTried",
    ];

    internal static AnimationGraph Build(Dictionary<string, Clip> clips)
    {
        var graph = new AnimationGraph(clips) { RootHeight = FootballerAnimation.RootHeight };
        graph.Trigger(Feelings);
        AnimationLayer body = graph.Layer("body");
        foreach (string feeling in Feelings)
        {
            body.State(feeling, feeling);
            body.GoFromAny(feeling, 0).When(feeling);
        }
        return graph;
    }
}
