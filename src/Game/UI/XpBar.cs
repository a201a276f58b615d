using System.Globalization;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The player's level and his progress to the next one.</summary>
public sealed class XpBar : Widget
{
    private const float BarAt = 94, BarWidth = 184;
    private const float ReadingTime = 3; // seconds for which the reward takes the place of the count

    private static readonly Face Badge = Theme.Plate(Theme.Sun),
        NextBadge = Theme.Plate(Theme.Ink.Fade(0.55f)) with { RimWidth = 3, Rim = Theme.White.Fade(0.5f) },
        Trough = Theme.Plate(Theme.Ink.Fade(0.45f), 8), Full = Theme.Filling(5);

    private readonly Text level = new("", Theme.Figures(38), Theme.Ink),
        count = new("", Theme.Figures(28)) { Left = BarAt, Width = BarWidth, Top = 0, MaxWidth = BarWidth, Align = Align.Center };
    /// <summary>The next level and its reward. Without a plus sign, because that looked as if it were already earned.</summary>
    private readonly Text nextLevel = new("", Theme.Figures(30), Theme.White), coins = new("", Theme.Figures(30));
    private readonly Row reward = new(12) { Left = 292 };
    /// <summary>The reward for a level that was just reached, shown for a moment instead of the count.</summary>
    private readonly Text paid = new("", Theme.Figures(32), Theme.Sun);
    private readonly Row earned;
    private readonly Plate badge = new(Badge) { Left = 0, Width = 80, Height = 72 };
    private readonly Bar bar = new(Trough, Full) { Left = BarAt, Width = BarWidth, Bottom = 4, Height = 26 };

    public XpBar()
    {
        (Width, Height) = (470, 72);
        badge.Children.Add(level);
        Children.Add(badge, count);
        Children.Add(earned = new Row(6)
        {
            Left = BarAt, Width = BarWidth, Top = -2, Justify = Align.Center, Visible = false,
            Children = { Widgets.Icon(Signs.Coin, 34), paid },
        });
        reward.Children.Add(new Plate(NextBadge) { Width = 66, Height = 60, Children = { nextLevel } });
        reward.Children.Add(new Row(6) { Children = { Widgets.Icon(Signs.Coin, 34), coins } });
        Children.Add(reward, bar);
        Setup(Leveling.Instance.CurrentXp);
    }

    /// <summary>Shows the state before the last point, until <see cref="TakeIn"/>.</summary>
    public void Withhold()
    {
        (earned.Visible, count.Visible) = (false, true);
        Setup(Leveling.Instance.CurrentXp - 1);
    }

    /// <summary>Adds the last point while the player watches.</summary>
    public void TakeIn()
    {
        string before = level.Value;
        Setup(Leveling.Instance.CurrentXp);
        count.Animate(Change.Scale, 1.4f, 1, 0.45f, Ease.Pop);
        if (level.Value == before) return;
        badge.Animate(Change.Scale, 2, 1, 0.45f, Ease.Pop); // the menu also celebrates the level, but perhaps only several lessons later
        Burst.At(badge, Theme.Sun);
        if (Table is not { } table) return;
        int formerLevel = table.GetLevel(Leveling.Instance.CurrentXp - 1);
        paid.Value = "+" + CurrencyText.ConvertCoinsToText(table.CoinsFor(formerLevel, Leveling.Instance.CurrentLevel));
        (earned.Visible, count.Visible) = (true, false);
        earned.Animate(Change.Scale, 1.6f, 1, 0.45f, Ease.Pop);
        this.After(ReadingTime, () => (earned.Visible, count.Visible) = (false, true));
    }

    private static LevelingSettings? Table => Leveling.Instance.Settings;

    private void Setup(int points)
    {
        if (Table?.GetLevelInfoByXp(points) is not { } row) return;
        bool isTop = row.LevelNum >= Table.MaxLevel || row.XpNeeded <= 0;
        int needed = isTop ? Table.GetLevelInfo(Table.MaxLevel - 1)?.XpNeeded ?? 0 : row.XpNeeded;
        int inside = isTop ? needed : Table.GetCurrentLevelXp(points, false);
        level.Value = row.LevelNum.ToString(CultureInfo.InvariantCulture);
        (coins.Value, reward.Visible) = (CurrencyText.ConvertCoinsToText(Table.CoinsFor(row.LevelNum, row.LevelNum + 1)), !isTop);
        nextLevel.Value = (row.LevelNum + 1).ToString(CultureInfo.InvariantCulture);
        bar.Value = needed > 0 ? (float)inside / needed : 1;
        count.Value = $"{inside}/{needed} XP"; // a number without a unit means nothing
    }

    protected override Vector2 MeasureContent(float maxWidth) => new(Width, Height);
}
