using Corvane.Dravolin.Practice;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>What the level is about: its little stage, its name, and what is to be done there.</summary>
internal sealed class LevelPoster : Group
{
    private const float StageWidth = 918, StageHeight = 594, Rim = 14, WordsWidth = 740;

    private static readonly Face Paper = new(Theme.White) { ShadowDrop = 26, ShadowBlur = 50, Shadow = Theme.Ink.Fade(0.45f) };
    private static readonly Face Sky = new(Gradient.Down((0, Colour.Hex("#2FA8FF")), (1, Colour.Hex("#BFE9FF"))));

    public LevelPoster(LevelOrder order, InputState input)
    {
        Fill = 0;
        bool swipes = PlayerSettings.Swipe && PlayerSettings.OnlyPoints(input);
        string todo = order.CareerDef is { } level
            ? swipes ? level.LocalizedLongDescriptionSwipe : level.LocalizedLongDescription
            : swipes ? order.Def.DescriptionLongSwipe : order.Def.DescriptionLong;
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
                new Column(36)
                {
                    Width = WordsWidth, Align = Align.Start,
                    Children =
                    {
                        new Text(order.CareerDef?.LocalizedTitle ?? order.Def.Title, Theme.Display(110)) { Wraps = true, MaxWidth = WordsWidth },
                        new Text(todo, Theme.Body(38)) { Wraps = true, MaxWidth = WordsWidth },
                    },
                },
            },
        });
    }
}
