using Corvane.Engine.Scenes;

namespace QOL.CryptoPrefs;

/// <summary>The installation's one encrypted store; its values are read and written on <see cref="MainFile"/>.</summary>
public static class CryptoPrefs
{
    private static CryptoPrefsFile? mainFile;
    private static World? world;

    /// <summary>Null when the settings are missing: then there is nothing to keep values in.</summary>
    public static CryptoPrefsFile? MainFile
    {
        get
        {
            if (world == World.Current && mainFile != null) return mainFile;
            if (CryptoPrefsSettings.Current is not { } settings)
            {
                Console.Error.WriteLine("CryptoPrefs settings file not found.");
                return null;
            }
            (world, mainFile) = (World.Current, new CryptoPrefsFile(settings.DefaultFileName, settings.CryptographyKey));
            CryptoPrefsSaver.SpawnOnce();
            return mainFile;
        }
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
