/*
 * Builds a state machine in which the dribble flag starts and stops the jog, and the angle selects
 * a left or right pivot. Stand and jogging each have their own pair of pivots, which lead on to
 * jogging or to the stop.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>A single layer for a player who only dribbles: he stands, sets off, jogs, pivots and stops.</summary>
public static class ThirdGraph
{
    public static readonly int Dribble = Animator.Id("dribble"), Angle = Animator.Id("angle");
    public const string TurnBegins = "JoggingTickStart", TurnEnds = "JoggingTickEnd";

    /// <summary>
    /// These must match the names that Build gives its pivot states, or IsPivot no longer
    /// recognizes them.
    /// </summary>
    private static readonly int[] Pivots = [.. ((string[])["pivoting L", "pivoting R", "jog start L", "jog start R"]).Select(Animator.Id)];
    public static bool IsPivot(int state) => Array.IndexOf(Pivots, state) >= 0;

    /// <summary>Degrees. For sharper turns he pivots.</summary>
    private const float Sharp = 44;

    internal static AnimationGraph Build(Dictionary<string, Clip> clips)
    {
        AnimationGraph graph = new AnimationGraph(clips) { RootHeight = FootballerAnimation.RootHeight }.Bool("dribble").Float("angle");
        AnimationLayer body = graph.Layer("body");
        body.State("Stand", "idle").StartsAnywhere = true;
        body.State("jogging", "jogDribble");
        body.State("jogging stop", "stop");
        foreach (string side in (string[])["L", "R"])
        {
            Pivot($"jog start {side}", "pivot" + side, "Stand");
            Pivot($"pivoting {side}", "runPivot" + side, "jogging");
        }
        body.Go("Stand", "jogging", 0.12f).WhenOn("dribble");
        body.Go("jogging", "jogging stop", 0.1f).WhenOff("dribble");
        body.Go("jogging stop", "jogging", 0.1f).WhenOn("dribble").After(0.4f);
        body.Go("jogging stop", "Stand", 0.15f).After(0.95f);
        return graph;

        void Pivot(string name, string clip, string from)
        {
            body.State(name, clip).TurnsBy = "angle";
            Transition into = body.Go(from, name, 0.08f).WhenOn("dribble");
            // The name's last letter decides the side: with dribble on, −60 admits an L pivot, 60
            // an R pivot, and 30 neither.
            if (name[^1] == 'L') into.WhenBelow("angle", -Sharp); else into.WhenAbove("angle", Sharp);
            body.Go(name, "jogging", 0.1f).WhenOn("dribble").After(0.92f);
            // This has no dribble condition, so a pivot still has a way out if dribble goes off
            // midway.
            body.Go(name, "jogging stop", 0.1f).After(0.92f);
        }
    }
}
