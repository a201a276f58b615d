using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>How a player is presented on a screen: he waits, and greets now and then.</summary>
public static class PresentedGraph
{
    public const int Specials = 2;

    public static readonly int Idle = Animator.Id("idle");
    /// <summary>Juggles the ball. <see cref="BodyPose.BallOfClips"/> tells where it is.</summary>
    public static readonly int Juggle = Animator.Id("juggle");
    /// <summary>A goalkeeper waiting for a shot.</summary>
    public static readonly int Keep = Animator.Id("keep");
    /// <summary>He has lost, and hangs his head.</summary>
    public static readonly int Beaten = Animator.Id("beaten");
    /// <summary>Celebrates without end. Numbers start at 0, and larger ones begin again.</summary>
    public static int Cheer(int number) => Animator.Id("cheer" + number % Cheers.Length);
    private static readonly string[] Cheers = ["joyJumpAndPunch", "joyFists", "joyArmsWide"];
    /// <summary>Numbers start at 1.</summary>
    public static int Special(int number) => Animator.Id("special" + number);

    internal static AnimationGraph Build(Dictionary<string, Clip> clips)
    {
        var graph = new AnimationGraph(clips) { RootHeight = FootballerAnimation.RootHeight };
        graph.Trigger("idle", "juggle", "keep", "beaten", "special1", "special2");
        AnimationLayer body = graph.Layer("body");
        body.State("Idle", "presentIdle").StartsAnywhere = true;
        body.GoFromAny("Idle", 0.2f).When("idle");
        body.State("Juggle", "presentJuggle");
        body.GoFromAny("Juggle", 0).When("juggle");
        body.State("Keep", "presentKeeper");
        body.GoFromAny("Keep", 0).When("keep");
        body.State("Beaten", "sadHips");
        body.GoFromAny("Beaten", 0).When("beaten");
        for (int i = 0; i < Cheers.Length; i++)
        {
            string name = $"cheer{i}";
            graph.Trigger(name);
            body.State(name, Cheers[i]);
            body.GoFromAny(name, 0).When(name);
        }
        string[] greetings = ["presentFist", "presentClap"];
        for (int i = 0; i < Specials; i++)
        {
            string name = $"special{i + 1}";
            body.State(name, greetings[i]);
            body.GoFromAny(name, 0.18f).When(name);
            body.Go(name, "Idle", 0.3f).After(0.97f);
        }
        return graph;
    }
}
