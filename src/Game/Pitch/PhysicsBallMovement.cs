using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <param name="angle">Elevation: in degrees for passes, shots, throws and swipes, in radians for angle kicks.</param>
public delegate void BallTrajectoryHandler(Vector3 from, Vector3 velocity, float angle, float power);

/// <summary>
/// Turns every kind of kick into a launch velocity and predicts where the ball comes down. From then on physics moves the ball. Angles are in
/// degrees, powers from 0 to 1.
/// </summary>
public sealed class PhysicsBallMovement : Component
{
    /// <summary>Raised at every launch.</summary>
    public static event BallTrajectoryHandler? BallTrajectory;

    /// <summary>Height of a goal.</summary>
    public const float BrankaHeight = 7;

    // Shots aim beyond their target so that they still fly when they reach it: this many times as far.
    private const float MaxMultByDistance = 3; // up to MinDistanceForMult
    private const float MinMultByDistance = 1.25f; // from MaxDistanceForMult on
    private const float MinDistanceForMult = 30;
    private const float MaxDistanceForMult = 60;
    // Elevation of the nearest and the farthest shots at full power.
    private const float ShotLowMaxAngleByDistance = 25;
    private const float ShotHighMaxAngleByDistance = 35;
    // The same for passes, and what counts as near and far.
    private const float PassLowMaxAngleByDistance = 10;
    private const float PassHighMaxAngleByDistance = 30;
    private const float MinPassDistanceForMult = 5;
    private const float MaxPassDistanceForMult = 40;
    private const float MinPowerAllowed = 0.2f;
    private const float SteepestFarShot = 0.45f; // rise for each unit forwards
    private const float ThrowPower = 0.8f;
    private const float ThrowAngle = 40; // elevations in degrees
    private const float LiftAngle = 38;
    private const float RollAngle = 10;
    // Speed of kicks aimed with the arrow (units a second).
    private const float MinAnglePower = 45; // at no power
    private const float MaxAnglePower = 75; // at full power
    private const float FreeKickMultiplier = 1;

    // Swipes aim at a height above a point this far away.
    private const float ShootRefDistance = 17.5f;
    private const float DefaultLow = 1.5f; // height of the lowest swipe
    private const float DefaultHigh = 7.7f; // height of the highest
    private const float KeeperSwipeHeight = 10.5f;
    // The farther the goal, the harder they are. Squared distances.
    private const float BaseRefDistance = 11 * 11; // of the weakest
    private const float MaxRefDistance = 100 * 100; // of the strongest

    private float shotHeightLerpMin = DefaultLow, shotHeightLerpMax = DefaultHigh;

    public SphereBody Body { get; private set; } = null!;
    public bool IsMoving { get; private set; }
    /// <summary>Where the flight comes down.</summary>
    public Vector3 Target { get; private set; }
    public float DragKoef => Body.Drag;
    public float AngularDragKoef => Body.AngularDrag;
    /// <summary>The frame in which the ball was last picked up, put down or released.</summary>
    public long LastKinematicChangeFrame { get; private set; } = -1;
    public void UpdateKinematicChange() => LastKinematicChangeFrame = Time.Frame;

    public bool InAir => Object.Position.Y > 1;

    /// <summary>Factor on the speed of swipe shots. Levels lower it.</summary>
    public float _shotAnglePowerMod = 1;
    public void ReetShotAnglePowerMod() => _shotAnglePowerMod = 1;
    /// <summary>The heights at which swipe shots are aimed, from half power to full power.</summary>
    public void SetShotHeightLerpValues(float min, float max) => (shotHeightLerpMin, shotHeightLerpMax) = (min, max);
    public void ResetShotHeightLerpValues() => SetShotHeightLerpValues(DefaultLow, DefaultHigh);
    /// <summary>No level has changed the heights of shots.</summary>
    public bool ShotHeightsAreUsual => (shotHeightLerpMin, shotHeightLerpMax) == (DefaultLow, DefaultHigh);
    public float ClampMultDistance(float baseDist) => Math.Clamp(baseDist, MinDistanceForMult, MaxDistanceForMult);

    protected override void Awake() => Body = Get<SphereBody>()!;

    // ---------------------------------------------------------------- kicks at a point

    private enum Kick { Pass, Roll, Lift, Shot, Throw }

