using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Scraps of six colours that sail down for ever.</summary>
public sealed class Confetti : Widget
{
    private const int Scraps = 120;

    private static readonly Colour[] Colours = [Theme.Sun, Theme.Coral, Theme.Aqua, Theme.White, Theme.Mint, Colour.Hex("#FF5FA8")];
    private static readonly Face[] Papers = [.. Colours.Select(colour => new Face(colour) { Lean = 0.4f })];

    protected override void Draw(Brush brush)
    {
        float now = (float)((Canvas?.Root?.World.Time.UnscaledNow ?? 0) % 10_000);
        for (int i = 0; i < Scraps; i++)
        {
            float share = i * 0.618034f % 1, fall = (i * 0.37f + now * (0.07f + i % 5 * 0.012f)) % 1;
            float size = 12 + i * 7 % 24, turn = MathF.Abs(MathF.Cos(now * (1.5f + i % 4) + i));
            Vector2 at = new(Frame.X + share * Frame.Width + 40 * MathF.Sin(now + i), Frame.Y - 40 + fall * (Frame.Height + 80));
            brush.Plate(new Rect(at.X, at.Y, size, size * (0.15f + 0.55f * turn)), Papers[i % Papers.Length], Colour.White);
        }
    }
}
