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

    private static string Seal(string value, string extraSalt) =>
        Utils.Md5Sum(value + extraSalt + HashSalt, out string hash) ? hash : "";

    public static void SetInt(string key, int value) => SetInt(key, value, HashSalt, true);

    public static void SetInt(string key, int value, string extraSalt, bool checkIntegrity)
    {
        Store.SetInt(key, value);
        if (checkIntegrity) Store.SetString(SealKey(key), Seal(value.ToString(CultureInfo.InvariantCulture), extraSalt));
    }

    public static void SetString(string key, string value) => SetString(key, value, HashSalt, true);

    public static void SetString(string key, string value, string extraSalt, bool checkIntegrity)
    {
        Store.SetString(key, value);
        if (checkIntegrity) Store.SetString(SealKey(key), Seal(value, extraSalt));
    }

    /// <summary>False if the value is missing or was changed by hand; <paramref name="ret"/> contains it anyway.</summary>
    public static bool GetInt(string key, out int ret) => GetInt(key, HashSalt, true, out ret);

    public static bool GetInt(string key, string extraSalt, bool checkIntegrity, out int ret)
    {
        ret = Store.GetInt(key);
        return !checkIntegrity || IsSealed(key, ret.ToString(CultureInfo.InvariantCulture), extraSalt);
    }

    public static bool GetString(string key, out string ret) => GetString(key, HashSalt, true, out ret);

    public static bool GetString(string key, string extraSalt, bool checkIntegrity, out string ret)
    {
        ret = Store.GetString(key);
        return !checkIntegrity || ret.Length > 0 && IsSealed(key, ret, extraSalt);
    }

    /// <summary>Stored as file time: units of 100 ns since 1601.</summary>
    public static void SetTime(string key, DateTime utc) => SetString(key, utc.ToFileTimeUtc().ToString(CultureInfo.InvariantCulture));

    /// <summary>Also false if the text isn't a time.</summary>
    public static bool GetTime(string key, out DateTime utc)
    {
        utc = default;
        return GetString(key, out string text) && ReadTime(text, out utc);
    }

    public static bool ReadTime(string text, out DateTime utc)
    {
        bool isTime = long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long time)
            && time >= 0 && time <= DateTime.MaxValue.ToFileTimeUtc();
        utc = isTime ? DateTime.FromFileTimeUtc(time) : default;
        return isTime;
    }

    private static bool IsSealed(string key, string value, string extraSalt)
    {
        string stored = Store.GetString(SealKey(key));
        return stored.Length > 0 && stored == Seal(value, extraSalt);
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
