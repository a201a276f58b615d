using Corvane.Dravolin.Screens.Popups;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>What the player does on the map: choose a team, play levels and matches, claim the cup.</summary>
public abstract partial class CupUI
{
    // ---------------------------------------------------------------- matches

    private int SlotOf(CupMatchProgressNode match) => progress.Save!.GetMatchIndex(match.LevelId);

    private bool HasTwoLegs(CupMatchProgressNode match) => Rules.IsFirstLeg(SlotOf(match)) || Rules.IsSecondLeg(SlotOf(match));

    /// <summary>"Round 2", "Semi-final".</summary>
    private string TitleOf(CupMatchProgressNode match)
    {
        int slot = SlotOf(match), inPlayoff = slot - Rules.GroupMatches.Length;
        if (match.Stage == CupMatchStage.Group) return $"{Loc.Get("label_round")} {slot + 1}";
        int untilFinal = Rules.PlayoffMatches.Length - 1 - inPlayoff;
        if (Rules.StartsWithKnockout) untilFinal = (untilFinal + 1) / 2; // all rounds but the final have two legs
        return Loc.Get($"tournament_stage{TournamentProgressSave.Final - untilFinal}");
    }

    /// <summary>The hosts' goals first.</summary>
    private string ScoreOf(CupMatchProgressNode match)
    {
        (int home, int away) = Rules.IsSecondLeg(SlotOf(match)) ? (match.TheirScore, match.MyScore) : (match.MyScore, match.TheirScore);
        return $"{home} - {away}{(match.WasShootout ? " p" : "")}";
    }

    // ---------------------------------------------------------------- the panel

    protected override Widget? Describe(int id)
    {
        if (Record(id) is not { } record || Rules.Level(id) is not { } level) return null;
        switch (KindOf(level))
        {
            case CupNodeType.Interactive:
                string choose = Loc.Get(Rules.StartsWithKnockout ? "season_choose" : "tournament_choose");
                return LevelCard.Make(LevelCard.Duel(MyTeam, null), Loc.Get("label_pickteam"), [LevelCard.Sentence(choose)],
                    Loc.Get("label_choose"), () => Play(id), record.Open, Icons.Shirt);
            case CupNodeType.Trophy:
                string howItStands = Loc.Get(record.Completed ? "label_completed" : record.Open ? "career_claim" : "copa_match_desc");
                return LevelCard.Make(LevelCard.Trophy(progress.Trophy, record.Open), Loc.Get(progress.Trophy?.Title ?? ""),
                    [LevelCard.Sentence(howItStands)],
                    Loc.Get("mainmenu_reward_claim"), () => Play(id), record is { Open: true, Completed: false }, Icons.Gift);
            case CupNodeType.GroupMatch or CupNodeType.PlayoffMatch when record is CupMatchProgressNode match:
                return DescribeMatch(match);
            case CupNodeType.NormalMode:
                string task = level.LocalizedLongDescription.Split('|')[0];
                return LevelCard.Make(LevelPictures.Of(level.PratciseId), level.LocalizedTitle,
                    [LevelCard.Sentence(task, 27), .. LevelCard.Ranks(level, false)],
                    Loc.Get("pratcise_play"), () => Play(id), record.Open);
            default: return null;
        }
    }

    /// <summary>The cup is at home: other competitions wait. Another team can be chosen at the beginning of the map.</summary>
    protected override Widget? DescribeEnd() => !progress.TrophyIsClaimed ? null
        : LevelCard.Make(LevelCard.Trophy(progress.Trophy, true), Loc.Get(look.WonText), [LevelCard.Sentence(Loc.Get("copa_over_desc"))],
            Loc.Get("label_events"), Menu.EventsClicked, icon: Icons.Trophy);

