/*
 * Checks the free coins, which are offered only while an ad provider is set, and the pictures of
 * other games. The first test visits the shop before and after a provider is put into a static
 * property, which Dispose clears again. The second builds six worlds on one data folder, each
 * acting as a start of the game, and records the picture that comes first.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Popups;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>The game has no video adverts. If a provider is added one day, the free coins must work.</summary>
public sealed class AdvertTests : IDisposable
{
    /// <summary>
    /// The provider is static, so it would stay set for tests that run later.
    /// </summary>
    public void Dispose() => IAdFactory.Instance = null;

    private sealed class Films : IAdProvider
    {
        public bool IsRewardedLoaded => true;
    }

    [Fact]
    public void Free_coins_only_appear_if_there_is_an_advert()
    {
        var player = new Visitor();
        player.Menu.GoTo(new Spot(MenuContext.Shop));
        player.Calm();
        Assert.Null(player.World.Ui.Find("free-coins"));

        IAdFactory.Instance = new Films();
        player.Start();
        player.Menu.GoTo(new Spot(MenuContext.Shop));
        player.Calm();
        int before = Currency.Instance.Coins;
        Assert.True(player.Press("free-coins"));
        for (int i = 0; i < 6; i++) player.Press("boost");
        Assert.Equal(before + 1500, Currency.Instance.Coins);
        ((HeadlessPlatform)player.World.Platform).UtcNow += TimeSpan.FromMinutes(59);
        // A new FreeCoins sees the stage that the presses reached, so the stage lives outside the
        // object. It holds for 59 minutes and is back at 0 after 60.
        Assert.Equal(5, new FreeCoins().Stage);
        ((HeadlessPlatform)player.World.Platform).UtcNow += TimeSpan.FromMinutes(1);
        Assert.Equal((0, 100), (new FreeCoins().Stage, new FreeCoins().Take()));
    }

    /// <summary>Each start shows another one first, and it stays the same during the session.</summary>
    [Fact]
    public void Pictures_of_other_games_alternate()
    {
        Texture picture = new("Posters/ball");
        string folder = Folders.New();
        List<int> first = [];
        for (int start = 0; start < 6; start++)
        {
            World world = Worlds.New(1, folder);
            GameData.SetInt(Core.CrossPromoThisSession, 0); // as the title screen does
            for (int opened = 0; opened < 2; opened++)
            {
                CrossPromo promo = world.Create("promo").Add(new CrossPromo([picture, picture, picture, null, picture]));
                promo.Show();
                if (opened == 0) first.Add(promo.Shown[promo.CurrentPage]);
                // At the first opening this compares a value with itself. At the second it proves
                // that reopening keeps the picture.
                Assert.Equal(first[^1], promo.Shown[promo.CurrentPage]);
                promo.ChangeIndex(increase: false);
                promo.ChangeIndex(increase: true);
                Assert.Equal(first[^1], promo.Shown[promo.CurrentPage]);
                world.Run(1);
                Assert.True(world.Ui.Press("promo3")); // the dot of the third page
                Assert.Equal(2, promo.CurrentPage);
                promo.Hide();
            }
            // The next world reads the same folder, so the progress must be written before this
            // one is replaced.
            world.Vault.Flush();
        }
        // The index goes down by one per start, skips the null at 3 and wraps around: 2, 1, 0,
        // then 4, then 2 again.
        Assert.Equal([2, 1, 0, 4, 2, 1], first);
    }
}