    public void ShootTo(Vector3 target, float shotPower, float angleMult = 1) => KickTo(target, Kick.Shot, shotPower, angleMult);
    public void PassTo(Vector3 target, float shotPower) => KickTo(target, Kick.Pass, shotPower);
    /// <summary>
    /// Passes to somebody's feet: firmly along the grass over short distances, through the air over long ones, or lifted over a player in between.
    /// </summary>
    public void PlayTo(Vector3 place, bool lifted)
    {
        (Vector3 target, Kick kick) = HowToPlay(Object.Position, place, lifted);
        KickTo(target, kick, 1);
        if (kick == Kick.Roll) Target = place with { Y = Core.BallZeroY };
    }

    /// <summary>The course of the ball after such a pass.</summary>
    /// <param name="from">Where the foot or hand will release the ball.</param>
    public Course WouldGo(Vector3 from, Vector3 place, bool lifted)
    {
        (Vector3 target, Kick kick) = HowToPlay(from, place, lifted);
        return new Course(this, from, LaunchTo(from, target, kick, 1, 1).Velocity);
    }

    /// <summary>Where the ball would come to rest after such a pass if nothing stopped it.</summary>
    public Vector3 WouldRest(Vector3 passedTo, float power) =>
        FootballMath.RollsOutAt(Object.Position, LaunchTo(Object.Position, passedTo, Kick.Pass, power, 1).Velocity, DragKoef, Body.Rolling);

    private static (Vector3 Target, Kick Kick) HowToPlay(Vector3 from, Vector3 place, bool lifted)
    {
        const float alongTheGrass = 45; // units: passes up to this long are played along the grass
        const float flies = 0.55f; // share of such a pass after which the ball lands and rolls on
        if (lifted) return (place, Kick.Lift);
        if ((place - from).Flat().Length() >= alongTheGrass) return (place, Kick.Pass);
        return (Vector3.Lerp(from, place, flies) with { Y = place.Y }, Kick.Roll);
    }

    public void ThrowTo(Vector3 target) => KickTo(target, Kick.Throw, ThrowPower);

    private void KickTo(Vector3 target, Kick kick, float power, float angleMult = 1)
    {
        (Vector3 velocity, float elevation, float scale) = LaunchTo(Object.Position, target, kick, power, angleMult);
        Launch(velocity, elevation, scale);
    }

    /// <returns>Scale: the share of the speed that a full-power kick would have.</returns>
    private (Vector3 Velocity, float Elevation, float Scale) LaunchTo(Vector3 from, Vector3 target, Kick kick, float power, float angleMult)
    {
        Vector3 way = target with { Y = MathF.Max(target.Y, Core.BallZeroY) } - from;
        float distance = way.Length();
        power = Mathx.Clamp01(power);
        float elevation = kick switch
        {
            Kick.Throw => ThrowAngle,
            Kick.Lift => LiftAngle,
            Kick.Roll => RollAngle,
            Kick.Shot => Elevation(distance, MinDistanceForMult, MaxDistanceForMult, ShotLowMaxAngleByDistance, ShotHighMaxAngleByDistance),
            _ => Elevation(distance, MinPassDistanceForMult, MaxPassDistanceForMult, PassLowMaxAngleByDistance, PassHighMaxAngleByDistance),
        };
        if (kick == Kick.Shot)
        {
            float near = (MaxDistanceForMult - ClampMultDistance(distance)) / (MaxDistanceForMult - MinDistanceForMult);
            way *= Mathx.Lerp(MinMultByDistance, MaxMultByDistance, near);
        }
        float scale = MinPowerAllowed + (1 - MinPowerAllowed) * power;
        return (FootballMath.NajdiVelocity(from, from + way, Vector3.Zero, elevation, 0, DragKoef) * scale, elevation, scale);

        float Elevation(float d, float near, float far, float low, float high) =>
            (1 + power * (Mathx.Lerp(low, high, Mathx.InverseLerp(near, far, d)) - 1)) * angleMult;
    }

    // ---------------------------------------------------------------- kicks in a direction

    /// <param name="refDistanceMag">Squared distance from the ball to the goalkeeper's spot.</param>
    public void SwipeShootByDir(Vector3 swipeDir, float shotPower, float refDistanceMag, bool gkMode = false, bool freeKick = false)
    {
        float lift = Mathx.Clamp01((MathF.Min(shotPower, 1) - 0.5f) * 2);
        float height = gkMode ? KeeperSwipeHeight : shotHeightLerpMin + lift * (shotHeightLerpMax - shotHeightLerpMin);
        var aim = new Vector3(ShootRefDistance * swipeDir.X, height - Core.BallZeroY, ShootRefDistance * swipeDir.Z);
        float elevation = Mathx.Angle(aim, aim.Flat()) * (aim.Y < 0 ? -1 : 1);
        Launch(aim.Normalized() * SwipeSpeed(shotPower, refDistanceMag) * (freeKick ? FreeKickMultiplier : 1), elevation, shotPower);
    }

