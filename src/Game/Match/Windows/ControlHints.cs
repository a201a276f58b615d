using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Storage;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// How to play, in the words of the device in use. Each hint goes after some time of play, so that those of the first match stand there
/// though the lessons have told others; all come back when the match waits for a set piece. In a match they stand beside the clock, over
/// the crowd, where no man ever runs; else at the lower right.
/// </summary>
internal sealed class ControlHints : Widget
{
    /// <summary>Whoever takes to a gamepad for the first time knows none of its buttons.</summary>
    private const string LearntKey = "hintsLearnt", LearntByPadKey = "hintsLearntByPad";
    /// <summary>Seconds of play after which everybody knows; sooner where the next hint waits for this one to go.</summary>
    private const float Enough = 45, OneAfterTheOther = 15;
    /// <summary>So long they stand firm, whoever runs under them: he has never played with these keys.</summary>
    private const float AtFirst = 8;
    /// <summary>A mouse that has played is told of for so many seconds, if no key kicks: those beside it run all the time.</summary>
    private const double MouseRests = 20;

    /// <summary>Of open play. Levels do not allow everything.</summary>
    private sealed record Lesson(Plate Hint, Can Needs)
    {
        public float Seen { get; set; }
        public float Lasts { get; init; } = Enough;
        public bool IsLearnt => Seen >= Lasts;
    }

    private readonly List<(Plate Key, Text Cap, ControlAction Action)> caps = [];
    /// <summary>Keys, or the stick of a gamepad.</summary>
    private readonly List<(Plate Key, Text Caps, Image Stick, bool Lifts)> aims = [];
    /// <summary>Whoever takes up the mouse beside the keys still runs by them.</summary>
    private readonly List<(Plate Hint, Text Keys)> runs = [];
    /// <summary>Whose only hand is on a mouse runs and sprints by it; with the other one on the keys there are keys for it.</summary>
    private readonly List<Plate> byMouseAlone = [], besideMouse = [];
    private readonly List<(Plate Run, Plate Sprint)> runsThenSprints = [];
    private readonly List<Lesson> open = [];
    /// <summary>By what is to be done, then defending, and a goalkeeper with the ball: with keys, by mouse or touch.</summary>
    private readonly (Row Keys, Row Touches)[] rows;
    private const int Defending = 6, Keeping = 7;
    private readonly Plate sprint;
    /// <summary>To a team-mate, or onto the grass where he has none.</summary>
    private readonly Plate passes, places;
    /// <summary>They go before a man runs under them, and come back when nobody has for a while; seconds.</summary>
    private const float Ahead = 0.4f, ComesBack = 2;
    private const float Room = 24, High = 64;
    /// <summary>Between clock and pause; in a narrower window the words would be too small to read.</summary>
    private const float LeastRoom = 780, BesideOthers = 28;
    private string learntBy = "";
    private double mouseUsed = double.NegativeInfinity;
    private float clear = 1, freeFor = ComesBack;
    private int told;
    private float toldFor;

