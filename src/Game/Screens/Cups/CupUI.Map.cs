/*
 * Builds the map from left to right: levels, gate, group table, matches and cup, with lines
 * between them. SetupNodes does this in road order, because Connect draws each line from roadEnd
 * and then moves roadEnd on. PlaceOfMatch turns a match slot into a position, which depends on the
 * kind of cup and on whether the player is qualified. PutNode adds a node and paints it from the
 * saved progress. The winners are added separately, once the trophy is claimed.
 */
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>Positions on the map: the levels in a zigzag to the qualification, then the matches to the cup.</summary>
public abstract partial class CupUI
{
    private const float FirstX = 150, Step = 178, High = 400, Low = 660, BeforeGate = 230, GateY = 500, AfterGate = 260, MatchStep = 215;
    // The two legs of a tie are below each other on one card.
    private const float TieStep = 330, FirstLegY = 400, SecondLegY = 745, TieY = 572, CupAfterTiesY = 520;
    // Group matches are below their table, and the last matches climb to the cup.
    private const float HighMatch = 712, LowMatch = 880, FinalY = 560, CupY = 390, TableBreadth = 850, TableTop = 170;

    /// <summary>
    /// The line that leads to each node, by node id. The first level and second legs have no entry,
    /// so look an id up before using it.
    /// </summary>
    private readonly Dictionary<int, MapLine> linesTo = [];
    private MapLine? wayToGroup;
    /// <summary>Where the road ends so far, while the map is being built.</summary>
    private Vector2 roadEnd;

    /// <summary>
    /// The last ladder entry is the gate itself, so the last level has index Length - 2. With 8
    /// entries the gate is at 150 + 6 * 178 + 230 = 1448.
    /// </summary>
    private float GateX => FirstX + (Rules.Ladder.Length - 2) * Step + BeforeGate;
    protected override Vector2 Board => new(PlaceOfMatch(Rules.NumMatchSlots - 1).X + 180 + SidePanel.Breadth, 1080);

    /// <summary>
    /// Slots count from 0 and the last one is the trophy. The result changes when the player
    /// qualifies, because ties then leave room for the group table, so the map must be built again
    /// after such a change.
    /// </summary>
    private Vector2 PlaceOfMatch(int slot)
    {
        bool isTrophy = slot == Rules.NumMatchSlots - 1;
        if (Rules.StartsWithKnockout)
        {
            // Both legs share a column: slots 0 and 1 give 0. With 8 slots the final (6) and the
            // trophy (7) would both give 3, so the trophy moves one column further.
            int tie = slot / 2 + (isTrophy ? 1 : 0);
            float tieY = isTrophy ? CupAfterTiesY : Rules.IsFirstLeg(slot) ? FirstLegY : Rules.IsSecondLeg(slot) ? SecondLegY : TieY;
            return new(GateX + AfterGate + 40 + (progress.IsQualified ? TableBreadth + 100 : 0) + tie * TieStep, tieY);
        }
        // Counts back from the final, so that the match before it is high in a cup of any length.
        // With 8 slots, slot 6 gives -1 (the final), slot 5 gives 0 (high) and slot 4 gives 1
        // (low).
        int beforeFinal = Rules.NumMatchSlots - 3 - slot;
        float y = isTrophy ? CupY : beforeFinal < 0 ? FinalY : beforeFinal % 2 == 0 ? HighMatch : LowMatch;
        return new(GateX + AfterGate + slot * MatchStep, y);
    }

