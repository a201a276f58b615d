using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

public enum PratciseGameMode { Unknown = 0, Normal = 1, Corner = 2, PenaltyAttacking = 3, PenaltyDefending = 4, FreeKick = 5 }

/// <summary>Runs a level: the counterpart of a match for the pitch, its players and its controls.</summary>
public partial class PratciseGame : Component
{
    private static PratciseGame? instance;
    public static PratciseGame? Instance => instance.Alive();

    protected override void Awake() => instance = Instance ?? this;

    public PratciseGameMode Mode { get; set; } = PratciseGameMode.Normal;
    /// <summary>A player may take the ball now.</summary>
    public bool CanAcceptBall { get; set; } = true;
    /// <summary>A set piece may be taken now.</summary>
    public bool CanShoot { get; set; } = true;
    /// <summary>The next tap starts the attempt and is no order to a player.</summary>
    public bool WaitForTap { get; set; }
    public bool IsPaused { get; set; }
    /// <summary>No hint and no result covers the pitch.</summary>
    public bool IsPlaying { get; set; } = true;
    /// <summary>Id of the practice that the running level is made of; 0 for none.</summary>
    public int PratciseId { get; set; }

    public Vector2 ShootingAngle { get; private set; }
    public void SetShootingArrow(float x, float y) => ShootingAngle = new Vector2(x, y);
    public void UpdateShootingArrow(float x, float y) { }

    public void SwitchControlledPlayer(SoccerPlayer o, bool ignoreTimer, bool force) { }
    /// <summary>The attempt has gone one step on: a kick has left the foot.</summary>
    public void NextStage() { }

    /// <summary>Some levels fix how far a swipe shot is reckoned to fly.</summary>
    public bool HasLocalRefDistance(Vector3 ballPosition, out float refDistanceMag)
    {
        refDistanceMag = 0;
        return false;
    }
}
