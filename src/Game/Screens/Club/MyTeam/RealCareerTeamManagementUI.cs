using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>Lets the player change names, numbers and the captain of his club. All changes apply at once.</summary>
internal sealed class RealCareerTeamManagementUI : Group
{
    private const float NameHeight = 80, SheetTop = 100, ButtonsHeight = 84, Lines = 11;
    private const int LongestName = 24;

    private readonly Image crest = new() { Left = 4, Top = 0, Width = NameHeight, Height = NameHeight };
    private readonly InputFieldCustom teamNameField = new("team name", 0, LongestName, size: 42);
    private readonly InputFieldCustom abbreviationField = new("letters", 190, 3, size: 42);
    private readonly SquadSheet sheet = new(stretches: true) { Left = 0, Top = SheetTop, Right = 0 };
    private readonly Refusal refusal = new(widest: 326) { Right = 0, Bottom = 8 }; // beside the buttons
    private readonly PlateButton restoreButton;
    private SquadEditor? editor;

    public RealCareerTeamManagementUI(QuickMatchPlayerModel model)
    {
        Fill = 0;
        (teamNameField.Left, teamNameField.Right, teamNameField.Width) = (SquadSheet.Columns[0], 202, Auto);
        (abbreviationField.Right, abbreviationField.Validate) = (0, SquadEditor.LetterOfAbbreviation);
        teamNameField.Top = abbreviationField.Top = 0;
        teamNameField.Height = abbreviationField.Height = NameHeight;
        (teamNameField.Next, abbreviationField.Next) = (abbreviationField, teamNameField);
        teamNameField.Finished = name => Named(editor!.TeamNameCheck(name));
        abbreviationField.Finished = letters => Named(editor!.AbbreviationCheck(letters));
        teamNameField.Clicked += TellPad;
        abbreviationField.Clicked += TellPad;
        teamNameField.Refused = abbreviationField.Refused = _ => refusal.Tell(SquadEditor.LettersRule);
        (sheet.Told, sheet.Shown) = (refusal.Tell, (player, keeps, leads) =>
        {
            model.ChangeMesh(player, keeps, leads);
            restoreButton!.Enabled = editor!.IsCurrentTeamEdited;
        });
        sheet.Typed = (name, number) => model.Print(name, number);
        restoreButton = new PlateButton("restore", Loc.Get("label_default"), Theme.WhiteButton, 38, Icons.Repeat)
        {
            Height = ButtonsHeight, Clicked = () => MainMenu.Instance!.Run(ShowConfirmWindow()),
        };
        var toShop = new PlateButton("to shop", Loc.Get("label_buy_kits"), Theme.AzureButton, 38, Icons.Shop)
        {
            Height = ButtonsHeight, Clicked = () => MainMenu.Instance!.ShopClicked(),
        };
        Children.Add(
            crest, teamNameField, abbreviationField, sheet,
            new Row(24) { Left = SquadSheet.Columns[0], Bottom = 0, Height = ButtonsHeight, Children = { restoreButton, toShop } },
            refusal);
    }

    public void Setup(TeamDefinition club)
    {
        editor = new SquadEditor(club, ofClubCareer: true);
        crest.Texture = Clubs.Crest(club);
        Write();
        sheet.Setup(editor);
        if (Canvas?.Root is { } root) root.Focus = teamNameField;
    }

    /// <summary>In a taller window the rows are farther apart.</summary>
    protected override void ArrangeContent()
    {
        sheet.Step = (Frame.Height - SheetTop - ButtonsHeight - 20) / Lines;
        base.ArrangeContent();
    }

    private void Write() => (teamNameField.Value, abbreviationField.Value) = (editor!.TeamName, editor.Abbreviation);

    /// <summary>Explains how to write with a gamepad, because nobody would guess.</summary>
    private void TellPad()
    {
        if (Canvas?.Root?.World.Input.LastSource == InputSource.Gamepad) refusal.Tell(Refusal.HowToWrite);
    }

    private void Named(string? why)
    {
        Write(); // replaces a refused text with the last valid one
        restoreButton.Enabled = editor!.IsCurrentTeamEdited;
        refusal.Tell(why);
    }

    /// <summary>Asks before the whole team is reset.</summary>
    private IEnumerator<Wait> ShowConfirmWindow()
    {
        ConfirmWindow window = MainMenu.Instance!.ConfirmWindow;
        yield return window.Ask(ConfirmWindowContext.Customization);
        if (!window.IsConfirmed || editor == null) yield break;
        editor.RestoreAll();
        Write();
        sheet.Write();
    }
}
