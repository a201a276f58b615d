namespace Corvane.Dravolin.Match;

/// <summary>Creates the players and teams of a match.</summary>
public sealed record Cast(PlayerTemplate Outfield, PlayerTemplate Goalkeeper, Func<World, TeamSide, Team> Team)
{
    public static readonly Cast Usual = new(Footballers.Outfield, Footballers.Goalkeeper, PlayScene.BuildTeam);
}
