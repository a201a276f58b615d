using Corvane.Dravolin.Match.Windows;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match;

/// <summary>The area covered by the score and clock at the top left and the pause button at the top right, in canvas units.</summary>
internal static class HudReach
{
    public const float FromLeft = GameTime.End, FromTop = GameScore.Bottom, FromRight = PauseButton.Reach;

    public static bool Covers(Rect ground, Vector2 picture) =>
        ground.Y < FromTop && (ground.X < FromLeft || ground.Right > picture.X - FromRight);
}
