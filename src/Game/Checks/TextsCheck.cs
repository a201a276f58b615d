using System.Text.RegularExpressions;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Content;
using static Corvane.Dravolin.Checks.ContentCheck;

namespace Corvane.Dravolin.Checks;

/// <summary>Checks that every text the game uses exists in every language.</summary>
internal sealed partial class TextsCheck(ContentCheck check) : CheckPart(check)
{
    [GeneratedRegex(@"\{\d\}")] private static partial Regex Placeholder();

    public void CheckTexts()
    {
        if (Files.Read("Texts/languages", TextsJson.Default.LocalizationManager) is not { } languages) return;
        if (languages.Default is not { } original)
        {
            In("Texts/languages", "localizations").Wrong(0, "defaultSystemLanguage", "this language is not in the list: choose one that is");
            return;
        }
        if (Files.Read("Texts/" + original.LanguageLabel, TextsJson.Default.LocalizationVocabulary) is not { } texts) return;

        foreach (string key in NeededTexts().Concat(WordsForOne(texts)).Distinct())
            if (texts[key] == null) Wrong(original, key, "this text is missing: add it");
        foreach (Localization language in languages.Localizations)
        {
            if (language == original || Files.Read("Texts/" + language.LanguageLabel, TextsJson.Default.LocalizationVocabulary) is not { } own)
                continue;
            foreach ((string key, string text) in own.Terms)
                if (texts[key] is not { } meant) Wrong(language, key, $"{original.LanguageLabel}.json has no such text{Instead(key, texts.Keys)}");
                else if (!Placeholders(text).SetEquals(Placeholders(meant)))
                    Wrong(language, key, $"use the same places as '{meant}': {string.Join(", ", Placeholders(meant))}");
        }

        static HashSet<string> Placeholders(string text) => [.. Placeholder().Matches(text).Select(m => m.Value)];
    }

    /// <summary>Texts of the menu's screens, and texts whose keys are built from data.</summary>
    private IEnumerable<string> NeededTexts()
    {
        foreach (string word in GameScenes.MenuWords) yield return word;
        foreach (TeamDefinition nation in Data.Teams?.Nations ?? []) yield return string.Format(TeamDefinition.LocNameFormat, nation.ID);
        foreach (AchievementDefinition achievement in Data.Achievements?.All ?? []) yield return $"achiev_{achievement.Id}_desc";
        foreach (DailyQuestDefinition quest in Data.DailyQuests?.AllQuests ?? [])
            foreach (string part in (string[])["title", "desc"]) yield return $"quest_{quest.Id}_{part}";
        foreach (AchievementCategoryDefinition category in Data.Achievements?.Categories ?? []) yield return category.Title;
        foreach (RealCareerSeasonObjectiveDefinition objective in Data.SeasonObjectives?.All ?? []) yield return objective.Words;
        foreach (TrophyDefinition trophy in Data.Trophies?.AllTrophies ?? []) yield return trophy.Title;
        foreach (PratciseDefinition level in Data.Pratcises?.GetPratcises() ?? [])
            if (level.IsLevel || level.Drill != BasicsPracticeType.Unknown) // other matches use their node's texts
                foreach (string part in (string[])["title", "desc", "desclong"]) yield return $"pratcise_{level.Id}_{part}";
        foreach (CareerDefinition node in Data.Career?.Levels ?? [])
            foreach (string key in (string[])[node.Title, node.Description])
                if (key.Length > 0) yield return key;
        foreach (DailyChallengeSpecialDefinition special in Data.DailyChallenges?.AllSpecialModes ?? [])
            foreach (string part in (string[])["title", "long"]) yield return $"specialchallenge_{special.Id}_{part}";
        foreach (LevelInfo level in Data.Leveling?.Levels ?? [])
            if (level.RewardKey.Length > 0) yield return level.RewardKey;
    }

    /// <summary>Prevents texts such as "Score 1 goals".</summary>
    private IEnumerable<string> WordsForOne(LocalizationVocabulary texts) => (Data.Achievements?.All ?? [])
        .Where(a => Array.Exists(a.Stages, s => s.Goal == a.Unit) && texts[$"achiev_{a.Id}_desc"]?.Contains("{0}") == true)
        .Select(static a => $"achiev_{a.Id}_one");

    private void Wrong(Localization language, string key, string text)
    {
        string file = $"Texts/{language.LanguageLabel}.json";
        int line = Array.FindIndex(File.ReadAllLines(Files.Folder.FullPath(file)), l => l.Contains($"\"{key}\"")) + 1;
        Problems.Add(new ContentProblem(file, Math.Max(line, 1), key, text));
    }
}
