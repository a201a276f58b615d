namespace QOL.CryptoPrefs;

/// <summary>Saves the store once more when the game ends, so that both of its files are up to date.</summary>
public sealed class CryptoPrefsSaver : Component
{
    internal static void SpawnOnce()
    {
        World world = World.Current;
        if (world.First<CryptoPrefsSaver>() == null) world.KeepAcrossScenes(world.Create<CryptoPrefsSaver>("CryptoPrefsSaver").Object);
    }

    protected override void OnQuit() => CryptoPrefs.Save();
}
