/*
 * Shows the rewards of FreeCoins as a ladder of plates, collects the next one when the boost
 * button is clicked, and counts down to the restart. Show creates the FreeCoins object that the
 * other methods read, so it has to run before a click or an update. UpdateVisuals rebuilds the
 * plates when the stage may have changed and ends with Tick, which Update otherwise calls alone to
 * refresh just the timer and the button.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Shop;

/// <summary>Free coins for watching ads. Only available if the game has ads, which it currently doesn't.</summary>
public sealed class RewardedAdCycle : GameWindow
{
    private const float StageHeight = 96;

    private static readonly Face Ground = Theme.Panel(Theme.White, 32).Raised(30, 60, 0.45f);
    private static readonly Face Taken = Theme.Panel(Theme.Done, 18), Next = Theme.Panel(Theme.Sun, 18), Ahead = Theme.Panel(Theme.Mist, 18);

    private readonly Column stages = new(12) { Left = 48, Right = 48, Top = 150, Align = Align.Stretch };
    private readonly Text timer = new("", Theme.Figures(30), Theme.BodyOnWhite) { Bottom = 172 };
    private PlateButton boost = null!;
    private FreeCoins coins = null!;

    /// <summary>
    /// The pattern is also false when there is no ad factory, so callers need no null check.
    /// </summary>
    private static bool IsLoaded => IAdFactory.Instance is { IsRewardedLoaded: true };

    protected override Canvas Build() => new(WindowLayers.Popup)
    {
        TakesKeys = true, Solid = true, Back = Hide,
        Children =
        {
            Dialog.Shade(Hide),
            new Plate(Ground)
            {
                Width = 620, Height = 960, Solid = true, Comes = From.Small,
                Children =
                {
                    new Text(Loc.Get("label_free_coins"), Theme.Display(58), Theme.Ink) { Top = 50 }, stages, timer,
                    new Row(24)
                    {
                        Left = 48, Right = 48, Bottom = 52, Height = 100,
                        Children =
                        {
                            new PlateButton("close", Loc.Get("label_back"), Theme.WhiteButton, 40) { Grow = 1, Clicked = Hide },
                            (boost = new PlateButton("boost", Loc.Get("watch_ad"), Theme.SunButton, 44, Icons.Play)
                            {
                                Grow = 1, Clicked = BoostClicked,
                            }),
                        },
                    },
                },
            },
        },
    };

    public override void Show()
    {
        // Has to come before UpdateVisuals, which reads the stage from it.
        coins = new FreeCoins();
        UpdateVisuals();
        base.Show();
    }

    private void BoostClicked()
    {
        // Without a positive amount, nothing is announced and the plates stay as they are.
        if (coins.Take() is not (> 0 and var paid)) return;
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        MainMenu.Instance?.TopLeftMenu.UpdateCurrency(paid);
        UpdateVisuals();
        // Comes after the rebuild, because the earlier plates are gone by then. Reward 0 is the
        // last child, so ^1 at stage 1 is the plate of reward 0, the one below the new stage.
        Burst.At(stages.Children[^coins.Stage], Theme.Mint);
    }

    /// <summary>The smallest reward is at the bottom.</summary>
    private void UpdateVisuals()
    {
        stages.Children.Clear();
        // With five rewards and stage 2, this adds 4 and 3 as Ahead, 2 as Next, then 1 and 0 as
        // Taken. Once the stage equals the count, no plate is Next.
        for (int i = FreeCoins.All.Count - 1; i >= 0; i--)
            stages.Children.Add(new Plate(i < coins.Stage ? Taken : i == coins.Stage ? Next : Ahead)
            {
                Height = StageHeight,
                Children =
                {
                    new Row(16)
                    {
                        Children =
                        {
                            Widgets.Icon(i < coins.Stage ? Icons.Check : Signs.Coin, 52),
                            new Text($"{FreeCoins.All[i]}", Theme.Figures(44), i < coins.Stage ? Theme.White : Theme.Ink),
                        },
                    },
                },
            });
        Tick();
    }

    private void Tick()
    {
        timer.Value = coins.Stage == 0 ? "" : string.Format(Loc.Get("reset_in"), Utils.FormatTime(coins.TimeLeft));
        // Needs both a reward that is left and a loaded ad. The caption below depends on the ad
        // alone.
        boost.Enabled = coins.Stage < FreeCoins.All.Count && IsLoaded;
        boost.Text = Loc.Get(IsLoaded ? "watch_ad" : "label_loading");
    }

    protected override void Update()
    {
        if (IsHidden) return;
        if (coins.BeginAnewWhenDue()) UpdateVisuals();
        else Tick();
    }
}
