using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Translations;

/// <summary>Translated texts by key, in the player's language.</summary>
public static class Loc
{
    public delegate void LanguageChangeHandler();

    public const string NotTranslated = "Not Translated", Unknown = "Unknown";
    private const string LanguageKey = "app_language";

    /// <summary>The language of a world. At first, the one stored in its preferences.</summary>
    private sealed class Speech
    {
        /// <summary>Null if the texts can't be read.</summary>
        public Localization? Language { get; set; } = Stored ?? OfTheMachine;
        /// <summary>Null until the language is changed for the first time.</summary>
        public Dictionary<string, string>? KeysOfTexts { get; set; }
    }

    private static readonly OnePerWorld<Speech> Spoken = new(static () => new Speech());

    /// <summary>The language was changed. Texts on the screen update themselves; only texts that code puts together must be written again.</summary>
    public static event LanguageChangeHandler? LanguageChanged;

    private static LocalizationManager? Languages => LocalizationManager.GetManager();

    /// <summary>Null if no language is stored, or it no longer exists.</summary>
    private static Localization? Stored => Languages?.GetLocalizationByLabel(World.Current.Preferences.GetString(LanguageKey));

    /// <summary>The machine's language, or English if the game has no translation.</summary>
    private static Localization? OfTheMachine =>
        Languages?.GetLocalizationByLabel(World.Current.Platform.Language) ?? Languages?.Default;

    /// <summary>The label shown in the settings, which is also what is stored.</summary>
    public static string CurrentLanguageLabel => Spoken.Value.Language?.LanguageLabel ?? "";

    /// <summary>Empty texts also give the fallback.</summary>
    public static string Get(string key, string fallback = NotTranslated) =>
        Spoken.Value.Language is not { } language ? Unknown : language.Vocabulary[key] is { Length: > 0 } text ? text : fallback;

    /// <summary>Also true if the text is empty on purpose.</summary>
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

    /// <summary>For widgets that weren't on the screen while the language changed, and now come back.</summary>
    public static void Refresh(Widget widget)
    {
        if (Spoken.Value.KeysOfTexts is { } keys) Refresh(widget, keys);
    }

    /// <summary>Returns to the machine's language.</summary>
    public static void ResetLanguage() => Spoken.Value.Language = OfTheMachine;

    /// <summary>
    /// Finds the key of a text that is already on the screen. Words alone may belong to several keys, but <see cref="Get"/> always returns the same
    /// string object, so that is what identifies the key.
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
