/*
 * Builds the feast that closes a daily cycle and hands it to Celebration.Hold, which runs it.
 * Present chooses between two forms by end.DivisionUp: the shield of the old division, which turns
 * into the new one, or a ring of five icons. Bonus makes the plate that tells whether rewards are
 * doubled in either form.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>Celebrates the end of a daily cycle: a new division, or just the next ring.</summary>
public static class DivisionUp
{
    private static readonly Face
        First = Theme.Disc(Theme.Sun).Raised() with { EdgeDepth = 10, Edge = Theme.SunEdge },
        Others = Theme.Disc(Theme.White).Raised() with { EdgeDepth = 10, Edge = Colour.Hex("#E3A9B5") };

    public static IEnumerator<Wait> Present(World world, CycleEnd end)
    {
        // It is created in both cases because Flash refers to it. After a mere new cycle it isn't
        // the picture, so changing its texture there doesn't alter what Ring built.
        var shield = new Image(DailyChallengeLadder.Shield(end.From)) { Width = 420, Height = 520 };
        Widget picture = end.DivisionUp ? shield : Ring();
        string words = Loc.Get(end.DivisionUp ? $"division_{end.To}" : "challenge_new_cycle");
        return Celebration.Hold(world, new Feast(Backgrounds.Coral, _ => picture, words)
        {
            Gift = Bonus(end.DoubleRewards), IsJoyful = end.DivisionUp, Sound = SoundType.LevelUpShield,
            Company = end.DivisionUp ? stage => Winners.Beside(CupFinished.Mine(GameModeType.DailyChallenges), stage) : null,
            Flash = () => shield.Texture = DailyChallengeLadder.Shield(end.To),
        });
    }

    /// <summary>A picture of five new levels.</summary>
    private static Widget Ring()
    {
        Texture[] signs = [Icons.Shoot, Icons.Boot, Icons.Target, Icons.Glove, Icons.Sprint];
        var ring = new Group { Width = 900, Height = 560 };
        // Five icons at 72 degrees make a full turn, so another number of icons needs another
        // angle. The first one is at -90 degrees, the top: its centre is (450, 90), and with size
        // 168 it gets Left 366 and Top 6.
        for (int i = 0; i < signs.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos((i * 72 - 90) * MathF.PI / 180);
            float size = i == 0 ? 168 : 140;
            ring.Children.Add(new Plate(i == 0 ? First : Others)
            {
                Left = 450 + 350 * cos - size / 2, Top = 290 + 200 * sin - size / 2, Width = size, Height = size,
                Children = { Widgets.Icon(signs[i], size * 0.56f, i == 0 ? Theme.Ink : Colour.Hex("#D32548")) },
            });
        }
        return ring;
    }

    /// <summary>
    /// The factor and the sentence depend on the same flag, so they can't contradict each other.
    /// </summary>
    private static Widget Bonus(bool isDouble) => new Plate(Theme.Plate(Theme.Ink, 16))
    {
        Height = 84,
        Children =
        {
            new Row(26)
            {
                Children =
                {
                    new Plate(Theme.Plate(isDouble ? Theme.Aqua : Theme.Haze, 16))
                    {
                        Width = 104, Height = 84, Children = { new Text(isDouble ? "×2" : "×1", Theme.Display(54), Theme.Ink) },
                    },
                    new Text(Loc.Get(isDouble ? "challenge_bonus_active" : "challenge_bonus_inactive"), Theme.Display(42)) { Right = 40 },
                },
            },
        },
    };
}
