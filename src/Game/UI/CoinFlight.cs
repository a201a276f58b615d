/*
 * Lays a temporary widget over the canvas that flies seven coins, one shortly after the other,
 * from a rectangle to the purse, which pulses at about the time the first one lands.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Coins that fly from the button that paid them to the balance.</summary>
internal sealed class CoinFlight : Widget
{
    private const int Coins = 7;
    private const float FlightTime = 0.45f, TimeBetweenCoins = 0.03f; // seconds
    private const float Spread = 34; // distance between the coins at the start
    private const float Curve = 160; // how far the path bends to the left
    private const float SizeAtStart = 60, SizeAtEnd = 44;

    private readonly Vector2 from, to;
    private double begun = double.NaN;

    private CoinFlight(Vector2 from, Vector2 to) => (this.from, this.to, Fill) = (from, to, 0);

    /// <param name="purse">The balance, with its coin on the left.</param>
    public static void Send(Rect from, Widget purse)
    {
        // The rectangle must use the same coordinates as purse.Seen, because the path runs
        // straight from one to the other before it is bent.
        if (purse.Canvas is not { } canvas || from.Width <= 0) return;
        var flight = new CoinFlight(from.Center, new Vector2(purse.Seen.X + purse.Seen.Height * 0.8f, purse.Seen.Center.Y));
        canvas.Children.Add(flight);
        // The last coin starts after 6 * 0.03 = 0.18 s and needs 0.45 s, so it lands at 0.63 s.
        // Removal at 0.66 s leaves 0.03 s for the first Draw, which starts the coins' clock.
        flight.After(FlightTime + Coins * TimeBetweenCoins, () => canvas.Children.Remove(flight));
        purse.After(FlightTime, () => purse.Animate(Change.Scale, 1.12f, 1, Theme.Standard));
    }

    protected override void Draw(Brush brush)
    {
        if (double.IsNaN(begun)) begun = Now;
        for (int i = 0; i < Coins; i++)
        {
            float t = ((float)(Now - begun) - i * TimeBetweenCoins) / FlightTime;
            // Skips coins that haven't started yet or have already landed.
            if (t is < 0 or > 1) continue;
            float way = Mathx.Smooth(t), size = float.Lerp(SizeAtStart, SizeAtEnd, way);
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Coins);
            // The ring of coins closes as way nears 1, and the bend vanishes at both ends, so the
            // coins meet at the target.
            Vector2 apart = Spread * (1 - way) * new Vector2(cos, sin), bend = new(-Curve * MathF.Sin(way * MathF.PI), 0);
            // Spreads the coins over three paths, which bend by 80, 120 or 160 at the middle.
            Vector2 at = Vector2.Lerp(from, to, way) + apart + bend * (0.5f + i % 3 * 0.25f);
            brush.Picture(Signs.Coin, new Rect(at.X - size / 2, at.Y - size / 2, size, size), Colour.White);
        }
    }
}
