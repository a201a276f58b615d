using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Tournament;

/// <summary>The line from a tie to the next one of its winner. The player's own way is brighter.</summary>
internal sealed class Connector(Vector2 from, Vector2 to, bool isMine) : Widget
{
    private static readonly Colour Dim = Colour.White.Fade(0.34f);

    private const float GrowsIn = 0.6f;

    private double growsFrom = double.NegativeInfinity;

    public void Lengthen(float delay) => growsFrom = Canvas!.Root!.World.Time.UnscaledNow + delay;

    protected override void Draw(Brush brush)
    {
        float grown = Math.Clamp((float)(Canvas!.Root!.World.Time.UnscaledNow - growsFrom) / GrowsIn, 0, 1);
        if (grown <= 0) return;
        Vector2 corner = new(Frame.X, Frame.Y), start = from + corner, end = to + corner;
        float middle = (start.X + end.X) / 2, width = isMine ? 13 : 9;
        Colour colour = isMine ? Colour.White : Dim;
        Line(start, new(middle + width / 2, start.Y), 0);
        Line(new(middle, start.Y), new(middle, end.Y), 1);
        Line(new(middle - width / 2, end.Y), end, 2);

        void Line(Vector2 a, Vector2 b, int part)
        {
            float share = Math.Clamp(3 * grown - part, 0, 1);
            if (share > 0) brush.Ribbon([a, Vector2.Lerp(a, b, share)], width, width, colour, colour);
        }
    }
}
