using System.Globalization;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>The keys, buttons or gestures of a level, shown for the controls the player currently uses.</summary>
internal sealed class HowTo : Widget
{
    // Keys of texts.
    internal const string Runs = "control_run", Passes = "control_pass", Shoots = "control_shoot", Sprints = "controls_sprint";
    internal const string Aims = "hint_aim", Lifts = "hint_lift", Tackles = "hint_tackle";
    internal const string Tricks = "control_trick", Slides = "control_slide", Switches = "control_switch";

    /// <summary>The action, its key, its text, and the icons for gestures and for touch buttons.</summary>
    private static readonly (Can Can, ControlAction? Action, string Key, Texture Gesture, Texture Button)[] All =
    [
        (Can.Move, null, Runs, Icons.Target, Icons.Target), // looks like the touch stick
        (Can.Turn, null, Aims, Icons.Target, Icons.Target),
        (Can.Pass, ControlAction.Pass, Passes, Icons.Click, Icons.Pass),
        (Can.Shoot, ControlAction.Shoot, Shoots, Icons.Drag, Icons.Shoot),
        (Can.Special, ControlAction.Special, Sprints, Icons.Sprint, Icons.Sprint),
        (Can.ForTricks, ControlAction.Special, Tricks, Icons.Sprint, Icons.Sprint),
        (Can.JumpLeft, ControlAction.Pass, "button_left", Icons.Click, Icons.Left),
        (Can.JumpRight, ControlAction.Shoot, "button_right", Icons.Click, Icons.Right),
    ];

    private readonly List<HowToLine> shown = [];
    private InputSource source;

    private readonly Flow row = new(26, 12) { Left = 0, Right = 0, Top = 0 };
    /// <summary>Keys and buttons shoot harder the longer they are held, swipes the faster they are.</summary>
    private readonly Text power = new("", Theme.Body(26, 500), Theme.BodyOnWhite) { Height = 46 };

    /// <summary>For players with a mouse: how to play with the keys, or how to run with the mouse alone.</summary>
    private readonly Text keys = new("", Theme.Body(26, 500), Theme.BodyOnWhite) { Wraps = true };
    /// <summary>How to sprint by mouse, whose left button is used for the ball.</summary>
    private readonly Text farOff = new(Loc.Get("hint_mouse_sprint"), Theme.Body(26, 500), Theme.BodyOnWhite) { Wraps = true };

    public HowTo() => Children.Add(row);

    public void Set(Can can)
    {
        PratciseGame? game = PratciseGame.Instance;
        // At a set piece the stick turns the arrow instead of moving the player. Some kicks also aim up and down.
        bool aims = game is { Task: not PratciseGameMode.Normal } or { ControlledPlayer.Controller.LockedMovement: true },
            lifts = game is { Task: PratciseGameMode.FreeKick or PratciseGameMode.PenaltyAttacking };
        row.Children.Clear();
        shown.Clear();
        keys.MaxWidth = farOff.Width = Width; // on a line of its own
        source = (InputSource)(-1);
        bool onlyRuns = (can & ~Can.Legs) == 0, crosses = game is { Task: PratciseGameMode.Corner };
        foreach ((Can one, ControlAction? action, string usual, Texture usualGesture, Texture button) in All)
        {
            if (!can.HasFlag(one) || (one == Can.Pass && crosses) || (one == Can.ForTricks && can.HasFlag(Can.Special))) continue;
            string word = one switch
            {
                Can.Move or Can.Turn when lifts => Lifts,
                Can.Move when aims => Aims,
                Can.Pass when RivalsHaveBall => Switches,
                Can.Shoot when can.HasFlag(Can.AlwaysChase) || RivalsHaveBall => Tackles,
                Can.Special when can.HasFlag(Can.AlwaysSwipeSlide) || RivalsHaveBall => Slides,
                _ => usual,
            };
            bool alsoTricks = one == Can.Special && can.HasFlag(Can.ForTricks); // by tapping the same key
            bool alsoSprints = word == Slides && can.HasFlag(Can.Move); // by holding the same key
            string does = Loc.Get(alsoTricks ? "hint_trick_sprint" : alsoSprints ? "hint_slide_sprint"
                : crosses && one == Can.Shoot ? "hint_cross_shoot" : word);
            bool hunts = word == Tackles; // the player keeps a finger on the opponent
            bool taps = hunts || (one == Can.Shoot && KeeperKicks);
            Texture gesture = taps ? Icons.Click : word == Slides ? Icons.Drag : usualGesture;
            if (alsoTricks) word = Tricks;
            var line = new HowToLine(does, hunts ? Icons.Tackle : button, Width)
            {
                Action = action, Word = word, Gesture = gesture, GestureInWords = InWords(word, gesture, onlyRuns),
            };
            shown.Add(line);
            row.Children.Insert(hunts ? 0 : row.Children.Count, line); // winning the ball is what the level is about
            if (one == Can.Move && can.HasFlag(Can.Special)) row.Children.Add(farOff);
        }
        if (shown.Exists(line => line.Word is Passes or Shoots)) row.Children.Add(power);
        if (onlyRuns && shown.Exists(line => line.Word == Runs)) row.Children.Add(keys);
    }

