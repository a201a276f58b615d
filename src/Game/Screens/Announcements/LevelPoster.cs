using Corvane.Dravolin.Practice;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>A picture of the level and its name. The level itself explains the task, when there is time to read.</summary>
internal sealed class LevelPoster : Group
{
    private const float StageWidth = 918, StageHeight = 594, Rim = 14, WordsWidth = 740;

    private static readonly Face Paper = new(Theme.White) { ShadowDrop = 26, ShadowBlur = 50, Shadow = Theme.Ink.Fade(0.45f) };
    private static readonly Face Sky = new(Gradient.Down((0, Colour.Hex("#2FA8FF")), (1, Colour.Hex("#BFE9FF"))));

    public LevelPoster(LevelOrder order)
    {
        Fill = 0;
        Children.Add(new Row(70)
        {
            Top = 190,
            Children =
            {
                new Plate(Paper)
                {
                    Width = StageWidth + 2 * Rim, Height = StageHeight + 2 * Rim, Rotation = -2,
                    Children = { new Plate(Sky) { Fill = Rim }, new Image(LevelCard.StageOf(order.Def.Image)) { Fill = Rim } },
                },
                new Text(order.CareerDef?.LocalizedTitle ?? order.Def.Title, Theme.Display(110)) { Width = WordsWidth, Wraps = true },
            },
        });
    }
}