    public ControlHints()
    {
        rows =
        [
            (Line(
                Open(Can.Pass, Key(ControlAction.Pass, "control_pass")), Open(Can.Shoot, Key(ControlAction.Shoot, "control_shoot")),
                sprint = Open(Can.Special, Key(ControlAction.Special, "control_sprint")),
                Open(Can.ForTricks, Key(ControlAction.Special, "control_trick", "control_sprint"))),
                Line(Open(Can.Shoot, Sign(Icons.Drag, "hint_swipe")), passes = Open(Can.Pass, Sign(Icons.Pass, "hint_tap")),
                    places = Open(Can.Pass, Sign(Icons.Click, "hint_place")))),
            (Line(Aim(), Key(ControlAction.Shoot, "control_throw")), Line(Sign(Icons.Click, "hint_place"))),
            (Line(Aim(), Key(ControlAction.Shoot, "control_shoot")), Line(Sign(Icons.Click, "hint_place"))),
            (Line(Aim(lifts: true), Key(ControlAction.Shoot, "control_shoot")), Line(Sign(Icons.Drag, "hint_swipe"))),
            (Line(Key(ControlAction.Pass, "button_left"), Key(ControlAction.Shoot, "button_right")), Line(Sign(Icons.Click, "hint_dive"))),
            (Line(Aim(), Key(ControlAction.Pass, "control_pass"), Key(ControlAction.Shoot, "control_kick")), Line(Sign(Icons.Click, "hint_place"))),
            (Line(
                Open(Can.Pass, Key(ControlAction.Pass, "control_switch")), Open(Can.Shoot, Key(ControlAction.Shoot, "hint_tackle")),
                Open(Can.Special, Key(ControlAction.Special, "control_slide", "control_sprint"))),
                Line(Open(Can.Special, Sign(Icons.Drag, "control_slide")), Open(Can.Pass, Sign(Icons.Click, "control_switch")),
                    Open(Can.Shoot, Sign(Icons.Tackle, "hint_chase")))),
        ];
        foreach (int row in (int[])[0, Defending]) rows[row].Touches.Children.Insert(0, Run());
        foreach (int row in (int[])[0, Defending]) // new lessons come last: those that are learnt are remembered by their turn
        {
            besideMouse.Add(Open(Can.Special, Key(ControlAction.Special, "control_sprint")));
            rows[row].Touches.Children.Insert(1, besideMouse[^1]);
        }
        rows =
        [
            .. rows,
            (Line(Open(Can.Pass, Key(ControlAction.Pass, "control_throw")), Open(Can.Shoot, Key(ControlAction.Shoot, "control_kick"))),
                Line(Open(Can.Pass, Sign(Icons.Pass, "hint_tap")))),
        ];
        foreach (int row in (int[])[0, Defending])
        {
            (Plate run, Plate sprint) = (Sign(Icons.MouseRight, "hint_mouse_run"), Sign(Icons.MouseRight, "hint_mouse_sprint"));
            open.Add(new Lesson(run, Can.Move) { Lasts = OneAfterTheOther });
            open.Add(new Lesson(sprint, Can.Special) { Lasts = OneAfterTheOther });
            byMouseAlone.AddRange([run, sprint]);
            runsThenSprints.Add((run, sprint));
            rows[row].Touches.Children.Insert(0, run);
            rows[row].Touches.Children.Insert(0, sprint);
        }
        byMouseAlone.Add(Open(Can.ForTricks, Sign(Icons.MouseRight, "hint_mouse_trick")));
        rows[0].Touches.Children.Insert(1, byMouseAlone[^1]);
        (Name, Visible, Height) = ("control hints", false, High);
    }

    private Row Line(params Plate[] hints)
    {
        var row = new Row(14) { Right = 0, Top = 0, Visible = false, Shrinks = true, Pivot = new Vector2(1, 0.5f) };
        foreach (Plate hint in hints) row.Children.Add(hint);
        Children.Add(row);
        return row;
    }

    private Plate Open(Can needs, Plate hint)
    {
        open.Add(new Lesson(hint, needs));
        return hint;
    }

    private Plate Key(ControlAction action, params string[] does)
    {
        var cap = new Text("", new TextStyle(20, 800), Theme.Ink) { Left = 12, Right = 12 };
        Plate key = Signs.KeyCap(cap, 36);
        caps.Add((key, cap, action));
        return Hint(key, does);
    }

    private static Plate Sign(Texture icon, string text) => Hint(Widgets.Icon(icon, 34), text);

    /// <param name="lifts">Up and down count as well.</param>
    private Plate Aim(bool lifts = false)
    {
        var keys = new Text("", new TextStyle(20, 800), Theme.Ink) { Left = 12, Right = 12 };
        (Plate key, Image stick) = (Signs.KeyCap(keys, 36), Widgets.Icon(Icons.Target, 36)); // a ring with a knob
        aims.Add((key, keys, stick, lifts));
        return Hint(new Group { Children = { key, stick } }, lifts ? "hint_lift" : "hint_aim");
    }

    private Plate Run()
    {
        var keys = new Text("", new TextStyle(20, 800), Theme.Ink) { Left = 12, Right = 12 };
        Plate hint = Open(Can.Move, Hint(Signs.KeyCap(keys, 36), "control_run"));
        runs.Add((hint, keys));
        return hint;
    }

