using System.Globalization;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>One number of the result, with its label above.</summary>
internal sealed class ResultFigure : Plate
{
    public const float Highest = 132;
    public static readonly Face Ground = Theme.Panel(Theme.Ink.Fade(0.3f), 18);

    private readonly Image icon = Widgets.Icon(Icons.Target, 34, Theme.Aqua);
    private readonly Text label = new("", Theme.Body(29)), value = new("", Theme.Figures(56));
    private int? number;
    private string rest = "";

    public ResultFigure() : base(Ground)
    {
        (Height, Grow) = (Highest, 1);
        Children.Add(new Column(6)
        {
            Left = 18, Right = 18,
            Children = { new Row(14) { Left = 0, Right = 0, Justify = Align.Center, Shrinks = true, Children = { icon, label } }, value },
        });
    }

    /// <param name="number">A number that counts up. Null if there is none.</param>
    public void Set(Texture sign, string text, int? number, string rest)
    {
        (icon.Texture, label.Value, this.number, this.rest) = (sign, text, number, rest);
        Show(1);
    }

    public void Show(float share) =>
        value.Value = string.Create(CultureInfo.InvariantCulture, $"{(number is { } n ? (int)(n * share) : null)}{rest}");
}
