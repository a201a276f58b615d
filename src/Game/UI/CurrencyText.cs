using System.Globalization;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The player's coins. They count to the new balance, after a small popup has shown the change.</summary>
public sealed class CurrencyText : Component
{
    private const float CountsPerSecond = 4, Pause = 0.3f;
    private static readonly Colour Gain = Colour.Hex("#8CC63F"), Loss = Colour.Hex("#FF1D25");

    private readonly Text number = new("", Theme.Figures(36));
    private readonly Text popup = new("", Theme.Figures(30)) { Alpha = 0, Top = 80 };
    private int from;
    private double countsAt = double.PositiveInfinity;

    /// <summary>The top bar places it.</summary>
    public Widget Root { get; private set; } = null!;
    /// <summary>The number shown right now.</summary>
    public int Shown { get; private set; }

    protected override void Awake()
    {
        Root = new Plate(Theme.Plate(Theme.Ink.Fade(0.7f)))
        {
            Height = 72, Children = { new Row(18) { Padding = new Vector2(34, 0), Children = { Widgets.Icon(Signs.Coin, 48), number } }, popup },
        };
        UpdateCurrency();
    }

    private void Show(int value)
    {
        Shown = value;
        number.Value = ConvertCoinsToText(value);
    }

    /// <summary>Shows the balance without coins that still have to be counted up.</summary>
    public void UpdateCurrency(int coinsToAdd = 0) => Show(Currency.Instance.Coins - coinsToAdd);

    /// <summary>Call this after the balance has changed: shows the old one and the popup, and then counts.</summary>
    public void UpdateCurrencyAnim(int change)
    {
        if (change == 0) return;
        (from, countsAt) = (Shown, Time.Now + Pause); // may interrupt the last count, so that no coin is counted twice
        popup.Value = change.ToString("+#,0;-#,0", CultureInfo.InvariantCulture);
        popup.Colour = change < 0 ? Loss : Gain;
        popup.Animate(Change.Alpha, 1, 0, 0.9f);
        popup.Animate(Change.Y, 0, change < 0 ? 30 : -30, 0.9f);
    }

    protected override void Update()
    {
        if (Time.Now < countsAt) return;
        double way = Math.Min(1, (Time.Now - countsAt) * CountsPerSecond);
        Show((int)Math.Round(double.Lerp(from, Currency.Instance.Coins, way)));
        if (way >= 1) countsAt = double.PositiveInfinity;
    }

    public static string ConvertCoinsToText(int value) => value.ToString("n0", CultureInfo.InvariantCulture);
}
