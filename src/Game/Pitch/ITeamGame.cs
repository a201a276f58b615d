namespace Corvane.Dravolin.Pitch;

/// <summary>What teams and their AI need from the match, level or test they play in.</summary>
public interface ITeamGame
{
    bool IsPlaying { get; }
    /// <summary>Players move on their own. Otherwise everybody stays where he was put.</summary>
    bool MenMoveFreely => IsPlaying;
    /// <summary>Players keep their distance from each other: in play, and while some of them take a few steps before a restart.</summary>
    bool MenKeepApart => MenMoveFreely;
    /// <summary>The ball is in play, or somebody is about to bring it back into play.</summary>
    bool MenWantBall => IsPlaying || (MenKeepApart && !MenMoveFreely);
    RegionFactory? RegionFactory { get; }
    /// <summary>Null in levels that move their players themselves. Without opponents a team has no AI.</summary>
    Team? OtherTeam(Team team);
    /// <summary>The team's lead as its players feel it, in goals. Negative when behind.</summary>
    int FeltLead(Team team) => 0;
    /// <summary>How the user plays the ball.</summary>
    Hand Hand => Hand.Keys;

    /// <summary>Nobody may act between the whistle and the first touch.</summary>
    bool LockedByKickoff => false;
    /// <summary>A goalkeeper's restart is in progress.</summary>
    bool IsKickIn => false;
    /// <summary>The last restart was a goalkeeper's, and the ball has not yet reached a team-mate or the grass.</summary>
    bool WasGK_KickIn => false;

    GameSettings GameSettings { get; }
    float BaseAnimSpeed => 1;

    /// <summary>The user's player has carried the ball over this distance.</summary>
    void RanWithBall(float distance) { }
    /// <summary>A member of a squad has been put on the pitch.</summary>
    void SetupPlayer(SoccerPlayer player, int teamId, TeamPlayerDefinition? entry) { }
    /// <summary>The marker above the controlled player may be shown.</summary>
    void ShowPlayerSelector() { }
}
