namespace Corvane.Dravolin.Pitch;

/// <summary>What teams and their thinking ask of whatever they play in: a match, a level, a test.</summary>
public interface ITeamGame
{
    bool IsPlaying { get; }
    RegionFactory? RegionFactory { get; }
    Team? OtherTeam(Team team);

    /// <summary>A goalkeeper's restart is under way.</summary>
    bool IsKickIn => false;
    /// <summary>The last restart was a goalkeeper's, and the ball has neither reached a team-mate nor the grass.</summary>
    bool WasGoalkeeperKickIn => false;

    bool AllowSprint => true;
    bool AllowShooting => true;
    float BaseAnimSpeed => 1;
}
