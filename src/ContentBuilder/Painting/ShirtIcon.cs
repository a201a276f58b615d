using Corvane.Dravolin.ContentBuilder.Emblems;
using Corvane.Dravolin.ContentBuilder.Painting.Motifs;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting;

/// <summary>Draws a small flat picture of a kit's shirt.</summary>
public static class ShirtIcon
{
    private const string Body = "M30 12C36 20 64 20 70 12L79 16V92H21V16Z";
    private const string Sleeves = "M30 12L21 16L3 34L15 50L21 45V16ZM70 12L79 16L97 34L85 50L79 45V16Z";
    private const string Outline = "M30 12C36 20 64 20 70 12L79 16L97 34L85 50L79 45V92H21V45L15 50L3 34L21 16Z";

    public static Canvas Paint(KitRecipe kit, int size = 128)
    {
        var canvas = new Canvas(size, size, 104);
        canvas.Skia.Translate(2, 1);
        canvas.Path(Outline, kit.First, new SKColor(0, 7, 0x1F), 6);
        (SKColor sleeve, SKColor cuff) = Motif.SleeveOf(kit);
        canvas.Path(Sleeves, sleeve);
        using SKPath body = Svg.Parse(Body), whole = Svg.Parse(Outline);
        if (Motif.All.TryGetValue(kit.Pattern, out Motif? motif))
            canvas.Clipped(motif.Sleeves == Motifs.Sleeves.LikeTheBody ? whole : body, () => canvas.At(50, 7, 0.39f, () =>
            {
                canvas.Skia.Translate(50, 0);
                motif.Paint(new Cloth(canvas, kit));
            }, middleY: 0));
        else canvas.Clipped(body, () => canvas.Path(Pattern(kit.Pattern), kit.Second));
        canvas.Clipped(whole, () =>
        {
            canvas.Path("M3 34L15 50L19 47L7 30ZM97 34L85 50L81 47L93 30Z", cuff);
            canvas.Path("M28 8C36 26 64 26 72 8L67 8C62 18 38 18 33 8Z", kit.Second); // collar
        });
        return canvas;
    }

    private static string Pattern(KitPattern pattern) => pattern switch
    {
        KitPattern.Stripes => "M27 0H36V100H27ZM45.500 0H54.500V100H45.500ZM64 0H73V100H64Z",
        KitPattern.Hoop => "M0 40H100V58H0Z",
        KitPattern.Hoops => "M0 26H100V37H0ZM0 48H100V59H0ZM0 70H100V81H0Z",
        KitPattern.Half => "M50 0H100V100H50Z",
        KitPattern.Sash => "M14 18L30 8L90 80L76 96Z",
        KitPattern.Chevron => "M18 28L50 52L82 28V44L50 68L18 44Z",
        KitPattern.Plain or KitPattern.Sleeves => "",
        _ => throw new InvalidDataException($"the pattern {pattern} has no brush: give it a line in Motif.All"),
    };
}
