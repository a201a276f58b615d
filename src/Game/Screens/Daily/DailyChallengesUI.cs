/*
 * Builds the map of the current cycle and keeps its nodes, lines and side widgets in step with the
 * saved progress. SetupMode either asks for a name first or goes straight to SetupNodes, which
 * clears the map and creates it again from Save; the same method runs after the name is entered
 * and when a new cycle begins. It ends by choosing the next node or, on the return from a level,
 * by animating the way to it. Paint and PaintSpecial only refresh nodes that exist already. On
 * each update the ranking gives way to a selected node and the clock is read.
 */
using System.Globalization;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>
/// The daily challenges: a ring of five levels, a special match in its centre for the leader, and the ranking of eleven players. `Cycle` watches the
/// clock, `Play` handles the player's actions.
/// </summary>
public sealed partial class DailyChallengesUI : MapScreen
{
    internal const float CentreX = 690, CentreY = 610;

    /// <summary>
    /// Clockwise from the top. The index is also the order of the levels, and no more levels than
    /// places are used.
    /// </summary>
    private static readonly Vector2[] Places = [new(CentreX, 330), new(1112, 512), new(985, 850), new(395, 850), new(268, 512)];

    private static readonly MapLook Colours = new(Theme.Sun, Theme.SunEdge, Colour.Hex("#7E1033"))
    {
        DoneInk = Colour.Hex("#D32548"), NextInk = Theme.Ink,
    };

    private readonly DailyChallengeProgress progress = ProgressManager.Instance.Get<DailyChallengeProgress>();
    private readonly CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
    private readonly DailyChallengeLadder ladder = new();
    private readonly DailyClock clock = new();
    private readonly DoubleRewards doubled = new();
    private MapLine[] ways = [];
    private NameWindow? nameWindow;

    protected internal override Texture Backdrop => Backgrounds.Coral;
    /// <summary>The ranking takes the panel's place.</summary>
    protected override bool SuggestsNext => false;
    protected override string WayOn => HasToClaim ? "mainmenu_reward_claim" : "pratcise_play";
    /// <summary>The level itself also explains the task.</summary>
    protected override bool BeginsAtOnce => true;
    protected override Vector2 Board => new(UiRoot.ReferenceWidth, UiRoot.ReferenceHeight);
    protected override IEnumerable<Widget> Extras => [doubled, ladder];

    private DailyChallengeProgressSave? Save => progress.Save;
    /// <summary>Multiplier for points.</summary>
    private int Factor => Save?.DoubleRewards == true ? 2 : 1;
    /// <summary>
    /// Each read makes a new array over the same items, never longer than the five places; without
    /// a cycle it is empty.
    /// </summary>
    private DailyChallengeCycleItem[] Items => [.. (Save?.Cycle?.Items ?? []).Take(Places.Length)];
    private DailyChallengeCycleItem? Special => Save?.Cycle?.SpecialMode;

    // ---------------------------------------------------------------- the ring

    /// <summary>In a tall window the ring is larger, up to the ranking.</summary>
    private Vector2 Widened(Vector2 place)
    {
        var centre = new Vector2(CentreX, CentreY);
        // Only the distance from the centre grows: at a growth of 1.2, the top place moves from
        // 330 to 610 - 280 * 1.2 = 274.
        return centre + (place - centre) * Theme.Growth(World.Ui.Size.Y);
    }

    private float Below(float top) => Widened(new Vector2(CentreX, top)).Y;

    public override void SetupMode()
    {
        if (progress.HasName) SetupNodes(ShowReturn());
        else nameWindow = World.Create("who is playing").Add(new NameWindow { Given = EnterNameSubmit, Left = Leave });
    }

    public override void Open(Spot spot)
    {
        base.Open(spot);
        // The name window is created in the world apart from this screen, so it has to be shown
        // and hidden along with it.
        nameWindow?.Show();
    }

    public override void Hide()
    {
        base.Hide();
        nameWindow?.Hide();
    }

