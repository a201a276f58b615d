using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>At the top right while the ball is in play.</summary>
public sealed class PauseButton : GameWindow
{
    /// <summary>From the right edge of the picture; canvas units.</summary>
    internal const float Reach = Theme.MarginX + 100;

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            new PlateButton("pause", Icons.Pause)
            {
                Right = Theme.MarginX, Top = Theme.MarginTop, Comes = From.Above, Clicked = () => World.First<IMatchFlow>()?.PauseClicked(),
            },
        },
    };
}
