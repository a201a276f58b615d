using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Celebrations;

/// <summary>Celebrates a new player level: the old number turns into the new one, with the reward below.</summary>
public static class LevelUp
{
    public static IEnumerator<Wait> Present(World world, int from, int to)
    {
        LevelInfo? level = Database.Leveling?.GetLevelInfo(to);
        var number = new Text($"{from}", Theme.Display(250), Theme.Ink) { Top = 96 };
        var shield = new Group { Width = 420, Height = 520, Children = { new Image(Shield) { Fill = 0 }, number } };
        yield return Wait.For(Celebration.Hold(world, new Feast(Backgrounds.Teal, _ => shield, Loc.Get("levelup_title"))
        {
            Sound = SoundType.LevelUpArrows, Company = stage => Winners.Beside(CupFinished.Mine(GameModeType.Career_Basics), stage),
            Gift = level is { RewardKey.Length: > 0 } ? Gift(level, Database.Leveling!.CoinsFor(from, to), to - from) : null,
            Flash = () =>
            {
                number.Value = $"{to}";
                AudioManager.Instance?.PlaySoundOfType(SoundType.LevelUpShield, 0);
            },
        }));
        int coins = Leveling.Instance.ClaimXp(); // also after a lesson, without the menu
        MainMenu.Instance?.TopLeftMenu.UpdateCurrency(coins);
    }

    /// <summary>Celebrates levels reached in lessons played without returning to the map.</summary>
    public static IEnumerator<Wait> PresentNew(World world)
    {
        Leveling levels = Leveling.Instance;
        if (levels.HasNewLevel) yield return Wait.For(Present(world, levels.ClaimedLevel, levels.CurrentLevel));
    }

    private static readonly Drawing Shield = new("level-shield", 420, 520,
    [
        new Stroke("M210 20L390 70V270Q390 420 210 500Q30 420 30 270V70Z") { Fill = Theme.SunEdge },
        new Stroke("M210 8L390 58V256Q390 404 210 484Q30 404 30 256V58Z") { Fill = Colour.Hex("#FFF0A0") },
        new Stroke("M210 24L375 70V256Q375 392 210 467Q45 392 45 256V70Z") { Fill = Colour.Hex("#E8A800") },
        new Stroke("M210 44L356 85V256Q356 377 210 446Q64 377 64 256V85Z") { Fill = Theme.Sun },
        new Stroke("M210 44L356 85V256Q356 377 210 446Z") { Fill = Colour.Hex("#FFB800") },
        new Stroke("M64 256V85L210 44L330 78L92 340Q64 302 64 256Z") { Fill = Colour.White.Fade(0.22f) },
    ]);

    /// <param name="coins">For all levels since the last celebration.</param>
    /// <param name="levels">Number of these levels. Shown if there are several, because the bar only promised the coins of one.</param>
    private static Widget Gift(LevelInfo level, int coins, int levels) => new Plate(Theme.Plate(Theme.White, 18))
    {
        Height = 96,
        Children =
        {
            new Row(24)
            {
                Padding = new Vector2(40, 0),
                Children =
                {
                    coins > 0 ? Widgets.Icon(Signs.Coin, 62) : Widgets.Icon(level.RewardSprite, 62, Theme.Azure),
                    new Column(2)
                    {
                        Align = Align.Start,
                        Children =
                        {
                            new Text(levels > 1 ? string.Format(Loc.Get("levelup_several"), levels) : Loc.Get("levelup_unlocked"),
                                Theme.Body(24, 700), Theme.BodyOnWhite),
                            new Text(string.Format(Loc.Get(level.RewardKey), coins), Theme.Display(42), Theme.Ink),
                        },
                    },
                },
            },
        },
    };
}
