using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>A saved game whose files can be examined, damaged and restored. Its state is a single number.</summary>
public abstract class SavedGame
{
    protected string Folder { get; } = Folders.New();

    private readonly HeadlessPlatform platform;

    protected SavedGame() => platform = new HeadlessPlatform { DataFolder = Folder };

    /// <summary>Simulates a restart of the program.</summary>
    protected World Restart() => new(platform: platform);

    /// <summary>Sets state n: n coins, player 1 has shirt number n, and the preferences contain n.</summary>
    protected static void Change(int n)
    {
        Currency.Instance.UpdateByValue(n - Currency.Instance.Coins);
        TeamCustomizationProgress.Instance.SetPlayer(new TeamCustomizationPlayer { Id = 1, JerseyNumber = n, TeamId = 3 });
        TeamCustomizationProgress.Instance.SaveProgress();
        GameData.SetInt("state", n);
    }

    protected static void Save(int n)
    {
        Change(n);
        Assert.True(ProgressManager.Instance.SaveDirty());
    }

    protected (int Coins, int Number, int Preference) Load()
    {
        Restart();
        TeamCustomizationProgress.Instance.GetPlayerById(1, out TeamCustomizationPlayer? player, false);
        GameData.GetInt("state", out int state);
        return (Currency.Instance.Coins, player?.JerseyNumber ?? 0, state);
    }

    /// <summary>All files as they are at one moment, even while the game is writing them. Ignores temporary files.</summary>
    protected Dictionary<string, byte[]> Files()
    {
        Dictionary<string, byte[]> files = ReadAll(), again;
        while (!AreSame(files, again = ReadAll())) files = again;
        return files;

        Dictionary<string, byte[]> ReadAll() => Directory.GetFiles(Folder).Where(f => !f.EndsWith(".new", StringComparison.Ordinal))
            .ToDictionary(f => Path.GetFileName(f)!, File.ReadAllBytes);

        static bool AreSame(Dictionary<string, byte[]> one, Dictionary<string, byte[]> other) =>
            one.Count == other.Count && one.All(f => other.TryGetValue(f.Key, out byte[]? bytes) && bytes.AsSpan().SequenceEqual(f.Value));
    }

    protected void Put(Dictionary<string, byte[]> files)
    {
        foreach (string old in Directory.GetFiles(Folder)) File.Delete(old);
        foreach ((string name, byte[] bytes) in files) File.WriteAllBytes(Path.Combine(Folder, name), bytes);
    }
}
