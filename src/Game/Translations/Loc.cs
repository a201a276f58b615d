using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Translations;

/// <summary>Texts of the player's language by key.</summary>
public static class Loc
{
    public delegate void LanguageChangeHandler();

    public const string NotTranslated = "Not Translated", Unknown = "Unknown";
    private const string LanguageKey = "app_language";

    private static World? world;
    private static LocalizationManager? manager;
    private static Localization? localization;
    /// <summary>None as long as the language was never changed.</summary>
    private static Dictionary<string, string>? keysOfTexts;

    /// <summary>Another language is on. Texts on the screen follow by themselves; only those put together of parts are written again.</summary>
    public static event LanguageChangeHandler? LanguageChanged;

    /// <summary>The label that the settings show and store.</summary>
    public static string CurrentLanguageLabel => Current?.LanguageLabel ?? "";

    /// <summary>Each world begins with the language stored for it.</summary>
    private static Localization? Current
    {
        get
        {
            if (world != World.Current) Begin();
            return localization;
        }
    }

    private static void Begin()
    {
        (world, keysOfTexts) = (World.Current, null);
        manager = LocalizationManager.GetManager();
        localization = manager?.GetLocalizationByLabel(world.Preferences.GetString(LanguageKey));
        if (localization == null) ResetLanguage(); // nothing stored, or a language that is gone
    }

    /// <summary>The fallback also stands in for a text that is empty.</summary>
    public static string Get(string key, string fallback = NotTranslated) =>
        Current is not { } language ? Unknown : language.Vocabulary?[key] is { Length: > 0 } text ? text : fallback;

    /// <summary>True also for a text that is empty on purpose.</summary>
    public static bool KeyFound(string key) => Current?.Vocabulary?[key] != null;

    public static void ChangeLanguage(SystemLanguage language, bool save)
    {
        _ = Current;
        localization = manager?.GetLocalizationBySystemLanguage(language);
        if (localization != null)
        {
            keysOfTexts = KeysOfTexts();
            foreach (Canvas canvas in World.Current.Ui.Canvases) Refresh(canvas, keysOfTexts);
            LanguageChanged?.Invoke();
        }
        if (!save) return;
        World.Current.Preferences.SetString(LanguageKey, CurrentLanguageLabel);
        World.Current.Vault.Save();
    }

    /// <summary>For what was put away while the language changed, and now comes back.</summary>
    public static void Refresh(Widget widget)
    {
        if (keysOfTexts != null) Refresh(widget, keysOfTexts);
    }

    /// <summary>The machine's language, or the game's own when it does not speak that one.</summary>
    public static void ResetLanguage()
    {
        _ = Current;
        localization = manager?.GetLocalizationByLabel(World.Current.Platform.Language)
            ?? manager?.GetLocalizationBySystemLanguage(manager.DefaultSystemLanguage);
    }

    /// <summary>
    /// <see cref="Get"/> hands out the vocabulary's own strings, so a text on the screen still tells its key: not by its
    /// words, which may stand for several, but by being that very string.
    /// </summary>
    private static Dictionary<string, string> KeysOfTexts()
    {
        var keys = new Dictionary<string, string>(ReferenceEqualityComparer.Instance);
        foreach (Localization language in manager!.Localizations)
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
