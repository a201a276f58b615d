using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// A goal. The collider on its object fills the room behind the line: a ball that touches it is in. The goal watches every kick and tells its
/// goalkeeper where and when a shot will pass him.
/// </summary>
public sealed partial class Branka : Component
{
    private IBrankarController? brankarController;
    private IPitchGame? game;
    private Ball? ball;
    private Vector3 min, max;
    /// <summary>The goalkeeper is told who enters his penalty area.</summary>
    private bool penaltyNotify = true;

    public required FieldSide FieldSide { get; init; }
    public SceneObject? brankarSpot;
    public ZadnaSiet? ZadnaSiet { get; set; }
    /// <summary>How far from his base the goalkeeper may go and still guard his line.</summary>
    public float StrafeDiameter { get; set; } = 11;

    public SoccerPlayer? Brankar { get; private set; }

    public void SetBrankar(SoccerPlayer? b)
    {
        Brankar = b;
        brankarController = b?.Get<IBrankarController>();
    }

    private IPitchGame? Game => game is Component { Destroyed: false } ? game : game = World.First<IPitchGame>();

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        Collider room = Get<Collider>()!;
        Vector3 centre = Object.Position + room.Center, half = room.Shape.Extent;
        (min, max) = (centre - half, centre + half);
    }

    protected override void OnEnabled()
    {
        PhysicsBallMovement.BallTrajectory += OnBallTrajectory;
        Watch(Ball.Instance);
    }

    protected override void OnDisabled()
    {
        PhysicsBallMovement.BallTrajectory -= OnBallTrajectory;
        Watch(null);
    }

    protected override void Start() => Watch(Ball.Instance);

    private void Watch(Ball? b)
    {
        if (ball != null) ball.OwnerChanged -= OnBallOwnerChanged;
        ball = b;
        if (ball != null) ball.OwnerChanged += OnBallOwnerChanged;
    }

    // ---------------------------------------------------------------- geometry

    private bool IsLeft => FieldSide == FieldSide.Left;
    /// <summary>The x at which the ball is in the goal.</summary>
    private float LineX => IsLeft ? max.X : min.X;

    public Vector3 BrankarSpot => brankarSpot?.Position ?? Object.Position;
    public float BrankarAngle => Mathx.Repeat(brankarSpot?.Yaw ?? 0, 360);
    public float Width => max.Z - min.Z;
    public float Height => max.Y - min.Y;
    /// <summary>From the goal towards the pitch.</summary>
    public Vector3 Forward => IsLeft ? Vector3.UnitX : -Vector3.UnitX;
    public Vector3 Right => IsLeft ? -Vector3.UnitZ : Vector3.UnitZ;

    /// <summary>Corners of the goal mouth: 0 and 1 at the bottom, 2 and 3 at the top, each from −z to +z.</summary>
    public Vector3 GetCorner(int index) => index is < 0 or > 3
        ? Vector3.Zero
        : new Vector3(LineX, index < 2 ? min.Y : max.Y, index % 2 == 0 ? min.Z : max.Z);

    public bool IsGoal(Vector3 hitPos) => hitPos.Z >= min.Z && hitPos.Z <= max.Z && hitPos.Y >= 0 && hitPos.Y <= max.Y;

    /// <param name="includeHrubka">False: only the far half of the goal's room counts.</param>
    public bool IsGoalX(Vector3 position, bool includeHrubka = true)
    {
        float line = includeHrubka ? LineX : Object.Position.X;
        return IsLeft ? position.X <= line : position.X >= line;
    }

    // ---------------------------------------------------------------- who threatens it

    private bool KeeperListens => penaltyNotify && Brankar is { IsDummy: false } && brankarController != null;

    public void SetPenaltyNotify(bool on) => penaltyNotify = on;

    public void OnPenaltyAreaEnter(FieldObject o)
    {
        if (KeeperListens) brankarController!.AddTarget();
    }

    public void OnPenaltyAreaExit(FieldObject o)
    {
        if (KeeperListens) brankarController!.RemoveTarget();
    }

    private void OnBallOwnerChanged(BallOwner? owner)
    {
        if (!KeeperListens || owner is null || owner.ParentTeam == Brankar!.ParentTeam) return;
        if (Stadium.Instance?.IsInPenaltyArea(owner.Position, (int)FieldSide) ?? true) brankarController!.AddTarget();
    }
}

/// <summary>The area beside or above a goal, behind the goal line.</summary>
public sealed class BehindGoal : Component
{
    public required Branka Branka { get; init; }
}
