using System.Numerics;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <param name="angle">Elevation: degrees after passes, shots, throws and swipes, radians after angle kicks.</param>
public delegate void BallTrajectoryHandler(Vector3 from, Vector3 velocity, float angle, float power);

/// <summary>Turns every kind of kick into one launch velocity; from then on the ball flies by itself.</summary>
public sealed partial class PhysicsBallMovement : BaseMovement
{
    /// <summary>Every launch.</summary>
    public static event BallTrajectoryHandler? BallTrajectory;

    /// <summary>Goals are this high.</summary>
    public const float BrankaHeight = 7;

    public SphereBody Body { get; private set; } = null!;
    public float DragKoef => Body.Drag;
    public float AngularDragKoef => Body.AngularDrag;
    /// <summary>Frame in which the ball last was taken up, put down or freed.</summary>
    public long LastKinematicChange { get; private set; } = -1;
    public void UpdateKinematicChange() => LastKinematicChange = Time.Frame;

    public bool InAir => Object.Position.Y > 1;

    /// <summary>Factor on the speed of swipe shots; levels lower it.</summary>
    public float _shotAnglePowerMod = 1;
    public void ReetShotAnglePowerMod() => _shotAnglePowerMod = 1;
    public void SetShotHeightLerpValues(float min, float max) { }
    public void ResetShotHeightLerpValues() { }
    public float ClampMultDistance(float baseDist) => Math.Clamp(baseDist, 30, 60);

    public void ShootTo(Vector3 target, float shotPower, float angleMult = 1) { }
    public void PassTo(Vector3 target, float shotPower) { }
    public void ThrowTo(Vector3 target) { }
    /// <param name="refDistanceMag">Squared distance from the ball to the goalkeeper's spot.</param>
    public void SwipeShootByDir(Vector3 swipeDir, float shotPower, float refDistanceMag, bool gkMode = false, bool freeKick = false) { }
    /// <param name="initialAngle">x is the yaw, y the elevation, in degrees.</param>
    public void ShootByAngle(Vector2 initialAngle, float shotPower, float angleOffset, bool freeKick) { }
    public void ShootByAngle(Vector2 initialAngle, float shotPower, bool left) => ShootByAngle(initialAngle, shotPower, left ? 180 : 0, freeKick: false);
    public override void MoveTo(Vector3 target, bool allowSprint = false, bool moveFocus = false, Action? callback = null, float angleMult = 1) =>
        BallTrajectory?.Invoke(Object.Position, Vector3.Zero, 0, 0);
    /// <summary>Predicts the landing point again, after a deflection.</summary>
    public void UpdateTargetPosition() { }
}
