using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match;

/// <summary>The area covered by the score and clock at the top left and the pause button at the top right, in canvas units.</summary>
internal static class HudReach
{
    public const float FromLeft = GameTime.End, FromTop = GameScore.Bottom, FromRight = PauseButton.Reach;
    /// <summary>The hints at the bottom, where a level has them.</summary>
    public const float FromBottom = Theme.MarginBottom + 96;

    public static bool Covers(Rect ground, Vector2 picture) =>
        ground.Y < FromTop && (ground.X < FromLeft || ground.Right > picture.X - FromRight);
}
