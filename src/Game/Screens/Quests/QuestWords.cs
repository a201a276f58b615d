/*
 * Turns a daily quest into what the player reads about it and where it sends them: a sentence, a
 * progress count and a spot in the menu. A quest carries two plain numbers whose meaning depends
 * on its id, for example a team or a mode, so the switches in GetDescription and PlaceOf must read
 * them the same way. The private helpers turn those numbers into modes and names.
 */
using System.Globalization;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Announcements;
using Corvane.Dravolin.Screens.Club.MyTeam;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Quests;

/// <summary>Texts for quests and their progress.</summary>
internal static class QuestWords
{
    private const int Kilometre = 1000;

    public static string GetDescription(DailyQuestProgressItem quest, DailyQuestDefinition definition)
    {
        // Usually fills the first placeholder. A quest about goals in a single match shows
        // VariableOne there instead.
        string target = $"{quest.MaxProgress}";
        (string one, string two, string three) = quest.Id switch
        {
            Core.QuestMaxNode => (target, GetModeName(quest.VariableOne), "3"),
            Core.QuestQuickMatchGame => (GetWeatherName(quest.VariableOne), GetLocationName(quest.VariableTwo), ""),
            Core.QuestEditPlayers => (target, Database.Teams?.GetTeamById(quest.VariableOne)?.Name ?? "", ""),
            Core.QuestSingleMatchGoals => ($"{quest.VariableOne}", GetModeName(quest.VariableTwo), ""),
            Core.QuestQuickMatchGoals => (target, Loc.Get("menu_quickmatch"), ""),
            Core.QuestTricks => (target, "", Tips.OfTrick(World.Current)),
            Core.QuestDistance => ($"{quest.MaxProgress / Kilometre}", "", ""),
            _ => (target, "", ""),
        };
        // The strings fill placeholders 0 to 2 in order, and a translation may leave out those it
        // doesn't need. Only the first two are put in capitals.
        return string.Format(definition.LocalizedDescription, TextLayout.Capitals(one), TextLayout.Capitals(two), three);
    }

    /// <summary>Where the player can make progress on it.</summary>
    public static Spot PlaceOf(DailyQuestProgressItem quest) => quest.Id switch
    {
        Core.QuestEditPlayers when quest.VariableOne == MainMenu.SelectedTeamID(GameModeType.RealCareer) => RealCareerMyTeamUI.Squad,
        Core.QuestEditPlayers => new(MenuContext.Customization, Id: quest.VariableOne),
        Core.QuestDailyChallengesCycle => new(GameModeType.DailyChallenges),
        Core.QuestMaxNode => new(ModeOf(quest.VariableOne)),
        Core.QuestSingleMatchGoals => new(ModeOf(quest.VariableTwo)),
        Core.QuestQuickMatchGame => new(GameModeType.QuickMatch) { Match = (quest.VariableTwo, quest.VariableOne) },
        Core.QuestPenaltyGoals or Core.QuestPenaltyDefend => new(MenuContext.Pratcise, Id: DrillBook.MayShootOut ? DrillBook.ShootOut : 0),
        _ => new(GameModeType.QuickMatch),
    };

    /// <summary>For example "3 / 10". Metres are shown as kilometres, rounded down.</summary>
    public static string Count(DailyQuestProgressItem quest)
    {
        if (quest.Id != Core.QuestDistance) return $"{quest.CurrentProgress} / {quest.MaxProgress}";
        // Caps at the target first, then rounds down to 100 metres: 2370 of 5000 gives 23, then
        // 2.3, shown as "2.3km / 5km". At 0 and at the target the decimal is dropped.
        double run = Math.Floor(Math.Min(quest.CurrentProgressF, quest.MaxProgress) / 100) / 10;
        int target = quest.MaxProgress / Kilometre;
        return $"{run.ToString(run == 0 || run == target ? "0" : "0.0", CultureInfo.InvariantCulture)}km / {target}km";
    }

    /// <summary>
    /// The pool must be a valid index into CupRules.All.
    /// </summary>
    private static GameModeType ModeOf(int pool) => ModeInfo.PlayedAs(CupRules.All[pool].Type);
    private static string GetModeName(int pool) => Loc.Get(ModeInfo.Of(ModeOf(pool)).Title);
    private static string GetWeatherName(int sky) => Loc.Get(sky switch { 2 => "label_rainy", 3 => "label_snowy", _ => "label_sunny" });
    private static string GetLocationName(int stadium) => stadium == 1 ? "Rio" : "London";
}
