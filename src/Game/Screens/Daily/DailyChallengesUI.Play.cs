/*
 * Builds the card for a chosen node and carries out its button. Describe and PlayClicked both take
 * an id and branch first on the special match, whose card offers the trophy for as long as
 * HasToClaim holds and the match itself afterwards. Claiming and starting are thus two presses:
 * ClaimDivision celebrates and then selects the node again, while StartSpecial marks the match as
 * seen and shows its preview.
 */
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>What the player can do on the ring.</summary>
public sealed partial class DailyChallengesUI
{
    private TrophyDefinition? DivisionTrophy => Database.Trophies?.GetTrophyByChallengeDivision(Save?.Ladder?.CurrentDivision ?? 0);

    /// <summary>The special match is open, and the division's trophy must be claimed first.</summary>
    private bool HasToClaim => Special is { Open: true, Seen: false } && DivisionTrophy is { } trophy && !career.IsTrophyClaimed(trophy.ID);

    protected override Widget? Describe(int id)
    {
        if (id == Special?.LevelId) return DescribeSpecial();
        if (Database.DailyChallenges?.GetLevelDataById(id) is not { } level) return null;
        if (!progress.GetProgressById(id, out DailyChallengeCycleItem? item)) return null;
        IEnumerable<Widget> lines = LevelCard.Ranks(level, withRewards: true, Factor);
        if (WhatOpens(item!) is { } before) lines = lines.Prepend(LevelCard.Fact(Icons.Lock, string.Format(Loc.Get("level_unlock"), before)));
        return LevelCard.Make(LevelPictures.Of(level.PratciseId), level.LocalizedTitle, lines,
            Loc.Get("pratcise_play"), () => PlayClicked(id), item!.Open);
    }

    /// <summary>The previous level, which unlocks this one. Null if it is already open.</summary>
    private string? WhatOpens(DailyChallengeCycleItem item)
    {
        int at = Array.IndexOf(Items, item);
        // Index -1 (not on the ring) and 0 (the first level) have no level before them, so neither
        // gets a text.
        return item.Open || at < 1 ? null : Database.DailyChallenges?.GetLevelDataById(Items[at - 1].LevelId)?.LocalizedTitle;
    }

    private static string HowToOpen => string.Format(Loc.Get("challenge_unlock_firstplace"), Loc.Get("challenge_unlock_firstplace_param"));

    private Widget? DescribeSpecial()
    {
        if (Special is not { } item || Database.DailyChallenges?.GetSpecialModeById(item.LevelId) is not { } mode) return null;
        // While the trophy waits, its card replaces the one of the match, and its button reaches
        // ClaimDivision by way of PlayClicked.
        if (HasToClaim)
            return LevelCard.Make(LevelCard.Trophy(DivisionTrophy, true), Loc.Get(DivisionTrophy!.Title),
                [LevelCard.Sentence(Loc.Get("career_claim"))], Loc.Get("mainmenu_reward_claim"), () => PlayClicked(item.LevelId), true, Icons.Gift);
        List<Widget> lines = [LevelCard.Sentence(mode.LocalizedLongDescription)];
        if (!item.Open) lines.Add(LevelCard.Fact(Icons.Lock, HowToOpen));
        return LevelCard.Make(LevelPictures.Special, mode.LocalizedTitle, lines,
            Loc.Get("pratcise_play"), () => PlayClicked(item.LevelId), item.Open);
    }

    protected override void PlayClicked(int id)
    {
        if (id == Special?.LevelId)
        {
            if (HasToClaim) ClaimDivision();
            else StartSpecial(Special!);
        }
        else if (progress.GetProgressById(id, out DailyChallengeCycleItem? item) && item!.Open)
        {
            GameInfo.Instance.ResetGame();
            GameInfo.Instance.SetChallengeGame(id, SpecialMode.None);
            Menu.PlayPratciseClicked(false);
        }
    }

    private void ClaimDivision()
    {
        (TrophyDefinition? trophy, SpecialMode unlocked) = progress.ClaimDivision(Save!.Ladder!.CurrentDivision);
        // A claim that yields no trophy ends here, with the card left open.
        if (trophy == null) return;
        int special = Special!.LevelId;
        CloseLevelInfo();
        Perform(RewardScreen.Present(World, trophy), () =>
        {
            // Once the trophy counts as claimed, the node has to be painted anew to lose its
            // trophy sign, before its card opens again with the match.
            PaintSpecial();
            NodeClicked(special);
        });
    }

    private void StartSpecial(DailyChallengeCycleItem item)
    {
        // Without a match nothing is marked as seen, so the node goes on calling. Seen is saved
        // only the first time; once set, it also keeps HasToClaim false.
        if (progress.DrawSpecialMatch(Competitions.MyTeam(GameType.DailyChallenge)) is not { } match) return;
        if (!item.Seen)
        {
            item.Seen = true;
            progress.SaveProgress();
        }
        Menu.ShowMatchPreview(match);
    }
}
