using Corvane.Engine.Scenes;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Tests;

/// <summary>Whatever happens to the files, the newest good state survives.</summary>
public class SavingTests
{
    private readonly string folder = Folders.New();
    private readonly HeadlessPlatform platform;

    public SavingTests() => platform = new HeadlessPlatform { DataFolder = folder };

    /// <summary>As if the program had been started anew.</summary>
    private World Restart() => new(platform: platform);

    /// <summary>State n: n coins, player 1 wears the number n.</summary>
    private static void Save(int n)
    {
        Currency.Instance.UpdateByValue(n - Currency.Instance.Coins);
        TeamCustomizationProgress.Instance.SetPlayer(new TeamCustomizationPlayer { Id = 1, JerseyNumber = n, TeamId = 3 });
        Assert.True(TeamCustomizationProgress.Instance.SaveProgress());
    }

    private (int Coins, int Number) Load()
    {
        Restart();
        TeamCustomizationProgress.Instance.GetPlayerById(1, out TeamCustomizationPlayer? player, false);
        return (Currency.Instance.Coins, player?.JerseyNumber ?? 0);
    }

    private Dictionary<string, byte[]> Files() => Directory.GetFiles(folder).ToDictionary(f => Path.GetFileName(f)!, File.ReadAllBytes);

    private void Put(Dictionary<string, byte[]> files)
    {
        foreach (string old in Directory.GetFiles(folder)) File.Delete(old);
        foreach ((string name, byte[] bytes) in files) File.WriteAllBytes(Path.Combine(folder, name), bytes);
    }

    [Fact]
    public void Saves_go_to_two_files_in_turn()
    {
        Restart();
        foreach ((int n, string newest) in ((int, string)[])[(1, "-1"), (2, ""), (3, "-1")])
        {
            Save(n);
            string path = Path.Combine(folder, $"teamCustomizationProgress{newest}.save");
            Assert.Equal(path, Directory.GetFiles(folder, "team*").MaxBy(File.GetLastWriteTimeUtc));
            Assert.Equal((n, n), Load());
        }
        World.Current.Preferences.SetInt("teamCustomizationProgressIndex", 7);
        Assert.True(TeamCustomizationProgress.Instance.LoadProgress(true));
        Assert.Equal(3, TeamCustomizationProgress.Instance.Save.CustomPlayers[1].JerseyNumber);
    }

    [Fact]
    public void Any_damaged_file_costs_one_save_at_most()
    {
        Restart();
        for (int n = 1; n <= 4; n++) Save(n);
        Dictionary<string, byte[]> whole = Files();
        foreach (string name in whole.Keys)
        {
            byte[] bytes = whole[name];
            List<byte[]> damages = [[], bytes[..(bytes.Length / 2)], bytes[..^1]];
            for (int at = 0; at < bytes.Length; at += Math.Max(1, bytes.Length / 9))
                damages.Add([.. bytes.Select((b, i) => i == at ? (byte)(b ^ 0x21) : b)]);
            foreach (byte[] damage in damages)
            {
                Put(new(whole) { [name] = damage });
                (int coins, int number) = Load();
                Assert.True(coins is 3 or 4 && number is 3 or 4, $"{name} damaged: {coins} coins, number {number}");
            }
            Save(9);
            Assert.Equal((9, 9), Load());
        }
    }

    /// <summary>Files are replaced one after the other: stop between any two of them, and in the middle of writing one.</summary>
    [Fact]
    public void A_crash_while_saving_leaves_the_old_state_or_the_new_one()
    {
        Restart();
        Save(1);
        Save(2);
        Dictionary<string, byte[]> state = Files();
        List<(string Name, byte[] Bytes)> writes = [];
        using (var watcher = new WriteLog(folder, writes)) watcher.Run(() => Save(3));
        Assert.True(writes.Count >= 4);
        foreach ((string name, byte[] bytes) in writes)
        {
            Put(new(state) { [name + ".new"] = bytes[..(bytes.Length / 2)] });
            (int coins, int number) = Load();
            Assert.True(coins is 2 or 3 && number is 2 or 3, $"before {name}: {coins} coins, number {number}");
            state[name] = bytes;
        }
        Put(state);
        Assert.Equal((3, 3), Load());
    }

