using System.Globalization;
using System.Numerics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The player's level and how far it is to the next one.</summary>
public sealed class XpBar : Widget
{
    private const float Fills = 0.5f;

    private static readonly Face Badge = Theme.Plate(Theme.Sun), Trough = Theme.Plate(Theme.Ink.Fade(0.5f), 8), Full = Theme.Plate(Theme.Sun, 5);

    private readonly Text level = new("", Theme.Figures(38), Theme.Ink), count = new("", Theme.Figures(28));
    private readonly Bar bar = new(Trough, Full) { Left = 96, Width = 170, Height = 26 };
    private float from, to;
    private double fillsSince = double.NegativeInfinity;

    public XpBar()
    {
        (Width, Height) = (354, 72);
        Children.Add(new Plate(Badge) { Left = 0, Width = 80, Height = 72, Children = { level } });
        Children.Add(count);
        count.Left = 282;
        Children.Add(bar);
        Setup();
    }

    private static LevelingSettings? Table => Leveling.Instance.Settings;

    /// <param name="xp">All points so far; null: the player's.</param>
    public void Setup(int? xp = null)
    {
        int points = xp ?? Leveling.Instance.CurrentXp;
        if (Table?.GetLevelInfoByXp(points) is not { } row) return;
        bool isTop = row.LevelNum >= Table.MaxLevel || row.XpNeeded <= 0;
        int needed = isTop ? Table.GetLevelInfo(Table.MaxLevel - 1)?.XpNeeded ?? 0 : row.XpNeeded;
        int inside = isTop ? needed : Table.GetCurrentLevelXp(points, false);
        level.Value = row.LevelNum.ToString(CultureInfo.InvariantCulture);
        (from, to, fillsSince) = (0, needed > 0 ? (float)inside / needed : 1, double.NegativeInfinity);
        count.Value = $"{inside}/{needed}";
    }

    /// <summary>Grows to what the player has now; a level just reached stays full.</summary>
    public void FillUp(int before, int now)
    {
        Setup(before);
        if (Table?.GetLevelInfoByXp(before) is not { XpNeeded: > 0 } row || row.LevelNum >= Table.MaxLevel) return;
        int inside = Table.GetCurrentLevelXp(now, true);
        (from, to, fillsSince) = (to, (float)inside / row.XpNeeded, Canvas?.Root?.World.Time.UnscaledNow ?? 0);
        count.Value = $"{inside}/{row.XpNeeded}";
    }

    protected override Vector2 MeasureContent(float maxWidth) => new(Width, Height);

    protected override void Draw(Brush brush)
    {
        float t = Math.Clamp((float)((Canvas?.Root?.World.Time.UnscaledNow ?? 0) - fillsSince) / Fills, 0, 1);
        bar.Value = from + (to - from) * t;
    }
}
