using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>
/// A list of teams of one type and region, sorted by name. Tabs, or Q and E, change the region. For a cup, only its own teams are shown below its
/// name. The tiles are reused.
/// </summary>
public sealed class TeamPicker : Group
{
    public const int Columns = 3;
    private const float Gap = 14, TabsHeight = 72, Inset = 10;

    public static readonly TeamTypeFlag[] Regions = [TeamTypeFlag.Europe, TeamTypeFlag.America, TeamTypeFlag.Other];

    private readonly Group content = new() { Left = 0, Right = 0, Top = 0 };
    private readonly ScrollView teamSelectScrollRect;
    private readonly Row tabs = new(8) { Left = Inset, Right = Inset, Top = 0, Height = TabsHeight };
    private readonly Plate cupName = new(Theme.Plate(Theme.Ink.Fade(0.5f), 14)) { Left = Inset, Right = Inset, Top = 0, Height = TabsHeight };
    private readonly Text cupWord = new("", Theme.Display(34));
    /// <summary>Where the club that isn't offered can be found.</summary>
    private readonly Row elsewhere = new(14) { Left = Inset, Bottom = 8, Height = 44, Visible = false };
    private readonly List<QuickMatchTeam> tiles = [];
    /// <summary>The team last chosen in each region, so that a look at another region doesn't lose it.</summary>
    private readonly Dictionary<TeamTypeFlag, int> chosenIn = [];
    private readonly Vector2 tile;
    private readonly int turnsWith;

    /// <param name="turnsWith">Which of the two region keys belongs to this list: -1 or 1. 0 for both.</param>
    public TeamPicker(string name, float width, float tileHeight, int turnsWith = 0)
    {
        (Name, Width, this.turnsWith) = (name, width, turnsWith);
        tile = new Vector2((width - 2 * Inset - (Columns - 1) * Gap) / Columns, tileHeight);
        foreach (TeamTypeFlag region in Regions)
            tabs.Children.Add(new Tab($"{name} {region}", Loc.Get(GetFilterTypeLoc(region)), 32, 18)
            {
                Grow = 1, Clicked = () => TurnTo(region),
            });
        TurnKey.Label(tabs, turnsWith);
        cupName.Children.Add(cupWord);
        Children.Add(tabs, cupName);
        Children.Add(teamSelectScrollRect = new ScrollView
        {
            Left = 0, Right = 0, Top = TabsHeight + 12, Bottom = 0, Entrance = () => Chosen, Children = { content },
        });
        Children.Add(elsewhere);
    }

    public TeamType Type { get; private set; } = TeamType.Club;
    public TeamTypeFlag Region { get; private set; }
    public int Count { get; private set; }
    public QuickMatchTeam? Chosen { get; private set; }

    /// <summary>Called when the player chooses a team, or a new list does.</summary>
    public Action<TeamDefinition>? TeamChosen { get; set; }
    /// <summary>Called when the chosen team is pressed again with the keys.</summary>
    public Action? Confirmed { get; set; }
    /// <summary>Index of the team chosen by default: the second for the opponent.</summary>
    public int UsualPlace { get; init; }
    public bool MarksEdited { get; init; }
    /// <summary>Moving the arrow keys also chooses the team, if only one is needed.</summary>
    public bool FollowsKeys { get; init; }
    /// <summary>False if all teams start equally strong.</summary>
    public bool TellsStrength { get; set; } = true;
    /// <summary>Id of a team that isn't offered. 0 if all are.</summary>
    public Func<int> LeavesOut { get; init; } = static () => 0;

    private static string GetFilterTypeLoc(TeamTypeFlag group) => group switch
    {
        TeamTypeFlag.Copa => "gamemode_copa", TeamTypeFlag.LoC => "gamemode_loc",
        TeamTypeFlag.Euro => "gamemode_euro", TeamTypeFlag.Qatar => "gamemode_qatar",
        TeamTypeFlag.Europe => "label_europe", TeamTypeFlag.America => "label_america", _ => "label_others",
    };

    /// <summary>The region in which a team is listed.</summary>
    public static TeamTypeFlag RegionOf(TeamDefinition team) => Array.Find(Regions, team.HasType);

    // ---------------------------------------------------------------- the list

    /// <summary>Fills the list and chooses the wanted team, or else the default one.</summary>
    public void SetupTeamList(TeamType type, TeamTypeFlag group, int teamId = 0)
    {
        (Type, Region) = (type, group);
        int absent = LeavesOut();
        TeamDefinition[] all = [.. Database.Teams!.GetTeamsByType(type, group)], teams = [.. all.Where(t => t.ID != absent)];
        ShowElsewhere(Array.Find(all, t => t.ID == absent));
        Array.Sort(teams, SelectTeamItemComparer.Instance);
        while (tiles.Count < teams.Length) tiles.Add(NewTile());
        for (int i = 0; i < tiles.Count; i++)
        {
            tiles[i].Visible = i < teams.Length;
            tiles[i].TellsStrength = TellsStrength;
            if (tiles[i].Visible) tiles[i].Setup(teams[i], MarksEdited && TeamCustomizationProgress.Instance.IsTeamEdited(teams[i].ID));
        }
        Count = teams.Length;
        content.Height = (Count + Columns - 1) / Columns * (tile.Y + Gap) + 2 * Inset;
        ShowGroup();
        int place = Array.FindIndex(teams, t => t.ID == teamId);
        bool isThere = place >= 0;
        if (!isThere) place = UsualPlace;
        if (place < Count) Choose(tiles[place]);
        if (isThere) ScrollToChosen();
        else teamSelectScrollRect.Position = Vector2.Zero;
    }