    /// <summary>Describes a gesture whose icon isn't clear.</summary>
    private static string? InWords(string word, Texture gesture, bool onlyRuns) => word switch
    {
        Runs => Loc.Get(onlyRuns ? "hint_run" : "hint_run_left"), // in other levels a swipe shoots
        Passes => Loc.Get(SteersLoneMan ? "hint_place" : "hint_tap"),
        Shoots when gesture == Icons.Drag => Loc.Get("hint_swipe"),
        Switches => Loc.Get("hint_switch"),
        Slides => Loc.Get("hint_slide"),
        Tackles => Loc.Get("hint_chase"),
        _ => null,
    };

    /// <summary>True also if an opponent has just passed the ball.</summary>
    private static bool RivalsHaveBall => PratciseGame.Instance?.ControlledPlayer is { } man
        && (Ball.Instance is { HasOwner: false, IsMoving: true } ball ? ball.PreviousOwner : Ball.Instance?.Owner) is { } owner && owner.ParentTeam != man.ParentTeam;

    /// <summary>There is no team-mate to pass to.</summary>
    private static bool SteersLoneMan => PratciseGame.Instance?.ControlledPlayer is { ParentTeam.Players.Length: 1 };

    /// <summary>The goalkeeper kicks to wherever the player taps.</summary>
    private static bool KeeperKicks => PratciseGame.Instance?.ControlledPlayer is { Type: FieldObjectType.Goalkeeper };

    /// <summary>Everything the mouse can do without the keyboard.</summary>
    private string WithTheMouse => !shown.Exists(line => line.Word == Tricks) ? Loc.Get("hint_mouse_run")
        : string.Join(" · ", Loc.Get("hint_mouse_run"), Loc.Get("hint_mouse_trick"), Loc.Get("hint_mouse_sprint"));

    /// <summary>Switches to the right icons as soon as the player changes the input device.</summary>
    public void Follow(World world)
    {
        if (world.Input.LastSource == source || PlayerInputManager.Instance is not { } controls) return;
        source = world.Input.LastSource;
        bool points = controls.OnlyPoints, swipes = points && controls.IsSwipe;
        bool byMouse = source == InputSource.Mouse && !points; // beside the keys, the mouse works like a finger
        bool drags = (swipes || byMouse) && shown.Exists(line => line.Word == Shoots && line.Gesture == Icons.Drag);
        power.Visible = drags || !swipes;
        power.Value = Loc.Get(drags ? "hint_stroke" : "hint_power");
        keys.Visible = source == InputSource.Mouse && (byMouse || PlayerSettings.Hands == Hands.Unknown);
        keys.Value = byMouse ? WithTheMouse : string.Format(CultureInfo.CurrentCulture, Loc.Get("hint_keys"), controls.Keys.CapsThatRun);
        farOff.Visible = swipes && source == InputSource.Mouse;
        foreach (HowToLine line in shown) line.Follow(source, controls);
    }
}
