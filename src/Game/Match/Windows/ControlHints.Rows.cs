using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The texts for each situation.</summary>
internal sealed partial class ControlHints
{
    /// <summary>The hints for one situation: for keys, and for mouse or touch.</summary>
    private sealed record Advice(Flow Keys, Flow Pointer);

    /// <summary>For a level in which the goalkeeper kicks to a place, as at a corner.</summary>
    private readonly Advice longKick;
    /// <summary>He gets a free ball first, where nobody shoots it at once.</summary>
    private readonly Advice contest;
    private readonly Advice attack, defence, keepersBall, throwIn, corner, theirCorner, kick, save, goalKick;
    private readonly List<Advice> all = [];
    private readonly List<ControlHint> hints = [];

    public ControlHints()
    {
        (Name, Visible, Height) = ("control hints", false, ControlHint.High);
        attack = Add(
            [
                new WayHint(), new BreathHint(),
                new KeyHint(ControlAction.Pass, "control_pass") { Lesson = 0, Needs = Can.Pass },
                new KeyHint(ControlAction.Shoot, "control_shoot") { Lesson = 1, Needs = Can.Shoot },
                new KeyHint(ControlAction.Special, "control_sprint")
                {
                    Lesson = 2, Needs = Can.Special, Suits = static hands => !hands.AreForTricks, // the next hint names both uses of this key
                },
                new KeyHint(ControlAction.Special, "hint_trick_sprint") { Lesson = 3, Needs = Can.Special, Suits = static hands => hands.AreForTricks },
            ],
            [
                new WayHint(),
                .. Running(byMouse: 20, sprintingByMouse: 21, byKeys: 13, sprintingByKey: 15, inMatch: 26,
                    new PointerHint(Icons.MouseRight, "hint_mouse_trick")
                    {
                        Lesson = 24, Suits = static hands => hands is { AreOnMouseAlone: true, AreForTricks: true },
                    }),
                new PointerHint(Icons.Drag, "hint_swipe") { Lesson = 4, Needs = Can.Shoot },
                new PointerHint(Icons.Pass, "hint_tap") { Lesson = 5, Needs = Can.Pass, Suits = static hands => !hands.SteerLoneMan },
                new PointerHint(Icons.Click, "hint_place") { Lesson = 6, Needs = Can.Pass, Suits = static hands => hands.SteerLoneMan },
            ]);
        defence = Add(
            [
                new KeyHint(ControlAction.Pass, "control_switch") { Lesson = 7, Needs = Can.Pass },
                new KeyHint(ControlAction.Shoot, "hint_tackle") { Lesson = 8, Needs = Can.Shoot },
                new KeyHint(ControlAction.Special, "hint_slide_sprint") { Lesson = 9, Needs = Can.Special },
            ],
            [
                .. Running(byMouse: 22, sprintingByMouse: 23, byKeys: 14, sprintingByKey: 16),
                new PointerHint(Icons.Drag, "hint_slide") { Lesson = 10, Needs = Can.Special },
                new PointerHint(Icons.Click, "hint_switch") { Lesson = 11, Needs = Can.Pass },
                new PointerHint(Icons.Tackle, "hint_chase") { Lesson = 12, Needs = Can.Shoot },
            ]);
        contest = Add(
            [
                new KeyHint(ControlAction.Pass, "control_pass") { Lesson = 0, Needs = Can.Pass },
                new KeyHint(ControlAction.Shoot, "hint_tackle") { Lesson = 8, Needs = Can.Shoot },
                new KeyHint(ControlAction.Special, "control_sprint") { Lesson = 2, Needs = Can.Special },
            ], []);
        keepersBall = Add(
            [
                new KeyHint(ControlAction.Pass, "control_throw") { Lesson = 17, Needs = Can.Pass },
                new KeyHint(ControlAction.Shoot, "control_kick") { Lesson = 18, Needs = Can.Shoot },
            ],
            [new PointerHint(Icons.Pass, "hint_tap") { Lesson = 19, Needs = Can.Pass }]);
        throwIn = Add([new AimHint(), new KeyHint(ControlAction.Shoot, "control_throw") { IsOnlyThing = true }],
            [new PointerHint(Icons.Click, "hint_place")]);
        corner = Add([new AimHint(), new KeyHint(ControlAction.Shoot, "control_cross") { IsOnlyThing = true }],
            [new PointerHint(Icons.Click, "hint_place")]);
        longKick = Add([new AimHint(lifts: true), new KeyHint(ControlAction.Shoot, "control_kick")], [new PointerHint(Icons.Click, "hint_place")]);
        theirCorner = Add([new KeyHint(ControlAction.Shoot, "hint_tackle")], [new PointerHint(Icons.Tackle, "hint_chase")]);
        kick = Add([new AimHint(lifts: true), new KeyHint(ControlAction.Shoot, "control_shoot") { IsOnlyThing = true }],
            [new PointerHint(Icons.Drag, "hint_swipe")]);
        save = Add(
            [
                DiveEarly(), new AimHint(does: "hint_step"), new KeyHint(ControlAction.Pass, "hint_dive_left"), new KeyHint(ControlAction.Shoot, "hint_dive_right"),
            ],
            [DiveEarly(), new PointerHint(Icons.Click, "hint_dive")]);
        goalKick = Add([new AimHint(), new KeyHint(ControlAction.Pass, "control_pass"), new KeyHint(ControlAction.Shoot, "control_kick")],
            [new PointerHint(Icons.Click, "hint_place")]);
        told = attack;
    }

