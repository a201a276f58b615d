using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>
/// The screen of a cup: choose a team, win stars in the levels, qualify, and play from the group stage to the trophy. The four cups only differ in
/// their <see cref="CupLook"/> and <see cref="CupRules"/>.
/// </summary>
public abstract partial class CupUI(CupLook look, CupProgress progress) : MapScreen
{
    private readonly CupFinalNode gate = new(look, progress);
    private LeagueTable? group;
    private LoCGroups? groups;

    protected CupRules Rules => look.Rules;
    protected internal override Texture Backdrop => look.Ground;
    protected override IEnumerable<Widget> Extras => [gate.Reminder];
    protected override Widget Tools => field ??= new Row(20)
    {
        Children = { new PlateButton("groups", Icons.Table, "stats_table") { Clicked = ShowGroups }, KitButton },
    };

    private void ShowGroups() => (groups ??= World.Create("groups").Add(new LoCGroups(look, progress))).Show();

    public override void Hide()
    {
        base.Hide();
        groups?.Hide();
    }

    /// <summary>The node between levels and matches. It isn't a level itself.</summary>
    private int GateId => Rules.Ladder[^1];
    private IEnumerable<CupMatchProgressNode> Matches => progress.Save?.Matches ?? [];
    private static CupNodeType KindOf(CupDefinition? level) => level?.LevelType ?? CupNodeType.Unknown;
    private CupNodeType KindOf(int id) => KindOf(Rules.Level(id));
    private CupProgressNode? Record(int id) => progress.GetProgressById(id, out CupProgressNode? node) ? node : null;
    private TeamDefinition? MyTeam => Database.Teams?.GetTeamById(progress.MyTeam);

    // ---------------------------------------------------------------- the map

    public override void SetupMode()
    {
        SetupNodes();
        ShowReturn();
    }

    /// <summary>Shows the node as saved.</summary>
    protected override void Paint(int id)
    {
        if (GetNodeById(id) is not { } node || Record(id) is not { } record) return;
        node.State = !record.Open ? NodeState.Locked : record.Completed ? NodeState.Done : NodeState.Open;
        CupDefinition? level = Rules.Level(id);
        switch (KindOf(level))
        {
            case CupNodeType.Interactive:
                (node.Sign, node.Picture) = (Icons.Shirt, record.Completed ? MyTeam?.Flag : null);
                node.Label = MyTeam?.ShortName ?? "";
                node.IsCalling = progress.TrophyIsClaimed; // everything can start over with another team
                break;
            case CupNodeType.NormalMode:
                node.Sign = Icons.Sign(level!.Icon ?? IconOf(level.PratciseId));
                node.Stars = record.NumStars;
                node.IsRepeatable = record is { Completed: true, NumStars: < 3 };
                break;
            case CupNodeType.Trophy:
                node.Picture = progress.Trophy is { } trophy ? new Texture(trophy.Mesh) : null;
                node.IsCalling = !record.Completed;
                break;
            case CupNodeType.GroupMatch or CupNodeType.PlayoffMatch when record is CupMatchProgressNode match:
                node.Sign = Icons.Ball;
                node.Picture = record.Open ? Database.Teams?.GetTeamById(match.EnemyTeamId)?.Flag : null;
                node.Caption = !HasTwoLegs(match) ? TitleOf(match) : Loc.Get(Rules.IsSecondLeg(SlotOf(match)) ? "match_away" : "match_home");
                node.Label = match.Completed ? ScoreOf(match, marksWinner: Rules.StartsWithKnockout) : "";
                break;
        }
    }

    /// <summary>If a level is also played in another mode, it has the same icon there.</summary>
    private static string IconOf(int practice) =>
        Database.Career?.GetCareerByPratcise(practice)?.Icon ?? Database.DailyChallenges?.GetChallengeByPratcise(practice)?.Icon ?? "target";

    /// <summary>
    /// Marks the next thing to play. A qualified player continues with the matches. Before that, it is the first open level, or else the first with
    /// stars left to win.
    /// </summary>
    protected override void ChooseNext()
    {
        int[] matches = [.. Matches.Select(m => m.LevelId)], all = [.. Rules.Ladder, .. matches];
        int next = Array.Find(progress.IsQualified ? matches : Rules.Ladder, id => id != GateId && Record(id) is { Open: true, Completed: false });
        if (next == 0 && !progress.IsQualified) next = NextWithStarsLeft();
        foreach (int id in all)
            if (GetNodeById(id) is { } node) node.IsNext = id == next;
        Focus = GetNodeById(next == 0 ? Rules.Trophy : next);
    }

    /// <summary>
    /// The next level with stars left to win, after the one just played. It starts over at the end of the road, so nobody gets stuck at levels that
    /// are too hard for him.
    /// </summary>
    private int NextWithStarsLeft()
    {
        int last = GameInfo.Instance.GameType == Rules.Type ? Array.IndexOf(Rules.Ladder, GameInfo.Instance.PratciseId) + 1 : 0;
        return Array.Find([.. Rules.Ladder[last..], .. Rules.Ladder[..last]],
            id => KindOf(id) == CupNodeType.NormalMode && Record(id) is { IsDone: true, NumStars: < 3 });
    }

    public override void Open(Spot spot)
    {
        KitChosen(); // the player may return from the shop
        base.Open(spot);
    }

    protected override void Update()
    {
        if (!Closed) gate.Watch(Map.Position.X + Map.Frame.Width - (Selected != 0 ? SidePanel.Breadth : 0));
    }
}

public sealed class CopaUI() : CupUI(CupLook.Copa, ProgressManager.Instance.Get<CopaProgress>());
public sealed class EuroUI() : CupUI(CupLook.Euro, ProgressManager.Instance.Get<EuroProgress>());
public sealed class LoCUI() : CupUI(CupLook.LoC, ProgressManager.Instance.Get<LoCProgress>());
public sealed class QatarUI() : CupUI(CupLook.Qatar, ProgressManager.Instance.Get<QatarProgress>());
