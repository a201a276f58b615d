using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Confetti in six colours that never stops falling.</summary>
public sealed class Confetti : Widget
{
    private const int Scraps = 120;
    /// <summary>Width of a piece relative to its length. It looks narrower or wider while it turns.</summary>
    private const float Breadth = 0.4f;

    private static readonly Colour[] Colours = [Theme.Sun, Theme.Coral, Theme.Aqua, Theme.White, Theme.Mint, Colour.Hex("#FF5FA8")];

    /// <summary>
    /// PERF: all pieces share one picture. As plates, each would consist of nine parts, and a thousand of them would take as long as the screen
    /// behind.
    /// </summary>
    private static readonly Drawing Scrap = new("scrap", 24, 24 * Breadth, [new Stroke("M5 1 H23 L19 8.6 H1 Z") { Fill = Colour.White }]);

    protected override void Draw(Brush brush)
    {
        float now = (float)(Now % 10_000);
        Matrix3x2 before = brush.Transform;
        for (int i = 0; i < Scraps; i++)
        {
            float share = i * 0.618034f % 1, fall = (i * 0.37f + now * (0.07f + i % 5 * 0.012f)) % 1;
            float size = 17 + i * 7 % 24 * 1.2f, turn = MathF.Abs(MathF.Cos(now * (1.5f + i % 4) + i));
            Vector2 at = new(Frame.X + share * Frame.Width + 40 * MathF.Sin(now + i), Frame.Y - 40 + fall * (Frame.Height + 80));
            brush.Transform = Matrix3x2.CreateScale(1, (0.15f + 0.55f * turn) / Breadth, at) * before;
            brush.Picture(Scrap, new Rect(at.X, at.Y, size, size * Breadth), Colours[i % Colours.Length]);
        }
        brush.Transform = before;
    }
}