    private void EnterNameSubmit(string name)
    {
        // Begin comes before SetupNodes, which builds the ring from the save. Clearing the field
        // stops Open and Hide from touching the used window again.
        progress.Begin(name);
        nameWindow!.Hide();
        nameWindow = null;
        SetupNodes(0);
    }

    /// <param name="justWon">The level whose line should grow. 0 if there is none.</param>
    private void SetupNodes(int justWon)
    {
        ClearMap();
        DailyChallengeCycleItem[] items = Items;
        ways = new MapLine[items.Length];
        Vector2[] places = [.. Places.Select(Widened)];
        for (int i = 0; i < items.Length; i++)
        {
            DailyChallengeCycleItem item = items[i];
            Add(item.LevelId, new MapNode("node" + item.LevelId, Colours, places[i]) { IsLabelledAbove = i < 2, Number = i + 1 });
            Paint(item.LevelId);
            // Line i leads from place i to the next, and the fifth wraps round: (4 + 1) % 5 = 0.
            // The line of the level just won stays unpassed, because OpenAnimation is going to
            // grow it.
            ways[i] = new MapLine(Colours, places[i], places[(i + 1) % places.Length]) { IsPassed = item.Completed && item.LevelId != justWon };
        }
        foreach (MapLine way in ways) Map.Add(way);
        if (Special is { } special)
        {
            Add(special.LevelId, new MapNode("special", Colours, new Vector2(CentreX, CentreY)) { IsPrize = true });
            PaintSpecial();
        }
        Map.Ground.Children.Add(clock);
        // With nothing left to play, this button moves from 930 to 964 to clear the one of
        // Elsewhere, which ends at 866 + 80 = 946 at a growth of 1.
        if (progress.CycleIsComplete) Map.Ground.Children.Add(NewRound(Below(Next == 0 ? 964 : 930)));
        if (Next == 0) Map.Ground.Children.Add(Elsewhere());
        ladder.SetupLadder(progress);
        doubled.DoubleRewardTexts(Save?.DoubleRewards == true, progress.PromotedTo);
        if (justWon == 0) ChooseNext();
        else OpenAnimation(justWon);
    }

    /// <summary>Leads to the other competitions when everything is won for today.</summary>
    private Widget Elsewhere() => new PlateButton("play", Loc.Get("label_events"), Theme.SunButton, 44, Icons.Trophy)
    {
        Left = CentreX - 190, Top = Below(866), Width = 380, Height = 80, Clicked = Menu.EventsClicked,
    };

    private Widget NewRound(float top) => new PlateButton("new round", Theme.WhiteButton)
    {
        Left = CentreX - 190, Top = top, Width = 380, Height = 80, Clicked = FinishCycle,
        Children =
        {
            new Row(18)
            {
                Children =
                {
                    new Text(Loc.Get("challenge_new_round"), Theme.Display(36), Theme.Ink) { MaxWidth = 205 },
                    new Image(Signs.Coin) { Width = 42, Height = 42 },
                    new Text($"{Core.DCCycleCost}", Theme.Figures(32), Theme.Ink),
                },
            },
        },
    };

    protected override void Paint(int id)
    {
        if (id == Special?.LevelId)
        {
            PaintSpecial();
            return;
        }
        if (GetNodeById(id) is not { } node || Database.DailyChallenges?.GetLevelDataById(id) is not { } level) return;
        if (!progress.GetProgressById(id, out DailyChallengeCycleItem? item)) return;
        node.State = !item!.Open ? NodeState.Locked : item.Completed ? NodeState.Done : NodeState.Open;
        node.Sign = Icons.Sign(level.Icon ?? "target");
        node.Label = item.Completed ? string.Format(CultureInfo.InvariantCulture, Loc.Get("challenge_points"), item.MaxScore)
            : item.Open ? level.LocalizedTitle : "";
        node.IsRepeatable = IsRepeatable(item);
    }

