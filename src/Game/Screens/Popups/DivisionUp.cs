using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Screens.Daily;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>A day of challenges is over: up a division, or simply on to the next ring.</summary>
internal static class DivisionUp
{
    public static IEnumerator<Wait> Present(World world, CycleEnd end)
    {
        var shield = new Image(DailyLadder.Shield(end.From)) { Width = 420, Height = 520 };
        Widget picture = end.DivisionUp ? shield : new Image(Icons.Target) { Width = 380, Height = 380 };
        return Celebration.Hold(world, new Feast(Backgrounds.Coral, picture, Loc.Get(end.DivisionUp ? $"division_{end.To}" : "challenge_new_cycle"))
        {
            Gift = Bonus(end.DoubleRewards), IsJoyful = end.DivisionUp, Sound = SoundType.LevelUpShield,
            Flash = () => shield.Texture = DailyLadder.Shield(end.To),
        });
    }

    private static Widget Bonus(bool isDouble) => new Plate(Theme.Plate(Theme.Ink, 16))
    {
        Height = 84,
        Children =
        {
            new Row(26)
            {
                Children =
                {
                    new Plate(Theme.Plate(isDouble ? Theme.Aqua : Theme.Haze, 16)) { Width = 104, Height = 84, Children = { new Text(isDouble ? "×2" : "×1", Theme.Display(54), Theme.Ink) } },
                    new Text(Loc.Get(isDouble ? "challenge_bonus_active" : "challenge_bonus_inactive"), Theme.Display(42)) { Right = 40 },
                },
            },
        },
    };
}