    private void SetupNodes()
    {
        // The map can be built again while the screen is open, after a restart with a new team, so
        // old nodes and lines must go first.
        ClearMap();
        linesTo.Clear();
        for (int i = 0; i < Rules.Ladder.Length - 1; i++)
        {
            bool isHigh = i % 2 == 1;
            AddNode(Rules.Ladder[i], new Vector2(FirstX + i * Step, i == 0 ? 540 : isHigh ? High : Low), isHigh, isFirst: i == 0);
        }
        Vector2 atGate = new(GateX, GateY);
        Connect(GateId, atGate);
        // Connect has just created this entry and marked it by the gate's own record. This
        // replaces that mark.
        linesTo[GateId].IsPassed = Record(Rules.Ladder[^2]) is { IsDone: true }; // it may open before the level that leads to it is won
        gate.Hang(Add(GateId, new MapNode("gate", look.Map, atGate) { IsPrize = true, HidesBadge = true }));
        // Must be set before the matches are added, because PutNode reads it to decide what a
        // match is seen with.
        group = !progress.IsQualified ? null : GroupTable(Rules.StartsWithKnockout ? WonGroup : progress.MyGroup(progress.RoundsPlayed));
        if (group != null) Map.Ground.Children.Add(group);
        if (group != null && Rules.StartsWithKnockout)
        {
            // This line leads to no node, so it isn't in linesTo, and OpenFirstMatch has to fade
            // it in itself. The road then goes on from the right edge of the table.
            Map.Add(wayToGroup = new MapLine(look.Map, roadEnd, new Vector2(TableX, TieY)) { IsPassed = true });
            roadEnd = new Vector2(TableX + TableBreadth, TieY);
        }
        int slot = 0;
        foreach (CupMatchProgressNode match in Matches) AddMatch(match, slot++);
        // Comes last, because it looks up the finished nodes to mark one and to set the focus.
        ChooseNext();
    }

    /// <summary>A lit disc that the winners stand on.</summary>
    private static readonly Drawing Floor = new("winners-floor", 980, 150,
    [
        new Stroke("M50 84A440 62 0 1 1 930 84A440 62 0 1 1 50 84Z") { Fill = Theme.Ink.Fade(0.35f) },
        new Stroke("M50 66A440 62 0 1 1 930 66A440 62 0 1 1 50 66Z")
        {
            Fill = Colour.White.Fade(0.2f), LineWidth = 6, Line = Colour.White.Fade(0.5f),
        },
        .. new[] { 235, 490, 745 }.Select(x => new Stroke($"M{x - 105} 68a105 22 0 1 1 210 0a105 22 0 1 1 -210 0Z") { Fill = Theme.Ink.Fade(0.3f) }),
    ]);

    private Clip? champions;

    /// <summary>Shows the cheering winners at the end of the road, in the team's current kit.</summary>
    private Clip ShowChampions()
    {
        // The kit may have changed since the last call, so the old picture is replaced and not
        // kept beside the new one.
        if (champions != null) Map.Ground.Children.Remove(champions);
        Map.Ground.Children.Add(champions = Champions());
        return champions;
    }

    /// <summary>
    /// Open calls this too, so the winners also appear when the screen is opened after the cup was
    /// claimed.
    /// </summary>
    protected override void KitChosen()
    {
        if (progress.TrophyIsClaimed) ShowChampions();
    }

    private Clip Champions()
    {
        float size = Rules.StartsWithKnockout ? 0.31f : 0.42f;
        Widget winners = Winners.Of(new Side(Rules.Type, MyTeam), null);
        winners.Children.Insert(0, new Image(Floor) { Left = 60, Top = 712, Width = 980, Height = 150 });
        (winners.Left, winners.Top, winners.Pivot, winners.Scale) = (0, 0, Vector2.Zero, new Vector2(size));
        // With ties, the middle is halfway between the final and the cup. Otherwise it is two
        // match steps (2 * 215 = 430) before the cup, above the match that precedes the final.
        float cupX = PlaceOfMatch(Rules.NumMatchSlots - 1).X, middle = Rules.StartsWithKnockout ? cupX - TieStep / 2 : cupX - 430;
        return new Clip { Left = middle - 550 * size, Top = 160, Width = 1100 * size, Height = 870 * size, Children = { winners } };
    }

    private float TableX => GateX + 190;

