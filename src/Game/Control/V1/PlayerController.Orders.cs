using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.V1;

/// <summary>Where a player is told to run, which opponent he faces on the way, and how he stops.</summary>
public partial class PlayerController
{
    private const float TooNear = 0.1f; // units: not worth a step
    private const float FocusDistance = 20, KeepFocusDistance = 25; // units

    // With the ball.
    private const float TurnTimeout = 0.5f; // seconds between two changes of direction
    private const float SharpTurn = 89; // degrees: from here on he turns on the spot first

    // Cosines: a player who has to turn farther doesn't sprint.
    private const float SprintsAhead = 0.8f, SprintsAheadWithBall = 0.9f;

    private readonly Queue<Vector3> movementPath = [];
    private Action? pathFinished;
    private Vector3? lookDirection;
    private float turnTimer;
    private bool wasFocusing;

    public override Vector3 LookDirection
    {
        get => lookDirection ?? Transform.Forward;
        set => lookDirection = value;
    }

    public override bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        !lockedOnBall && MovePlayerTo(-StickView.OnPitch(World, dest), allowSprint, isDirection, callback);

    public override bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        if (IsAnimating || player.IsDummy) return false;
        if (!isDirection && (dest - Transform.Position).Flat().LengthSquared() < TooNear * TooNear) return false;
        Vector3 way = isDirection ? -dest : (dest - Transform.Position).Flat().Normalized();
        stopTimer = 0;
        LookDirection = way;
        if (isTurning) return true;
        if (player.HasBall && !lockedMovement && !TakesDirection(way)) return true;

        SceneObject? focus = FindFocus();
        float straight = Vector3.Dot(Transform.Forward, way);
        if (focus != null || straight < (player.HasBall ? SprintsAheadWithBall : SprintsAhead)) UpdateSprint(false);
        else if (!player.IsPlayerControlled) UpdateSprint(allowSprint);
        if (isDirection) agent.MoveByDirection(dest, focus, callback);
        else agent.MoveTo(dest, focus, callback);
        return hasPath = true;
    }

    /// <returns>False if the player keeps his old direction for now, or turns on the spot first.</returns>
    private bool TakesDirection(Vector3 way)
    {
        if (hasPath && turnTimer > 0 && !wasLockedOnBall) return false;
        (turnTimer, wasLockedOnBall) = (TurnTimeout, false);
        float angle = Mathx.DeltaAngle(Transform.Yaw, Mathx.YawOf(way));
        if (MathF.Abs(angle) <= SharpTurn) return true;
        UpdateSprint(false);
        Turn(angle);
        return false;
    }

    /// <summary>The opponent with the ball whom the player faces while he runs, if one comes towards him.</summary>
    protected virtual SceneObject? FindFocus()
    {
        bool near = !player.HasBall && ball?.Owner is { Type: FieldObjectType.FieldPlayer } carrier && carrier.ParentTeam != player.ParentTeam
            && Vector3.Distance(carrier.Position, Transform.Position) < (wasFocusing ? KeepFocusDistance : FocusDistance);
        wasFocusing = near;
        if (!near || !player.IsPlayerControlled) return null; // players of the computer face the way they run
        BallOwner man = ball!.Owner!;
        return Vector3.Dot(man.Transform.Forward, (Transform.Position - man.Position).Normalized()) > 0 ? man.Object : null;
    }

    // ---------------------------------------------------------------- paths with several points

    public override bool MovePlayerOnPath(Vector3[] path, bool allowSprint = false, Action? callback = null)
    {
        if (path.Length == 0) return false;
        movementPath.Clear();
        foreach (Vector3 point in path) movementPath.Enqueue(point);
        pathFinished = callback;
        MovementPathReached();
        return true;
    }

    private void MovementPathReached()
    {
        if (!movementPath.TryDequeue(out Vector3 next)) return;
        Action? then = movementPath.Count > 0 ? MovementPathReached : pathFinished;
        if (!MovePlayerTo(next, false, false, then)) then?.Invoke();
    }

    public override bool Walk()
    {
        if (player.IsDummy || player.IsLocked || IsAnimating) return false;
        agent.ForceMoveTarget(Transform.Position + Transform.Forward * 20);
        agent.PresetMovement(0.25f, 0.25f, true);
        return hasPath = true;
    }

    // ---------------------------------------------------------------- stopping

    public override void StopCharacterAfter(bool force = false) => StopCharacterAfter(StopAfterRelease, force);

    public override void StopCharacterAfter(float time, bool force = false)
    {
        if (force) LockOnBall(false);
        if (time > 0) stopTimer = time;
        else StopCharacter(true, true);
    }

    public override bool StopCharacter(bool stopNav, bool force = false)
    {
        if ((!force && !hasPath) || player.IsDummy) return false;
        movementPath.Clear();
        (wasFocusing, lookDirection, stopTimer, hasPath, isTurning) = (false, null, 0, false, false);
        UpdateSprint(false);
        SetMovementAxis(1, 0);
        player.FinishMoving();
        if (force) EndAction();
        if (stopNav) agent.Stop();
        return true;
    }

    public override void ForceStop() => StopCharacter(true, true);

    public override void ResetPosition(bool alsoRotation = true) { }
}
