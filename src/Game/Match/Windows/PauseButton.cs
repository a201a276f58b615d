using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The pause button at the top right, visible while the ball is in play.</summary>
public sealed class PauseButton : GameWindow
{
    /// <summary>How far it reaches from the right edge, in canvas units.</summary>
    internal const float Reach = GameScore.Left + Wide + 12;

    /// <summary>Wide enough for a thumb. It is as high as the score.</summary>
    private const float Wide = 84;

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            new PlateButton("pause", Icons.Pause)
            {
                Right = GameScore.Left, Top = GameScore.Top - 2, Width = Wide, Height = GameScore.Height + 4, Comes = From.Above,
                Clicked = () => World.First<IMatchFlow>()?.PauseClicked(),
            },
        },
    };
}
