using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Tournament;

/// <summary>From a tie to the one its winner goes to; the player's own way is bright.</summary>
internal sealed class Connector(Vector2 from, Vector2 to, bool isMine) : Widget
{
    private static readonly Colour Dim = Colour.Hex("#7A2A00").Fade(0.42f);

    protected override void Draw(Brush brush)
    {
        Vector2 corner = new(Frame.X, Frame.Y), start = from + corner, end = to + corner;
        float middle = (start.X + end.X) / 2, width = isMine ? 13 : 9;
        Colour colour = isMine ? Colour.White : Dim;
        Line(start, new(middle + width / 2, start.Y));
        Line(new(middle, start.Y), new(middle, end.Y));
        Line(new(middle - width / 2, end.Y), end);

        void Line(Vector2 a, Vector2 b) => brush.Ribbon([a, b], width, width, colour, colour);
    }
}