    public float SwipeSpeed(float shotPower, float refDistanceMag)
    {
        float far = Mathx.InverseLerp(BaseRefDistance, MaxRefDistance, refDistanceMag);
        return Mathx.Lerp(50 + 10 * far, 95 + 20 * far, Mathx.Clamp01(shotPower)) * _shotAnglePowerMod;
    }

    public static float KickSpeed(float shotPower) => Mathx.Lerp(MinAnglePower, MaxAnglePower, Mathx.Clamp01(shotPower));

    /// <summary>The speed at which a kick at 45° just reaches the target. It clears players who have gone to ground.</summary>
    public static float LobSpeed(Vector3 way)
    {
        float far = way.Flat().Length();
        return far * MathF.Sqrt(-FootballMath.BallGravity.Y / MathF.Max(far - way.Y, 1));
    }

    public bool IsLob => Body.Velocity.Y > Body.Velocity.Flat().Length() * LobSteepness;
    private const float LobSteepness = 0.7f; // rise for each unit forwards

    /// <summary>
    /// Shoots through a point in the air at this speed. If the point is out of reach, a long shot stays fairly flat instead of going into the sky.
    /// </summary>
    public void ShootThrough(Vector3 point, float speed, float shotPower)
    {
        Vector3 velocity = VelocityThrough(Object.Position, point, speed);
        Launch(velocity, MathF.Asin(velocity.Normalized().Y) * Mathx.Rad2Deg, shotPower);
    }

    /// <summary>The velocity with which such a shot would leave from there.</summary>
    internal Vector3 VelocityThrough(Vector3 from, Vector3 point, float speed)
    {
        float steepest = Vector3.Distance(from, point) > MinDistanceForMult ? SteepestFarShot : 1;
        return FootballMath.VelocityThrough(from, point, speed, DragKoef, steepest);
    }

    /// <param name="initialAngle">Yaw (from +x towards −z) and elevation.</param>
    public void ShootByAngle(Vector2 initialAngle, float shotPower, float angleOffset, bool freeKick)
    {
        Vector3 straight = AngleKick(initialAngle.Y, shotPower) * (freeKick ? FreeKickMultiplier : 1);
        Launch(Vector3.Transform(straight, Mathx.Turn(initialAngle.X + angleOffset)), initialAngle.Y * Mathx.Deg2Rad, shotPower);
    }

    /// <summary>The velocity with which a free kick of this power flies through a point.</summary>
    internal Vector3 FreeKickThrough(Vector3 point, float power) =>
        FootballMath.VelocityThrough(Object.Position, point, KickSpeed(power) * FreeKickMultiplier, DragKoef);

    /// <summary>The velocity of a kick along +x.</summary>
    internal static Vector3 AngleKick(float elevation, float power)
    {
        float speed = KickSpeed(power), angle = elevation * Mathx.Deg2Rad;
        return new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * speed;
    }

    /// <summary>How far such a kick flies before it lands.</summary>
    public static float AngleKickReach(float elevation, float power, float drag) =>
        FootballMath.KamDopadne(new Vector3(0, Core.BallZeroY, 0), AngleKick(elevation, power), drag).X;

    public void ShootByAngle(Vector2 initialAngle, float shotPower, bool left) =>
        ShootByAngle(initialAngle, shotPower, left ? 180 : 0, freeKick: false);

    // ---------------------------------------------------------------- on its way

    private void Launch(Vector3 velocity, float angle, float power)
    {
        if (Body.IsKinematic) // the ball lay still for a set piece
        {
            Body.IsKinematic = false;
            UpdateKinematicChange();
        }
        IsMoving = true;
        Vector3 from = Object.Position;
        Body.AngularVelocity = Vector3.Zero;
        Body.Velocity = velocity;
        UpdateTargetPosition();
        BallTrajectory?.Invoke(from, velocity, angle, power);
    }

    /// <summary>The ball has bounced off somebody and changed direction.</summary>
    public void Glance()
    {
        UpdateTargetPosition();
        BallTrajectory?.Invoke(Object.Position, Body.Velocity, 0, 0);
    }

    private void UpdateTargetPosition() => Target = ComesDown;

