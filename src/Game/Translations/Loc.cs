using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Translations;

/// <summary>Texts of the player's language by key.</summary>
public static class Loc
{
    public delegate void LanguageChangeHandler();

    public const string NotTranslated = "Not Translated", Unknown = "Unknown";
    private const string LanguageKey = "app_language";

    /// <summary>What is spoken in a world, from the language stored for it on.</summary>
    private sealed class Speech
    {
        /// <summary>None: the texts cannot be read.</summary>
        public Localization? Language { get; set; } = Stored ?? OfTheMachine;
        /// <summary>None as long as the language was never changed.</summary>
        public Dictionary<string, string>? KeysOfTexts { get; set; }
    }

    private static readonly OnePerWorld<Speech> Spoken = new(static () => new Speech());

    /// <summary>Another language is on. Texts on the screen follow by themselves; only those put together of parts are written again.</summary>
    public static event LanguageChangeHandler? LanguageChanged;

    private static LocalizationManager? Languages => LocalizationManager.GetManager();

    /// <summary>Null: nothing is stored, or a language that is gone.</summary>
    private static Localization? Stored => Languages?.GetLocalizationByLabel(World.Current.Preferences.GetString(LanguageKey));

    /// <summary>The game's own when it does not speak the machine's.</summary>
    private static Localization? OfTheMachine =>
        Languages?.GetLocalizationByLabel(World.Current.Platform.Language) ?? Languages?.Default;

    /// <summary>The label that the settings show and store.</summary>
    public static string CurrentLanguageLabel => Spoken.Value.Language?.LanguageLabel ?? "";

    /// <summary>The fallback also stands in for a text that is empty.</summary>
    public static string Get(string key, string fallback = NotTranslated) =>
        Spoken.Value.Language is not { } language ? Unknown : language.Vocabulary[key] is { Length: > 0 } text ? text : fallback;

    /// <summary>True also for a text that is empty on purpose.</summary>
    public static bool KeyFound(string key) => Spoken.Value.Language?.Vocabulary[key] != null;

    public static void ChangeLanguage(SystemLanguage language, bool save)
    {
        Speech speech = Spoken.Value;
        speech.Language = Languages?.GetLocalizationBySystemLanguage(language);
        if (speech.Language != null)
        {
            speech.KeysOfTexts = KeysOfTexts();
            foreach (Canvas canvas in World.Current.Ui.Canvases) Refresh(canvas, speech.KeysOfTexts);
            LanguageChanged?.Invoke();
        }
        if (!save) return;
        World.Current.Preferences.SetString(LanguageKey, CurrentLanguageLabel);
        World.Current.Vault.Save();
    }

    /// <summary>For what was put away while the language changed, and now comes back.</summary>
    public static void Refresh(Widget widget)
    {
        if (Spoken.Value.KeysOfTexts is { } keys) Refresh(widget, keys);
    }

    /// <summary>Back to the machine's language.</summary>
    public static void ResetLanguage() => Spoken.Value.Language = OfTheMachine;

    /// <summary>
    /// <see cref="Get"/> hands out the vocabulary's own strings, so a text on the screen still tells its key: not by its
    /// words, which may stand for several, but by being that very string.
    /// </summary>
    private static Dictionary<string, string> KeysOfTexts()
    {
        var keys = new Dictionary<string, string>(ReferenceEqualityComparer.Instance);
        foreach (Localization language in Languages!.Localizations)
            foreach ((string key, string text) in language.LoadedTerms) keys.TryAdd(text, key);
        return keys;
    }

    private static void Refresh(Widget widget, Dictionary<string, string> keys)
    {
        if (widget is LocalizedUIText own) own.LanguageChanged();
        else if (widget is Text text && keys.TryGetValue(text.Value, out string? key)) text.Value = Get(key, text.Value);
        foreach (Widget child in widget.Children) Refresh(child, keys);
    }
}
