using Corvane.Engine.Scenes;
using QOL.CryptoPrefs;

namespace Corvane.Dravolin.Economy;

/// <summary>The player's coins. Every change is saved at once.</summary>
public sealed class Currency
{
    public const string CurrencyKey = "currencyKey";

    private static readonly OnePerWorld<Currency> One = new(Open);

    public static bool HasInstance => One.Exists;
    public static Currency Instance => One.Value;

    public int Coins { get; private set; }
    /// <summary>Changed, but the disk has not taken it yet.</summary>
    public bool IsDirty { get; private set; }
    public DataEncryptorResponse LoadResponse { get; private set; }

    /// <summary>The coins could not be read any more and were replaced by a gift: the menu owes the player a word.</summary>
    public bool ApologyDue { get; set; }

    /// <summary>Spenders look at <see cref="Coins"/> first: there is no floor here.</summary>
    public void UpdateByValue(int sum)
    {
        Coins = (int)Math.Clamp((long)Coins + sum, int.MinValue, int.MaxValue);
        Save();
    }

    public bool Save()
    {
        SecureData.Instance.SetInt(CurrencyKey, Coins);
        IsDirty = !SecureData.Instance.Save();
        return !IsDirty;
    }

    private static Currency Open()
    {
        var coins = new Currency();
        if (!coins.Load()) coins.Create();
        return coins;
    }

    private void Create()
    {
        ApologyDue = LoadResponse is not (DataEncryptorResponse.OK or DataEncryptorResponse.NewFile);
        Coins = ApologyDue ? Core.DecryptionErrorApologyAmount : 0;
        Save();
    }

    private bool Load()
    {
        SecureData store = SecureData.Instance;
        LoadResponse = store.LoadResponse;
        if (!store.LoadSuccessful) return false;
        if (!store.HasKey(CurrencyKey))
        {
            if (!store.TakeOver(CurrencyKey, out int former, out bool saved)) return false;
            (Coins, IsDirty) = (former, !saved);
            return true;
        }
        Coins = store.GetInt(CurrencyKey, 0);
        return true;
    }
}