    /// <summary>Won, but a better result is possible.</summary>
    private bool IsRepeatable(DailyChallengeCycleItem item)
    {
        if (!item.Completed || Database.DailyChallenges?.GetLevelDataById(item.LevelId) is not { } level) return false;
        // The score of the last rank is taken as the best, doubled with double rewards: 300
        // becomes 600, so a result of 450 can still be improved.
        int best = BaseChallengeDefinition.GetRankScore(level, Math.Max(0, level.NumRanks - 1));
        return item.MaxScore < best * Factor;
    }

    private void PaintSpecial()
    {
        if (Special is not { } special || GetNodeById(special.LevelId) is not { } node) return;
        node.State = !special.Open ? NodeState.Locked : special.Completed ? NodeState.Done : NodeState.Open;
        // The trophy stands for a prize still to be claimed or a closed match; otherwise the icon
        // of the mode is shown.
        node.Sign = HasToClaim || !special.Open ? Icons.Trophy
            : Icons.Sign(Database.DailyChallenges?.GetSpecialModeById(special.LevelId)?.Icon ?? "ball");
        (node.IsCalling, node.IsRepeatable) = (!special.Seen, special.Completed);
        node.Condition = progress.CycleIsComplete && !special.Open ? HowToOpen : "";
    }

    /// <summary>
    /// The next thing to play: a level, then the special match or, if the player doesn't lead yet, a level with points left to win. 0 if everything
    /// is done.
    /// </summary>
    private int Next
    {
        get
        {
            DailyChallengeCycleItem[] items = Items;
            // Order matters: an open level not yet completed wins, then an open special match, and
            // levels to repeat count only while that match is closed or absent. An open special
            // match that is already completed gives 0.
            DailyChallengeCycleItem? next = Array.Find(items, i => i is { Open: true, Completed: false })
                ?? (Special is { Open: true } special ? special : Array.Find(items, IsRepeatable));
            return next == null || next == Special && next.Completed ? 0 : next.LevelId;
        }
    }

    protected override void ChooseNext()
    {
        int next = Next;
        // Sets the mark on the other nodes too, so that the former next one loses it.
        foreach (int id in Items.Select(i => i.LevelId).Append(Special?.LevelId ?? 0))
            if (GetNodeById(id) is { } node) node.IsNext = id == next;
        Focus = GetNodeById(next);
    }

    // ---------------------------------------------------------------- back from a level

    private static int ShowReturn()
    {
        GameInfo info = GameInfo.Instance;
        if (info is not { GameType: GameType.DailyChallenge, CareerAnim: true }) return 0;
        // The flag is used up here, so that the animation plays once per return.
        info.CareerAnim = false;
        return info.PratciseId;
    }

    private void OpenAnimation(int won)
    {
        DailyChallengeCycleItem[] items = Items;
        int at = Array.FindIndex(items, i => i.LevelId == won);
        // The last level leads to the special match. A level not on the ring gives -1: items[0] is
        // then picked but dropped by the test below, and with no items -1 equals Length - 1, so
        // nothing is indexed.
        DailyChallengeCycleItem? next = at == items.Length - 1 ? Special : items[at + 1];
        if (at < 0 || next == null || GetNodeById(next.LevelId) is not { } node)
        {
            ChooseNext();
            return;
        }
        // SetupNodes has already painted this node in its new state, so it is locked again for the
        // animation. The action given to LineAnim repaints it from the progress; a special match
        // that is still closed therefore stays locked.
        node.State = NodeState.Locked;
        Focus = GetNodeById(won);
        Perform(LineAnim([ways[at]], [(node, () => Paint(next.LevelId))]), () =>
        {
            ChooseNext();
            if (Focus != null) World.Ui.Focus = Focus; // doesn't open its panel yet, so that the player can see the ranking first
        });
    }

    // ---------------------------------------------------------------- beside the ring

    protected override void Update()
    {
        // Until a name is entered there is no ring, so neither the ranking nor the clock is
        // touched.
        if (Closed || !progress.HasName) return;
        ladder.IsOpen = Selected == 0;
        UpdateTimerText();
    }
}
