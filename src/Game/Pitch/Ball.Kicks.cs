using Corvane.Dravolin.Audio;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>Every kind of kick. The kicker has given up the ball just before and is its previous owner.</summary>
public partial class Ball
{
    private Vector3 startDirection;
    private float leastTargetDistance;
    private bool isOnItsWay;
    private double thrownAt = double.NegativeInfinity;

    /// <summary>The last kick was a shot at the goal.</summary>
    public bool IsShot { get; private set; }

    /// <summary>Who has asked for a throw-in sees it coming, his marker only now.</summary>
    public bool WasJustThrown => SinceThrow < 0.4f;
    /// <summary>Seconds since the last throw-in.</summary>
    public float SinceThrow => (float)(Time.Now - thrownAt);

    public void PassTo(Vector3 target, float passPower, bool isThrow = false, bool updateMarker = true, bool updateStats = true)
    {
        BeginKick();
        if (updateStats && !isThrow && PreviousOwner is { } passer) GameStats.Instance?.PassStart((int)passer.TeamSide);
        if (isThrow) Movement.ThrowTo(target);
        else Movement.PassTo(target, passPower);
        EndKick(updateMarker, isThrow);
    }

    /// <summary>To somebody's feet in a match.</summary>
    public void PlayTo(Vector3 place, bool lifted)
    {
        BeginKick();
        if (PreviousOwner is { } passer) GameStats.Instance?.PassStart((int)passer.TeamSide);
        Movement.PlayTo(place, lifted);
        EndKick();
    }

    public void ShootTo(Vector3 target, float shotPower, float angleMult = 1)
    {
        BeginShot(atGoal: false);
        Movement.ShootTo(target, shotPower, angleMult);
        EndKick();
    }

    /// <param name="refDistance">Squared, from the ball to the goalkeeper's spot.</param>
    public void SwipeShoot(Vector3 angleDir, float shotPower, float refDistance, bool gkMode)
    {
        BeginShot(atGoal: false);
        Movement.SwipeShootByDir(angleDir, shotPower, refDistance, gkMode);
        EndKick();
    }

    /// <summary>At a point of the goal's mouth. No head strikes as hard as a foot.</summary>
    public void ShootThrough(Vector3 point, float speed, float shotPower)
    {
        const float hardestHeader = 34;
        if (IsAboveFeet) speed = MathF.Min(speed, hardestHeader);
        BeginShot(atGoal: true);
        Movement.ShootThrough(point, speed, shotPower);
        EndKick();
    }

    /// <param name="angle">x is the yaw, y the elevation, degrees.</param>
    public void PenaltyShoot(Vector2 angle, float shotPower, bool left)
    {
        BeginKick();
        Movement.ShootByAngle(angle, shotPower, left);
        SoundKick();
    }

    /// <summary>Where <see cref="PenaltyShoot"/> would send it.</summary>
    public Vector3 WouldLand(Vector2 angle, float shotPower, bool left)
    {
        Quaternion turn = Mathx.Turn(angle.X + (left ? 180 : 0));
        return FootballMath.KamDopadne(Position, Vector3.Transform(PhysicsBallMovement.AngleKick(angle.Y, shotPower), turn), Movement.DragKoef);
    }

    public void CornerShoot(Vector2 angle, float shotPower, bool left, bool top)
    {
        BeginKick();
        Movement.ShootByAngle(angle, shotPower, CornerYaw(left, top), freeKick: false);
        EndKick();
    }

    /// <summary>Where <see cref="CornerShoot"/> would send it.</summary>
    public Vector3 CornerWouldLand(Vector2 angle, float shotPower, bool left, bool top)
    {
        float reach = PhysicsBallMovement.AngleKickReach(angle.Y, shotPower, Movement.DragKoef);
        return Position + Vector3.Transform(Vector3.UnitX * reach, Mathx.Turn(angle.X + CornerYaw(left, top)));
    }

    private static float CornerYaw(bool left, bool top) =>
        (left ? Core.CornerKickLeftAngle : Core.CornerKickRightAngle) * (top ? -1 : 1);

    public void FreeKickShoot(Vector2 angle, float shotPower)
    {
        BeginKick();
        Movement.ShootByAngle(angle, shotPower, 0, freeKick: true);
        EndKick();
    }

    private void BeginKick()
    {
        sinceKick = 0;
        IsShot = false;
        ResetFlags(all: true);
        checkCollisions = true;
        body.Ignored = PreviousOwner?.Object.Get<Collider>(); // it must not bounce off the kicker's own shin
    }

    private void BeginShot(bool atGoal)
    {
        BeginKick();
        if (PreviousOwner is not { } shooter) return;
        IsShot = atGoal || !IsOwnHalfOf(shooter);
        GameStats.Instance?.ShotStart((int)shooter.TeamSide);
    }

    /// <summary>From there it is hit away, and not at a goal.</summary>
    private bool IsOwnHalfOf(BallOwner shooter) => shooter.ParentTeam is { } team && Position.X * team.FieldSide.Attack() < 0;

    /// <summary>Only a head gets there.</summary>
    public bool IsAboveFeet => Position.Y > 2.4f;

    /// <summary>As loud as it was hard; hands are hardly heard, and no foot reaches as high as a head.</summary>
    private void SoundKick(bool isThrow = false)
    {
        const float loud = 45;
        float strength = isThrow ? 0.1f : Math.Clamp(Speed / loud, 0.3f, 1);
        if (!isThrow && IsAboveFeet) AudioManager.Instance?.Play(Cues.Head, strength, Position);
        else AudioManager.Instance?.PlayRandomSoundOfType(SoundType.Kick, true, strength, Position);
    }

    private void EndKick(bool showTarget = true, bool isThrow = false)
    {
        SoundKick(isThrow);
        SetBallTargetVariables(changePos: true);
        if (showTarget) marks.UpdateTargetMarker(Target);
    }

    // ---------------------------------------------------------------- is a pass still on its way?

    public virtual void SetBallTargetVariables(bool changePos)
    {
        (startDirection, leastTargetDistance) = WayFromTarget();
        if (changePos) isOnItsWay = true;
    }

    /// <summary>Nothing has turned the ball aside, and it has not passed its target.</summary>
    public virtual bool IsBallMovingToTarget
    {
        get
        {
            if (!IsMoving || !isOnItsWay) return false;
            (Vector3 direction, float distance) = WayFromTarget();
            isOnItsWay = distance <= leastTargetDistance && Vector3.Dot(direction, startDirection) > SameWay;
            leastTargetDistance = MathF.Min(leastTargetDistance, distance);
            return isOnItsWay;
        }
    }

    /// <summary>Cosine of a hair's breadth: rounding alone must not end a pass.</summary>
    private const float SameWay = 0.99995f;

    private (Vector3 Direction, float Distance) WayFromTarget()
    {
        Vector3 way = (Position - Target).Flat();
        return (way.Normalized(), way.LengthSquared());
    }
}
