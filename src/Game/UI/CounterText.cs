using System.Globalization;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A number that counts to its new value, after a small popup has shown the change. Screens place its <see cref="Root"/>.</summary>
public abstract class CounterText : Component
{
    private const float CountsPerSecond = 4, Pause = 0.3f;
    private static readonly Colour Gain = Colour.Hex("#8CC63F"), Loss = Colour.Hex("#FF1D25");

    private readonly Text popup = new("", Theme.Figures(30)) { Alpha = 0, Top = 80 };
    private int from;
    private double countsAt = double.PositiveInfinity;

    protected Text Number { get; } = new("", Theme.Figures(36));
    public Widget Root { get; private set; } = null!;
    /// <summary>The number shown right now.</summary>
    public int Shown { get; private set; }

    /// <summary>The actual current value.</summary>
    protected abstract int Value { get; }
    protected abstract Image Icon { get; }
    protected abstract string Format(int value);

    protected override void Awake()
    {
        Root = new Plate(Theme.Plate(Theme.Ink.Fade(0.7f)))
        {
            Height = 72, Children = { new Row(18) { Padding = new Vector2(34, 0), Children = { Icon, Number } }, popup },
        };
        Refresh();
    }

    public void SetState(bool enabled) => Root.Visible = enabled;

    protected void Refresh(int before = 0) => Show(Value - before);

    private void Show(int value)
    {
        Shown = value;
        Number.Value = Format(value);
    }

    /// <summary>Call this after the value has changed: shows the old value and the popup, and then counts.</summary>
    protected void Animate(int change)
    {
        if (change == 0) return;
        (from, countsAt) = (Shown, Time.Now + Pause); // may interrupt the last count, so that no coin is counted twice
        popup.Value = (change < 0 ? "-" : "+") + Math.Abs((long)change).ToString("n0", CultureInfo.InvariantCulture);
        popup.Colour = change < 0 ? Loss : Gain;
        popup.Animate(Change.Alpha, 1, 0, 0.9f);
        popup.Animate(Change.Y, 0, change < 0 ? 30 : -30, 0.9f);
    }

    protected override void Update()
    {
        if (Time.Now < countsAt) return;
        double way = Math.Min(1, (Time.Now - countsAt) * CountsPerSecond);
        Show((int)Math.Round(from + ((double)Value - from) * way, MidpointRounding.ToEven));
        if (way >= 1) countsAt = double.PositiveInfinity;
    }
}

public sealed class CurrencyText : CounterText
{
    protected override int Value => Currency.Instance.Coins;
    protected override Image Icon => Widgets.Icon(Signs.Coin, 48);
    protected override string Format(int value) => ConvertCoinsToText(value);

    /// <summary>Shows the balance without coins that still have to be counted up.</summary>
    public void UpdateCurrency(int coinsToAdd = 0) => Refresh(coinsToAdd);
    public void UpdateCurrencyAnim(int change) => Animate(change);

    public static string ConvertCoinsToText(int value) => value.ToString("n0", CultureInfo.InvariantCulture);
}

/// <summary>The energy counter, with the time until the next unit below it.</summary>
public sealed class EnergyText : CounterText
{
    private readonly Text countdown = new("", Theme.Figures(22), Theme.Haze) { Top = 76 };
    private int shownSeconds = -1;

    protected override int Value => Energy.Instance.EnergyCount;
    protected override Image Icon => Widgets.Icon(Icons.Bolt, 44, Theme.Sun);
    protected override string Format(int value) => string.Create(CultureInfo.InvariantCulture, $"{value:n0}/{Energy.Instance.EnergyCap}");

    public void UpdateEnergy() => Refresh();
    public void UpdateEnergyAnim(int change) => Animate(change);

    protected override void Awake()
    {
        base.Awake();
        Root.Children.Add(countdown);
    }

    protected override void Update()
    {
        base.Update();
        if (Energy.Instance.IsRefilling(out int seconds, out int count)) Animate(count);
        UpdateRefillText(Energy.Instance.IsCapped, seconds);
    }

    private void UpdateRefillText(bool isCapped, int seconds)
    {
        countdown.Visible = !isCapped;
        if (isCapped || seconds == shownSeconds) return;
        shownSeconds = seconds;
        countdown.Value = Utils.FormatTime(seconds / 60 % 60, seconds % 60);
    }
}
