/*
 * Wires the states of a body into one layer: idle, running and strafing follow the movement
 * parameters, moods last while a bool is on, and moves are fired by a trigger. Moods and moves can
 * start from any state and lead back to idle, from where speed takes a moving player on into
 * running.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// The animation of first-generation players. Their controllers move them, and every action is one clip for the whole body: see
/// <see cref="FirstMove"/>.
/// </summary>
public static class FirstGraph
{
    /// <summary>
    /// The strings must match the parameters declared in Build. "holdsBall" has no id here because
    /// BallAnchor sets it through its own.
    /// </summary>
    public static readonly int Speed = Animator.Id("speed"), Ahead = Animator.Id("xDot"), Aside = Animator.Id("zDot"),
        StepsAside = Animator.Id("strafing"), HasBall = Animator.Id("hasBall"), Mirror = Animator.Id("mirror"),
        Stop = Animator.Id("forcestop");

    /// <summary>States that last until they are switched off.</summary>
    private static readonly (string Name, string Clip)[] Moods =
    [
        ("celebrate_run", "joyAeroplane"), ("celebrate", "joyFists"), ("celebrate2", "joyJumpAndPunch"), ("protest", "sadHandsOnHead"),
        ("protest2", "sadHips"), ("rozcvicka", "stretchArms"), ("throw_stance", "throwWait"), ("trophy", "trophy"),
    ];

    internal static AnimationGraph Build(Dictionary<string, Clip> clips)
    {
        AnimationGraph graph = new AnimationGraph(clips) { RootHeight = FootballerAnimation.RootHeight }
            .Float("speed", "xDot", "zDot").Bool("strafing", "hasBall", "mirror", "holdsBall").Pulse("forcestop");
        AnimationLayer body = graph.Layer("body");
        body.State("idle", "idle").StartsAnywhere = true;
        body.State("running", new RunningMix(graph)).StepsOffAt = 0.15f;
        body.State("strafing", new StanceMix(graph, sideOnly: false));
        body.GoFromAny("idle", 0.15f).When("forcestop");
        body.Go("idle", "running", 0.1f).WhenAbove("speed", 0.03f);
        body.Go("running", "idle", 0.2f).WhenBelow("speed", 0.03f);
        foreach (string from in (string[])["idle", "running"]) body.Go(from, "strafing", 0.15f).WhenOn("strafing");
        // Leads to running even if he stands still: at speed 0 the rule below 0.03 then takes him
        // on to idle.
        body.Go("strafing", "running", 0.15f).WhenOff("strafing");

        foreach ((string name, string clip) in Moods)
        {
            // Bool and state share a name, so switching "trophy" on enters that state.
            graph.Bool(name);
            body.State(name, clip).StartsAnywhere = true;
            body.GoFromAny(name, 0.3f).WhenOn(name);
            body.Go(name, "idle", 0.25f).WhenOff(name);
        }
        foreach (FirstMove move in FirstMove.All)
        {
            graph.Trigger(move.Name);
            body.State(move.Name, move.Clip).MirroredBy = "mirror";
            body.GoFromAny(move.Name, 0.08f).When(move.Name);
        }
        // A trigger cannot be switched off like a mood, so without this a move would have no way
        // of its own back to idle.
        foreach (FirstMove move in FirstMove.All) body.Go(move.Name, "idle", 0.15f).After(0.97f);

        GoalkeeperGraph.Holding(graph);
        return graph;
    }
}
