using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Coins that fly from the button that paid them to the balance.</summary>
internal sealed class CoinFlight : Widget
{
    private const int Coins = 7;
    private const float Flies = 0.45f, Between = 0.03f, Spread = 34, Bends = 160, Large = 60, Small = 44;

    private readonly Vector2 from, to;
    private double begun = double.NaN;

    private CoinFlight(Vector2 from, Vector2 to) => (this.from, this.to, Fill) = (from, to, 0);

    /// <param name="purse">The balance, with its coin on the left.</param>
    public static void Send(Rect from, Widget purse)
    {
        if (purse.Canvas is not { } canvas || from.Width <= 0) return;
        var flight = new CoinFlight(from.Center, new Vector2(purse.Seen.X + purse.Seen.Height * 0.8f, purse.Seen.Center.Y));
        canvas.Children.Add(flight);
        flight.After(Flies + Coins * Between, () => canvas.Children.Remove(flight));
        purse.After(Flies, () => purse.Animate(Change.Scale, 1.12f, 1, Theme.Standard));
    }

    protected override void Draw(Brush brush)
    {
        if (double.IsNaN(begun)) begun = Now;
        for (int i = 0; i < Coins; i++)
        {
            float t = ((float)(Now - begun) - i * Between) / Flies;
            if (t is < 0 or > 1) continue;
            float way = Mathx.Smooth(t), size = float.Lerp(Large, Small, way);
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Coins);
            Vector2 apart = Spread * (1 - way) * new Vector2(cos, sin), bend = new(-Bends * MathF.Sin(way * MathF.PI), 0);
            Vector2 at = Vector2.Lerp(from, to, way) + apart + bend * (0.5f + i % 3 * 0.25f);
            brush.Picture(Signs.Coin, new Rect(at.X - size / 2, at.Y - size / 2, size, size), Colour.White);
        }
    }
}