    private static Plate Hint(Widget sign, params string[] does)
    {
        var words = new Text(string.Join(" / ", does.Select(key => Loc.Get(key))), Theme.Body(26));
        return new Plate(Theme.Plate(Theme.Ink.Fade(0.92f)))
        {
            Height = High, Children = { new Row(14) { Padding = new Vector2(26, 0), Children = { sign, words } } },
        };
    }

    /// <summary>Also while his pass is on its way.</summary>
    private static bool UsersTeamAttacks => (Ball.Instance?.Owner ?? Ball.Instance?.PreviousOwner) is not { ParentTeam.IsPlayerControlled: false };

    /// <param name="isQuiet">Something else asks for the player's attention.</param>
    public void Follow(PlayerInputManager controls, bool touches, bool isQuiet)
    {
        World world = controls.World;
        Remember(world.Preferences, world.Input.LastSource == InputSource.Gamepad ? LearntByPadKey : LearntKey);
        SetPieceTask task = TaskOf(controls);
        Visible = !isQuiet && controls.InputEnabled && (task != SetPieceTask.None || controls.IsOpenPlay);
        if (!Visible) return;
        int row = RowFor(controls);
        bool byMouse = KicksByMouse(controls);
        Row shown = ShowRow(row, byKeys: !touches && !byMouse, controls.IsSwipe);
        // At a corner or throw-in, too, men stand everywhere below.
        Place(shown, world.Ui.Size.X,
            isInPlay: task is SetPieceTask.None or SetPieceTask.Corner or SetPieceTask.Throw && controls.Game is { IsMatch: true });
        ShowLessons(controls);
        ShowKeys(controls, touches, byMouse);
        toldFor = row == told ? toldFor + world.Time.DeltaTime : 0;
        MakeWay(world, shown.Seen.Grow(Room), isNew: row != told, isAwaited: task != SetPieceTask.None && toldFor < AtFirst);
        told = row;
        if (task == SetPieceTask.None && clear == 1) Teach(world);
    }

    /// <summary>How far from the right the other controls leave room.</summary>
    public float Aside { get; set; } = Theme.MarginX;

    private void Place(Row shown, float picture, bool isInPlay)
    {
        float room = picture - HudReach.FromLeft - HudReach.FromRight - 2 * BesideOthers;
        bool isBesideClock = isInPlay && room >= LeastRoom;
        shown.MaxWidth = isBesideClock ? room : picture;
        (Top, Bottom) = isBesideClock ? (GameScore.Top + (GameScore.Height - High) / 2, Auto) : (Auto, Theme.MarginBottom);
        Right = isBesideClock ? HudReach.FromRight + BesideOthers : Aside;
    }

    /// <summary>A free kick of a level is aimed like a penalty.</summary>
    private static SetPieceTask TaskOf(PlayerInputManager controls) => controls.TakesLevelFreeKick ? SetPieceTask.Kick : controls.Task;

    private static int RowFor(PlayerInputManager controls)
    {
        bool onlyDefends = (controls.Allowed & (Can.AlwaysChase | Can.AlwaysSwipeSlide)) != 0; // also while the ball lies loose
        SetPieceTask task = TaskOf(controls);
        if (task != SetPieceTask.None) return (int)task;
        if (onlyDefends || !UsersTeamAttacks) return Defending;
        return controls.CurrentController?.GetPlayerComponent is { Type: FieldObjectType.Goalkeeper, BallInHands: true } ? Keeping : 0;
    }

    /// <summary>One row, for the hand that kicks: the keys by which the other one runs stand in that of the mouse.</summary>
    /// <returns>The one that is shown.</returns>
    private Row ShowRow(int row, bool byKeys, bool swipes)
    {
        for (int i = 0; i < rows.Length; i++) (rows[i].Keys.Visible, rows[i].Touches.Visible) = (i == row && byKeys, i == row && !byKeys && swipes);
        return byKeys ? rows[row].Keys : rows[row].Touches;
    }

    private bool KicksByMouse(PlayerInputManager controls)
    {
        double now = controls.World.Time.UnscaledNow;
        InputSource last = controls.World.Input.LastSource;
        if (last == InputSource.Mouse) mouseUsed = now;
        if (last == InputSource.Gamepad || controls.Keys.IsHeld(ControlAction.Pass) || controls.Keys.IsHeld(ControlAction.Shoot))
            mouseUsed = double.NegativeInfinity;
        return controls.IsSwipe && now - mouseUsed < MouseRests;
    }

