using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>
/// The team editor. The player first chooses a team, and then changes names, numbers and the captain. Changes are saved at once, and appear on the
/// back of a player.
/// </summary>
public sealed class TeamCustomization : TeamWindow
{
    private const float RowsTop = 212, SheetLeft = 52, EditorSplit = 207, ModelMoves = 440;
    private const float SeesLow = 0.45f, SeesHigh = 3.65f;

    private readonly Group list = new() { Fill = 0 }, editing = new() { Fill = 0, Visible = false };
    private readonly Row typeTabs = new(12) { Height = 72 };
    private readonly Image teamLogo = new() { Width = 56, Height = 56 };
    private readonly Text teamWord = new("", Theme.Display(40)) { MaxWidth = 420 };
    private readonly Plate teamPlate = new(Theme.Plate(Theme.Night, 14)) { Height = 72 };
    private readonly SquadSheet sheet = new() { Left = SheetLeft, Top = RowsTop };
    private Tab clubs = null!, nations = null!;
    private PlateButton restoreButton = null!;
    private SquadEditor? editor;

    /// <summary>The player's own club in the club career isn't listed, because it has its own editor.</summary>
    protected override TeamPicker NewPicker() => new("teams", 648, 182)
    {
        FollowsKeys = true, MarksEdited = true, LeavesOut = static () => MainMenu.SelectedTeamID(GameModeType.RealCareer),
    };

    protected internal override Widget? BarExtras => typeTabs;

    protected override Canvas Build()
    {
        Canvas canvas = base.Build();
        Model.CanChangeKit = false;
        Picker.Confirmed = SetTeamCustomization;
        sheet.Shown = (player, keeps, leads) =>
        {
            restoreButton.Enabled = editor!.IsCurrentTeamEdited;
            Model.ChangeMesh(player, keeps, leads); // turns to show his new name
        };
        sheet.Typed = Model.Print;
        typeTabs.Children.Add(clubs = new Tab("clubs", Loc.Get("quickmatch_clubs")) { Clicked = () => SwitchType(TeamType.Club) });
        typeTabs.Children.Add(nations = new Tab("nations", Loc.Get("quickmatch_nations")) { Clicked = () => SwitchType(TeamType.Nation) });
        teamPlate.Children.Add(new Row(16) { Padding = new Vector2(28, 0), Children = { teamLogo, teamWord } });
        typeTabs.Children.Add(teamPlate);
        list.Children.Add(Picker, Heading, Squad);
        list.Children.Add(new PlateButton("edit", Loc.Get("label_edit"), Theme.SunButton, 56, Icons.Edit)
        {
            Right = 58, Bottom = 70, Width = 412, Height = 112, Clicked = SetTeamCustomization,
        });
        Stage.Children.Add(list, editing);
        BuildEditor();
        return canvas;
    }

    private void BuildEditor()
    {
        string[] headings = ["label_firstname", "label_surname", "label_number"];
        for (int i = 0; i < headings.Length; i++)
            editing.Children.Add(new Text(Loc.Get(headings[i]), new TextStyle(24, 700))
            {
                Left = SheetLeft + SquadSheet.Columns[i + 1], Top = RowsTop - 42,
            });
        var refusal = new Refusal { Left = SheetLeft + SquadSheet.Columns[1], Bottom = 14 };
        sheet.Told = refusal.Tell;
        editing.Children.Add(sheet, refusal);
        editing.Children.Add(new Row(30)
        {
            Right = 58, Bottom = 70, Height = 112,
            Children =
            {
                (restoreButton = new PlateButton("restore", Loc.Get("label_default"), Theme.WhiteButton, 44, Icons.Repeat)
                {
                    Width = 330, Height = 112, Clicked = () => Run(ShowConfirmWindow()),
                }),
                new PlateButton("done", Loc.Get("label_done"), Theme.SunButton, 56, Icons.Check) { Width = 352, Height = 112, Clicked = LeaveEditor },
            },
        });
    }

    protected override void Grow(float growth)
    {
        base.Grow(growth);
        sheet.Step = TeamCustomizationCustomPlayer.RowHeight * growth;
    }

    // ---------------------------------------------------------------- the list of teams

    public override void Open(Spot spot)
    {
        Show();
        int team = spot.Id > 0 ? spot.Id : Team?.ID ?? MainMenu.SelectedTeamID(GameModeType.Career_Basics); // the player's own team first
        TeamDefinition? known = Database.Teams!.GetTeamById(team);
        Picker.SetupTeamList(known?.Type ?? TeamType.Club, known == null ? TeamTypeFlag.Europe : TeamPicker.RegionOf(known), team);
        ShowView(edits: false);
    }

    private void SwitchType(TeamType type)
    {
        if (type != Picker.Type) Picker.SetupTeamList(type, Picker.Region);
        ShowTypes();
    }

    private void ShowTypes() => (clubs.IsActive, nations.IsActive) = (Picker.Type == TeamType.Club, Picker.Type == TeamType.Nation);

    protected override void SetTeam(TeamDefinition team)
    {
        base.SetTeam(team);
        (teamLogo.Texture, teamWord.Value) = (team.Flag, team.Name);
        Menu.Here = Menu.Here with { Id = team.ID };
    }

    // ---------------------------------------------------------------- editor

    private void SetTeamCustomization()
    {
        if (Team is not { } team) return;
        editor = new SquadEditor(team);
        ShowView(edits: true);
        sheet.Setup(editor);
    }

    private void LeaveEditor()
    {
        editor = null;
        Picker.RefreshTeam();
        if (Team is { } team) SetTeam(team);
        ShowView(edits: false);
    }

    private void ShowView(bool edits)
    {
        (list.Visible, editing.Visible, clubs.Visible, nations.Visible, teamPlate.Visible) = (!edits, edits, !edits, !edits, edits);
        ShowTypes();
        Ground.MoveSplit(edits ? EditorSplit : TeamSplit);
        Model.ShowsBack = edits;
        (Model.View.Bottom, Model.View.Height) = edits ? (0, 990) : (ModelBottom, ModelHeight); // close up, he reaches the lower edge of the window
        (Model.View.Low, Model.View.High) = edits ? (SeesLow, SeesHigh) : (WholeLow, WholeHigh);
        Model.View.Animate(Change.X, Model.View.Offset.X, edits ? ModelMoves : 0, Theme.Standard);
        (edits ? editing : list).Animate(Change.Alpha, 0, 1, Theme.Standard);
        if (!edits) Picker.TakeFocus();
    }

    /// <summary>Asks before the whole team is reset.</summary>
    private IEnumerator<Wait> ShowConfirmWindow()
    {
        yield return Menu.ConfirmWindow.Ask(ConfirmWindowContext.Customization);
        if (!Menu.ConfirmWindow.IsConfirmed || editor == null) yield break;
        editor.RestoreAll();
        sheet.Write();
    }

    public override void BackClicked()
    {
        if (editor != null) LeaveEditor();
        else base.BackClicked();
    }
}
