using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Marks something as done while the player watches: its icon grows and settles, and a wave of light spreads from it.</summary>
public static class Stamp
{
    private const float GrowTime = 0.5f, SettleTime = 1 / 6f, WaveTime = 1; // seconds
    private const float Largest = 1.5f;

    private static readonly Face Wave = new(Colour.White.Fade(0.25f)) { Radius = 1000, RimWidth = 10, Rim = Colour.White.Fade(0.8f) };

    /// <param name="sign">Must already be on the screen.</param>
    public static void Press(Widget sign)
    {
        sign.Animate(Change.Scale, 0, Largest, GrowTime, Ease.Sine, then: () =>
        {
            sign.Animate(Change.Scale, Largest, 1, SettleTime, Ease.Sine);
            var wave = new Plate(Wave) { Fill = 0 };
            sign.Children.Insert(0, wave);
            wave.Animate(Change.Scale, 1, 3, WaveTime);
            wave.Animate(Change.Alpha, 1, 0, WaveTime, then: () => sign.Children.Remove(wave));
        });
    }

    /// <summary>Makes an icon land hard with sparks, for example when something is paid.</summary>
    public static void Strike(Widget sign)
    {
        sign.Animate(Change.Scale, 2.2f, 1, 0.35f, Ease.Pop);
        Burst.At(sign, Theme.Mint);
    }
}
