using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Economy;

/// <summary>The player's coins. Every change is saved at once.</summary>
public sealed class Currency
{
    public const string CurrencyKey = "currencyKey";

    private static readonly OnePerWorld<Currency> One = new(static () => new Currency());

    private bool loaded;

    private Currency() => Load();

    public static bool HasInstance => One.Exists;
    public static Currency Instance => One.Value;

    /// <summary>If the store can't be opened, this only contains coins earned since the game started.</summary>
    public int Coins { get; private set; }
    /// <summary>The last change isn't saved yet.</summary>
    public bool IsDirty { get; private set; }
    public DataEncryptorResponse LoadResponse { get; private set; }
    /// <summary>The store was damaged, so the coins start at 0 again.</summary>
    public static bool IsLost => CryptoPrefs.MainFile is { IsLost: true };

    /// <summary>Can make the coins negative, so check <see cref="Coins"/> before spending.</summary>
    public void UpdateByValue(int sum)
    {
        Coins = Add(Coins, sum);
        Save();
    }

    public bool Save()
    {
        if (loaded || Load())
        {
            SecureData.Instance.SetInt(CurrencyKey, Coins);
            IsDirty = !SecureData.Instance.Save();
        }
        else IsDirty = true;
        return !IsDirty;
    }

    /// <summary>False if the store can't be opened. It then stays as it is, and the next change tries again.</summary>
    private bool Load()
    {
        SecureData store = SecureData.Instance;
        loaded = store.LoadSuccessful || store.Load();
        LoadResponse = store.LoadResponse;
        if (!loaded) return false;
        if (store.HasKey(CurrencyKey)) Coins = Add(Coins, store.GetInt(CurrencyKey, 0));
        else if (store.TakeOver(CurrencyKey, out int former)) Coins = Add(Coins, former);
        return true;
    }

    private static int Add(int coins, int sum) => (int)Math.Clamp((long)coins + sum, int.MinValue, int.MaxValue);
}
