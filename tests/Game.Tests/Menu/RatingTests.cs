/*
 * Takes a RateWindow through both of its answers, a star and the close button, with the test class
 * itself as the client that is told when the window hides. The same window is set up twice, so the
 * callback count runs on from 1 to 2.
 */
using Corvane.Dravolin.Screens.Popups;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public sealed class RatingTests : IRateWindowClient
{
    private int heard;

    void IRateWindowClient.DialogRatePopupHideCallback() => heard++;

    [Fact]
    public void A_rating_is_thanked_and_a_closed_window_may_ask_again()
    {
        World world = Worlds.New(1);
        RateWindow window = world.Create("rate").Add(new RateWindow());
        window.Setup(this);
        world.Run(1);
        Assert.True(world.Ui.Press("star3"));
        Assert.True(window.IsUp);
        // The thanks stay up for a while: the window still stands 1.9 s after the press and is
        // gone 1 s later, and the client hears nothing before that.
        world.Run(1.9f);
        Assert.Equal((true, 0), (window.IsUp, heard));
        world.Run(1);
        Assert.Equal((false, 1), (window.IsUp, heard));

        GameData.SetInt(Core.ShowRateDialogKey, 1);
        GameData.SetInt(Core.SessionsStartedSinceRate, 7);
        window.Setup(this);
        world.Run(1);
        Assert.True(world.Ui.Press("close"));
        world.Run(1);
        GameData.GetInt(Core.ShowRateDialogKey, out int asks);
        GameData.GetInt(Core.SessionsStartedSinceRate, out int starts);
        Assert.Equal((false, 2, 0, 0), (window.IsUp, heard, asks, starts));
    }
}
