/*
 * Lays out a table with a heading row of fixed height and rows that share the rest. The
 * constructor keeps the lead and the column widths, and Add uses them again for each row, which
 * keeps cells under their headings. Callers add rows from top to bottom and can put more on the
 * Plate that Add returns, as the standings do for the own club.
 */
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Statistics;

/// <summary>A dark panel with headings and rows that fill its height.</summary>
internal sealed class Sheet : Plate
{
    /// <summary>Text colour of the player's own club.</summary>
    internal static readonly Colour Own = Colour.Hex("#FAF57E"), Others = Colour.White.Fade(0.82f);

    private const float HeadHeight = 62, Foot = 12, Side = 40;

    private static readonly Face Ground = Theme.Panel(Theme.Ink.Fade(0.72f));

    private readonly (string Heading, float Width)[] columns;
    private readonly float lead;
    private readonly Column lines = new() { Left = 0, Right = 0, Top = 0, Bottom = Foot, Align = Align.Stretch, Comes = new From(60, 0).OneByOne };

    /// <param name="lead">Space before the name in each row.</param>
    /// <param name="subject">Heading for the names.</param>
    public Sheet(float lead, string subject, params (string Heading, float Width)[] columns) : base(Ground)
    {
        (this.lead, this.columns) = (lead, columns);
        (Left, Right, Bottom) = (0, 0, 0);
        var head = new Row
        {
            Height = HeadHeight, Padding = new Vector2(Side, 0), Children = { new Group { Width = lead }, Heading(subject, Align.Start) },
        };
        // Child 1 is the subject heading, after the empty lead. It takes the width the columns
        // leave, just as the name does in Add.
        head.Children[1].Grow = 1;
        foreach ((string heading, float width) in columns)
        {
            Text word = Heading(heading, Align.Center);
            word.Width = width;
            head.Children.Add(word);
        }
        lines.Children.Add(head);
        Children.Add(lines);
    }

    private static Text Heading(string text, Align align) => new(text, Theme.Label(22), Theme.Haze) { Align = align };

    /// <param name="ground">Background of the row.</param>
    /// <param name="cells">One for each column.</param>
    public Plate Add(Colour ground, Widget before, Text name, params ReadOnlySpan<Widget> cells)
    {
        // Overwrites the widget's own width. A caller that needs a narrower one wraps it in a
        // Group, as the club's player table does.
        before.Width = lead;
        name.Grow = 1;
        var row = new Row { Fill = 0, Padding = new Vector2(Side, 0), Children = { before, name } };
        // More cells than columns would throw here; fewer would let the name grow and move the
        // cells away from their headings.
        for (int i = 0; i < cells.Length; i++) row.Children.Add(new Group { Width = columns[i].Width, Children = { cells[i] } });
        var line = new Plate(new Face(ground)) { Grow = 1, Children = { row } };
        lines.Children.Add(line);
        return line;
    }
}
