using Corvane.Dravolin.ContentBuilder.Figures;
using Corvane.Dravolin.ContentBuilder.Painting.Motifs;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting;

/// <summary>A kit as written in the team data. The second colour is used for the pattern, collar, cuffs and sock tops.</summary>
public sealed record KitRecipe(KitPattern Pattern, SKColor First, SKColor Second, SKColor Shorts, SKColor Socks, SKColor Third = default);

/// <summary>Paints a team's kit in flat, clean colours. Light and shadow are added when the game draws the player.</summary>
public sealed class KitPainter(Canvas canvas, KitRecipe kit, bool longSleeves)
{
    public const int Size = 1024;

    /// <param name="longSleeves">For goalkeepers.</param>
    public static Canvas Paint(KitRecipe kit, bool longSleeves = false, int size = Size)
    {
        var canvas = new Canvas(size, size, 1024);
        canvas.Skia.Clear(kit.First);
        var painter = new KitPainter(canvas, kit, longSleeves);
        canvas.Within(KitAtlas.ShirtFront, () => painter.Shirt(KitAtlas.ShirtFront, back: false));
        canvas.Within(KitAtlas.ShirtBack, () => painter.Shirt(KitAtlas.ShirtBack, back: true));
        canvas.Within(KitAtlas.Sleeve, painter.Sleeve);
        painter.Shorts();
        canvas.Within(KitAtlas.Sock, painter.Socks);
        canvas.Fill(KitAtlas.Collar, kit.Second);
        canvas.Within(KitAtlas.Armband, painter.Armband);
        canvas.Within(KitAtlas.Glove, painter.Gloves);
        return canvas;
    }

    private void Shirt(Area a, bool back)
    {
        canvas.Fill(a, kit.First);
        float middle = a.Middle;
        switch (kit.Pattern)
        {
            case KitPattern.Stripes:
                for (int i = -3; i <= 3; i++) canvas.Bar(middle + i * 84 - 21, a.Y - 3, 42, a.Height + 6, kit.Second);
                break;
            // Patterns across the chest end at the side seams, because their ends would look ragged around the number.
            case KitPattern.Hoop when !back:
                canvas.Bar(a.X - 3, a.Y + 150, a.Width + 6, 84, kit.Second);
                break;
            case KitPattern.Hoops:
                for (int i = 0; i < 5; i++) canvas.Bar(a.X - 3, a.Y + 66 + i * 88, a.Width + 6, 44, kit.Second);
                if (back) UnderTheNumber(a);
                break;
            case KitPattern.Half:
                // The colours are swapped on the back. So both are visible from the side too, and team-mates never look like two teams.
                canvas.Bar(middle, a.Y - 3, a.Width / 2 + 3, a.Height + 6, kit.Second);
                if (back) Shoulders(a);
                break;
            // From the right shoulder to the left hip.
            case KitPattern.Sash when !back:
                canvas.Line(kit.Second, 70, p =>
                {
                    p.MoveTo(middle - 190, a.Y - 10);
                    p.LineTo(middle + 170, a.Bottom + 20);
                });
                break;
            case KitPattern.Chevron when !back:
                canvas.Shape(kit.Second, p =>
                {
                    p.MoveTo(a.X - 10, a.Y + 60); p.LineTo(middle, a.Y + 200); p.LineTo(a.Right + 10, a.Y + 60);
                    p.LineTo(a.Right + 10, a.Y + 134); p.LineTo(middle, a.Y + 274); p.LineTo(a.X - 10, a.Y + 134);
                    p.Close();
                });
                break;
            default:
                if (Motif.All.TryGetValue(kit.Pattern, out Motif? motif)) Put(motif, a, back);
                break;
        }
    }

    /// <summary>From in front, the top of the back shows beside the collar. There it has the colours of the front.</summary>
    private void Shoulders(Area a)
    {
        const float high = 40;
        canvas.Bar(a.X - 3, a.Y - 3, a.Width / 2 + 3, high + 3, kit.Second);
        canvas.Bar(a.Middle, a.Y - 3, a.Width / 2 + 3, high + 3, kit.First);
    }

    /// <summary>A plain area for the number: on hoops it would be unreadable from afar.</summary>
    private void UnderTheNumber(Area a)
    {
        const float half = 92, top = 112, high = 144;
        canvas.Bar(a.Middle - half, a.Y + top, 2 * half, high, kit.First);
    }

    private void Put(Motif motif, Area on, bool back = false)
    {
        canvas.Skia.Save();
        canvas.Skia.Translate(on.Middle, on.Y);
        canvas.Skia.Scale(KitAtlas.ShirtFront.Width / 2 / Cloth.Wide);
        motif.Paint(new Cloth(canvas, kit, back));
        canvas.Skia.Restore();
    }

    private void Sleeve()
    {
        Area a = KitAtlas.Sleeve;
        (SKColor ground, SKColor cuff) = Motif.SleeveOf(kit);
        canvas.Fill(a, ground);
        if (Motif.All.TryGetValue(kit.Pattern, out Motif? motif) && motif.Sleeves == Sleeves.LikeTheBody) Put(motif, a);
        if (longSleeves) canvas.Bar(a.X - 3, a.Y + 342, a.Width + 6, 60, cuff);
        else canvas.Bar(a.X - 3, a.Y + 128, a.Width + 6, 22, cuff);
    }

    private void Shorts()
    {
        SKColor trim = Distance(kit.Second, kit.Shorts) > 90 ? kit.Second : kit.First;
        foreach (Area a in (ReadOnlySpan<Area>)[KitAtlas.ShortsFront, KitAtlas.ShortsBack])
        {
            canvas.Fill(a, kit.Shorts);
            canvas.Bar(a.X - 3, a.Y - 3, 25, a.Height + 6, trim);
            canvas.Bar(a.Right - 22, a.Y - 3, 25, a.Height + 6, trim);
        }
    }

    private void Socks()
    {
        Area a = KitAtlas.Sock;
        canvas.Fill(a, kit.Socks);
        canvas.Bar(a.X - 3, a.Y - 3, a.Width + 6, 34, Distance(kit.Second, kit.Socks) > 90 ? kit.Second : kit.First);
    }

    /// <summary>Yellow with dark edges. On a yellow or orange sleeve it is the other way round.</summary>
    private void Armband()
    {
        Area a = KitAtlas.Armband;
        (SKColor band, SKColor edge) = (new(0xFF, 0xD6, 0x0A), new(0x0A, 0x15, 0x4C));
        if (Distance(band, Motif.SleeveOf(kit).Item1) < 150) (band, edge) = (edge, band);
        canvas.Fill(a, band);
        canvas.Bar(a.X - 3, a.Y - 3, a.Width + 6, 14, edge);
        canvas.Bar(a.X - 3, a.Bottom - 11, a.Width + 6, 14, edge);
    }

    private void Gloves()
    {
        Area a = KitAtlas.Glove;
        canvas.Fill(a, SKColors.White);
        canvas.Bar(a.X - 3, a.Y - 3, a.Width + 6, 42, new SKColor(0x14, 0x1C, 0x3C));
        canvas.Bar(a.X - 3, a.Y + 39, a.Width + 6, 12, kit.First);
        canvas.Bar(a.X - 3, a.Y + 84, a.Width + 6, 22, kit.First); // across the knuckles
        for (int i = -1; i <= 1; i++) canvas.Bar(a.Middle + i * 18 - 2, a.Y + 112, 4, a.Height, new SKColor(0x7C, 0x84, 0x9C));
    }

    public static int Distance(SKColor a, SKColor b) =>
        Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
}
