using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>An editable squad: eleven rows, with the captain's badge beside them.</summary>
public sealed class SquadSheet : Group
{
    private const int Places = 11;
    private const float RowsLeft = 100, RailLeft = 36;

    private static readonly Face Rail = Theme.Panel(Theme.Ink.Fade(0.55f), 6);

    private readonly TeamCustomizationCustomPlayer[] customizationRoster = new TeamCustomizationCustomPlayer[Places];
    private readonly TeamCustomizationCaptain customizationCaptain = new(Places) { Left = 0 };
    private readonly Plate rail = new(Rail) { Left = RailLeft, Width = 12 };
    private SquadEditor? editor;

    /// <param name="stretches">Use all the available width.</param>
    public SquadSheet(bool stretches = false)
    {
        Children.Add(rail);
        for (int i = 0; i < Places; i++)
            Children.Add(customizationRoster[i] = new TeamCustomizationCustomPlayer(i, UpdatePlayerModel)
            {
                Left = RowsLeft, Right = 0, Stretches = stretches, Told = why => Told?.Invoke(why), Typed = ShowPrint,
            });
        for (int i = 0; i < Places; i++) customizationRoster[i].LeadTo(customizationRoster[(i + 1) % Places]);
        customizationCaptain.Moved = CaptainSetState;
        Children.Add(customizationCaptain);
    }

    /// <summary>Positions of the columns from the left edge: positions, first names, surnames, numbers.</summary>
    public static float[] Columns { get; } = ColumnsOf();

    private static float[] ColumnsOf()
    {
        const float between = TeamCustomizationCustomPlayer.Between, first = RowsLeft + TeamCustomizationCustomPlayer.PlaceWidth + between;
        const float surname = first + TeamCustomizationCustomPlayer.FirstWidth + between;
        return [RowsLeft, first, surname, surname + TeamCustomizationCustomPlayer.SurnameWidth + between];
    }

    /// <summary>
    /// Called when a player was selected or changed. The arguments are the player, whether he is the goalkeeper, and whether he is captain.
    /// </summary>
    public Action<TeamPlayerDefinition, bool, bool>? Shown { get; set; }
    /// <summary>Called while a name or number is being typed. The player was selected before.</summary>
    public Action<string, string>? Typed { get; set; }
    /// <summary>Called with the reason when a text was refused.</summary>
    public Action<string?>? Told { get; set; }

    /// <summary>Distance between two rows.</summary>
    public float Step
    {
        set
        {
            for (int i = 0; i < Places; i++) (customizationRoster[i].Top, customizationRoster[i].High) = (i * value, value);
            (rail.Top, rail.Height) = (value / 2, (Places - 1) * value);
            (customizationCaptain.Top, customizationCaptain.Step) = ((value - TeamCustomizationCaptain.Size) / 2, value);
        }
    }

    public void Setup(SquadEditor squad)
    {
        editor = squad;
        string[] places = SquadMember.PlacesOf(squad.TeamId);
        for (int i = 0; i < Places && i < squad.Players.Count; i++) customizationRoster[i].Setup(squad, squad.Players[i], places[i]);
        customizationCaptain.SetCurrentCaptain(squad.CaptainIndex);
        ShowCaptain();
    }

    /// <summary>Call this after a reset.</summary>
    public void Write()
    {
        foreach (TeamCustomizationCustomPlayer row in customizationRoster) row.Write();
        customizationCaptain.SetCurrentCaptain(editor!.CaptainIndex, atOnce: false);
        ShowCaptain();
    }

    private void ShowCaptain() => UpdatePlayerModel(customizationRoster[Math.Max(1, editor!.CaptainIndex)]);

    private void UpdatePlayerModel(TeamCustomizationCustomPlayer row)
    {
        if (editor != null) Shown?.Invoke(row.Entry.Player, row == customizationRoster[0], row.Entry.Player.PlayerId == editor.CaptainId);
    }

    private void ShowPrint(TeamCustomizationCustomPlayer row)
    {
        UpdatePlayerModel(row); // Tab may have led here from another player
        Typed?.Invoke(row.Print.Name, row.Print.Number);
    }

    private void CaptainSetState(int place, bool isHeld)
    {
        for (int i = 0; i < Places; i++) customizationRoster[i].InputFieldsState(isHeld, i == place);
        if (isHeld || editor == null) return;
        editor.SaveCustomizedCaptain(place);
        UpdatePlayerModel(customizationRoster[place]);
    }
}
