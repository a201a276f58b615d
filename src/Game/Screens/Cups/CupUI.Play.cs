/*
 * Connects the nodes of the map to what can be done at them. Describe builds the side panel for a
 * node by the kind of its level, and the button there calls PlayClicked, which chooses by the same
 * kinds. Levels start through GameInfo and matches through their preview. Choosing a team and
 * claiming the trophy stay on this screen: they change the progress first and then repaint or
 * rebuild the map from it.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.QuickMatch;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>What the player can do on the map: choose a team, play levels and matches, claim the cup.</summary>
public abstract partial class CupUI
{
    // ---------------------------------------------------------------- matches

    private int SlotOf(CupMatchProgressNode match) => progress.SlotOf(match);
    private string TitleOf(CupMatchProgressNode match) => progress.TitleOf(match);

    private bool HasTwoLegs(CupMatchProgressNode match) => Rules.IsFirstLeg(SlotOf(match)) || Rules.IsSecondLeg(SlotOf(match));

    /// <summary>For example "2-1", or "1-1p" after penalties. The home team's goals come first.</summary>
    /// <param name="marksWinner">Highlights the winner, because with two legs the player's goals may be on either side.</param>
    private string ScoreOf(CupMatchProgressNode match, bool marksWinner = false)
    {
        (int home, int away) = Rules.IsSecondLeg(SlotOf(match)) ? (match.TheirScore, match.MyScore) : (match.MyScore, match.TheirScore);
        // The player's team is away in a second leg, so a 1-2 defeat there is written "2-1".
        return $"{Goals(home, away)}-{Goals(away, home)}{(match.WasShootout ? "p" : "")}";

        // Compares with >=, so a draw highlights both numbers, also when penalties decided it.
        string Goals(int own, int others) => marksWinner && own >= others ? Utils.Bright(own) : $"{own}";
    }

    // ---------------------------------------------------------------- the panel

    protected override Widget? Describe(int id)
    {
        // Gives null, and so no panel, for an id without a record or a level.
        if (Record(id) is not { } record || Rules.Level(id) is not { } level) return null;
        switch (KindOf(level))
        {
            case CupNodeType.Interactive:
                // Before the start, shows what the cup is about.
                Widget picture = MyTeam == null ? LevelCard.Trophy(progress.Trophy, isOpen: true) : LevelCard.Duel(MyTeam, null);
                string words = Loc.Get(MyTeam == null ? ModeInfo.Of(Rules.Type).Look!.Sentence : "cup_choose");
                return LevelCard.Make(picture, Loc.Get("label_pickteam"), [LevelCard.Sentence(words)],
                    Loc.Get(look.ChooseText), () => PlayClicked(id), record.Open, Icons.Shirt);
            case CupNodeType.Trophy:
                // Three cases: a locked trophy tells what opens it, an open one can be claimed,
                // and a claimed one is only shown as completed.
                Widget howItStands =
                    record.Open ? LevelCard.Sentence(Loc.Get(record.Completed ? "label_completed" : "career_claim")) : WhatOpens(record);
                return LevelCard.Make(LevelCard.Trophy(progress.Trophy, record.Open), Loc.Get(progress.Trophy?.Title ?? ""), [howItStands],
                    Loc.Get("mainmenu_reward_claim"), () => PlayClicked(id), record is { Open: true, Completed: false }, Icons.Gift);
            // The record must also be a match record, since the score and the opponent come from
            // it. Otherwise the default case gives null.
            case CupNodeType.GroupMatch or CupNodeType.PlayoffMatch when record is CupMatchProgressNode match:
                return DescribeMatch(match);
            case CupNodeType.NormalMode:
                // Only the part before the first '|' is the task. Text without that sign is used
                // as a whole.
                string task = level.LocalizedLongDescription.Split('|')[0];
                return LevelCard.Make(LevelPictures.Of(level.PratciseId), level.LocalizedTitle,
                    [LevelCard.Sentence(task, 27), .. record.Open ? LevelCard.Ranks(level, false) : [WhatOpens(record)]],
                    Loc.Get("pratcise_play"), () => PlayClicked(id), record.Open);
            default: return null;
        }
    }

    /// <summary>The previous step that unlocks this one.</summary>
    private Widget WhatOpens(CupProgressNode record)
    {
        // Matches and the trophy aren't on the ladder, so they give -1 and are looked up among the
        // matches below.
        int level = Array.IndexOf(Rules.Ladder, record.LevelId);
        if (level > 0 && Rules.Level(Rules.Ladder[level - 1]) is { } before)
            return LevelCard.OpensAfter(KindOf(before) == CupNodeType.Interactive ? Loc.Get("label_pickteam") : before.LocalizedTitle);
        // Takes the last match before this one. The first match has none, so it shows the cup's
        // way in. After a first leg there is a special text instead of the title.
        return Matches.TakeWhile(m => m != record).LastOrDefault() is not { } match
            ? LevelCard.Sentence(look.WayIn)
            : Rules.IsFirstLeg(SlotOf(match)) ? LevelCard.Sentence(Loc.Get("tournament_info_2")) : LevelCard.OpensAfter(TitleOf(match));
    }

    /// <summary>Shown after winning the cup: leads to the other competitions. A new team can be chosen at the start of the map.</summary>
    protected override Widget? DescribeEnd() => !progress.TrophyIsClaimed ? null
        : LevelCard.Make(LevelCard.Trophy(progress.Trophy, true), Loc.Get(look.WonText), [LevelCard.Sentence(Loc.Get("copa_over_desc"))],
            Loc.Get("label_events"), Menu.EventsClicked, icon: Icons.Trophy);

    private Widget DescribeMatch(CupMatchProgressNode match)
    {
        // The opponent stays unknown until the match is open, so the card must cope with a missing
        // team.
        TeamDefinition? rival = match.Open ? Database.Teams?.GetTeamById(match.EnemyTeamId) : null;
        // The home team is on the left, so the sides change for a second leg, as they do in
        // ScoreOf.
        bool isAway = Rules.IsSecondLeg(SlotOf(match));
        (TeamDefinition? home, TeamDefinition? away) = isAway ? (rival, MyTeam) : (MyTeam, rival);
        Widget end = !match.Open ? WhatOpens(match)
            : match.Completed ? LevelCard.Fact(Icons.Check, $"{Loc.Get("label_completed")}: {ScoreOf(match)}")
            : LevelCard.Sentence(TaskOf(match));
        // A leg counts as it was played. Other matches can be played again for fun.
        string? button = !match.Completed ? Loc.Get("match_preview") : Rules.StartsWithKnockout ? null : Loc.Get("pratcise_play");
        // A completed match in a cup with ties has no button text, which agrees with PlayClicked:
        // it doesn't start such a match again.
        return LevelCard.Make(LevelCard.Duel(home, away), TitleOf(match), [LevelCard.Team(home), LevelCard.Team(away), end],
            button, () => PlayClicked(match.LevelId), match.Open);
    }

    /// <summary>
    /// The first text that fits is used: a match already begun, then what the second leg needs,
    /// then a general text for the stage.
    /// </summary>
    private string TaskOf(CupMatchProgressNode match)
    {
        if (progress.FixtureOf(match).Begun is { } begun) return string.Format(Loc.Get("match_goes_on"), begun.Minute, begun.Result);
        // Passes the goals to catch up: a first leg lost 1-2 gives 1, and one won 2-0 gives -2. If
        // there is no special text for that number, the general one is shown.
        if (Rules.IsSecondLeg(SlotOf(match)) && progress.Save!.GetMatch(SlotOf(match) - 1) is { } first)
            return QuickMatchNew.WhatTieNeeds(first.TheirScore - first.MyScore) ?? Loc.Get("copa_match_desc");
        return Loc.Get(HasTwoLegs(match) ? "tournament_info_1" : match.Stage == CupMatchStage.Group ? "cup_group_desc" : "copa_match_desc");
    }

    // ---------------------------------------------------------------- the yellow button

    protected override void PlayClicked(int id)
    {
        // Checks again that the node is open, so this can be called for any id. A locked or
        // unknown one does nothing.
        if (Record(id) is not { Open: true } record || Rules.Level(id) is not { } level) return;
        switch (KindOf(level))
        {
            // Runs as a sequence, because it may have to wait for an answer.
            case CupNodeType.Interactive: Run(ChooseTeam()); break;
            case CupNodeType.NormalMode: StartLevel(level); break;
            case CupNodeType.Trophy: Claim(); break;
            case CupNodeType.GroupMatch or CupNodeType.PlayoffMatch when record is CupMatchProgressNode match:
                if (MyTeam == null) Run(ChooseTeam()); // his team choice was lost, so he can't play
                else if (!match.Completed || !Rules.StartsWithKnockout) Menu.ShowMatchPreview(progress.FixtureOf(match));
                break;
        }
    }

    private void StartLevel(CupDefinition level)
    {
        // Checked before the reset, so that an unknown level leaves the current game data as it
        // is.
        if (Database.Pratcises?.GetPratciseById(level.PratciseId) == null) return;
        // Reset first, then set the cup and level, then start. ShowReturn later uses GameType and
        // PratciseId in GameInfo to find the node that was played.
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetCupGame(Rules.Type, level.Id);
        Menu.PlayPratciseClicked(false);
    }

    // ---------------------------------------------------------------- the team

    private IEnumerator<Wait> ChooseTeam()
    {
        // Only a qualified player is asked, because for him a new choice starts the cup anew. If
        // he refuses, nothing has changed yet: the progress is only touched in UpdateSelectedTeam.
        if (progress.IsQualified)
        {
            yield return Menu.ConfirmWindow.Ask(look.RestartQuestion);
            if (!Menu.ConfirmWindow.IsConfirmed) yield break;
        }
        CloseLevelInfo();
        Menu.ChooseTeam(look.Mode, UpdateSelectedTeam);
    }

    private void UpdateSelectedTeam(int team)
    {
        // Must be read before ChooseTeam below changes the progress.
        bool startsAnew = progress.IsQualified;
        int first = Rules.Ladder[0];
        progress.CompleteNode(first, out int[] opened);
        progress.ChooseTeam(team);
        if (startsAnew)
        {
            // Painting isn't enough here: the table, the places of the ties and the road all
            // depend on the qualification.
            SetupNodes();
            WhenSeen(SuggestNext); // it is far away on the map
        }
        else
        {
            // The places stay the same, so new flags, names and scores are enough. The opening
            // animation comes after painting, because it clears pictures that Paint would put
            // back.
            foreach (CupMatchProgressNode match in Matches) Paint(match.LevelId);
            Paint(first);
            gate.ShowRivals();
            OpenAnimation(opened);
        }
    }

    // ---------------------------------------------------------------- the cup

    private void Claim()
    {
        // If there is nothing to claim, the panel stays open and no ceremony starts.
        if (!progress.ClaimTrophy()) return;
        CloseLevelInfo();
        // The map is only changed in the callback, after the ceremony. The first node is painted
        // too, because it starts calling for a new team once the trophy is claimed.
        Perform(RewardScreen.Present(World, progress.Trophy!), () =>
        {
            Paint(Rules.Trophy);
            Paint(Rules.Ladder[0]);
            ShowChampions().Animate(Change.Alpha, 0, 1, Theme.Standard);
            ChooseNext();
            SuggestNext();
        });
    }
}
