using System.Globalization;
using System.Text;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The background of all screens: light from above, five wide V shapes, and dots that grow towards the lower corners.</summary>
public static class Backgrounds
{
    private static readonly string Dots = DrawDots(); // first, because all the others contain it

    public static readonly Drawing Azure = Make("azure", "#2563FF", "#0B2BB5", "#071A78");
    public static readonly Drawing Ink = Make("ink", "#14267A", "#0A154C", "#00071F");

    public static readonly Drawing Teal = Make("teal", "#12B5C9", "#0A6FA8", "#0A3470");
    public static readonly Drawing Coral = Make("coral", "#FF5A6A", "#D32548", "#7E1033");
    public static readonly Drawing Berry = Make("berry", "#F0529F", "#B3268A", "#4B1166");
    public static readonly Drawing Sun = Make("sun", "#FFC400", "#FF8A1F", "#D94A12");

    /// <summary>Only the V shapes and dots, to lay over a picture.</summary>
    public static readonly Drawing Wedges = new("wedges", 1920, 1080, [.. WedgeStrokes(), new Stroke(Dots) { Fill = Colour.Hex("#071A7866") }]);

    /// <param name="name">Backgrounds with the same name share one picture.</param>
    /// <param name="marks">Additional shapes that make this background special.</param>
    public static Drawing Make(string name, string middle, string half, string edge, params Stroke[] marks)
    {
        Colour dark = Colour.Hex(edge);
        var light = new ColourField(new(960, 302), new(960 + 1824, 302 + 1026), true, (0, Colour.Hex(middle)), (0.55f, Colour.Hex(half)), (1, dark));
        return new Drawing("background-" + name, 1920, 1080,
            [new Stroke("M0 0H1920V1080H0Z") { Field = light }, .. WedgeStrokes(), new Stroke(Dots) { Fill = dark.Fade(0.55f) }, .. marks]);
    }

    private static IEnumerable<Stroke> WedgeStrokes()
    {
        float[] strength = [0.035f, 0.05f, 0.07f, 0.05f, 0.035f];
        for (int i = 0; i < 5; i++)
        {
            int x = 600 + i * 330;
            yield return new Stroke($"M{x} -60h150l260 700 260-700h150L{x + 410} 1180Z") { Fill = Colour.White.Fade(strength[i]) };
        }
    }

    private static string DrawDots()
    {
        var path = new StringBuilder();
        for (int y = 0; y < 17; y++)
            for (int x = 0; x < 30; x++)
            {
                float r = 8.5f * MathF.Max(0, (y - 3) / 14f) * (x < 15 ? 1 - x / 16f : (x - 14) / 16f);
                if (r <= 1) continue;
                Vector2 at = new(x * 66 + y % 2 * 33, 560 + y * 33);
                path.Append(CultureInfo.InvariantCulture, $"M{at.X - r} {at.Y}a{r} {r} 0 1 0 {2 * r} 0a{r} {r} 0 1 0 {-2 * r} 0Z");
            }
        return path.ToString();
    }
}
