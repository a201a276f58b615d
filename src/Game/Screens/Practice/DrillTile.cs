using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Practice;

/// <summary>A drill as a photo with its name below. Dark while it is locked.</summary>
internal sealed class DrillTile : PracticeTile
{
    private const float Rim = 8, NameHeight = 46, Narrow = 260;

    private static readonly Face
        White = Theme.Panel(Theme.White, 16).Raised(12, 24), Sun = Theme.Panel(Theme.Sun, 16).Raised(12, 24), Dark = Theme.Panel(Theme.Locked, 16),
        DoneBadge = Theme.Disc(Theme.Done), LockBadge = Theme.Disc(Theme.Ink);

    public DrillTile(PratciseDefinition drill, float width) : base(width)
    {
        DrillState state = DrillBook.StateOf(drill);
        bool isLocked = state == DrillState.Locked;
        Name = "drill" + drill.Id;
        Ground = isLocked ? Dark : state == DrillState.Open ? Sun : White;
        Children.Add(new Clip
        {
            Left = Rim, Right = Rim, Top = Rim, Bottom = NameHeight,
            Children =
            {
                new Plate(new Face(Gradient.Down((0, Theme.Sky), (1, Colour.Hex("#BFE9FF"))))) { Fill = 0 },
                new Image(LevelCard.StageOf(drill.Image)) { Left = 0, Right = 0, Bottom = -42, Height = (width - 2 * Rim) * 0.647f },
                new Plate(new Face(Theme.Night.Fade(0.55f))) { Fill = 0, Visible = isLocked },
            },
        });
        Children.Add(new Text(drill.Title, Theme.Display(width < Narrow ? 25 : 30), isLocked ? Theme.Haze : Theme.Ink)
        {
            Left = 8, Right = 8, Bottom = 8, Height = 30, Align = Align.Center,
        });
        if (state == DrillState.Open) return;
        Children.Add(new Plate(isLocked ? LockBadge : DoneBadge)
        {
            Right = -6, Top = -6, Width = 46, Height = 46,
            Children = { Widgets.Icon(isLocked ? Icons.Lock : Icons.Check, 26, isLocked ? Theme.Haze : Theme.White) },
        });
    }
}
