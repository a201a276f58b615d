using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The game's title. Its V is a beam of light, its O the ball.</summary>
public sealed class Logo : Widget
{
    private const float BoxWidth = 790, BoxHeight = 160, BaseLine = 130, Slant = 0.176f;

    /// <summary>Position and width of each letter in the box, before slanting.</summary>
    private static readonly (string Letter, float X, float Width)[] Letters =
        [("D", 20, 84), ("R", 112, 84), ("A", 200, 96), ("L", 547, 66), ("I", 620, 32), ("N", 662, 88)];

    private static readonly Matrix3x2 Skew = new(1, 0, -Slant, 1, 20 + 30 * Slant, 30);

    /// <summary>The dark patches of the ball, in a box of 48 units.</summary>
    private const string Patches = "M24 15l8.500 6.200L29.300 31H18.700l-3.200-9.800Z"
        + "M22 7.500v4L13.500 17.600 9.800 16.400C12.500 11.700 16.900 8.400 22 7.500Z"
        + "M26 7.500c5.100.9 9.500 4.200 12.200 8.900l-3.700 1.200L26 11.500Z"
        + "M8 21.300l3.700 1.200L15 32.600 12.700 35.800C9.300 32 7.500 26.500 8 21.300Z"
        + "M40 21.300c.5 5.200-1.300 10.700-4.700 14.500L33 32.600l3.300-10.100Z"
        + "M18.500 35h11l2.300 3.200c-4.700 2.900-10.900 2.900-15.600 0Z";

    private static readonly Matrix3x2 OnTheBall =
        Matrix3x2.CreateTranslation(-24, -24) * Matrix3x2.CreateScale(2.35f) * Matrix3x2.CreateTranslation(466, 50) * Skew;

    private static readonly Drawing Signs = new("logo", BoxWidth, BoxHeight,
    [
        new Stroke("M272 -26h44l32 84L398 -26h92L366 124h-44Z") { Fill = Theme.Sun, Place = Skew },
        new Stroke("M348 58L398 -26h92L366 124h-22Z") { Fill = Colour.Hex("#FFB000"), Place = Skew },
        new Stroke("M415 50A51 51 0 1 1 517 50A51 51 0 1 1 415 50Z") { Fill = Colour.White, Place = Skew },
        new Stroke(Patches) { Fill = Colour.Hex("#0A1C5C"), Place = OnTheBall },
    ]);

    private readonly TextLayout[] layouts = new TextLayout[Letters.Length];
    private readonly float scale;

    public Logo(float height)
    {
        scale = height / 100;
        (Width, Height) = (BoxWidth * scale, BoxHeight * scale);
        for (int i = 0; i < Letters.Length; i++)
        {
            var style = new TextStyle(137.5f * scale, 900) { Lean = 10, LineHeight = 1 };
            layouts[i] = new TextLayout();
            layouts[i].Set(Letters[i].Letter, style);
            // Stretches each letter to its width.
            layouts[i].Set(Letters[i].Letter, style with { Condense = Letters[i].Width * scale / layouts[i].Size.X });
        }
    }

    protected override void Draw(Brush brush)
    {
        Draw(brush, 18, Theme.Ink.Fade(0.32f));
        Draw(brush, 0, Colour.White);
    }

    private void Draw(Brush brush, float lower, Colour tint)
    {
        brush.Picture(Signs, Frame.Move(0, lower), tint);
        for (int i = 0; i < Letters.Length; i++)
        {
            // The slant starts at the upper edge of the box, so letters on the base line are slightly to the left.
            float x = Letters[i].X - (BaseLine - 30) * Slant + 2, baseLine = layouts[i].Letters[0].Y;
            brush.Text(layouts[i], new Vector2(Frame.X + x * scale, Frame.Y + BaseLine * scale - baseLine + lower), tint);
        }
    }
}
