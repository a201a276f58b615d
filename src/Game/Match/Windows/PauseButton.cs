using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>At the top right while the ball is in play.</summary>
public sealed class PauseButton : GameWindow
{
    protected override Canvas Build()
    {
        PlateButton button = PlateButton.Icon("pause", Icons.Pause, 0.7f);
        (button.Right, button.Top) = (Theme.MarginX, Theme.MarginTop);
        button.Clicked = () => World.First<IMatchFlow>()?.PauseClicked();
        return new Canvas(MatchLayers.Hud) { Children = { button } };
    }
}
