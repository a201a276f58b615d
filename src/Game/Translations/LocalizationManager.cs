using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Translations;

public enum SystemLanguage { Unknown, English, German, Spanish, French, Italian, Portuguese, Russian }

/// <summary>A language of the game. Its texts are loaded on first use.</summary>
public sealed class Localization
{
    [JsonRequired] public SystemLanguage SystemLanguage { get; init; }
    /// <summary>Two letters: the name of the text file, and the value stored as the player's choice.</summary>
    [JsonRequired] public string LanguageLabel { get; init; } = "";
    [JsonRequired] public string IsoLabel { get; init; } = "";
    /// <summary>The language's name in that language.</summary>
    [JsonRequired] public string Name { get; init; } = "";
    [JsonInclude, JsonPropertyName("icon"), JsonRequired] internal string FlagCode { get; init; } = "";

    [JsonIgnore] public Texture Icon => field ??= new Texture($"Flags/{FlagCode}");

    private LocalizationVocabulary? vocabulary;

    /// <summary>Empty if the file can't be read. The error is reported once, and texts use their fallback.</summary>
    [JsonIgnore] public LocalizationVocabulary Vocabulary => vocabulary ??= Load() ?? new LocalizationVocabulary();

    /// <summary>Empty until the language is first used.</summary>
    internal IEnumerable<KeyValuePair<string, string>> LoadedTerms => vocabulary?.Terms ?? [];

    /// <summary>Missing translations use the English text.</summary>
    private LocalizationVocabulary? Load()
    {
        var own = new ContentReader(World.Current.Content).Read($"Texts/{LanguageLabel}", TextsJson.Default.LocalizationVocabulary);
        Localization? original = LocalizationManager.GetManager()?.Default;
        if (original == null || original == this) return own;
        if (own == null) return original.Vocabulary;
        foreach ((string key, string text) in original.Vocabulary.Terms) own.Terms.TryAdd(key, text);
        return own;
    }
}

/// <summary>All texts of one language.</summary>
public sealed class LocalizationVocabulary
{
    [JsonInclude, JsonRequired] internal Dictionary<string, string> Terms { get; init; } = [];

    [JsonIgnore] public int TermsCount => Terms.Count;
    [JsonIgnore] public IEnumerable<string> Keys => Terms.Keys;
    public string? this[string key] => Terms.GetValueOrDefault(key);
}

/// <summary>The languages to choose from.</summary>
public sealed class LocalizationManager
{
    private static LocalizationManager? instance;

    public const string DefaultISOLabel = "en-GB";

    [JsonRequired] public SystemLanguage DefaultSystemLanguage { get; init; }
    [JsonRequired] public Localization[] Localizations { get; init; } = [];

    public static LocalizationManager? GetManager() =>
        instance ??= new ContentReader(World.Current.Content).Read("Texts/languages", TextsJson.Default.LocalizationManager);

    public Localization? GetLocalizationBySystemLanguage(SystemLanguage language) =>
        Array.Find(Localizations, l => l.SystemLanguage == language);

    [JsonIgnore] public Localization? Default => GetLocalizationBySystemLanguage(DefaultSystemLanguage);

    public Localization? GetLocalizationByLabel(string label) => Array.Find(Localizations, l => l.LanguageLabel == label);
    public LocalizationVocabulary? GetVocabularyBySystemLanguage(SystemLanguage language) => GetLocalizationBySystemLanguage(language)?.Vocabulary;
    public string GetLanguageLabelBySystemLanguage(SystemLanguage language) => GetLocalizationBySystemLanguage(language)?.LanguageLabel ?? "";
    public SystemLanguage GetSystemLanguageByLanguageLabel(string label) => GetLocalizationByLabel(label)?.SystemLanguage ?? SystemLanguage.Unknown;
    public IEnumerable<string> GetLanguageLabels() => Localizations.Select(l => l.LanguageLabel);
}

[JsonSourceGenerationOptions(JsonSerializerDefaults.Strict, PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    GenerationMode = JsonSourceGenerationMode.Metadata,
    ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, Converters = [typeof(WordJson)])]
[JsonSerializable(typeof(LocalizationManager))]
[JsonSerializable(typeof(LocalizationVocabulary))]
internal sealed partial class TextsJson : JsonSerializerContext;
