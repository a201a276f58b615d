using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>
/// What players and the user's controls need to know about the match or level that is played. Players find it through <see cref="Team.Game"/>,
/// the controls through their world.
/// </summary>
public interface IControlledGame : IPitchGame
{
    bool IsPaused => false;
    /// <summary>The user's input counts: no menu covers the pitch, and the ball is in play or a set piece is to be taken.</summary>
    bool TakesInput => IsPlaying || IsThrowIn
        || State is GameState.PenaltyAttacking or GameState.PenaltyDefending or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn;
    /// <summary>The next tap only continues the level. It doesn't reach the players.</summary>
    bool WaitForTap => false;

    // Set pieces.
    /// <summary>This player takes the set piece.</summary>
    bool IsStandardTaker(SoccerPlayer player) => false;
    SceneObject? ShootingArrow => null;
    void SetShootingArrow(float x, float y, bool noClamp) { }
    /// <summary>Moves the arrow as far as the stick is pushed.</summary>
    void UpdateShootingArrow(float x, float y) { }

    // Levels.
    /// <summary>The place to aim at for a ball into the small goal that stands roughly in this direction.</summary>
    Vector3? SmallGoal(Vector3 direction) => null;
    /// <summary>Power of a pass by a tap.</summary>
    float TapPassPower => 1;
    /// <summary>Power of the weakest shot by a swipe.</summary>
    float LeastSwipePower => 0.5f;
    /// <summary>A shot by button goes exactly where the player looks, without help towards a corner.</summary>
    bool AimsExactly => false;
    /// <summary>A shot near the goal is helped into one of its corners, as in a match, because the level has no other targets.</summary>
    bool GoalIsMeant => false;
    /// <summary>The side of the goal that the level asks for, as the sign of z. Shots near the middle go there. 0: either side.</summary>
    float SideMeant => 0;
    /// <summary>Targets for a dead ball. A swipe then hits the place where the finger ended. Without targets the ball goes for the goal.</summary>
    IEnumerable<Vector3> Targets => [];
    bool HasLocalRefDistance(Vector3 ballPosition, out float refDistanceMag)
    {
        refDistanceMag = 0;
        return false;
    }

    // Goalkeepers.
    /// <summary>In the lesson about shoot-outs the first kick always goes in, and the first save waits for the user.</summary>
    bool IsPratciseShootoutTutorialAttack => false;
    /// <summary>Shows the whole seconds until the user's keeper must release the ball; null hides them.</summary>
    void ShowKeeperCountdown(int? seconds) { }
    /// <summary>The user's keeper kicks the ball out of his hands: time for the camera behind him.</summary>
    void KeeperKicksOut(FieldSide side) { }

    /// <summary>The user has played a trick in front of an opponent.</summary>
    void TrickShown(TeamSide side) { }
}
