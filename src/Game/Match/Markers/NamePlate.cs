using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>A plate with the player's number, in the colour of his shirt, and his name.</summary>
internal sealed class NamePlate : PlateByMan
{
    private const float Lean = 0.176f;
    private static readonly Colour Ink = Colour.Hex("#00071F");

    private static readonly TextStyle Figures = new(25, 900) { Condense = 0.9f, Tabular = true };
    private static readonly TextStyle Display = new(23, 900) { Condense = 0.84f, Lean = 8, Tracking = -0.025f, Capitals = true };

    private readonly Text number, name;
    private readonly Plate numberPlate, namePlate;
    private readonly Colour usual;

    public NamePlate(bool isOwn)
    {
        Name = isOwn ? "own name" : "opponent's name";
        usual = isOwn ? GroundPictures.Sun : GroundPictures.Coral;
        number = new Text("", Figures) { Left = 10, Right = 10 };
        name = new Text("", Display) { Left = 11, Right = 14 };
        numberPlate = new Plate(FaceOf(usual)) { Height = 36 };
        namePlate = new Plate(new Face(Ink.Fade(isOwn ? 1 : 0.9f)) { Radius = 7, Lean = Lean }) { Height = 36 };
        numberPlate.Children.Add(number);
        namePlate.Children.Add(name);
        var row = new Row(-3);
        row.Children.Add(numberPlate);
        row.Children.Add(namePlate);
        Children.Add(row);
    }

    private Face FaceOf(Colour ground) => new(ground) { Radius = 7, Lean = Lean, RimWidth = 3, Rim = usual };

    /// <param name="shirt">Null for the default colour of the user's players or of the opponents.</param>
    public void Set(string figure, string who, Colour? shirt = null)
    {
        (number.Value, name.Value) = (figure, who);
        (numberPlate.Visible, namePlate.Visible) = (figure.Length > 0, who.Length > 0);
        Colour ground = shirt ?? usual;
        (numberPlate.Face, number.Colour) = (FaceOf(ground), ground.InkOn());
    }
}