    /// <summary>
    /// Players must choose a side before the shot, which nothing else tells them. In lessons the ball is slow enough to wait for, or stops for them.
    /// </summary>
    private static PointerHint DiveEarly() => new(Icons.Glove, "hint_dive_early")
    {
        Suits = static hands => hands is { AreInMatch: true, Controls.HasChosenDive: false }
            && hands.Controls.Game is not { IsPratciseShootoutTutorialDefend: true },
    };

    /// <summary>
    /// Hints for running. With one hand on the mouse and none on the keys, the mouse also runs, and sprinting is explained once that is learnt. With
    /// the other hand on the keys, the keys do both. The touch stick needs no explanation.
    /// </summary>
    /// <param name="inMatch">The separate lesson for matches, where running is explained again alongside the kicks.</param>
    private static IEnumerable<ControlHint> Running(int byMouse, int sprintingByMouse, int byKeys, int sprintingByKey, int? inMatch = null,
        ControlHint? trick = null)
    {
        var run = new PointerHint(Icons.MouseRight, "hint_right_run")
        {
            Lesson = byMouse, Needs = Can.Move, GivesWay = true, Suits = static hands => hands.AreOnMouseAlone,
        };
        var sprint = new PointerHint(Icons.MouseRight, "hint_mouse_sprint")
        {
            Lesson = sprintingByMouse, Needs = Can.Special, GivesWay = true,
            Suits = hands => hands.AreOnMouseAlone && !run.IsDue(hands),
        };
        yield return sprint;
        if (trick != null) yield return trick;
        yield return run;
        if (inMatch != null)
            yield return new PointerHint(Icons.MouseRight, "hint_right_run")
            {
                Lesson = inMatch, Needs = Can.Move,
                Suits = hands => hands is { AreOnMouseAlone: true, AreInMatch: true } && !run.IsDue(hands) && !sprint.IsDue(hands),
            };
        yield return new PointerHint(Icons.MouseRight, "hint_right_run") // in a level this is often the first thing to do, with no team-mate to help
        {
            Needs = Can.Move, Suits = hands => hands is { AreOnMouseAlone: true, SteerLoneMan: true } && !run.IsDue(hands),
        };
        yield return new RunHint { Lesson = byKeys, Needs = Can.Move, Suits = static hands => !hands.OnlyPoint };
        yield return new KeyHint(ControlAction.Special, "control_sprint")
        {
            Lesson = sprintingByKey, Needs = Can.Special, Suits = static hands => !hands.OnlyPoint,
        };
    }

    private Advice Add(ControlHint[] keys, ControlHint[] pointer)
    {
        var advice = new Advice(Line(keys), Line(pointer));
        all.Add(advice);
        return advice;
    }

    private Flow Line(ControlHint[] row)
    {
        var line = new Flow(14, 10) { Right = 0, Visible = false, Align = Align.End };
        foreach (ControlHint hint in row) line.Children.Add(hint);
        hints.AddRange(row);
        Children.Add(line);
        return line;
    }
}