    private void ShowElsewhere(TeamDefinition? club)
    {
        elsewhere.Visible = club != null;
        teamSelectScrollRect.Bottom = club == null ? 0 : 60;
        elsewhere.Children.Clear();
        if (club == null) return;
        elsewhere.Children.Add(new Image(club.Flag) { Width = 44, Height = 44 });
        elsewhere.Children.Add(new Text(Loc.Get("kit_wearing_club"), Theme.Body(26)) { MaxWidth = Width - 2 * Inset - 58 });
    }

    /// <summary>Selects the chosen team for the keys.</summary>
    public void TakeFocus()
    {
        if (Canvas?.Root is { } root) root.Focus = Chosen;
    }

    public void ScrollToChosen()
    {
        if (Chosen != null) teamSelectScrollRect.ScrollToCenter(Chosen);
    }

    private QuickMatchTeam NewTile()
    {
        int place = tiles.Count;
        QuickMatchTeam made = null!;
        made = new QuickMatchTeam(tile)
        {
            Left = Inset + place % Columns * (tile.X + Gap), Top = Inset + place / Columns * (tile.Y + Gap), Clicked = () => TeamClicked(made),
            Reached = FollowsKeys ? () => LookAt(made) : null,
        };
        content.Children.Add(made);
        return made;
    }

    private void ShowGroup()
    {
        int region = Array.IndexOf(Regions, Region);
        (tabs.Visible, cupName.Visible) = (region >= 0, region < 0);
        if (region < 0) cupWord.Value = Loc.Get(GetFilterTypeLoc(Region));
        for (int i = 0; i < Regions.Length; i++) ((Tab)tabs.Children[i]).IsActive = i == region;
    }

    private void TurnTo(TeamTypeFlag region) => SetupTeamList(Type, region, chosenIn.GetValueOrDefault(region));

    /// <summary>Changes to the next or previous region, wrapping around.</summary>
    protected override bool OnTurn(int way)
    {
        int at = Array.IndexOf(Regions, Region);
        if (at < 0 || turnsWith != 0 && turnsWith != way) return false;
        PlayClick();
        TurnTo(Regions[(at + (turnsWith == 0 ? way : 1) + Regions.Length) % Regions.Length]);
        TakeFocus(); // the keys continue in this list
        return true;
    }

    /// <summary>Chooses any other team at random. Does nothing if there is none.</summary>
    public void RandomTeamFromGroup(RandomSource random, int not, int norThis)
    {
        QuickMatchTeam[] others = [.. tiles.Take(Count).Where(t => t.Team.ID != not && t.Team.ID != norThis)];
        if (others.Length == 0) return;
        QuickMatchTeam drawn = random.Pick(others);
        Choose(drawn);
        ScrollToChosen();
    }

    /// <summary>Seconds that the arrow keys must stay on a team before it is shown, so that teams in between are skipped.</summary>
    private const float PauseTime = 0.13f;

    private void LookAt(QuickMatchTeam team) => this.After(PauseTime, () =>
    {
        if (Canvas?.Root?.Focus == team && team != Chosen) Choose(team);
    });

    private void TeamClicked(QuickMatchTeam team)
    {
        bool isMarked = team == Chosen || FollowsKeys; // a quick press counts, even if the team isn't shown yet
        if (team != Chosen) Choose(team);
        if (isMarked && Confirmed != null && Canvas?.Root?.World.Input.IsByPointer == false) Confirmed();
    }

    private void Choose(QuickMatchTeam team)
    {
        if (Chosen != null) Chosen.IsChosen = false;
        Chosen = team;
        chosenIn[Region] = team.Team.ID;
        team.IsChosen = true;
        TeamChosen?.Invoke(team.Team);
    }

    /// <summary>Updates the chosen team after it was edited.</summary>
    public void RefreshTeam() => Chosen?.Setup(Chosen.Team, MarksEdited && TeamCustomizationProgress.Instance.IsTeamEdited(Chosen.Team.ID));
}

/// <summary>Sorts teams by the name shown in the list.</summary>
public sealed class SelectTeamItemComparer : IComparer<TeamDefinition>
{
    public static readonly SelectTeamItemComparer Instance = new();

    public int Compare(TeamDefinition? x, TeamDefinition? y) => Utils.CompareNames(x?.ShortName, y?.ShortName);
}
