using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.CareerMap;

/// <summary>
/// The first mode: a coach's board on which the player learns the game, level by level. Each road ends with a trophy. The one at the end of the main
/// road unlocks the rest of the menu.
/// </summary>
public sealed partial class Career : MapScreen
{
    private static readonly MapLook Colours = new(Theme.Sun, Theme.SunEdge, Colour.Hex("#0B3A6E"))
    {
        Next = Theme.Azure, NextEdge = Colour.Hex("#0D2FB0"), NextInk = Colour.White, Ring = Theme.Sun, DoneInk = Colour.Hex("#22B573"),
    };

    /// <summary>Chalk lines on the board.</summary>
    private static readonly Texture Chalk = Backgrounds.Make("career", "#12B5C9", "#0A6FA8", "#0A3470",
        Line("M-40 240L2000 100M-40 1000L2000 1180M640 190L520 1060M1480 130L1440 1120"),
        Line("M315 620a270 230 0 1 0 540 0a270 230 0 1 0 -540 0Z"));

    private readonly CareerProgress progress = ProgressManager.Instance.Get<CareerProgress>();
    private readonly Dictionary<(int From, int To), MapLine> lines = [];
    private readonly XpBar experience = new();
    private bool knowsFocusButton;

    protected internal override Texture Backdrop => Chalk;
    /// <summary>Includes room for the panel beside the last node.</summary>
    protected override Vector2 Board => new(Levels.Max(l => l.At?.X ?? 0) + 150 + SidePanel.Breadth, Levels.Max(l => l.At?.Y ?? 0) + 230);

    private static Stroke Line(string path) => new(path) { LineWidth = 12, Line = Colour.White.Fade(0.1f) };

    private static IEnumerable<CareerDefinition> Levels => Database.Career?.AllLevels ?? [];
    private static CareerDefinition? Level(int id) => Database.Career?.GetLevelDataById(id);
    private CareerProgressNode? Record(int id) => progress.GetProgressById(id, out CareerProgressNode? node) ? node : null;
    private bool IsToDo(CareerDefinition level) => Record(level.Id) is { Open: true, Completed: false };
    private static int MyTeam => MainMenu.SelectedTeamID(GameModeType.Career_Basics);

    protected override Widget Tools => field ??= new Row(20)
    {
        Children =
        {
            experience, new PlateButton("focus", Icons.Target, "career_focus") { Clicked = FocusClicked }, KitButton,
            // A beginner arrives here before he has seen the main menu.
            new PlateButton("settings", Icons.Gear, "menu_settings") { Visible = !progress.LastTrophyIsClaimed, Clicked = Menu.SettingsClicked },
        },
    };

    /// <summary>Moves from one open node to the next, most urgent first.</summary>
    private void FocusClicked()
    {
        int[] open =
        [
            .. Levels.Where(l => IsToDo(l) && GetNodeById(l.Id) != null)
                .OrderByDescending(CareerProgress.Urgency).ThenBy(l => l.Type).Select(l => l.Id),
        ];
        int next = open.Length == 0 ? 0 : open[(Array.IndexOf(open, Selected) + 1) % open.Length];
        if (next == 0) SuggestNext();
        else if (next != Selected) NodeClicked(next);
        else Map.GlideTo(GetNodeById(next)!); // the only open node, but perhaps dragged out of sight
    }

    // ---------------------------------------------------------------- the board

    public override void SetupMode()
    {
        knowsFocusButton = World.Preferences.GetInt(HintsKey) > 0;
        foreach (CareerDefinition level in Levels)
            if (level.At is { } at) Place(level, at);
        foreach (CareerDefinition level in Levels)
            if (level.Type != CareerNodeType.Special) Connect(level);
        if (Leveling.Instance.HasNewLevel) Perform(LevelUp.PresentNew(World));
        // The game was closed before the last trophy was celebrated.
        if (CupFinished.IsPending(Type)) Perform(CupFinished.Present(World, Type), ToTheSeason);
        if (!ShowReturn()) ChooseNext();
    }