    /// <summary>The player's group, played unseen before the first tie.</summary>
    private SeasonProgressTeam[] WonGroup =>
        progress.GroupTables().FirstOrDefault(table => Array.Exists(table, t => t.ClubId == progress.MyTeam)) ?? [];

    private LeagueTable? GroupTable(SeasonProgressTeam[] teams)
    {
        // No group, no table: callers must accept null. This also protects teams[0] below.
        if (teams.Length == 0) return null;
        (float row, int through) = teams.Length > 4 ? (50, 4) : (Rules.StartsWithKnockout ? 76 : 62, 2);
        return new LeagueTable(SeasonProgressGroup.GroupNumToFullName(teams[0].GroupNum), teams, progress.MyTeam, TableWidth.Usual, row, through,
            isGroup: true)
        {
            Left = TableX, Top = Rules.StartsWithKnockout ? TieY - 194 : TableTop, Width = TableBreadth,
        };
    }

    /// <summary>
    /// A single match gets its own piece of road. A tie gets one card: the first leg draws the road
    /// and the card, and the second leg only adds its node to it.
    /// </summary>
    private void AddMatch(CupMatchProgressNode match, int slot)
    {
        Vector2 at = PlaceOfMatch(slot);
        if (!HasTwoLegs(match))
        {
            // With ties, the cup (520) is labelled above and the final (572) below. In the other
            // cups only the low matches (880) are labelled below.
            AddNode(match.LevelId, at, isHigh: at.Y < (Rules.StartsWithKnockout ? 550 : LowMatch));
            return;
        }
        if (Rules.IsFirstLeg(slot))
        {
            float left = at.X - LoCMatchInfo.Breadth / 2;
            Connect(match.LevelId, new Vector2(left, TieY));
            // The next slot holds the second leg. Save can't be null here, because Matches is
            // empty without it.
            Map.Ground.Children.Add(new LoCMatchInfo(look.Map, TitleOf(match), match, progress.Save!.GetMatch(slot + 1)) { Left = left, Top = 200 });
            roadEnd = new Vector2(left + LoCMatchInfo.Breadth, TieY);
        }
        PutNode(match.LevelId, at, isHigh: Rules.IsFirstLeg(slot));
    }

    private void AddNode(int id, Vector2 at, bool isHigh, bool isFirst = false)
    {
        // The first node has nothing to connect to. It sets the start of the road, which also
        // overwrites the end left by an earlier build.
        if (isFirst) roadEnd = at;
        else Connect(id, at);
        PutNode(id, at, isHigh);
    }

    /// <summary>
    /// SeenWith is an x position: the middle of the table for a group match. For the first two
    /// playoff matches of a cup with ties, it is halfway between the table's left edge and the
    /// card's right edge, if there is a table.
    /// </summary>
    private void PutNode(int id, Vector2 at, bool isHigh)
    {
        CupNodeType kind = KindOf(id);
        Add(id, new MapNode("node" + id, look.Map, at)
        {
            IsPrize = kind == CupNodeType.Trophy, IsLabelledAbove = isHigh,
            HidesBadge = kind == CupNodeType.NormalMode,
            IsRepeatable = kind == CupNodeType.Interactive, // another team can be chosen at any time
            SeenWith = kind == CupNodeType.GroupMatch ? TableX + TableBreadth / 2
                : group != null && Array.IndexOf(Rules.PlayoffMatches, id) is 0 or 1 && Rules.StartsWithKnockout
                    ? (TableX + at.X + LoCMatchInfo.Breadth / 2) / 2 : null,
        });
        // Paint finds the node by its id, so the node must have been added before.
        Paint(id);
    }

    /// <summary>
    /// Call this in road order, since it starts where the previous piece ended. The line counts as
    /// passed when the node it leads to is open, even if that isn't completed.
    /// </summary>
    private void Connect(int id, Vector2 to)
    {
        Map.Add(linesTo[id] = new MapLine(look.Map, roadEnd, to) { IsPassed = Record(id) is { Open: true } });
        roadEnd = to;
    }
}
