namespace Corvane.Dravolin.Translations;

/// <summary>Texts of the player's language by key.</summary>
public static class Loc
{
    public delegate void LanguageChangeHandler();

    public const string NotTranslated = "Not Translated", Unknown = "Unknown";

    /// <summary>Another language is on: texts on the screen must be written again.</summary>
    public static event LanguageChangeHandler? LanguageChanged;

    public static string CurrentLanguageLabel { get; private set; } = "";

    public static string Get(string key, string fallback) => fallback;
    public static bool KeyFound(string key) => false;

    public static void ChangeLanguage(SystemLanguage language, bool save) => LanguageChanged?.Invoke();
    public static void ResetLanguage() { }
}

/// <summary>Languages a machine can speak.</summary>
public enum SystemLanguage { Unknown, English, German, Spanish, French, Italian, Portuguese, Russian }
