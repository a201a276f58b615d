using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>For a man whom one sees from nearby for two seconds: he is in the middle of it when the picture opens. Each trigger is a clip.</summary>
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
