namespace Corvane.Dravolin.Economy;

/// <summary>Energy refills by one unit per cycle up to a cap, also while the game is closed. All times are UTC.</summary>
public sealed class Energy
{
    public const string EnergyKey = "energyKey", TimerKey = "energyTimer";
    private const int Most = 999_999;

    private static readonly OnePerWorld<Energy> One = new(Open);

    private DateTime lastRefill;
    private int cycle, nextRefillSeconds;

    public static bool HasInstance => One.Exists;
    public static Energy Instance => One.Value;

    private static DateTime Now => World.Current.Platform.UtcNow;

    public int EnergyCap { get; } = 30;
    public int EnergyCount { get; private set; }
    public bool IsCapped => EnergyCount >= EnergyCap;
    /// <summary>Changed, but not saved yet.</summary>
    public bool IsDirty { get; private set; }

    /// <summary>Seconds per unit.</summary>
    public int EnergyRefillCycle { get => cycle > 0 ? cycle : Core.EnergyRefillCycle; set => cycle = value; }

    private double Elapsed => (Now - lastRefill).TotalSeconds;
    private int SecondsToNext => (int)MathF.Ceiling((float)(EnergyRefillCycle - Elapsed));

    private void ResetTimer() => (lastRefill, nextRefillSeconds) = (Now, 0);

    public int TimeUntilFull() => IsCapped ? 0 : nextRefillSeconds + EnergyRefillCycle * (EnergyCap - EnergyCount - 1);

    /// <summary>Screens that show the counter call this every frame. True if units were added.</summary>
    public bool IsRefilling(out int secondsToNext, out int count)
    {
        count = 0;
        nextRefillSeconds = SecondsToNext;
        bool refilled = nextRefillSeconds <= 0 && RefillFromTimer(out count, save: true);
        if (IsCapped) ResetTimer();
        secondsToNext = nextRefillSeconds;
        return refilled;
    }

    /// <summary>Adds all units that are due, and keeps the progress towards the next one.</summary>
    public bool RefillFromTimer(out int count, bool save)
    {
        count = 0;
        if (IsCapped)
        {
            ResetTimer();
            if (save) Save();
            return false;
        }
        int whole = (int)Math.Min(Elapsed, EnergyCap * EnergyRefillCycle);
        if (whole >= EnergyRefillCycle)
        {
            count = Math.Min(whole / EnergyRefillCycle, EnergyCap - EnergyCount);
            EnergyCount += count;
            lastRefill = Now.AddSeconds(IsCapped ? 0 : -(whole % EnergyRefillCycle));
        }
        nextRefillSeconds = SecondsToNext;
        if (count > 0 && save) Save();
        return count > 0;
    }

    /// <summary>Negative values spend energy, so check the count first. Gifts can exceed the cap.</summary>
    public void UpdateByValue(int sum)
    {
        if (sum < 0 && IsCapped) ResetTimer(); // the next unit starts refilling now
        EnergyCount = (int)Math.Min((long)EnergyCount + sum, Most);
        RefillFromTimer(out _, save: false);
        Save();
    }

    // ---------------------------------------------------------------- keeping

    public bool Save()
    {
        SecureData.Instance.SetInt(EnergyKey, EnergyCount);
        GameData.SetTime(TimerKey, lastRefill);
        IsDirty = !SecureData.Instance.Save();
        return !IsDirty;
    }

    private static Energy Open()
    {
        var energy = new Energy();
        if (!energy.Load()) energy.Create();
        return energy;
    }

    private void Create()
    {
        EnergyCount = EnergyCap;
        ResetTimer();
        Save();
    }

    private bool Load()
    {
        SecureData store = SecureData.Instance;
        lastRefill = Now;
        if (store.LoadSuccessful && store.HasKey(EnergyKey)) EnergyCount = store.GetInt(EnergyKey, 0);
        else if (store.TakeOver(EnergyKey, out int former)) EnergyCount = former;
        else return false;
        if (GameData.GetString(TimerKey, out string text)) UpdateCycleTimer(text);
        RefillFromTimer(out _, save: true);
        return true;
    }

    /// <summary>False if the text isn't a time.</summary>
    public bool UpdateCycleTimer(string text)
    {
        if (!GameData.ReadTime(text, out DateTime time)) return false;
        lastRefill = time;
        return true;
    }
}
