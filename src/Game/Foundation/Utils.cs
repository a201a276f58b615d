using System.Security.Cryptography;
using System.Text;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Foundation;

/// <summary>Angles of shots, times as text, digests.</summary>
public static class Utils
{
    private static RandomSource Random => World.Current.Random;

    // ---------------------------------------------------------------- shots of the computer

    /// <summary>Degrees sideways and upwards.</summary>
    public static (float Sideways, float Up) RandomPenaltyShootingAngle(bool miss) =>
        miss ? (Random.Range(-30f, 30f), Random.Range(5f, 45f)) : (Random.Range(-27f, 27f), Random.Range(5f, 22f));

    /// <summary>Always hits the goal, and beats a goalkeeper who doesn't move.</summary>
    public static (float Sideways, float Up) SurePenaltyShootingAngle() =>
        (Random.Range(6f, 18f) * (Random.Value < 0.5f ? -1 : 1), Random.Range(5f, 15f));

    /// <summary>Misses use the same angles.</summary>
    public static (float Sideways, float Up) RandomCornerShootingAngle(bool miss) =>
        (Random.Range(-22.5f, 22.5f), Random.Range(5f, 45f));

    // ---------------------------------------------------------------- text and time

    public static string FormatTime(float time, out int minutes, out int seconds)
    {
        (minutes, seconds) = Math.DivRem((int)time, 60);
        if (minutes >= 100) (minutes, seconds) = (99, 59);
        return FormatTime(minutes, seconds);
    }

    public static string FormatTime(int minutes, int seconds) => $"{minutes:D2}:{seconds:D2}";

    public static string FormatTime(int hours, int minutes, int seconds) => $"{hours:D2}:{minutes:D2}:{seconds:D2}";

    /// <summary>Time left of a day; zero when it is over.</summary>
    public static string FormatTime(TimeSpan left) =>
        left <= TimeSpan.Zero ? FormatTime(0, 0, 0) : FormatTime((int)left.TotalHours, left.Minutes, left.Seconds);

    /// <summary>The letters from À to Ý without accents. The game runs without the system's language data.</summary>
    private const string Plain = "AAAAAAACEEEEIIIIDNOOOOO×OUUUUY";

    /// <summary>Alphabetical order that ignores accents: "Österreich" is sorted under O.</summary>
    public static int CompareNames(string? x, string? y)
    {
        return string.CompareOrdinal(KeyOf(x), KeyOf(y));

        static string KeyOf(string? name) =>
            string.Concat((name ?? "").ToUpperInvariant().Select(c => c is >= 'À' and <= 'Ý' ? Plain[c - 'À'] : c));
    }

    public static string WhiteBold<T>(T value) => string.Format(Core.WhiteBoldRichText, value);
    public static string Bright<T>(T value) => string.Format(Core.BrightRichText, value);

    /// <summary>Parses "2 1" into 2 and 1.</summary>
    public static bool ParseScoreFromText(string? value, out int home, out int away)
    {
        home = away = 0;
        return value?.Split(' ') is [var first, var second] && int.TryParse(first, out home) & int.TryParse(second, out away);
    }

    /// <summary>Seconds since 1970 in the player's local time.</summary>
    public static double TimeInSeconds => (World.Current.Platform.UtcNow.ToLocalTime() - DateTime.UnixEpoch).TotalSeconds;

    public static int UniqueID => (int)(World.Current.Platform.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    public static void HandleRateDialog()
    {
        if (!GameData.GetInt(Core.SessionsStartedSinceRate, out int sessions)) sessions = 0;
        if (!GameData.GetInt(Core.RateDialogSubmittedKey, out int submitted)) submitted = 0;
        if (submitted == 0 && sessions >= Core.FirstRateDialogSessionNum) GameData.SetInt(Core.ShowRateDialogKey, 1);
    }

    /// <summary>Shuffles the first <paramref name="maxSize"/> elements, or all.</summary>
    public static void Reshuffle<T>(T[] elements, int maxSize = 0)
    {
        if (maxSize <= 0) maxSize = elements.Length;
        for (int i = 0; i < maxSize; i++)
        {
            int j = Random.Range(i, maxSize);
            (elements[i], elements[j]) = (elements[j], elements[i]);
        }
    }

    // ---------------------------------------------------------------- digests

    public static bool Md5Sum(string? text, out string hash)
    {
        hash = text == null ? "" : Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
        return text != null;
    }

    public static bool EnergyHash(string? text, out string hash) => Salted(text, CryptoPrefsSettings.Current?.EnergyHashSalt, out hash);
    public static bool CoinsHash(string? text, out string hash) => Salted(text, CryptoPrefsSettings.Current?.CoinsHashSalt, out hash);
    public static bool UserIdHash(string? text, out string hash) => Salted(text, CryptoPrefsSettings.Current?.UserIdHashSalt, out hash);

    private static bool Salted(string? text, string? salt, out string hash) => Md5Sum(salt + text + salt, out hash);
}
