/*
 * Builds the plate for one place in a knockout tree, with two halves one above the other. If the
 * tie is known, Side fills each half with flag, name and goals; if not, WinnerOf names the teams
 * that can still arrive from the two earlier ties, and Nobody draws a placeholder where even those
 * are unknown. Everything is built once in the constructor, which has to set size, team and isNext
 * first, because the helpers read them.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Tournament;

/// <summary>
/// A tie with the goals of both legs. The loser fades, and the player's next tie is highlighted. Before the teams are known, shows who may play here.
/// </summary>
internal sealed class TournamentMatchPair : Plate
{
    private static readonly Face
        Usual = Theme.Plate(Colour.Hex("#14267A"), 15), Empty = Theme.Plate(Colour.White.Fade(0.2f), 15),
        Own = Theme.Plate(Theme.Ink, 15) with { RimWidth = 5, Rim = Theme.Sun },
        Next = Theme.Plate(Theme.White, 15) with { RimWidth = 5, Rim = Theme.Sun },
        Box = Theme.Panel(Colour.White.Fade(0.14f), 9), BoxOnWhite = Theme.Panel(Theme.Mist, 9),
        Dashes = new(Colour.White.Fade(0.5f)) { Radius = 4 }, Flagless = new(Colour.White.Fade(0.22f)) { Radius = 6 };

    private readonly bool isNext;
    private readonly int myTeam;

    /// <param name="before">The two ties whose winners meet here. Null if they aren't known either.</param>
    public TournamentMatchPair(
        TournamentProgressMatch? tie, int myTeam, Vector2 size, (TournamentProgressMatch? First, TournamentProgressMatch? Second) before)
        : base(Empty)
    {
        (Width, Height, this.myTeam) = (size.X, size.Y, myTeam);
        bool isMine = tie != null && tie.Has(myTeam);
        isNext = isMine && !tie!.WasPlayed;
        // The order matters: a next tie is also the player's own, so testing isMine first would
        // hide the white face.
        Face = tie == null ? Empty : isNext ? Next : isMine ? Own : Usual;
        // The earlier ties are used only while this one is unknown; First feeds the upper half and
        // Second the lower.
        Children.Add(tie == null ? WinnerOf(before.First, 0) : Side(tie, isFirst: true));
        Children.Add(tie == null ? WinnerOf(before.Second, Height / 2) : Side(tie, isFirst: false));
    }

    /// <summary>
    /// Looks back one round only. If the earlier tie is itself unknown, its own predecessors aren't
    /// searched.
    /// </summary>
    private Widget WinnerOf(TournamentProgressMatch? tie, float top)
    {
        if (tie == null) return Nobody(top);
        var row = new Row(12) { Left = 20, Right = 24, Top = top, Height = Height / 2 };
        var names = new List<string>();
        // A played tie leaves one candidate, an open one leaves both. The cast gives the two
        // collection expressions a common type.
        foreach (int id in tie.WasPlayed ? (ReadOnlySpan<int>)[tie.WinnerID] : [tie.FirstTeamID, tie.SecondTeamID])
        {
            // A team that can't be found loses both flag and name, so flags and names stay in
            // step.
            if (Database.Teams?.GetTeamById(id) is not { } nation) continue;
            row.Children.Add(new Image(nation.Flag) { Width = Height * 0.36f, Height = Height * 0.28f });
            names.Add(nation.ShortName);
        }
        // Added after the loop, so the flags come first and one text holds the names, as in "A /
        // B" for an open tie.
        row.Children.Add(new Text(string.Join(" / ", names), Theme.Name(28), Theme.Ink) { Grow = 1 });
        return row;
    }

    /// <summary>An empty place for a flag and a name.</summary>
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
        // Letters follow the height of the half up to 34: a half of 50 gives 31, and one of 60
        // would give 37.2 but is held at 34.
        float half = Height / 2, letter = MathF.Min(34, half * 0.62f);
        TeamDefinition? nation = Database.Teams?.GetTeamById(id);
        Colour colour = isNext
            ? id == myTeam ? Theme.Royal : Theme.Ink
            : id == myTeam ? Theme.Aqua : Colour.White;
        // Until the tie was played, both rows keep full alpha; afterwards the team that isn't
        // WinnerID gets 0.42.
        var row = new Row(half * 0.26f)
        {
            Left = 20, Right = 14, Top = isFirst ? 0 : half, Height = half, Alpha = tie.WasPlayed && tie.WinnerID != id ? 0.42f : 1,
            Children =
            {
                new Image(nation?.Flag) { Width = half * 0.85f, Height = half * 0.66f },
                new Text(nation?.ShortName ?? "", Theme.Name(letter, id == myTeam ? 900 : 750), colour) { Grow = 1 },
            },
        };
        if (WonOnPenalties(tie.FirstGame, isFirst) || WonOnPenalties(tie.SecondGame, isFirst))
            row.Children.Add(new Text(Loc.Get("tournament_penalties"), Theme.Name(letter * 0.65f), colour) { MaxWidth = Width * 0.3f });
        row.Children.Add(Goals(tie, tie.FirstGame, isFirst, half, letter, colour));
        if (tie.HasTwoMatches) row.Children.Add(Goals(tie, tie.SecondGame, isFirst, half, letter, colour));
        return row;
    }

    /// <summary>
    /// Winner holds the side, 1 or 2, rather than a team ID. For a null leg the comparison is
    /// false.
    /// </summary>
    private static bool WonOnPenalties(TournamentProgressMatchResult? leg, bool isFirst) => leg?.Winner == (isFirst ? 1 : 2);

    /// <summary>The goals of a leg. For an unseen shoot-out, the extra goal of its winner is subtracted.</summary>
    private Widget Goals(TournamentProgressMatch tie, TournamentProgressMatchResult? leg, bool isFirst, float half, float letter, Colour colour)
    {
        // The goal is taken off only if the aggregate isn't level. With a leg of 1:0, Winner 1 and
        // an aggregate of 3:2, the card shows 0:0 for that leg.
        bool hasOneMore = WonOnPenalties(leg, isFirst) && tie.Aggregate.First != tie.Aggregate.Second;
        // HomeGoals belongs to the first team in both legs. A null leg leaves goals null, and the
        // box stays empty.
        int? goals = (isFirst ? leg?.HomeGoals : leg?.AwayGoals) - (hasOneMore ? 1 : 0);
        return new Plate(isNext ? BoxOnWhite : Box)
        {
            Width = half, Height = half - 8, Children = { new Text($"{goals}", Theme.Figures(letter), colour) },
        };
    }
}
