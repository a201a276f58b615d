namespace Corvane.Dravolin.Match;

/// <summary>Who plays a match: how its men are made, and its two teams with their thinking.</summary>
public sealed record Cast(PlayerTemplate Outfield, PlayerTemplate Goalkeeper, Func<World, TeamSide, Team> Team)
{
    public static readonly Cast Usual = new(Footballers.Outfield, Footballers.Goalkeeper, PlayScene.BuildTeam);
}
