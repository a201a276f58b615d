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

    /// <summary>While the store cannot be opened, only what has come in since the start of the game.</summary>
    public int Coins { get; private set; }
    /// <summary>The last change is not saved yet.</summary>
    public bool IsDirty { get; private set; }
    public DataEncryptorResponse LoadResponse { get; private set; }
    /// <summary>The store was damaged, and they begin at 0.</summary>
    public static bool IsLost => CryptoPrefs.MainFile is { IsLost: true };

    /// <summary>May lead below 0: whoever spends has to look at <see cref="Coins"/> first.</summary>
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

    /// <summary>False while the store cannot be opened: then it is left as it is, and tried again with the next change.</summary>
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
