using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>Draws plates: rounded shapes of any size, made from one small sprite per radius.</summary>
internal sealed partial class UiPainter
{
    public override void Plate(Rect rect, Face face, Colour tint)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;
        Follow();
        if (isStill) rect = Snap(rect);
        float radius = MathF.Min(face.Radius, MathF.Min(rect.Width, rect.Height) / 2);
        bool hides = tint.A >= 1 && Alpha >= 1 && face.Fill.IsOpaque;
        Middle below = hides ? Middle.Hidden : Middle.Painted;
        if (face.Shadow is { } shadow)
        {
            Sprite soft = Shape(ShapeKind.Shadow, radius * scale, face.ShadowBlur * scale);
            var slices = new Slices(soft, -soft.Left, soft.Width / 2 - 1 + soft.Left);
            Colour only = Colour.White.Fade(tint.A); // a shadow fades with its plate, but doesn't take its colour
            Nine(slices, rect.Move(0, face.ShadowDrop), face.Lean, face.ShadowDrop, shadow, only, below);
        }
        Slices body = Rounded(radius, 0);
        if (face.Edge is { } edge) Nine(body, rect.Move(0, face.EdgeDepth), face.Lean, face.EdgeDepth, edge, tint, below);
        Nine(body, rect, face.Lean, 0, face.Fill, tint, Middle.Painted);
        if (hides && radius == 0) AddCurtain(rect, face.Lean);
        if (face.Rim is { } rim) Nine(Rounded(radius, face.RimWidth), rect, face.Lean, 0, rim, tint, Middle.Hollow);
    }

    /// <summary>Plates that hide the scene over the window's full height: left and right edge at half the height, in pixels.</summary>
    private readonly List<(float From, float To)> curtains = [];
    /// <summary>How far their slanted sides extend at the top and bottom.</summary>
    private float curtainLean;

    private void AddCurtain(Rect curtain, float lean)
    {
        const float Rim = 0.5f;
        Vector2 from = Place(curtain.X, curtain.Y), to = Place(curtain.Right, curtain.Bottom), window = world.Input.ScreenSize;
        if (!isStill || from.Y > 0 || to.Y < window.Y || clip.Width < window.X || clip.Height < window.Y) return;
        curtainLean = MathF.Abs(lean) * (to.Y - from.Y) / 2;
        curtains.Add((from.X + Rim, to.X - Rim));
    }

    /// <summary>The columns of the window that the interface doesn't hide. Empty if the end comes before the start.</summary>
    public (int From, int To) Gap
    {
        get
        {
            if (world.Stage.Camera == null && quads.FillsWindow) return default;
            float wide = world.Input.ScreenSize.X, from = -curtainLean, to = wide + curtainLean;
            // They may touch each other, in any order.
            for (int i = 0; i < curtains.Count; i++)
                foreach ((float left, float right) in curtains)
                {
                    if (left <= from) from = MathF.Max(from, right);
                    if (right >= to) to = MathF.Min(to, left);
                }
            return from >= to ? default : ((int)MathF.Max(0, from - curtainLean), (int)MathF.Min(wide, MathF.Ceiling(to + curtainLean)));
        }
    }

    private enum ShapeKind { Rounded, Shadow, Line }

    /// <summary>A sprite for nine-slice scaling, which keeps the size of its corners.</summary>
    /// <param name="Outer">Its pixels outside the plate.</param>
    /// <param name="Inner">Pixels inside the plate that aren't stretched.</param>
    private readonly record struct Slices(Sprite Sprite, float Outer, float Inner);

    private Slices Rounded(float radius, float line) =>
        new(Shape(ShapeKind.Rounded, radius * scale, line * scale), 1, Artist.Corner(radius * scale, line * scale));

    private Sprite Shape(ShapeKind kind, float radius, float width)
    {
        ulong key = (ulong)kind << 60 | (ulong)(uint)(radius * 8) << 30 | (uint)(width * 8);
        if (shapes.TryGetValue(key, out Sprite known)) return known;
        return shapes[key] = kind switch
        {
            ShapeKind.Rounded => Artist.Rounded(atlas, radius, width),
            ShapeKind.Shadow => Artist.Shadow(atlas, radius, width),
            _ => Artist.Line(atlas),
        };
    }

    private enum Middle
    {
        Painted,
        /// <summary>PERF: covered by the plate's face, so it needn't be drawn.</summary>
        Hidden,
        /// <summary>What is behind the middle stays visible.</summary>
        Hollow,
    }

    /// <summary>Draws a plate, slanted and with a colour gradient.</summary>
    /// <param name="drop">How far it is below the face whose slant it continues.</param>
    private void Nine(in Slices slices, Rect rect, float lean, float drop, Gradient colours, Colour tint, Middle inside)
    {
        bool leavesOut = inside != Middle.Painted && slices.Inner / scale > drop + 1 // otherwise the middle would be visible below the face
            && colours.Stops.Length == 1; // more colours would also cut the corners
        Span<Cut> across = stackalloc Cut[12], down = stackalloc Cut[12];
        int columns = Cuts(across, slices, rect, colours, isAcross: true), rows = Cuts(down, slices, rect, colours, isAcross: false);
        const float Large = 60_000;
        float middle = rect.Center.Y - drop;
        for (int r = 0; r + 1 < rows; r++)
        {
            Cut top = down[r], bottom = down[r + 1];
            if (bottom.At <= top.At) continue;
            float topShift = lean * (middle - top.At), bottomShift = lean * (middle - bottom.At);
            for (int c = 0; c + 1 < columns; c++)
            {
                Cut left = across[c], right = across[c + 1];
                if (right.At <= left.At) continue;
                if (leavesOut && r > 0 && r < rows - 2 && c > 0 && c < columns - 2) continue;
                // Slightly inside, because both sides of a hard edge have different colours.
                (float from, float to) = colours.ToRight ? (left.Share, right.Share) : (top.Share, bottom.Share);
                uint first = Ink(Times(colours.At(from + 1e-4f), tint)), second = Ink(Times(colours.At(to - 1e-4f), tint));
                if ((first | second) == 0) continue; // PERF: half of a fading plate is often transparent
                (uint upperRight, uint lowerLeft) = colours.ToRight ? (second, first) : (first, second);
                // PERF: a large middle is just a rectangle. If it is opaque, what is behind it needn't be read and blended.
                bool isPlain = inside != Middle.Hollow && r > 0 && r < rows - 2 && c > 0 && c < columns - 2
                    && (right.At - left.At) * (bottom.At - top.At) > Large;
                Span<QuadBatch.Corner> q = quads.Add(isPlain ? QuadBatch.Plain : slices.Sprite.Page, clip, isPlain && (first & second) >> 24 == 255);
                q[0] = new() { Place = Place(left.At + topShift, top.At), Texture = new(left.Texture, top.Texture), Colour = first };
                q[1] = new() { Place = Place(right.At + topShift, top.At), Texture = new(right.Texture, top.Texture), Colour = upperRight };
                q[2] = new() { Place = Place(right.At + bottomShift, bottom.At), Texture = new(right.Texture, bottom.Texture), Colour = second };
                q[3] = new() { Place = Place(left.At + bottomShift, bottom.At), Texture = new(left.Texture, bottom.Texture), Colour = lowerLeft };
            }
        }
    }

    /// <summary>A cut through the plate: its position, texture coordinate and gradient position.</summary>
    private record struct Cut(float At, float Texture, float Share);

    /// <summary>Finds the cuts along one side of a plate: at its corners, and at the gradient's stops if it runs along this side.</summary>
    /// <returns>Number of cuts.</returns>
    private int Cuts(Span<Cut> cuts, in Slices slices, Rect rect, Gradient colours, bool isAcross)
    {
        Sprite sprite = slices.Sprite;
        (float start, float length) = isAcross ? (rect.X, rect.Width) : (rect.Y, rect.Height);
        (int from, int size, float page) = isAcross
            ? (sprite.X, sprite.Width, atlas.WidthOf(sprite.Page)) : (sprite.Y, sprite.Height, atlas.HeightOf(sprite.Page));
        float outer = slices.Outer, o = outer / scale, i = MathF.Min(slices.Inner / scale, length / 2), sourceInner = i * scale;
        cuts[0] = new(start - o, from / page, 0);
        cuts[1] = new(start + i, (from + outer + sourceInner) / page, i / length);
        cuts[2] = new(start + length - i, (from + size - outer - sourceInner) / page, 1 - i / length);
        cuts[3] = new(start + length + o, (from + size) / page, 1);
        int count = 4;
        if (colours.ToRight != isAcross || colours.Stops.Length < 2) return count;
        foreach ((float share, _) in colours.Stops)
        {
            float at = start + share * length;
            int k = 0;
            while (k < count && cuts[k].At < at - 0.01f) k++;
            if (k == 0 || k == count || cuts[k].At < at + 0.01f || count == cuts.Length) continue;
            Cut before = cuts[k - 1], after = cuts[k];
            float t = (at - before.At) / (after.At - before.At);
            for (int m = count; m > k; m--) cuts[m] = cuts[m - 1];
            cuts[k] = new(at, before.Texture + (after.Texture - before.Texture) * t, share);
            count++;
        }
        return count;
    }
}
