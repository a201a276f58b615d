using Corvane.Dravolin.Audio;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>All the ways to kick the ball. The kicker has already let go of it: he is the previous owner.</summary>
public partial class Ball
{
    private Vector3 startDirection;
    private float leastTargetDistance;
    private bool isOnItsWay;
    private double thrownAt = double.NegativeInfinity;

    /// <summary>The last kick was a shot at goal.</summary>
    public bool IsShot { get; private set; }

    /// <summary>The last throw-in is so recent that opponents haven't reacted to it yet.</summary>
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

    /// <summary>Passes to somebody's feet in a match.</summary>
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

    /// <param name="refDistance">Squared distance from the ball to the goalkeeper's spot.</param>
    public void SwipeShoot(Vector3 angleDir, float shotPower, float refDistance, bool gkMode)
    {
        BeginShot(atGoal: false);
        Movement.SwipeShootByDir(angleDir, shotPower, refDistance, gkMode);
        EndKick();
    }

    /// <summary>The highest speed of a header, in units a second.</summary>
    internal static float HeaderSpeed(float shotPower)
    {
        const float hardest = 34, hardFrom = 0.5f, softest = 0.5f; // units a second, shot power, and share of the hardest
        return hardest * Math.Clamp(shotPower / hardFrom, softest, 1);
    }

    /// <summary>Shoots at a point in the goal mouth.</summary>
    public void ShootThrough(Vector3 point, float speed, float shotPower)
    {
        if (IsAboveFeet) speed = MathF.Min(speed, HeaderSpeed(shotPower));
        BeginShot(atGoal: true);
        Movement.ShootThrough(point, speed, shotPower);
        EndKick();
    }

    /// <param name="angle">Yaw and elevation in degrees.</param>
    public void PenaltyShoot(Vector2 angle, float shotPower, bool left)
    {
        BeginKick();
        Movement.ShootByAngle(angle, shotPower, left);
        SoundKick();
    }

    /// <summary>Where <see cref="PenaltyShoot"/> would send the ball.</summary>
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

    /// <summary>Where <see cref="CornerShoot"/> would send the ball.</summary>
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

    /// <summary>A long ball out of the own half is a clearance, not a shot.</summary>
    private bool IsOwnHalfOf(BallOwner shooter) => shooter.ParentTeam is { } team && Position.X * team.FieldSide.Attack() < 0;

    /// <summary>The ball is so high that only a head reaches it.</summary>
    public bool IsAboveFeet => Position.Y > 2.4f;

    /// <summary>The harder the kick, the louder. A throw is barely audible.</summary>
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

    /// <summary>False once the ball has been deflected or has gone past its target.</summary>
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

    /// <summary>Cosine of the largest change of direction that still counts as straight on: rounding errors must not end a pass.</summary>
    private const float SameWay = 0.99995f;

    private (Vector3 Direction, float Distance) WayFromTarget()
    {
        Vector3 way = (Position - Target).Flat();
        return (way.Normalized(), way.LengthSquared());
    }
}
