namespace Corvane.Dravolin.Pitch;

/// <summary>
/// What the ball, the goals and the players' kicks need from the match or level being played, and what they report to it. A match implements all of
/// it. A level returns the state closest to what it plays and may leave out the rest.
/// </summary>
public interface IPitchGame : ITeamGame
{
    bool IsMatch { get; }
    /// <summary>Those who may take this team's passes on their way. Null: nobody does, so a pass is played straight to its receiver.</summary>
    Team? Interceptors(Team team) => IsMatch ? OtherTeam(team) : null;
    GameState State { get; }

    // ---------------------------------------------------------------- the ball

    /// <summary>A goal, goal kick, throw-in or corner is pending: nothing else that the ball does counts.</summary>
    bool BallIsLocked => false;
    /// <summary>The final whistle is due: the ball can no longer go out.</summary>
    bool GameShouldFinish => false;
    bool IsPenaltyShootout => false;
    /// <summary>Players may take the ball.</summary>
    bool CanAcceptBall => true;

    void Goal(Team scorerTeam, bool ownGoal) { }
    void BehindGoal(BehindGoal b, BallOwner? previousOwner) { }
    void Aut() { }
    void BallStopped() { }
    /// <summary>Levels get this instead of the reports above.</summary>
    void UpdateBallFlags(bool goal, bool behindGoal, bool aut) { }

    // ---------------------------------------------------------------- set pieces

    bool IsThrowIn => false;
    /// <summary>The current penalty, corner or free kick may be taken now.</summary>
    bool CanShootSetPiece => true;
    /// <summary>Yaw and elevation of the aiming arrow in degrees.</summary>
    Vector2 ShootingAngle => default;
    /// <summary>The end of the pitch where the set piece is taken.</summary>
    FieldSide StandardSide { get; }
    /// <summary>Which corner it is: 0 bottom, 1 top.</summary>
    int CornerSide { get; }
    /// <summary>In the penalty lesson, the computer's first shot always goes on target.</summary>
    bool IsPratciseShootoutTutorialDefend => false;

    void PenaltyShotStart(bool attacking) { }
    void CornerKickStart() { }
    void BrankarKickinFinish() { }
    void ThrowStart() { }
    /// <summary>Called in levels when the ball has left the foot.</summary>
    void NextStage() { }
    /// <summary>The user's keeper starts his run-up for a goal kick.</summary>
    void KickInStarted() { }
    /// <summary>A computer-controlled keeper has taken the goal kick: the ball is live again.</summary>
    void KickInTaken() { }
    /// <summary>A goalkeeper has kicked the ball from his hands: the clock runs again.</summary>
    void KeeperHasKicked() { }
    /// <summary>The set piece has been aimed.</summary>
    void HideShootingArrow() { }

    // ---------------------------------------------------------------- players

    SoccerPlayer? ControlledPlayer => null;
    void SwitchControlledPlayer(SoccerPlayer? o, bool ignoreTimer, bool force) { }
    /// <summary>The user gets control of the player closest to where a long ball comes down.</summary>
    /// <param name="isPassed">The ball was passed to this player, so he runs to meet it.</param>
    void HandOver(SoccerPlayer to, bool isPassed = false) => SwitchControlledPlayer(to, false, false);
    void SetGoalKeeperHasBall() { }
    /// <summary>The line from the user's player to the opponent he wants to tackle.</summary>
    TackleLine? TackleLine => null;
    void StatUpdated(int side, GameStatType type, bool complete) { }
}
