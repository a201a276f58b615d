namespace Corvane.Dravolin.Pitch;

/// <summary>What teams and their thinking ask of whatever they play in: a match, a level, a test.</summary>
public interface ITeamGame
{
    bool IsPlaying { get; }
    /// <summary>Men run about by themselves. Otherwise everybody stands where he was put.</summary>
    bool MenMoveFreely => IsPlaying;
    /// <summary>Men keep clear of each other: in play, and while some of them take a few steps before a restart.</summary>
    bool MenKeepApart => MenMoveFreely;
    /// <summary>The ball is in play, or somebody stands there to bring it back.</summary>
    bool MenWantBall => IsPlaying || (MenKeepApart && !MenMoveFreely);
    RegionFactory? RegionFactory { get; }
    /// <summary>None in levels that move their players themselves: without opponents a team does not think.</summary>
    Team? OtherTeam(Team team);
    /// <summary>How many goals the team feels to be ahead; below 0 it is behind.</summary>
    int FeltLead(Team team) => 0;
    /// <summary>How the user plays the ball.</summary>
    Hand Hand => Hand.Keys;

    /// <summary>A goalkeeper's restart is under way.</summary>
    bool IsKickIn => false;
    /// <summary>The last restart was a goalkeeper's, and the ball has neither reached a team-mate nor the grass.</summary>
    bool WasGK_KickIn => false;

    GameSettings GameSettings { get; }
    float BaseAnimSpeed => 1;

    /// <summary>The user's man has carried the ball this far.</summary>
    void RanWithBall(float distance) { }
    /// <summary>Somebody of a squad stands on the pitch.</summary>
    void SetupPlayer(SoccerPlayer player, int teamId, TeamPlayerDefinition? entry) { }
    /// <summary>The marker of the controlled player may show.</summary>
    void ShowPlayerSelector() { }
}
