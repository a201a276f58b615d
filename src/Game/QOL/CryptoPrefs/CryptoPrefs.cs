using Corvane.Engine.Scenes;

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
        CryptoPrefsSaver.SpawnOnce();
        CryptoPrefsSettings settings = CryptoPrefsSettings.Current!;
        return new CryptoPrefsFile(settings.DefaultFileName, settings.CryptographyKey);
    }

    public static DataEncryptorResponse Load() => MainFile?.Load() ?? DataEncryptorResponse.FileNotFound;
    public static bool Save() => MainFile?.Save(true) ?? false;
    public static bool IsDirty => MainFile?.Dirty ?? false;
}

/// <summary>Saves the store once more when the program ends, so that both files hold the last state.</summary>
public sealed class CryptoPrefsSaver : Component
{
    public static void SpawnOnce()
    {
        if (World.Current.First<CryptoPrefsSaver>() == null)
            World.Current.KeepAcrossScenes(World.Current.Create<CryptoPrefsSaver>("CryptoPrefsSaver").Object);
    }

    protected override void OnQuit() => CryptoPrefs.Save();
}
