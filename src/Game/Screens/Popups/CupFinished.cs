using System.Globalization;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Cups;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>
/// A competition, or its first half, is over. The match or level has left word in a preference; the screen of that competition
/// shows it first of all, also after a restart.
/// </summary>
public static class CupFinished
{
    /// <summary>The end whose achievements are counted already: the game may be ended while it is celebrated.</summary>
    private const string CountedKey = "finishedCounted";

    /// <summary>The number that a mode's end has left; 0 when another mode's or none waits.</summary>
    public static bool IsPending(GameModeType mode) => ModeInfo.EndedWith(World.Current.Preferences.GetInt(HandOff.FinishedKey)) == mode && World.Current.First<Celebration>() == null;

    /// <summary>Shows it and counts what it is worth. It is forgotten when the player has gone on: whoever ends the game before sees it again.</summary>
    public static IEnumerator<Wait> Present(World world)
    {
        int type = world.Preferences.GetInt(HandOff.FinishedKey);
        IRewards rewards = world.Preferences.GetInt(CountedKey) == type ? IRewards.Nobody : IRewards.Current;
        world.Preferences.SetInt(CountedKey, type);
        Feast? feast = type switch
        {
            Core.TypePratcise => new Feast(Backgrounds.Teal, Winners.Of(Team(GameModeType.Career_Basics), null), Loc.Get("career_won")) { Below = Together("career_complete") },
            Core.TypeSeason => SeasonOver(rewards),
            Core.TypeTournament => TournamentOver(world, rewards),
            _ => CupOver(world, type, rewards),
        };
        if (feast != null) yield return Wait.For(Celebration.Hold(world, feast));
        world.Preferences.SetInt(HandOff.FinishedKey, 0);
        world.Preferences.SetInt(CountedKey, 0);
        if (world.Preferences.GetInt(HandOff.RewardKey) != type || type == 0) yield break;
        world.Preferences.SetInt(HandOff.RewardKey, 0);
        if (Database.Trophies?.GetTrophyByType(type == Core.TypeSeason ? GameType.Season : GameType.Tournament) is not { } trophy) yield break;
        ProgressManager.Instance.Get<CareerProgress>().AddAndCompleteNode(trophy.CareerId);
        yield return Wait.For(RewardScreen.Present(world, trophy));
    }

    private static TeamDefinition? Team(GameModeType mode) => Database.Teams?.GetTeamById(MainMenu.SelectedTeamID(mode));
    private static Texture? TrophyOf(GameType type) => Database.Trophies?.GetTrophyByType(type) is { } trophy ? new Texture(trophy.Mesh) : null;
    private static string Together(string what) => $"{Loc.Get(what)}. {Loc.Get("endgame_congrats")}";

    private static Feast? CupOver(World world, int type, IRewards rewards)
    {
        if (CupLook.Finished(type) is not { } cup) return null;
        TeamDefinition? team = Team(cup.Mode);
        if (type == cup.Rules.QualifyFinished) return new Feast(cup.Ground, Winners.Of(team, null), Loc.Get("copa_qualify_won")) { Below = Together("copa_qualify_complete") };
        int id = team?.ID ?? 0;
        if (world.Preferences.GetInt(cup.LastTeamKey) != id) rewards.Achievement(cup.OtherTeamAchievement);
        world.Preferences.SetInt(cup.LastTeamKey, id);
        return new Feast(cup.Ground, Winners.Of(team, TrophyOf(cup.Rules.Type)), Loc.Get(cup.WonText)) { Below = Together("tournament_complete") };
    }

    private static Feast? SeasonOver(IRewards rewards)
    {
        TeamDefinition? team = Team(GameModeType.Season);
        int place = ProgressManager.Instance.Get<SeasonProgress>().GetPosition(team?.ID ?? 0);
        if (place < 1) return null;
        rewards.Achievement(Core.AchievementSeasonCompleteId);
        if (place <= 5) rewards.Achievement(Core.AchievementSeasonFinishTop5Id);
        if (place <= 3) rewards.Achievement(Core.AchievementSeasonFinishTop3Id);
        return place == 1
            ? new Feast(Backgrounds.Azure, Winners.Of(team, TrophyOf(GameType.Season)), Loc.Get("season_won")) { Below = Together("season_complete") }
            : Beaten(Backgrounds.Azure, team, Place(place));
    }

    private static Feast? TournamentOver(World world, IRewards rewards)
    {
        TeamDefinition? team = Team(GameModeType.Tournament);
        var progress = ProgressManager.Instance.Get<TournamentProgress>();
        int id = team?.ID ?? 0, stage = progress.GetStage(id, false);
        if (stage < 0) return null;
        rewards.Achievement(Core.AchievementTournamentCompleteId);
        if (world.Preferences.GetInt(HandOff.TournamentMatchLostKey) == 0) rewards.Achievement(Core.AchievementTournamentNoLossId);
        if (world.Preferences.GetInt("tournamentPreviousTeam") != id) rewards.Achievement(Core.AchievementTournamentDifferentTeamId);
        world.Preferences.SetInt("tournamentPreviousTeam", id);
        const int Final = 3;
        if (stage == Final && progress.GetMatch(Final, id, false)?.WinnerID == id)
            return new Feast(Backgrounds.Sun, Winners.Of(team, TrophyOf(GameType.Tournament)), Loc.Get("tournament_won")) { Below = Together("tournament_complete") };
        return Beaten(Backgrounds.Sun, team, stage == Final ? Place(2) : Loc.Get($"tournament_stage{stage}"));
    }

    private static string Place(int place) =>
        Loc.Get("season_finish_affix", "").Length > 0 ? place.ToString(CultureInfo.InvariantCulture) + "." : place.ToString(CultureInfo.InvariantCulture);

    private static Feast Beaten(Texture ground, TeamDefinition? team, string result) =>
        new(ground, Winners.Loser(team), result) { Above = Loc.Get("season_finish_prefix"), Below = Loc.Get("endgame_nexttime"), IsJoyful = false };
}
