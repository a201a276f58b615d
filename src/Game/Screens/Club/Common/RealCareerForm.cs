using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Common;

/// <summary>Result of a match as a coloured letter.</summary>
internal sealed class RealCareerForm : Plate
{
    /// <summary>Indexed by <see cref="Ending"/>.</summary>
    private static readonly (string Letter, Face Face, Colour Ink)[] Results =
    [
        ("label_d", Theme.Panel(Colour.Hex("#8E9CCB"), 10), Theme.Ink), ("label_w", Theme.Panel(Theme.Success, 10), Theme.White),
        ("label_l", Theme.Panel(Theme.Failure, 10), Theme.White),
    ];

    private const float Size = 46;
    private const int Shown = 5;

    public RealCareerForm(Ending result) : base(Results[(int)result].Face)
    {
        (Width, Height) = (Size, Size);
        (string letter, _, Colour ink) = Results[(int)result];
        Children.Add(new Text(Loc.Get(letter), Theme.Figures(Size * 0.56f), ink));
    }

    /// <summary>Results of a club's last matches, the newest first.</summary>
    public static Row Of(RealCareerProgressTeam club)
    {
        var row = new Row(8) { Height = Size };
        foreach (Ending result in club.Form(Shown)) row.Children.Add(new RealCareerForm(result));
        return row;
    }
}