    private Widget DescribeMatch(CupMatchProgressNode match)
    {
        TeamDefinition? rival = match.Open ? Database.Teams?.GetTeamById(match.EnemyTeamId) : null;
        bool isAway = Rules.IsSecondLeg(SlotOf(match));
        (TeamDefinition? home, TeamDefinition? away) = isAway ? (rival, MyTeam) : (MyTeam, rival);
        string sentence = Loc.Get(!HasTwoLegs(match) ? "copa_match_desc" : isAway ? "tournament_info_2" : "tournament_info_1");
        Widget end = match.Completed ? LevelCard.Fact(Icons.Check, $"{Loc.Get("label_completed")}: {ScoreOf(match)}") : LevelCard.Sentence(sentence);
        // A leg counts as it was played; other matches can be played again for fun.
        string? button = !match.Completed ? Loc.Get("match_preview") : Rules.StartsWithKnockout ? null : Loc.Get("pratcise_play");
        return LevelCard.Make(LevelCard.Duel(home, away), TitleOf(match), [LevelCard.Team(home), LevelCard.Team(away), end],
            button, () => Play(match.LevelId), match.Open);
    }

    // ---------------------------------------------------------------- the yellow button

    protected override void Play(int id)
    {
        if (Record(id) is not { Open: true } record || Rules.Level(id) is not { } level) return;
        switch (KindOf(level))
        {
            case CupNodeType.Interactive: Run(ChooseTeam()); break;
            case CupNodeType.NormalMode: StartLevel(level); break;
            case CupNodeType.Trophy: Claim(); break;
            case CupNodeType.GroupMatch or CupNodeType.PlayoffMatch when record is CupMatchProgressNode match:
                if (!match.Completed || !Rules.StartsWithKnockout) StartMatch(level, match);
                break;
        }
    }

    private void StartLevel(CupDefinition level)
    {
        if (Database.Pratcises?.GetPratciseById(level.PratciseId) == null) return;
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetCupGame(Rules.Type, level.Id);
        Menu.PlayPratciseClicked(false);
    }

    private void StartMatch(CupDefinition level, CupMatchProgressNode match)
    {
        if (MyTeam is not { } mine || Database.Teams?.GetTeamById(match.EnemyTeamId) is not { } rival) return;
        int slot = SlotOf(match);
        GameInfo info = GameInfo.Instance;
        info.ResetGame();
        if (match.Stage == CupMatchStage.Group) info.SetCupGame(Rules.Type, level.Id, slot + 1);
        else info.SetCupGame(Rules.Type, level.Id, 0, slot);
        (TeamDefinition home, TeamDefinition away) = Rules.IsSecondLeg(slot) ? (rival, mine) : (mine, rival);
        info.SetTeams(home.ID, away.ID, mine.ID);
        Menu.ShowMatchPreview(Rules.Type, home.ID, away.ID, TitleOf(match), level.StadiumId);
    }

    // ---------------------------------------------------------------- the team

    private IEnumerator<Wait> ChooseTeam()
    {
        if (progress.IsQualified)
        {
            yield return Menu.ConfirmWindow.Ask(look.RestartQuestion);
            if (!Menu.ConfirmWindow.IsConfirmed) yield break;
        }
        Deselect();
        Menu.ChooseTeam(look.Mode, Chosen);
    }

    private void Chosen(int team)
    {
        bool startsAnew = progress.IsQualified;
        int first = Rules.Ladder[0];
        progress.CompleteNode(first, out int[] opened);
        progress.ChooseTeam(team);
        if (startsAnew)
        {
            Lay();
            WhenSeen(SuggestNext); // far from here
        }
        else
        {
            foreach (CupMatchProgressNode match in Matches) Paint(match.LevelId);
            Paint(first);
            gate.ShowRivals();
            Unfold(opened);
        }
    }

    // ---------------------------------------------------------------- the cup

    private void Claim()
    {
        if (!progress.ClaimTrophy()) return;
        Deselect();
        Perform(RewardScreen.Present(World, progress.Trophy!), () =>
        {
            Paint(Rules.Trophy);
            ChooseNext();
            SuggestNext();
        });
    }
}
