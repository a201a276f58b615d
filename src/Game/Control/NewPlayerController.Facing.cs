using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Which way a player looks while he runs, and when he turns towards an opponent with the ball.</summary>
public partial class NewPlayerController
{
    private const float FocusDistance = 20, KeepFocusDistance = 25; // units

    // Seconds that an opponent must have the ball before the user's player turns towards him. For a first-time pass he would only twitch.
    private const float FocusDelay = 0.35f;

    protected bool isFocused;
    protected FieldObject? defenseTarget;
    protected float xDot, zDot;
    private bool canFocus = true, wasFocusing;
    private float nearCarrierFor; // seconds

    public override bool CanFocus => canFocus;
    public override void SetCanFocus(bool f) => canFocus = f;

    public override Vector3 LookDirection =>
        !Strides.LockedMovement && Strides.IsSteered && Strides.DesiredDir != Vector3.Zero
            ? Strides.DesiredDir : Transform.Forward;

    // ---------------------------------------------------------------- the opponent he watches

    /// <summary>The user's player faces a nearby opponent with the ball. A goalkeeper faces what threatens his goal.</summary>
    private void Focus()
    {
        (defenseTarget, xDot, zDot) = (null, 0, 0);
        isFocused = Player.IsPlayerControlled && !IsPenaltyMode ? IsNearCarrier() : HasFocus;
        if (isFocused) FaceDanger();
        nearCarrierFor = isFocused ? nearCarrierFor + Time.DeltaTime : 0;
        if (nearCarrierFor < FocusDelay && !IsKeeper) (isFocused, defenseTarget) = (false, null);
        isFocused |= FacesPoint;
        if (IsPenaltyMode)
        {
            float side = Vector3.Dot(Transform.Right, Strides.DesiredDir);
            zDot = side > 0 ? Strides.Speed : side < 0 ? -Strides.Speed : 0;
            return;
        }
        if (!StepsAside) return;
        zDot = Vector3.Dot(Transform.Right, Strides.DesiredDir);
        float ahead = Vector3.Dot(Transform.Forward, Strides.DesiredDir);
        xDot = ahead > 0 ? Strides.Speed : ahead < 0 ? -Strides.Speed : 0;
    }

    private bool IsNearCarrier()
    {
        if (!canFocus || Ball?.Owner is not { } carrier || carrier.Type == FieldObjectType.Goalkeeper || carrier.ParentTeam == Player.ParentTeam)
            return false;
        return wasFocusing = Vector3.Distance(Position, carrier.Position) < (wasFocusing ? KeepFocusDistance : FocusDistance);
    }

    // ---------------------------------------------------------------- goalkeepers override these

    protected virtual bool TakesDefendingStance() => isFocused;
    /// <summary>The player moves sideways and backwards without turning that way.</summary>
    protected virtual bool StepsAside => isFocused;
    protected virtual bool CanFaceTarget => isFocused && CanTackle;

    /// <summary>Faces the carrier only if the player stands in his way.</summary>
    protected virtual void FaceDanger()
    {
        BallOwner carrier = Ball!.Owner!;
        isFocused = Vector3.Dot((Position - carrier.Position).Normalized(), carrier.Transform.Forward) > 0;
        if (isFocused) defenseTarget = carrier;
    }

    // ---------------------------------------------------------------- turning

    private void Face(Quaternion turn)
    {
        if (Strides.LockedMovement)
        {
            if (Strides.IsSteered) LookAt(Position + Strides.TimedDir * 5);
        }
        else if (FacesCarrier) LookAt(defenseTarget!.Position);
        else if (FacesPoint) TurnTo((faced - Position).Flat());
        else if (turn != Quaternion.Identity)
        {
            Vector3 ahead = Vector3.Transform(Transform.Forward, turn).Flat();
            if (ahead.LengthSquared() > 1e-6f) Transform.Rotation = Mathx.LookRotation(ahead);
        }
    }

    /// <summary>The player keeps looking at the carrier, whichever way he runs.</summary>
    internal bool FacesCarrier => defenseTarget != null && CanFaceTarget;

    private Vector3 faced;
    private long facedAt = -2;

    /// <summary>The order to face a point holds for the frame in which it was given and the next one.</summary>
    internal bool FacesPoint => Time.Frame <= facedAt + 1;

    public override void KeepFacing(Vector3 point) => (faced, facedAt) = (point, Time.Frame);
}
