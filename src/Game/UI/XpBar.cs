using System.Globalization;
using System.Numerics;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The player's level and how far it is to the next one.</summary>
public sealed class XpBar : Widget
{
    private static readonly Face Badge = Theme.Plate(Theme.Sun),
        Trough = Theme.Plate(Theme.White.Fade(0.3f), 8), Full = Theme.Plate(Theme.Sun, 5);

    private readonly Text level = new("", Theme.Figures(38), Theme.Ink), count = new("", Theme.Figures(28)) { Left = 202, MaxWidth = 112 };
    /// <summary>The next level and what it pays. An arrow leads there: with a plus before it, it looked earned already.</summary>
    private readonly Text nextLevel = new("", Theme.Label(20), Theme.Aqua) { MaxWidth = 104 }, coins = new("", Theme.Figures(28));
    private readonly Row reward = new(8) { Left = 316 };
    private readonly Plate badge = new(Badge) { Left = 0, Width = 80, Height = 72 };
    private readonly Bar bar = new(Trough, Full) { Left = 94, Width = 96, Height = 26 };

    public XpBar()
    {
        (Width, Height) = (446, 72);
        badge.Children.Add(level);
        Children.Add(badge);
        Children.Add(count);
        reward.Children.Add(Widgets.Icon(Icons.Right, 20, Theme.White.Fade(0.7f)));
        var pay = new Row(4) { Children = { Widgets.Icon(Signs.Coin, 32), coins } };
        reward.Children.Add(new Column(2) { Align = Align.Start, Children = { nextLevel, pay } });
        Children.Add(reward);
        Children.Add(bar);
        Setup(Leveling.Instance.CurrentXp);
    }

    /// <summary>The last point has still to come in.</summary>
    public void Withhold() => Setup(Leveling.Instance.CurrentXp - 1);

    /// <summary>It comes in before the player's eyes.</summary>
    public void TakeIn()
    {
        string before = level.Value;
        Setup(Leveling.Instance.CurrentXp);
        count.Animate(Change.Scale, 1.4f, 1, 0.45f, Ease.Pop);
        if (level.Value == before) return;
        badge.Animate(Change.Scale, 2, 1, 0.45f, Ease.Pop); // the menu celebrates it, but that may be some lessons away
        Burst.At(badge, Theme.Sun);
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
        nextLevel.Value = isTop ? "" : $"{Loc.Get("label_level")} {row.LevelNum + 1}";
        bar.Value = needed > 0 ? (float)inside / needed : 1;
        count.Value = $"{inside}/{needed} XP"; // the number beside a bar says nothing by itself
    }

    protected override Vector2 MeasureContent(float maxWidth) => new(Width, Height);
}
