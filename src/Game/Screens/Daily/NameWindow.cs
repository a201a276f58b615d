/*
 * Lets the player confirm or replace a suggested name and passes the trimmed result to Given.
 * Build creates the captain's figure, the field and the start button, and Show then greets, fills
 * in the suggestion and sets the focus. Typing leads to Refresh, which updates the counter and the
 * button. Both the button and the end of keyboard input lead to Submit.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>Asks for the player's name, once, before the first cycle.</summary>
internal sealed class NameWindow : GameWindow
{
    /// <summary>
    /// Limits the field, the counter and the suggestion alike.
    /// </summary>
    private const int LongestName = 16;

    private static readonly Face
        Paper = Theme.Panel(Theme.White, 32).Raised(30, 60, 0.45f),
        Field = Theme.Panel(Colour.Hex("#EDF2FF"), 20) with { RimWidth = 6, Rim = Theme.Azure };

    private readonly InputField name = new("", Theme.Name(46, 800), Theme.Ink)
    {
        Name = "name", MaxLength = LongestName, Left = 14, Right = 0, Top = 0, Bottom = 0, FreeRoom = 140, IsUpright = true,
    };
    private readonly Text count = new("", Theme.Body(26, 700), Theme.BodyOnWhite) { Right = 34 };
    /// <summary>Explains how to write with a gamepad, because nobody would guess.</summary>
    private readonly Text byPad = new(Loc.Get("squad_pad"), Theme.Body(24, 700), Theme.Azure)
    {
        Left = 64, Bottom = 84, Width = 290, Wraps = true, Visible = false,
    };
    /// <summary>
    /// Build sets the button and the captain, so Refresh and Show need Build to have run.
    /// </summary>
    private PlateButton start = null!;
    private QuickMatchPlayerModel captain = null!;

    public required Action<string> Given { get; init; }
    public required Action Left { get; init; }

    protected override Canvas Build()
    {
        captain = Object.AddChild("captain").Add(new QuickMatchPlayerModel { RestingYaw = -14 });
        // Without a selected club the figure keeps the look it was created with.
        if (Database.Teams!.GetTeamById(MainMenu.SelectedTeamID(GameModeType.Career_Basics)) is { } club) captain.TeamChanged(club);
        name.Changed = _ => Refresh();
        // An empty field gets the suggestion back instead of being confirmed. Otherwise the last
        // input source decides: a gamepad moves the focus to the start button, the keyboard
        // submits unless the entry was taken back, and anything else leaves the name as it is.
        name.Finished = _ =>
        {
            if (name.Value.Length == 0) Suggest();
            // With a gamepad, the player first checks the name. A click outside the field doesn't confirm it either.
            else if (Input.LastSource == InputSource.Gamepad) World.Ui.Focus = start;
            else if (!name.WasTakenBack && Input.LastSource == InputSource.Keyboard) Submit();
        };
        start = new PlateButton("start", Loc.Get("pratcise_play"), Theme.SunButton, 58, Icons.Play)
        {
            Right = 64, Bottom = 60, Width = 420, Clicked = Submit,
        };
        // Has to come after the start button is created, because it sets whether that button is
        // enabled.
        Refresh();
        return new Canvas(WindowLayers.Screen)
        {
            TakesKeys = true, Solid = true, Back = Left,
            Children =
            {
                new Wallpaper(Backgrounds.Coral),
                new Group
                {
                    Fill = 0, Comes = From.Left,
                    Children =
                    {
                        new FigureView(captain.Figure) { Low = 0.9f, High = 3.9f, Width = 760, Top = 130, Bottom = 0, Offset = new(-690, 0) },
                    },
                },
                new Group { Fill = 0, Comes = From.Right, Children = { Prize(2, 300, new(480, -160)), Prize(4, 400, new(660, -20)) } },
                new Plate(Paper)
                {
                    Width = 860, Height = 540, Comes = From.Small,
                    Children =
                    {
                        new Text(Loc.Get("challenge_name_title"), Theme.Display(68), Theme.Ink) { Left = 64, Right = 64, Top = 56 },
                        new Text(Loc.Get("challenge_name_desc"), Theme.Body(28, 500), Theme.BodyOnWhite)
                        {
                            Left = 64, Right = 64, Top = 142, Wraps = true,
                        },
                        new Plate(Field) { Left = 64, Right = 64, Top = 244, Height = 104, Children = { name, count } },
                        byPad, start,
                    },
                },
            },
        };
    }

    /// <summary>The badge of a division that can be reached.</summary>
    private static Image Prize(int division, float width, Vector2 at) =>
        new(DailyChallengeLadder.Shield(division)) { Width = width, Height = width * 1.24f, Offset = at };

    /// <summary>
    /// The suggestion is written before editing begins, so that the field opens with a name in it.
    /// </summary>
    public override void Show()
    {
        base.Show();
        captain.Greet();
        Suggest();
        if (Input.LastSource == InputSource.Gamepad) World.Ui.Focus = start; // inside the field, its arrows would change letters
        else name.Begin();
    }

    /// <summary>Suggests the captain's name, for players who don't want to write. The first letter typed replaces it.</summary>
    private void Suggest()
    {
        Database.Players!.GetTeamCaptain(MainMenu.SelectedTeamID(GameModeType.Career_Basics), out TeamPlayerDefinition? leader);
        if (leader == null) return;
        string last = TeamCustomizationProgress.Instance.NameOf(leader).Last;
        // Cuts a long surname to 16 letters. The smaller of the two lengths is taken because a
        // range beyond the end of a short name would throw.
        name.Value = last[..Math.Min(last.Length, LongestName)];
    }

    /// <summary>
    /// Spaces count in the shown length but not for the button: three spaces show 3 / 16 and leave
    /// it disabled.
    /// </summary>
    private void Refresh()
    {
        count.Value = $"{name.Value.Length} / {LongestName}";
        start.Enabled = name.Value.Trim().Length > 0;
    }

    /// <summary>
    /// Checked every frame, because the player can change the input device in the middle of
    /// editing.
    /// </summary>
    protected override void Update() => byPad.Visible = name.IsEditing && Input.LastSource == InputSource.Gamepad;

    private void Submit()
    {
        // The keyboard path doesn't go through the button, so the check for an empty name is
        // repeated here. Nothing is handed over once the window is hidden.
        if (name.Value.Trim() is { Length: > 0 } given && !IsHidden) Given(given);
    }
}
