using System.Security.Cryptography;
using System.Text;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Foundation;

/// <summary>Results of matches nobody plays, times as text, digests.</summary>
public static class Utils
{
    private static RandomSource Random => World.Current.Random;

    // ---------------------------------------------------------------- matches nobody plays

    public static bool AutoPlayGame(int aId, int bId, out int scoreA, out int scoreB, RandomSource? dice = null)
    {
        scoreA = scoreB = 0;
        if (aId <= 0 || bId <= 0 || Database.Teams?.GetTeamById(aId) is not { } a || Database.Teams.GetTeamById(bId) is not { } b)
            return false;
        scoreA = Goals(a.Stats, b.Stats, dice ?? Random);
        scoreB = Goals(b.Stats, a.Stats, dice ?? Random);
        return true;
    }

    private static int Goals(TeamAttributes attackers, TeamAttributes defenders, RandomSource dice)
    {
        int chances = Math.Clamp((attackers.Midfield - defenders.Defense) / 4, -6, 6) + 8;
        int threshold = Math.Clamp((attackers.Attack - defenders.Defense) / 2, -20, 25) + 25;
        int goals = 0;
        for (int i = 0; i < chances; i++)
            if (dice.Range(0, 100) + 1 < threshold) goals++;
        return goals;
    }

    public static int RandomScore() => Random.Range(0, 100) switch
    {
        < 33 => 0,
        < 66 => 1,
        _ => Random.Range(0, 100) switch { < 60 => 2, < 90 => 3, _ => 4 },
    };

    public static int RandomPenaltyScore() => Random.Range(0, 100) switch
    {
        < 33 => 4,
        < 66 => 5,
        _ => Random.Range(0, 100) switch { < 60 => 6, < 90 => 3, _ => 2 },
    };

    /// <summary>Degrees sideways and upwards.</summary>
    public static (float Sideways, float Up) RandomPenaltyShootingAngle(bool miss) =>
        miss ? (Random.Range(-30f, 30f), Random.Range(5f, 45f)) : (Random.Range(-27f, 27f), Random.Range(5f, 22f));

    /// <summary>Surely into the goal, and past a goalkeeper who only stands there.</summary>
    public static (float Sideways, float Up) SurePenaltyShootingAngle() =>
        (Random.Range(6f, 18f) * (Random.Value < 0.5f ? -1 : 1), Random.Range(5f, 15f));

    /// <summary>A corner that misses is aimed no differently.</summary>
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

    /// <summary>What is left of a day; nothing when it is over.</summary>
    public static string FormatTime(TimeSpan left) =>
        left <= TimeSpan.Zero ? FormatTime(0, 0, 0) : FormatTime((int)left.TotalHours, left.Minutes, left.Seconds);

    public static string WhiteBold<T>(T value) => string.Format(Core.WhiteBoldRichText, value);

    /// <summary>"2 1" reads 2 and 1.</summary>
    public static bool ParseScoreFromText(string? value, out int home, out int away)
    {
        home = away = 0;
        return value?.Split(' ') is [var first, var second] && int.TryParse(first, out home) & int.TryParse(second, out away);
    }

    /// <summary>Seconds since 1970 of the player's clock on the wall.</summary>
    public static double TimeInSeconds => (World.Current.Platform.UtcNow.ToLocalTime() - DateTime.UnixEpoch).TotalSeconds;

    public static int UniqueID => (int)(World.Current.Platform.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    public static void HandleRateDialog()
    {
        if (!GameData.GetInt(Core.SessionsStartedSinceRate, out int sessions)) sessions = 0;
        if (!GameData.GetInt(Core.RateDialogSubmittedKey, out int submitted)) submitted = 0;
        if (submitted == 0 && sessions >= Core.FirstRateDialogSessionNum) GameData.SetInt(Core.ShowRateDialogKey, 1);
    }

    /// <summary>Mixes the first <paramref name="maxSize"/> elements, or all.</summary>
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
