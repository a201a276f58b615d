using Corvane.Engine.Scenes;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Tests;

/// <summary>Coins and other values that must not be edited by hand.</summary>
public class SecureStoreTests : SavedGame
{
    [Fact]
    public void Unreadable_coins_are_lost()
    {
        Restart();
        Save(700);
        Save(800);
        foreach (string file in Directory.GetFiles(Folder, "*.cpt")) File.WriteAllText(file, "QOLCP and then nonsense");
        Assert.Equal(0, Load().Coins);
        Assert.Equal(2, Directory.GetFiles(Folder, "*.cpt.damaged*").Length);
    }

    [Fact]
    public void After_the_game_has_ended_each_file_alone_has_the_coins()
    {
        World world = Restart();
        Save(700);
        Save(800);
        world.Close();
        string[] files = Directory.GetFiles(Folder, "*.cpt");
        Assert.Equal(2, files.Length);
        foreach (string lost in files)
        {
            byte[] kept = File.ReadAllBytes(lost);
            File.Delete(lost);
            Assert.Equal(800, Load().Coins);
            File.WriteAllBytes(lost, kept);
        }
    }

    [Theory]
    [InlineData(int.MaxValue, 1, int.MaxValue)]
    [InlineData(500, -800, -300)]
    [InlineData(-10, int.MinValue, int.MinValue)]
    public void Coins_never_overflow(int have, int change, int then)
    {
        Restart();
        Currency.Instance.UpdateByValue(have);
        Currency.Instance.UpdateByValue(change);
        Assert.Equal(then, Currency.Instance.Coins);
    }

    [Fact]
    public void Values_edited_by_hand_are_detected()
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
        World world = Restart();
        var file = new CryptoPrefsFile("test", "key");
        file.SetString("é", "ü");
        file.SetString("none", null);
        file.SetBoolArray("bits", [true, false, false, false, false, false, false, false, true]);
        file.SetVector3Array("places", [new(1, 2, 3), new(4, 5, 6)]);
        file.SetStringArray("words", ["", "two"]);
        file.SetLong("long", long.MinValue);
        Assert.True(file.Save() && world.Vault.Flush());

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
    public void A_damaged_length_does_not_allocate_all_memory()
    {
        byte[] bytes = [(byte)DataType.String, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0x7F, 65, 66];
        using var from = new BinaryReader(new MemoryStream(bytes));
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<EndOfStreamException>(() => new DataRecord(from));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1 << 20);
    }

    [Fact]
    public void A_store_without_a_key_keeps_its_old_format()
    {
        World world = Restart();
        var file = new CryptoPrefsFile("plain", "");
        file.SetInt("currencyKey", 15000);
        Assert.True(file.Save() && world.Vault.Flush());
        byte[] bytes = File.ReadAllBytes(Path.Combine(Folder, "plain-1.cpt"));
        Assert.Equal(48, bytes.Length);
        Assert.Equal([9, 0, 0, 0, 11, 0, 0, 0], bytes[25..33]);
        Assert.Equal([0x98, 0x3A, 0, 0], bytes[44..]);
    }
}
