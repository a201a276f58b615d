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
        Assert.Equal([0, 1, 3], ((int[])[0, 80, 240]).Select(points => BaseChallengeDefinition.GetRankByScore(usual, points)));
    }
}
