using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>At the top right while the ball is in play.</summary>
public sealed class PauseButton : GameWindow
{
    /// <summary>From the right edge of the picture; canvas units.</summary>
    internal const float Reach = GameScore.Left + Wide + 12;

    /// <summary>As high as the score beside it, and wide enough for a thumb.</summary>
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
