using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Shirt number on sun, name on ink; leaned like all plates on the pitch.</summary>
internal sealed class NamePlate : Widget
{
    private const float Lean = 0.176f;
    private static readonly Colour Ink = Colour.Hex("#00071F");

    private static readonly TextStyle Figures = new(27, 900) { Condense = 0.9f, Tabular = true };
    private static readonly TextStyle Display = new(25, 900) { Condense = 0.84f, Lean = 8, Tracking = -0.025f, Capitals = true };

    private readonly Text number, name;
    private readonly Plate numberPlate, namePlate;

    public NamePlate(bool isOwn)
    {
        number = new Text("", Figures, isOwn ? Ink : Colour.White) { Left = 13, Right = 13 };
        name = new Text("", Display) { Left = 14, Right = 18 };
        numberPlate = new Plate(new Face(isOwn ? GroundPictures.Sun : GroundPictures.Coral) { Radius = 7, Lean = Lean }) { Height = 40 };
        namePlate = new Plate(new Face(Ink.Fade(isOwn ? 1 : 0.75f)) { Radius = 7, Lean = Lean }) { Height = 40 };
        numberPlate.Children.Add(number);
        namePlate.Children.Add(name);
        var row = new Row(-3);
        row.Children.Add(numberPlate);
        row.Children.Add(namePlate);
        Children.Add(row);
        (Left, Top) = (0, 0);
    }

    public void Set(string shirt, string who)
    {
        (number.Value, name.Value) = (shirt, who);
        (numberPlate.Visible, namePlate.Visible) = (shirt.Length > 0, who.Length > 0);
    }
}
