using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Achievements;

/// <summary>All achievements of one category, with the number completed and a mark for coins to claim.</summary>
internal sealed class AchievementCategory : Button
{
    public const float Step = 128;
    private const float TileHeight = 114, RingSize = 88;

    private static readonly Colour Plum = Colour.Hex("#28053C"), Violet = Colour.Hex("#5A1277");
    private static readonly Face Idle = Theme.Panel(Plum.Fade(0.6f), 24), Open = Theme.Panel(Theme.White, 24).Raised(12, 26, 0.3f);

    private readonly AchievementProgress progress;
    private readonly Ring way = new(RingSize, Theme.Sun, Theme.White.Fade(0.16f)) { Thickness = 10, Left = 18 };
    private readonly Image picture = new();
    private readonly Text title, count = new("", Theme.Name(26)) { MaxWidth = 300 };
    private readonly Group badge = new() { Right = -10, Top = -12 };
    private bool isActive;

    public AchievementCategory(AchievementCategoryDefinition category, AchievementProgress progress)
    {
        (Category, this.progress, Name, Height, IsUpright) = (category, progress, "category" + category.CategoryType, TileHeight, true);
        title = new Text(Loc.Get(category.Title), Theme.Name(31, 800)) { MaxWidth = 300 };
        way.Children.Add(picture);
        Children.Add(way);
        Children.Add(new Column(8) { Left = 124, Align = Align.Start, Children = { title, count } });
        Children.Add(badge);
        Refresh();
    }

    public AchievementCategoryDefinition Category { get; }

    /// <summary>All its coins have been paid.</summary>
    public bool IsPaid { get; private set; }

    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            Refresh();
        }
    }

    /// <summary>Updates the numbers. The ring counts every stage, because some achievements take a year.</summary>
    public void Refresh()
    {
        int all = 0, paid = 0, stages = 0, paidStages = 0, waiting = 0;
        foreach (AchievementDefinition achievement in Database.Achievements!.GetAchievementsByCategory(Category.CategoryType))
        {
            all++;
            if (progress.IsPaid(achievement)) paid++;
            stages += achievement.Stages.Length;
            paidStages += progress.StageOf(achievement);
            if (progress.IsClaimable(achievement)) waiting++;
        }
        IsPaid = paid == all;
        (way.Value, way.Colour, way.Ground) = ((float)paidStages / stages, IsPaid ? Theme.Mint : isActive ? Theme.Berry : Theme.Sun,
            isActive ? Theme.Mist : Theme.White.Fade(0.16f));
        bool isTrophy = Category.Picture.StartsWith("Trophies/", StringComparison.Ordinal) && !IsPaid;
        picture.Texture = IsPaid ? Icons.Check : new Texture(Category.Picture);
        (picture.Width, picture.Height) = isTrophy ? (46, 58) : (38, 38);
        picture.Tint = isTrophy || !isActive ? Theme.White : Violet;
        // The number of stages grows with each claim, long before the first achievement is complete.
        count.Value = paidStages > paid ? string.Format(Loc.Get("stages_claimed"), paidStages, paid, all)
            : $"{Loc.Get("label_completed")}: {paid} / {all}";
        title.Colour = isActive ? Theme.Ink : Theme.White;
        count.Colour = title.Colour.Fade(0.7f);
        IsMain = waiting > 0 && !isActive;
        badge.Children.Clear();
        if (waiting > 0) badge.Children.Add(Signs.Badge(waiting));
    }

    protected override void Draw(Brush brush) => brush.Plate(Frame, isActive ? Open : Idle, Colour.White);
}
