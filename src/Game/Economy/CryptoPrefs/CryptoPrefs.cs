namespace QOL.CryptoPrefs;

/// <summary>The installation's one encrypted store; its values are read and written on <see cref="MainFile"/>.</summary>
public static class CryptoPrefs
{
    private static readonly OnePerWorld<CryptoPrefsFile> Main = new(Open);

    /// <summary>Null when the settings are missing: then there is nothing to keep values in.</summary>
    public static CryptoPrefsFile? MainFile
    {
        get
        {
            if (CryptoPrefsSettings.Current != null) return Main.Value;
            Console.Error.WriteLine("CryptoPrefs settings file not found.");
            return null;
        }
    }

    private static CryptoPrefsFile Open()
    {
        CryptoPrefsSettings settings = CryptoPrefsSettings.Current!;
        CryptoPrefsSaver.SpawnOnce();
        return new CryptoPrefsFile(settings.DefaultFileName, settings.CryptographyKey);
    }

    public static DataEncryptorResponse Load() => MainFile?.Load() ?? DataEncryptorResponse.FileNotFound;
    public static bool Save() => MainFile?.Save() ?? false;
    public static bool IsDirty => MainFile?.Dirty ?? false;
}