    /// <summary>Writes down each file as it is replaced.</summary>
    private sealed class WriteLog(string folder, List<(string, byte[])> writes) : IDisposable
    {
        private void Note(string path)
        {
            if (Path.GetDirectoryName(path) == folder) writes.Add((Path.GetFileName(path), File.ReadAllBytes(path)));
        }

        public void Run(Action save)
        {
            Corvane.Engine.Storage.SafeFile.Written += Note;
            save();
        }

        public void Dispose() => Corvane.Engine.Storage.SafeFile.Written -= Note;
    }

    [Fact]
    public void Coins_that_cannot_be_read_are_made_good()
    {
        Restart();
        Save(700);
        Save(800);
        foreach (string file in Directory.GetFiles(folder, "*.cpt")) File.WriteAllText(file, "QOLCP and then nonsense");
        Assert.Equal(Core.DecryptionErrorApologyAmount, Load().Coins);
        Assert.True(Currency.Instance.ApologyDue);
        Assert.Equal(2, Directory.GetFiles(folder, "*.cpt.damaged*").Length);
        Assert.Equal(Core.DecryptionErrorApologyAmount, Load().Coins);
        Assert.False(Currency.Instance.ApologyDue);
    }

    [Theory]
    [InlineData(int.MaxValue, 1, int.MaxValue)]
    [InlineData(500, -800, -300)]
    [InlineData(-10, int.MinValue, int.MinValue)]
    public void Coins_never_run_over(int have, int change, int then)
    {
        Restart();
        Currency.Instance.UpdateByValue(have);
        Currency.Instance.UpdateByValue(change);
        Assert.Equal(then, Currency.Instance.Coins);
    }

    [Fact]
    public void Values_changed_by_hand_are_noticed()
    {
        World world = Restart();
        GameData.SetInt("xp", -1);
        Assert.True(GameData.GetInt("xp", out _));
        world.Preferences.SetInt("xp", 6);
        Assert.False(GameData.GetInt("xp", out int value));
        Assert.Equal(6, value);
        Assert.False(GameData.GetInt("never", out _));
    }

    [Fact]
    public void Every_type_of_value_comes_back_from_the_encrypted_file()
    {
        Restart();
        var file = new CryptoPrefsFile("test", "key");
        file.SetString("é", "ü");
        file.SetString("none", null);
        file.SetBoolArray("bits", [true, false, false, false, false, false, false, false, true]);
        file.SetVector3Array("places", [new(1, 2, 3), new(4, 5, 6)]);
        file.SetStringArray("words", ["", "two"]);
        file.SetLong("long", long.MinValue);
        Assert.True(file.Save(true));

        file = new CryptoPrefsFile("test", "key");
        Assert.Equal(DataEncryptorResponse.OK, file.Load());
        Assert.Equal("ü", file.GetString("é", ""));
        Assert.Null(file.GetString("none", ""));
        Assert.Equal([true, false, false, false, false, false, false, false, true], file.GetBoolArray("bits", null)!);
        Assert.Equal(new(4, 5, 6), file.GetVector3Array("places", null)![1]);
        Assert.Equal(["", "two"], file.GetStringArray("words", null)!);
        Assert.Equal(long.MinValue, file.GetLong("long", 0));
        Assert.Equal(5, file.GetInt("long", 5));
    }

    [Fact]
    public void A_store_without_a_key_is_laid_out_as_it_always_was()
    {
        Restart();
        var file = new CryptoPrefsFile("plain", "");
        file.SetInt("currencyKey", 15000);
        Assert.True(file.Save(false));
        byte[] bytes = File.ReadAllBytes(file.FilePath);
        Assert.Equal(48, bytes.Length);
        Assert.Equal([9, 0, 0, 0, 11, 0, 0, 0], bytes[25..33]);
        Assert.Equal([0x98, 0x3A, 0, 0], bytes[44..]);
    }
}
