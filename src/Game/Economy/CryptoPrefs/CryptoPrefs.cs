namespace QOL.CryptoPrefs;

/// <summary>The game's encrypted store. Read and write values through <see cref="MainFile"/>.</summary>
public static class CryptoPrefs
{
    private static readonly OnePerWorld<CryptoPrefsFile> Main = new(Open);

    /// <summary>Null if the settings are missing: then nothing can be stored.</summary>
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
