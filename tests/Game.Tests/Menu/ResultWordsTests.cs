/*
 * Reads results as they appear on the screen. A Visitor starts from a named profile, opens a game
 * mode and plays on where a finished match is needed; the assertions then search the words shown.
 * Where the text depends on the outcome, the test settles that through GoesToPenalties or Result.
 */
using System.Text.RegularExpressions;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Club.Common;

namespace Corvane.Dravolin.Tests;

/// <summary>Texts of results, in lists and at the end of a competition.</summary>
public class ResultWordsTests
{
    [Fact]
    public void A_cup_shows_each_leg_and_the_aggregate()
    {
        var player = new Visitor(profile: "cup-running"); // 2-1 and 2-1
        player.Open(GameModeType.Copa);
        Assert.Contains("2-1", player.World.Words());
        player.Menu.ResetWindows();
        player.Open(GameModeType.LOC);
        // Two legs of 2-1 add up to 4-2. The second leg is written the other way round, with the
        // bright 2 last. Superset allows further words on the screen.
        string two = Utils.Bright(2), four = Utils.Bright(4);
        Assert.Superset(new HashSet<string> { $"{two}-1", $"1-{two}", $"{four}-2" }, player.World.Words().ToHashSet());
    }

    [Fact]
    public void Results_mention_penalties()
    {
        var player = new Visitor(profile: "cup-final") { GoesToPenalties = true };
        player.Open(GameModeType.Copa);
        while (player.Games == 0) Assert.True(player.Next());
        player.GoOn();
        Assert.Contains("2-1p", player.World.Words());
    }

    [Fact]
    public void The_club_shows_progress_towards_its_objectives()
    {
        var player = new Visitor(profile: "club-running");
        // The pattern admits no leading zero, so "0 / 12 Goals" would fail: the profile must
        // already have scored.
        player.Open(GameModeType.RealCareer, (int)RealCareerSubscenes.SeasonObjectives);
        // The numbers depend on everything that affects matches, so only their format is checked.
        Assert.Contains(player.World.Words(), words => Regex.IsMatch(words, @"^[1-9]\d* / [1-9]\d* Goals$"));
    }

    [Theory]
    [InlineData(GameModeType.Season, "season-running", "Season over."), InlineData(GameModeType.Tournament, "tournament-final", "Tournament over.")]
    public void A_player_who_has_not_won_reads_what_is_over(GameModeType mode, string profile, string over)
    {
        // Each match ends 0-4. The limit of 12 games, and a Next that returns false, fail the test
        // where the loop could otherwise run for ever.
        var player = new Visitor(profile: profile) { Result = static _ => (0, 4) };
        player.Open(mode);
        while (player.World.Ui.Find("continue") == null) Assert.True(player.Games < 12 && player.Next());
        Assert.Contains(player.World.Words(), words => words.StartsWith(over, StringComparison.Ordinal));
    }
}
