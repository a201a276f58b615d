using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>Shows one of the club's current looks, such as its crest or a kit, and opens the list of alternatives.</summary>
internal sealed class RealCareerMyTeamButton : LitCard
{
    private const float TitleHeight = 84, Radius = 28;

    private static readonly Face
        Blue = Ground("#2F8BFF", "#0B2BB5"), Red = Ground("#FF5A6A", "#A80F2A"), Green = Ground("#1EDB8A", "#0B7A4B"),
        Strip = Theme.Panel(Theme.White, Radius), Square = new(Theme.White), Light = new(Colour.White.Fade(0.07f)) { Radius = Radius };

    private static Face Ground(string above, string below) =>
        Theme.Panel(Gradient.Down((0, Colour.Hex(above)), (1, Colour.Hex(below))), Radius).Raised(22, 40, 0.4f);

    public RealCareerMyTeamButton(RealCareerMyTeamCustomizationType look, string title, Texture? picture) : base(Light, new Beams(plateLean: 0))
    {
        Name = look.ToString();
        Face = look switch { RealCareerMyTeamCustomizationType.Logos => Red, RealCareerMyTeamCustomizationType.Balls => Green, _ => Blue };
        bool isThing = Face != Blue;
        Children.Add(new Clip
        {
            Left = 0, Right = 0, Top = 0, Bottom = TitleHeight,
            Children = { isThing ? new Image(picture) { Left = 0, Right = 0, Top = 30, Bottom = 26 }
                : new Image(picture) { Left = -60, Right = -60, Top = 12, Bottom = -46 } },
        });
        Children.Add(new Plate(Strip)
        {
            Left = 0, Right = 0, Bottom = 0, Height = TitleHeight,
            Children =
            {
                new Plate(Square) { Left = 0, Right = 0, Top = 0, Height = Radius },
                new Text(Loc.Get(title), Theme.Display(37), Theme.Ink) { Left = 26, Right = 64 },
                new Image(Icons.Right) { Right = 22, Width = 26, Height = 26, Tint = Theme.Azure },
            },
        });
    }
}
