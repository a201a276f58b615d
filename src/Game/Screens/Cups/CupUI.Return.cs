/*
 * Shows on the map what the last game has changed. The progress is already saved and SetupNodes
 * has already drawn it, so ShowReturn first sets stars back to their old values and then lets them
 * grow. It reads the result from GameInfo, clears it, and passes the animations to Perform in the
 * order they should be seen. Nodes that open, the first match included, all go through
 * OpenAnimation.
 */
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>What happens after returning from a level or match: stars land, the counter goes up, and new nodes open.</summary>
public abstract partial class CupUI
{
    /// <summary>
    /// Console waits only for the bubble to appear, so the bubble is still there while later steps
    /// run.
    /// </summary>
    private const float BubbleTime = 5;

    private void ShowReturn()
    {
        GameInfo info = GameInfo.Instance;
        // The last game wasn't part of this cup, or its id has no node here, so there is no result
        // to show.
        if (info.GameType != Rules.Type || GetNodeById(info.PratciseId) is not { } played)
        {
            Welcome();
            Celebrate();
            OpenFirstMatch();
            return;
        }
        int id = info.PratciseId;
        (bool won, bool better, bool lost) = (info.CareerAnim, info.NodeUpdate, info.IsMatchLost);
        // Cleared once read, so the same result isn't shown again when the screen is next set up.
        // The id stays, and such a visit ends in ShowNext.
        info.CareerAnim = info.NodeUpdate = info.IsMatchLost = false;
        Focus = played;
        if (lost && !(look.IsSilentAboutFinal && id == Rules.PlayoffMatches[^1])) Perform(Console(played, id));
        if (KindOf(id) == CupNodeType.NormalMode && (won || better))
        {
            (int before, int now) = (info.OldStars, info.NewStars);
            played.Stars = before;
            // Shows the total without the new stars. If a level went from 1 to 3 stars and the
            // total is now 20, the gate starts at 18.
            gate.UpdateVisual(gate.Stars - (now - before));
            Perform(UpdateNodeStarsAnim(played, before, now));
        }
        if (won && KindOf(id) == CupNodeType.GroupMatch) MoveTable();
        Celebrate();
        bool isThrough = progress is { IsQualified: true, Save.FirstMatch.Seen: false }; // after qualifying, only the first match should open
        // The gate is left out because its own counter shows when it opens. Nodes that are still
        // locked or already completed have nothing to show.
        int[] opened = !won || isThrough ? []
            : [.. progress.NextNodeIds(id).Where(next => next != GateId && Record(next) is { Open: true, Completed: false })];
        OpenAnimation(opened);
        // Marks the first match as seen, so isThrough had to be read before.
        OpenFirstMatch();
        if (opened.Length == 0 && !lost && !isThrough) Perform(ShowNext());
    }

    /// <summary>The cup is new: opens its first node.</summary>
    private void Welcome()
    {
        // Seen is saved before the animation starts, so this happens only once.
        if (Record(Rules.Ladder[0]) is not { Open: true, Completed: false, Seen: false } first) return;
        first.Seen = true;
        progress.SaveProgress();
        OpenAnimation([first.LevelId]);
    }

    /// <summary>Shows how the last round has changed the table.</summary>
    private void MoveTable()
    {
        // Puts the teams in the order of the round before, then lets them move to their current
        // places when the table is in sight.
        group?.StandAs([.. progress.MyGroup(progress.RoundsPlayed - 1).Select(t => t.ClubId)]);
        WhenSeen(() => group?.Settle(0.3f));
    }

    private void Celebrate()
    {
        if (CupFinished.IsPending(look.Mode)) Perform(CupFinished.Present(World, look.Mode));
    }

    private IEnumerator<Wait> UpdateNodeStarsAnim(MapNode node, int before, int now)
    {
        int total = gate.Stars;
        yield return Watch(0.3f);
        // StarsAnimation returns its length, so this waits until the stars have landed and a
        // little longer.
        yield return Watch(node.StarRow.StarsAnimation(before, now) + 0.2f);
        if (now > before)
        {
            int counted = total - (now - before);
            MapNode goal = GetNodeById(GateId)!;
            // True only for the result that crosses the limit. If 30 are needed, going from 29 to
            // 31 counts, but going from 31 to 33 doesn't.
            bool isEnoughNow = counted < Rules.StarsToQualify && total >= Rules.StarsToQualify;
            if (!isEnoughNow) Run(gate.SliderAnimation(counted, Watch)); // in parallel with the rest
            else
            {
                if (!Map.Shows(goal)) Map.GlideTo(goal);
                // An impatient player doesn't have to wait for the glide to end.
                yield return Wait.Until(() => IsImpatient || !Map.IsGliding);
                yield return Wait.For(gate.SliderAnimation(counted, Watch));
            }
        }
    }

    /// <summary>Nothing has opened, and the next thing to do may be far away on the map.</summary>
    private IEnumerator<Wait> ShowNext()
    {
        // ShowReturn has set the focus to the node just played, so the next one must be chosen
        // before gliding.
        ChooseNext();
        Map.GlideTo(Focus!);
        yield return Map.Rest();
    }

    /// <summary>Opens the first match of the tournament, once, while the player watches.</summary>
    private void OpenFirstMatch()
    {
        if (progress.Save?.FirstMatch is not { Open: true, Seen: false } first || !progress.IsQualified) return;
        first.Seen = true;
        progress.SaveProgress();
        // Both are already on the map, so they are hidden now and fade in when seen. Either can be
        // null: only cups with ties have the line.
        foreach (Widget? veiled in (Widget?[])[group, wayToGroup])
        {
            if (veiled == null) continue;
            veiled.Alpha = 0;
            WhenSeen(() => veiled.Animate(Change.Alpha, 0, 1, Theme.Standard));
        }
        OpenAnimation([first.LevelId]);
    }

    private void OpenAnimation(int[] opened)
    {
        if (opened.Length == 0) return;
        foreach (int id in opened) // hides the opponent until the match has opened
            if (Record(id) is CupMatchProgressNode { Stage: not CupMatchStage.Trophy } && GetNodeById(id) is { } node) node.Picture = null;
        // Some nodes, such as a second leg, have no line of their own, so they open without one.
        OpenAnimation(opened, [.. opened.Where(linesTo.ContainsKey).Select(id => linesTo[id])]);
    }

    private IEnumerator<Wait> Console(MapNode played, int id)
    {
        // Only a group match can end as a draw. Equal scores in a playoff match still show the
        // text for a defeat.
        bool isDraw = Record(id) is CupMatchProgressNode { Stage: CupMatchStage.Group } match && match.MyScore == match.TheirScore;
        Widget bubble = Signs.Bubble(Loc.Get(isDraw ? "copa_msg_draw" : look.LostText));
        (bubble.Width, bubble.Bottom, bubble.Left) = (275, played.Height + 44, -10); // over the caption, between the table and the panel
        played.Children.Add(bubble);
        Map.Raise(played);
        bubble.Animate(Change.Scale, 0.6f, 1, Theme.Standard, Ease.Pop);
        bubble.After(BubbleTime, () => played.Children.Remove(bubble));
        yield return Wait.RealSeconds(Theme.Standard);
    }
}
