/*
 * Builds the plate for one tie, with the first team in the upper half and the second in the lower.
 * The constructor stores size, team and isNext before it adds the halves, because Side, Nobody and
 * Goals read them while they build their widgets. Nothing here is refreshed later, so a changed
 * result needs a new card. Without a tie, both halves are placeholders.
 */
using System.Numerics;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Tournament;

/// <summary>Two nations and the goals of both legs. Who is out fades; the player's own next tie shines.</summary>
internal sealed class TieCard : Plate
{
    private static readonly Face
        Usual = Theme.Plate(Colour.Hex("#14267A"), 15), Empty = Theme.Plate(Colour.White.Fade(0.2f), 15),
        Own = Theme.Plate(Theme.Ink, 15) with { RimWidth = 5, Rim = Theme.Sun },
        Next = Theme.Plate(Theme.White, 15) with { RimWidth = 5, Rim = Theme.Sun },
        Box = Theme.Panel(Colour.White.Fade(0.14f), 9), BoxOnWhite = Theme.Panel(Theme.Mist, 9),
        Dashes = new(Colour.White.Fade(0.5f)) { Radius = 4 }, Flagless = new(Colour.White.Fade(0.22f)) { Radius = 6 };

    private readonly bool isNext;
    private readonly int myTeam;

    public TieCard(TournamentProgressMatch? tie, int myTeam, Vector2 size) : base(Empty)
    {
        (Width, Height, this.myTeam) = (size.X, size.Y, myTeam);
        bool isMine = tie != null && tie.Has(myTeam);
        isNext = isMine && !tie!.WasPlayed;
        // isNext implies isMine, so it has to be tested first; otherwise the white face would
        // never be chosen.
        Face = tie == null ? Empty : isNext ? Next : isMine ? Own : Usual;
        Children.Add(tie == null ? Nobody(0) : Side(tie, isFirst: true));
        Children.Add(tie == null ? Nobody(Height / 2) : Side(tie, isFirst: false));
    }

    /// <summary>Room for a flag and a name.</summary>
    private Widget Nobody(float top) => new Group
    {
        Left = 20, Right = 14, Top = top, Height = Height / 2,
        Children =
        {
            new Plate(Flagless) { Left = 0, Width = Height * 0.42f, Height = Height * 0.33f },
            new Plate(Dashes) { Left = Height * 0.56f, Width = 190, Height = 8 },
        },
    };

    private Widget Side(TournamentProgressMatch tie, bool isFirst)
    {
        int id = isFirst ? tie.FirstTeamID : tie.SecondTeamID;
        float half = Height / 2, letter = MathF.Min(34, half * 0.62f);
        TeamDefinition? nation = Database.Teams?.GetTeamById(id);
        // The Next face is white and needs dark letters, while the darker faces get light ones.
        Colour colour = isNext
            ? id == myTeam ? Theme.Royal : Theme.Ink
            : id == myTeam ? Theme.Aqua : Colour.White;
        var row = new Row(half * 0.26f)
        {
            Left = 20, Right = 14, Top = isFirst ? 0 : half, Height = half, Alpha = tie.WasPlayed && tie.WinnerID != id ? 0.42f : 1,
            Children =
            {
                new Image(nation?.Flag) { Width = half * 0.85f, Height = half * 0.66f },
                new Text(nation?.ShortName ?? "", Theme.Name(letter, id == myTeam ? 900 : 750), colour) { Grow = 1 },
            },
        };
        // The label stands before the goals and is added once, whichever leg was decided that way.
        if (WonOnPenalties(tie.FirstGame, isFirst) || WonOnPenalties(tie.SecondGame, isFirst))
            row.Children.Add(new Text(Loc.Get("tournament_penalties"), Theme.Name(letter * 0.65f), colour) { MaxWidth = Width * 0.3f });
        row.Children.Add(Goals(tie, tie.FirstGame, isFirst, half, letter, colour));
        if (tie.HasTwoMatches) row.Children.Add(Goals(tie, tie.SecondGame, isFirst, half, letter, colour));
        return row;
    }

    /// <summary>
    /// Winner is compared with a side, 1 for the first team and 2 for the second, not with a team
    /// ID. A null leg gives false.
    /// </summary>
    private static bool WonOnPenalties(TournamentProgressMatchResult? leg, bool isFirst) => leg?.Winner == (isFirst ? 1 : 2);

    /// <summary>Penalties that nobody has watched are kept as one goal more; on the card stands what was played.</summary>
    private Widget Goals(TournamentProgressMatch tie, TournamentProgressMatchResult? leg, bool isFirst, float half, float letter, Colour colour)
    {
        // A level aggregate means that the extra goal isn't in the numbers, so nothing is taken
        // off. Example: a leg kept as 2:1 with Winner 1 and an aggregate of 2:1 is shown as 1:1.
        bool hasOneMore = WonOnPenalties(leg, isFirst) && tie.Aggregate.First != tie.Aggregate.Second;
        // Without a leg the result stays null, which prints as an empty box.
        int? goals = (isFirst ? leg?.HomeGoals : leg?.AwayGoals) - (hasOneMore ? 1 : 0);
        return new Plate(isNext ? BoxOnWhite : Box)
        {
            Width = half, Height = half - 8, Children = { new Text($"{goals}", Theme.Figures(letter), colour) },
        };
    }
}
