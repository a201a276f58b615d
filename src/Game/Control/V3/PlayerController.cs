using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control.V3;

/// <summary>
/// An experimental controller for the test pitch. The player only dribbles, and is moved by his clips alone. He turns a little whenever a foot is
/// free, and makes sharp turns by a pivot.
/// </summary>
public sealed class PlayerController : AbstractController, IAnimationListener
{
    private const float TurnDelay = 8; // per second: how fast the smoothed direction follows the stick
    private const float SharpTurn = 44; // degrees: from here on he needs a pivot
    private const float LeastPush = 0.1f; // of the stick

    private Animator animator = null!;
    private SoccerPlayer player = null!;
    private bool hasInput, hadInput, isMoving, turns, turnIsQueued;
    private float turnSpeed;
    private Vector3 timedDir;
    private Quaternion targetRot;

    public SceneObject? BallSlot { get; set; }

    public override FieldObjectType Type => FieldObjectType.FieldPlayer;
    public override BallOwner GetPlayerComponent => player;
    public override float DefaultY => FootballerAnimation.RootHeight;
    public override bool IsMoving => isMoving;
    public override bool CanUpdateMovement => !IsInPivotFull;
    public override SceneObject? GetBallAnchor(bool hands) => BallSlot;

    public override void ChangeBallAnchor(bool inHands)
    {
        if (player.Ball is { } held) held.Parent = BallSlot;
    }

    protected override void Awake()
    {
        animator = Get<Animator>()!;
        player = Get<SoccerPlayer>()!;
        timedDir = Transform.Forward;
    }

    protected override void Update()
    {
        if (!isMoving || hasInput || hadInput) return;
        isMoving = false;
        animator.SetBool(ThirdGraph.Dribble, false);
    }

    protected override void LateUpdate() => (hadInput, hasInput) = (hasInput, false);

    public bool IsInPivotFull => ThirdGraph.IsPivot(animator.CurrentState(0)) || ThirdGraph.IsPivot(animator.NextState(0));

    // ---------------------------------------------------------------- the stick

    public override bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        hasInput = true;
        return MovePlayerTo(dest, allowSprint, isDirection, callback);
    }

    /// <param name="dest">Always the axes of the stick.</param>
    public override bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        Vector3 wish = StickView.OnPitch(World, dest);
        if (wish == Vector3.Zero) return true;
        timedDir = Mathx.Direction(Mathx.LerpAngle(Mathx.YawOf(timedDir), Mathx.YawOf(wish), Time.DeltaTime * TurnDelay));
        float direction = 0, speed = 0, angle = 0;
        bool pivots = IsInPivotFull;
        DestinationToWorldSpace(Transform.Forward, wish, ref direction, ref speed, ref angle, pivots);
        if (pivots)
        {
            turns = turnIsQueued = false;
            animator.SetFloat(ThirdGraph.Angle, 0); // or a second pivot would follow
        }
        else
        {
            if (MathF.Abs(angle) < SharpTurn)
            {
                (targetRot, turnIsQueued) = (Mathx.LookRotation(timedDir), true);
                UpdateTurnSpeed(angle);
            }
            animator.SetFloat(ThirdGraph.Angle, angle);
        }
        if (dest.Length() <= LeastPush || isMoving) return true;
        isMoving = true;
        animator.SetFloat(ThirdGraph.Angle, angle);
        animator.SetBool(ThirdGraph.Dribble, true);
        return true;
    }

    // ---------------------------------------------------------------- steps

    /// <summary>The jogging clip raises an event when a foot is free to turn.</summary>
    public void OnClipEvent(string name, int value)
    {
        if (name == ThirdGraph.TurnBegins && turnIsQueued) (turns, turnIsQueued) = (true, false);
        else if (name == ThirdGraph.TurnEnds) turns = false;
    }

    /// <summary>Sets the degrees to turn in a frame: more the farther he has to turn.</summary>
    internal void UpdateTurnSpeed(float angle) => turnSpeed = TurnSpeedFor(angle);

    internal static float TurnSpeedFor(float angle) => 1 + 2 * MathF.Min(MathF.Abs(angle) / 45, 1);

    public void OnRootMotion(Vector3 move, Quaternion turn)
    {
        if (!turns) Transform.Rotation = Quaternion.Normalize(turn * Transform.Rotation);
        else
        {
            float left = Mathx.DeltaAngle(Transform.Yaw, Mathx.YawOf(Vector3.Transform(Vector3.UnitZ, targetRot)));
            Transform.Rotation = Mathx.Turn(Transform.Yaw + Math.Clamp(left, -turnSpeed, turnSpeed));
            if (MathF.Abs(left) <= turnSpeed) turns = false;
            else UpdateTurnSpeed(left);
        }
        Transform.Position = (Transform.Position + move) with { Y = DefaultY };
    }
}