    private void Place(CareerDefinition level, Vector2 at)
    {
        if (Record(level.Id) == null) progress.SetProgress(level.Id, new CareerProgressNode { Open = level.Id == 1 });
        MapNode node = Add(level.Id, new MapNode("node" + level.Id, Colours, at) { IsPrize = level.Type == CareerNodeType.Reward });
        if (level.Type == CareerNodeType.Reward && TrophyOf(level) is { } trophy) node.Picture = new Texture(trophy.Mesh);
        Paint(level.Id);
    }

    private void Connect(CareerDefinition level)
    {
        foreach (int before in level.PreviousNodes)
        {
            if (GetNodeById(before) is not { } from || GetNodeById(level.Id) is not { } to) continue;
            Map.Add(lines[(before, level.Id)] = new MapLine(Colours, from, to) { IsPassed = Record(level.Id) is { Open: true } });
        }
    }

    /// <summary>Shows the node as saved.</summary>
    protected override void Paint(int id)
    {
        if (GetNodeById(id) is not { } node || Level(id) is not { } level || Record(id) is not { } record) return;
        node.State = !record.Open ? NodeState.Locked : record.Completed ? NodeState.Done : NodeState.Open;
        node.IsKnown = !record.Open && DrillBook.Knows(level.PratciseId);
        node.Sign = Icons.Sign(level.Icon ?? "ball");
        node.Label = level.Type == CareerNodeType.Pratcise ? level.LocalizedLabel : level.LocalizedTitle;
        if (level.Type == CareerNodeType.Interactive)
        {
            TeamDefinition? chosen = record.Completed ? Database.Teams?.GetTeamById(MyTeam) : null;
            (node.Label, node.Picture) = (chosen?.ShortName ?? node.Label, chosen?.Flag);
        }
        if (level.Type == CareerNodeType.Reward) node.Caption = FamilyOf(level);
        if (level.PratciseType == BasicsPracticeType.Unknown && ScriptedMatch.Of(level) is { Rival: var rival })
            (node.Label, node.Picture) = (rival.ShortName, rival.Flag);
        node.IsCalling = !record.Completed && level.Type is (CareerNodeType.Reward or CareerNodeType.Special);
    }

    /// <summary>The subject of the lessons on the road to a trophy.</summary>
    private static string FamilyOf(CareerDefinition trophy) =>
        Level(trophy.PreviousNodes.FirstOrDefault()) is { } last ? Loc.Get($"career_family_{(int)last.PratciseType}", "") : "";

    protected override void ChooseNext()
    {
        CareerDefinition? next = progress.Next;
        foreach (CareerDefinition level in Levels)
            if (GetNodeById(level.Id) is { } node) node.IsNext = level == next;
        Focus ??= GetNodeById((next ?? NextToOpen)?.Id ?? LastTrophy?.CareerId ?? 0);
    }

    // ---------------------------------------------------------------- back from a level

    /// <summary>Closes again what the level just won has opened, so that the player sees it open.</summary>
    private bool ShowReturn()
    {
        GameInfo info = GameInfo.Instance;
        if (info.GameType != GameType.Pratcise) return false;
        Focus = GetNodeById(info.PratciseId);
        if (!info.CareerAnim) return false;
        info.CareerAnim = false;
        if (Level(info.PratciseId) is { Type: CareerNodeType.Pratcise })
        {
            experience.Withhold();
            WhenSeen(() => experience.After(0.4f, experience.TakeIn));
        }
        int[] opened = [.. Levels.Where(l => l.PreviousNodes.Contains(info.PratciseId) && IsToDo(l)).Select(l => l.Id)];
        OpenAnimation(opened);
        return true;
    }

    private void OpenAnimation(int[] opened) => OpenAnimation(opened, [.. lines.Where(l => opened.Contains(l.Key.To)).Select(l => l.Value)]);
}
