using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>
/// What footballers and the user's hands ask of whatever is played: a match or a level. Controllers find it through
/// <see cref="Team.Game"/>, the input through its world.
/// </summary>
public interface IControlledGame : IPitchGame
{
    bool IsPaused => false;
    /// <summary>The user's orders count: nothing lies over the pitch, and play or a set piece is on.</summary>
    bool TakesInput => IsPlaying || IsThrowIn
        || State is GameState.PenaltyAttacking or GameState.PenaltyDefending or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn;
    /// <summary>The next tap belongs to the level and is no order.</summary>
    bool WaitForTap => false;

    // Set pieces.
    /// <summary>Between the whistle and the first touch nobody may act.</summary>
    bool LockedByKickoff => false;
    /// <summary>This man takes it.</summary>
    bool IsStandardTaker(SoccerPlayer player) => false;
    SceneObject? ShootingArrow => null;
    void SetShootingArrow(float x, float y, bool noClamp) { }
    /// <summary>Moves the arrow by a push of the stick.</summary>
    void UpdateShootingArrow(float x, float y) { }

    // Levels.
    /// <summary>Where a ball goes into a small goal that stands about in this direction.</summary>
    Vector3? SmallGoal(Vector3 direction) => null;
    /// <summary>How hard a tapped pass is, and the weakest swiped shot.</summary>
    float TapPassPower => 1;
    float LeastSwipePower => 0.5f;
    /// <summary>A shot by button goes exactly where the player looks, and not into the corner that was meant.</summary>
    bool AimsExactly => false;
    /// <summary>Whoever shoots near the goal means one side of it, as in a match: nothing else is there to be hit.</summary>
    bool GoalIsMeant => false;
    /// <summary>Along the goal, the side of it that is asked for: a shot that leads about at the middle is meant for that. 0: for either.</summary>
    float SideMeant => 0;
    /// <summary>What a dead ball may be meant for; none: for the goal. A swipe then hits the place where the finger ended.</summary>
    IEnumerable<Vector3> Targets => [];
    bool HasLocalRefDistance(Vector3 ballPosition, out float refDistanceMag)
    {
        refDistanceMag = 0;
        return false;
    }

    // Goalkeepers.
    /// <summary>In the shoot-out lesson the first kick goes in, and the first save waits for the user.</summary>
    bool IsPratciseShootoutTutorialAttack => false;
    /// <summary>A keeper dives: the lesson's hand has done its work.</summary>
    void KeeperAnswersShot() { }
    /// <summary>Whole seconds until the user's keeper must let go of the ball; none: hide them.</summary>
    void ShowKeeperCountdown(int? seconds) { }
    /// <summary>The user's keeper kicks out of his hands: time for the camera behind him.</summary>
    void KeeperKicksOut(FieldSide side) { }
    /// <summary>The ball was thrown out without being asked for.</summary>
    void KeeperWasForced() { }

    /// <summary>The user has played a trick in front of an opponent.</summary>
    void TrickShown(TeamSide side) { }
}
