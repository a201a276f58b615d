/*
 * Builds a mode's heading as a title above a thin line, both placed from the edges so that they
 * follow the width of the group.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Trophies;

/// <summary>The heading above all trophies of a mode, with a line.</summary>
internal sealed class TrophySeparator : Group
{
    private static readonly Face Line = new(Colour.White.Fade(0.18f)) { Radius = 2 };

    public TrophySeparator(GameType mode)
    {
        Height = 44;
        Children.Add(new Plate(Line) { Left = 24, Right = 24, Bottom = 0, Height = 4 });
        // PlayedAs comes first, so the title is that of the mode it maps to, which may differ from
        // the given one.
        Children.Add(new Text(Loc.Get(ModeInfo.Of(ModeInfo.PlayedAs(mode)).Title), Theme.Label(26), Theme.Haze) { Left = 28, Top = 0, Right = 20 });
    }
}
