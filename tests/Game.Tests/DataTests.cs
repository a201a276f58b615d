/*
 * Checks the loaded tables by known rows: kits and crests of teams, ranks by score, and the trophy
 * of each cup. The constructor makes a new World before each test, and the tests then read the
 * static Database tables.
 */
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class DataTests
{
    public DataTests() => _ = new World();

    [Fact]
    public void Teams_know_their_kits_and_pictures()
    {
        TeamDefinition club = Database.Teams!.GetTeamById(Core.RealCareerDefaultTeamID)!;
        Assert.Equal("Harrowmere Town", club.Name);
        Assert.Equal(("Crests/3", "Kits/3-away"), (club.Flag.Path, club.AwayJersey.Texture.Path));
        Assert.Equal(club.AwayJersey, club.GetCorrectJersey(club.HomeJersey.Type));
        Assert.Equal("Flags/ar", Database.Teams.GetTeamById(137)!.Flag.Path);
    }

    [Fact]
    public void A_level_that_was_lost_has_earned_no_star()
    {
        BaseChallengeDefinition usual = Database.Copa!.GetLevelDataById(7)!;
        Assert.Equal(0, usual.GetRank(0)!.Reward);
        // Rank 0 is a row of its own with a reward of 0, so a lost level still has a rank to look
        // up. Here 80 points reach rank 1 and 240 points rank 3.
        Assert.Equal([0, 1, 3], ((int[])[0, 80, 240]).Select(points => BaseChallengeDefinition.GetRankByScore(usual, points)));
    }

    /// <summary>By the node where it is claimed, as the data number it.</summary>
    [Fact]
    public void Every_cup_has_its_own_trophy_at_its_last_node()
    {
        foreach (CupRules cup in CupRules.All)
            Assert.Same(Database.Trophies!.GetTrophyByType(cup.Type), Database.Trophies.GetTrophyByCareerId(cup.Level(cup.Trophy)!.Id, cup.Type));
        Assert.Equal("trophy_19", Database.Trophies!.GetTrophyByCareerId(1, GameType.RealCareer)?.Title);
        Assert.Null(Database.Trophies.GetTrophyByCareerId(25, GameType.Pratcise));
    }
}
