/*
 * Builds one plate with two rows, the next opponent and a note on coins, which can show together
 * or separately. The constructor makes both once; Set then switches them and refills the crest,
 * name and round for each fixture.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Beside the button that leaves a result: the next match in this competition, or which matches pay coins.</summary>
internal sealed class ComesNext : Plate
{
    /// <summary>What stands on either side of that button has the same ground.</summary>
    public static readonly Face Ground = Theme.Panel(Theme.Night.Fade(0.6f), 24);
    private const float Room = 440;

    private readonly Image crest = new() { Width = 60, Height = 60 };
    private readonly Text name = new("", Theme.Display(38)) { MaxWidth = Room }, round = new("", Theme.Label(22), Theme.Aqua) { MaxWidth = Room };
    private readonly Row match, coins;

    public ComesNext() : base(Ground)
    {
        match = new Row(18) { Name = "next match", Children = { crest, new Column(0) { Align = Align.Start, Children = { round, name } } } };
        // The icon's 38 and the gap of 14 make the 52 taken off Room, so this row is at most 440
        // wide.
        coins = new Row(14)
        {
            Name = "coins",
            Children = { Widgets.Icon(Signs.Coin, 38), new Text(Loc.Get("coins_where"), Theme.Body(22, 700)) { MaxWidth = Room - 52, Wraps = true } },
        };
        Children.Add(new Column(4) { Left = 22, Right = 26, Align = Align.Start, Children = { match, coins } });
    }

    public void Set(Fixture? next, bool tellsCoins)
    {
        // Looks up whichever side isn't Mine. No fixture, no team list or an unknown id gives
        // null, which hides the match row.
        TeamDefinition? opponent = next == null ? null : Database.Teams?.GetTeamById(next.Home == next.Mine ? next.Away : next.Home);
        (match.Visible, coins.Visible, Visible) = (opponent != null, tellsCoins, opponent != null || tellsCoins);
        // The hidden row keeps its old contents. Past here next can't be null, which next! below
        // relies on.
        if (opponent == null) return;
        (crest.Texture, name.Value) = (opponent.Flag, GameResultWindow.GetTeamName(opponent));
        round.Value = $"{Loc.Get("label_next")}: {next!.Title}{(next.IsSecondLeg ? $", {Loc.Get("label_second_leg")}" : "")}";
    }
}
