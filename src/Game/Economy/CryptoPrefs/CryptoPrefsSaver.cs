namespace QOL.CryptoPrefs;

/// <summary>Saves the store once more when the game ends: then both of its files hold the same.</summary>
public sealed class CryptoPrefsSaver : Component
{
    internal static void SpawnOnce()
    {
        World world = World.Current;
        if (world.First<CryptoPrefsSaver>() == null) world.KeepAcrossScenes(world.Create<CryptoPrefsSaver>("CryptoPrefsSaver").Object);
    }

    protected override void OnQuit() => CryptoPrefs.Save();
}
