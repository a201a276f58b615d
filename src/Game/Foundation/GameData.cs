using System.Globalization;
using Corvane.Engine.Storage;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Foundation;

/// <summary>
/// Preferences protected against editing by hand: a salted digest is stored next to each value, so the reader can tell whether the value was changed.
/// The values aren't secret, and nothing is repaired here. Each caller decides what to do.
/// </summary>
public static class GameData
{
    public const string PrefsHashFormat = "{0}_integrity";

    private static string HashSalt => CryptoPrefsSettings.Current?.HashSalt ?? "";

    private static PreferenceStore Store => World.Current.Preferences;

    private static string SealKey(string key) => string.Format(PrefsHashFormat, key);

    /// <summary>The salt counts twice, as it always has: existing preferences have such digests.</summary>
    private static string Seal(string value) => Utils.Md5Sum(value + HashSalt + HashSalt, out string hash) ? hash : "";

    public static void SetInt(string key, int value)
    {
        Store.SetInt(key, value);
        Store.SetString(SealKey(key), Seal(value.ToString(CultureInfo.InvariantCulture)));
    }

    public static void SetString(string key, string value)
    {
        Store.SetString(key, value);
        Store.SetString(SealKey(key), Seal(value));
    }

    /// <summary>False if the value is missing or was changed by hand; <paramref name="ret"/> contains it anyway.</summary>
    public static bool GetInt(string key, out int ret)
    {
        ret = Store.GetInt(key);
        return IsSealed(key, ret.ToString(CultureInfo.InvariantCulture));
    }

    public static bool GetString(string key, out string ret)
    {
        ret = Store.GetString(key);
        return ret.Length > 0 && IsSealed(key, ret);
    }

    /// <summary>Stored as file time: units of 100 ns since 1601.</summary>
    public static void SetTime(string key, DateTime utc) => SetString(key, utc.ToFileTimeUtc().ToString(CultureInfo.InvariantCulture));

    /// <summary>Also false if the text isn't a time.</summary>
    public static bool GetTime(string key, out DateTime utc)
    {
        utc = default;
        if (!GetString(key, out string text)) return false;
        bool isTime = long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long time)
            && time >= 0 && time <= DateTime.MaxValue.ToFileTimeUtc();
        if (isTime) utc = DateTime.FromFileTimeUtc(time);
        return isTime;
    }

    private static bool IsSealed(string key, string value)
    {
        string stored = Store.GetString(SealKey(key));
        return stored.Length > 0 && stored == Seal(value);
    }

    public static bool HasKey(string key) => Store.HasKey(key);

    public static bool RemoveKey(string key)
    {
        if (!Store.HasKey(key)) return false;
        Store.DeleteKey(key);
        Store.DeleteKey(SealKey(key));
        return true;
    }

    public static void ApplyChanges() => World.Current.Vault.Save();
}