    /// <summary>Where the ball will touch the ground next. Unlike <see cref="Target"/>, this is right even after a bounce.</summary>
    public Vector3 ComesDown => FootballMath.KamDopadne(Object.Position, Body.Velocity, DragKoef) with { Y = Core.BallZeroY };

    /// <summary>Up to this height a player can take the ball down with his chest.</summary>
    public const float ChestHigh = 2.6f;
    /// <summary>Up to this height he reaches the ball with a jump.</summary>
    public const float LeapHigh = 4.3f;

    /// <summary>The first place on the ball's course that a player running this fast can reach in time.</summary>
    public Vector3 WhereToMeet(Vector3 runner, float pace = AbstractController.SprintPace, float height = ChestHigh) => Meet(runner, pace, height).At;

    /// <summary>That place, and the seconds until the ball is there.</summary>
    public (Vector3 At, float After) Meet(Vector3 runner, float pace = AbstractController.SprintPace, float height = ChestHigh)
    {
        const float reach = 0.3f; // units
        LookAhead();
        float closing = (pace + fastest) * Course.Step;
        for (int i = 0; SeesStep(i);)
        {
            (Vector3 at, float after) = ahead[i];
            float missing = (at - runner).Flat().Length() - (pace * after + reach);
            if (missing < 0 && at.Y < height) return (at, after);
            i += Math.Max(1, (int)(missing / closing)); // PERF: before that, they can't have come close enough
        }
        Vector3 end = ahead[^1].At;
        return (end, (end - runner).Flat().Length() / pace);
    }

    /// <summary>
    /// The ball's course from here on, as far as somebody has asked for it. PERF: kept, since everybody who runs for the ball asks in the same frame.
    /// </summary>
    private readonly List<(Vector3 At, float After)> ahead = [];
    private Course course;
    private (Vector3 Place, Vector3 Velocity, Vector3 Spin)? aheadFrom;
    /// <summary>The ball won't move faster over the ground than this (units a second).</summary>
    private float fastest;

    /// <summary>Begins a new course if the ball no longer moves as it did.</summary>
    private void LookAhead()
    {
        (Vector3, Vector3, Vector3) now = (Object.Position, Body.Velocity, Body.AngularVelocity);
        if (now == aheadFrom) return;
        (aheadFrom, course) = (now, new Course(this));
        fastest = course.Fastest;
        ahead.Clear();
    }

    /// <summary>Follows the course as far as this step. False if it ends before.</summary>
    private bool SeesStep(int index)
    {
        while (ahead.Count <= index)
        {
            if (!course.GoesOn()) return false;
            ahead.Add((course.At, course.After));
        }
        return true;
    }

    /// <summary>Simulates the ball's course step by step, for up to three seconds.</summary>
    public struct Course(PhysicsBallMovement ball, Vector3 from, Vector3 velocity)
    {
        internal const float Step = 1 / 30f;
        private const float Longest = 3; // seconds

        private Vector3 velocity = velocity, roll;

        /// <summary>Starts from the ball's current movement.</summary>
        public Course(PhysicsBallMovement ball) : this(ball, ball.Object.Position, ball.Body.Velocity) =>
            roll = Vector3.Cross(ball.Body.AngularVelocity, new Vector3(0, Core.BallZeroY, 0));

        public Vector3 At { get; private set; } = from;
        public float After { get; private set; }
        /// <summary>Its highest speed over the ground from here on: the grass can only bring its speed and its spin closer together.</summary>
        public readonly float Fastest => MathF.Max(velocity.Flat().Length(), roll.Length());

        public bool GoesOn()
        {
            if (After + Step >= Longest) return false;
            After += Step;
            Vector3 before = At, at = At;
            Flight.Step(ref at, ref velocity, FootballMath.BallGravity, ball.DragKoef, Step);
            FootballMath.TouchGround(before, ref at, ref velocity, ref roll, ball.Body.Rolling, Step);
            At = at;
            return true;
        }
    }

    /// <summary>Play is over: the ball stops rolling, even if somebody walks into it. A ball in the air still comes down.</summary>
    public void Drop()
    {
        const float onTheGround = 0.1f;
        if (Body.IsKinematic || Object.Position.Y < Core.BallZeroY + onTheGround) Stop();
        else (IsMoving, Body.Velocity, Body.AngularVelocity) = (false, new Vector3(0, MathF.Min(Body.Velocity.Y, 0), 0), default);
    }

    public void Stop()
    {
        IsMoving = false;
        if (Body.IsKinematic) return;
        UpdateKinematicChange();
        Body.IsKinematic = true;
    }
}
