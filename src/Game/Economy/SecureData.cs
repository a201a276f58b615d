using System.Globalization;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Economy;

/// <summary>
/// Whole numbers in the encrypted store. They are read once, and saved after changes. A checksum over all of them detects damaged files, which
/// encryption alone doesn't.
/// </summary>
public sealed class SecureData
{
    private const string SealKey = "seal";

    private static readonly OnePerWorld<SecureData> One = new(static () => new SecureData());

    public static SecureData Instance => One.Value;

    private SecureData()
    {
        if (CryptoPrefs.MainFile is { } file) file.IsSound = static f => f.Values.Count == 0 || f.GetString(SealKey, null) == Seal(f);
        Load();
    }

    public DataEncryptorResponse LoadResponse { get; private set; }
    public bool LoadSuccessful => LoadResponse is DataEncryptorResponse.OK or DataEncryptorResponse.NewFile;

    /// <summary>False while the store is locked.</summary>
    internal bool Load()
    {
        LoadResponse = CryptoPrefs.Load();
        return LoadSuccessful;
    }

    public bool HasKey(string key) => CryptoPrefs.MainFile?.HasKey(key) ?? false;
    public int GetInt(string key, int fallback) => CryptoPrefs.MainFile?.GetInt(key, fallback) ?? fallback;

    public void SetInt(string key, int value)
    {
        if (CryptoPrefs.MainFile is not { } file) return;
        file.SetInt(key, value);
        file.SetString(SealKey, Seal(file));
    }

    public bool Save() => !CryptoPrefs.IsDirty || CryptoPrefs.Save();

    /// <summary>Moves a value into the store that earlier releases kept in the preferences, under a salted name.</summary>
    internal bool TakeOver(string key, out int value)
    {
        value = 0;
        // Earlier releases used the energy's salt for both counters.
        if (!Utils.EnergyHash(key, out string formerKey) || !GameData.HasKey(formerKey) || !GameData.GetInt(formerKey, out value)) return false;
        SetInt(key, value);
        if (Save()) GameData.RemoveKey(formerKey);
        return true;
    }

    private static string Seal(CryptoPrefsFile file)
    {
        string all = string.Join(';', file.Values.Values.Where(r => r.Type == DataType.Int).OrderBy(r => r.Name, StringComparer.Ordinal)
            .Select(r => string.Create(CultureInfo.InvariantCulture, $"{r.Name}={r.Data}")));
        return Utils.CoinsHash(all, out string hash) ? hash : "";
    }
}
