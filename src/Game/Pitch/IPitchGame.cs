namespace Corvane.Dravolin.Pitch;

/// <summary>
/// What the ball, the goals and the footballers' kicks ask of whatever is played, and what they report to it. A match answers
/// all of it; a level names the state that its mode resembles and may leave the rest.
/// </summary>
public interface IPitchGame : ITeamGame
{
    /// <summary>A match, not a level.</summary>
    bool IsMatch { get; }
    GameState State { get; }

    // ---------------------------------------------------------------- the ball

    /// <summary>A goal, a goal kick or a throw-in is pending, or a corner waits for its transition: nothing further counts.</summary>
    bool BallIsLocked => false;
    /// <summary>The final whistle is due: the ball no longer goes out.</summary>
    bool GameShouldFinish => false;
    bool IsPenaltyShootout => false;
    /// <summary>Players may take the ball now.</summary>
    bool CanAcceptBall => true;

    void Goal(Team scorerTeam, bool ownGoal) { }
    void BehindGoal(BehindGoal b, BallOwner? previousOwner) { }
    void Aut() { }
    void BallStopped() { }
    /// <summary>In a level, instead of the three reports above.</summary>
    void UpdateBallFlags(bool goal, bool behindGoal, bool aut) { }

    // ---------------------------------------------------------------- set pieces

    bool IsThrowIn => false;
    /// <summary>The penalty, corner or free kick that stands may be taken now.</summary>
    bool CanShootSetPiece => true;
    /// <summary>Yaw and elevation of the aiming arrow, degrees.</summary>
    Vector2 ShootingAngle => default;
    /// <summary>The goal line at which the set piece is taken.</summary>
    FieldSide StandardSide { get; }
    /// <summary>Which end of it, at a corner: 0 bottom, 1 top.</summary>
    int CornerSide { get; }
    /// <summary>In the lesson the computer's first penalty always comes at the goal.</summary>
    bool IsPratciseShootoutTutorialDefend => false;

    void PenaltyShotStart(bool attacking) { }
    void CornerKickStart() { }
    void BrankarKickinFinish() { }
    void ThrowStart() { }
    /// <summary>In a level: the kick has left the foot.</summary>
    void NextStage() { }
    /// <summary>The user's keeper runs up to a goal kick.</summary>
    void KickInStarted() { }
    /// <summary>A computer's keeper kicks: the ball counts again.</summary>
    void KickInTaken() { }
    /// <summary>A goalkeeper has kicked the ball out of his hands: time runs on.</summary>
    void KeeperHasKicked() { }
    /// <summary>The aiming arrow has done its work.</summary>
    void HideShootingArrow() { }

    // ---------------------------------------------------------------- players

    SoccerPlayer? ControlledPlayer => null;
    void SwitchControlledPlayer(SoccerPlayer? o, bool ignoreTimer, bool force) { }
    /// <summary>The ball flies far, and he is nearest to where it comes down: the user's control goes to him.</summary>
    /// <param name="isPassed">It was played to him: he runs to meet it.</param>
    void HandOver(SoccerPlayer to, bool isPassed = false) => SwitchControlledPlayer(to, false, false);
    void SetGoalKeeperHasBall() { }
    /// <summary>The line from the user's man to whom he goes for.</summary>
    TackleLine? TackleLine => null;
    void StatUpdated(int side, GameStatType type, bool complete) { }
}
