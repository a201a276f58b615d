using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Practice;

/// <summary>The coins at the end of a row: yellow if they can be claimed, green once they are paid.</summary>
internal sealed class RewardTile : PracticeTile
{
    private static readonly Face
        Waiting = Theme.Panel(Theme.Sun, 16).Raised(12, 24), Paid = Theme.Panel(Theme.Done, 16), Ahead = Theme.Panel(Theme.Locked, 16);

    public RewardTile(PratciseRewardDefinition reward, float width) : base(width)
    {
        DrillState state = DrillBook.StateOf(reward);
        Name = "reward" + reward.Id;
        (Ground, Colour ink) = state switch
        {
            DrillState.Open => (Waiting, Theme.Ink), DrillState.Done => (Paid, Theme.White), _ => (Ahead, Theme.LockedText),
        };
        Children.Add(new Column(10)
        {
            Children =
            {
                state == DrillState.Done ? Widgets.Icon(Icons.Check, 72, Theme.White) : new Image(Signs.Coin) { Width = 76, Height = 76 },
                new Text(CurrencyText.ConvertCoinsToText(reward.Coins), Theme.Figures(38), ink),
            },
        });
        if (state == DrillState.Open) this.Animate(Change.Scale, 0.9f, 1, Theme.Standard, Ease.Pop);
    }

    /// <summary>The picture for the panel.</summary>
    public static Widget Picture => new Group
    {
        Fill = 0,
        Children =
        {
            new Plate(new Face(Gradient.Down((0, Colour.Hex("#FFE97A")), (1, Colour.Hex("#FFB01F")))) { Radius = 36 })
            {
                Left = 0, Top = 0, Right = -50, Bottom = -50,
            },
            new Rays(0.3f) { Fill = 0 },
            new Image(Signs.Coin) { Width = 190, Height = 190 },
        },
    };
}