    private void ShowLessons(PlayerInputManager controls)
    {
        foreach (Lesson lesson in open) lesson.Hint.Visible = controls.Allowed.HasFlag(lesson.Needs) && !lesson.IsLearnt;
        sprint.Visible &= !controls.Allowed.HasFlag(Can.ForTricks); // one key, one hint: the trick's names both
        bool isAlone = controls.CurrentController?.GetPlayerComponent is SoccerPlayer { ParentTeam.Players.Length: 1 };
        (passes.Visible, places.Visible) = (passes.Visible && !isAlone, places.Visible && isAlone);
    }

    private void ShowKeys(PlayerInputManager controls, bool touches, bool byMouse)
    {
        bool byPad = controls.World.Input.LastSource == InputSource.Gamepad;
        foreach ((Plate key, Text keys, Image stick, bool lifts) in aims)
            (keys.Value, key.Visible, stick.Visible) = (lifts ? controls.Keys.CapsThatRun : controls.Keys.CapsThatAim, !byPad, byPad);
        foreach ((Plate hint, Text keys) in runs) (keys.Value, hint.Visible) = (controls.Keys.CapsThatRunBesideMouse, hint.Visible && !touches);
        foreach (Plate hint in besideMouse) hint.Visible &= !touches;
        bool mouseRuns = touches && controls.World.Input.LastSource == InputSource.Mouse;
        foreach (Plate hint in byMouseAlone) hint.Visible &= mouseRuns;
        foreach ((Plate run, Plate sprint) in runsThenSprints) sprint.Visible &= !run.Visible;
        double now = controls.World.Time.UnscaledNow;
        foreach ((Plate key, Text cap, ControlAction action) in caps)
        {
            cap.Value = byMouse && action == ControlAction.Special ? ControlKeys.SprintBesideMouse : controls.Keys.CapOf(action);
            if (controls.IsDown(action)) pressed[action] = now;
            // Who waits for his man's foot sees that he was heard.
            key.Tint = now - pressed.GetValueOrDefault(action, double.NegativeInfinity) < Glows ? Theme.Sun : Colour.White;
        }
    }

    /// <summary>Seconds: a tap is over before the eye has come to the key.</summary>
    private const double Glows = 0.3;
    private readonly Dictionary<ControlAction, double> pressed = [];

    /// <param name="isNew">Something else is to be done now: they are needed.</param>
    /// <param name="isAwaited">The match has just stopped for him: he reads them, whoever stands there.</param>
    private void MakeWay(World world, Rect ground, bool isNew, bool isAwaited)
    {
        if (isNew) freeFor = ComesBack;
        freeFor = Behind.Men(world, ground) + Behind.Men(world, ground, soon: Ahead) > 0 ? 0 : freeFor + world.Time.DeltaTime;
        if (isAwaited || open.Exists(static lesson => lesson.Hint.IsShown && lesson.Seen < AtFirst)) freeFor = ComesBack;
        Alpha = clear = Mathx.MoveTowards(clear, freeFor < ComesBack ? 0 : 1, world.Time.DeltaTime * 20);
    }

    private void Teach(World world)
    {
        int learnt = 0;
        bool isNews = false;
        for (int i = 0; i < open.Count; i++)
        {
            Lesson lesson = open[i];
            if (lesson.Hint.IsShown)
            {
                lesson.Seen += world.Time.DeltaTime;
                lesson.Hint.Alpha = Math.Clamp((lesson.Lasts - lesson.Seen) * 6, 0, 1);
                isNews |= lesson.IsLearnt;
            }
            if (lesson.IsLearnt) learnt |= 1 << i;
        }
        if (isNews) world.Preferences.SetInt(learntBy, learnt);
    }

    private void Remember(PreferenceStore preferences, string key)
    {
        if (key == learntBy) return;
        learntBy = key;
        int learnt = preferences.GetInt(key, 0);
        for (int i = 0; i < open.Count; i++) (open[i].Seen, open[i].Hint.Alpha) = (learnt & 1 << i) != 0 ? (open[i].Lasts, 0) : (0, 1);
    }
}
