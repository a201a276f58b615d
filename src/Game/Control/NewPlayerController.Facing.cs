using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Where he looks while he runs, and whom he squares up to.</summary>
public partial class NewPlayerController
{
    private const float FocusDistance = 20, KeepFocusDistance = 25;
    /// <summary>
    /// Seconds that an opponent keeps the ball before the user's man squares up to him: for a first-time pass he would only twitch.
    /// </summary>
    private const float SquaresUpAfter = 0.35f;

    protected bool isFocused;
    protected FieldObject? defenseTarget;
    protected float xDot, zDot;
    private bool canFocus = true, wasFocusing;
    private float besideCarrier;

    public override bool CanFocus => canFocus;
    public override void SetCanFocus(bool f) => canFocus = f;

    public override Vector3 LookDirection =>
        !Strides.LockedMovement && Strides.IsSteered && Strides.DesiredDir != Vector3.Zero
            ? Strides.DesiredDir : Transform.Forward;

    // ---------------------------------------------------------------- whom he has in mind

    /// <summary>Near an opponent with the ball the user's player faces him; a goalkeeper faces what threatens his goal.</summary>
    private void Focus()
    {
        (defenseTarget, xDot, zDot) = (null, 0, 0);
        isFocused = Player.IsPlayerControlled && !IsPenaltyMode ? IsNearCarrier() : HasFocus;
        if (isFocused) FaceDanger();
        besideCarrier = isFocused ? besideCarrier + Time.DeltaTime : 0;
        if (besideCarrier < SquaresUpAfter && !IsKeeper) (isFocused, defenseTarget) = (false, null);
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

    // ---------------------------------------------------------------- what goalkeepers do otherwise

    protected virtual bool TakesDefendingStance() => isFocused;
    /// <summary>He runs to any side without turning there.</summary>
    protected virtual bool StepsAside => isFocused;
    protected virtual bool CanFaceTarget => isFocused && CanTackle;

    /// <summary>Only whom he stands in the way of.</summary>
    protected virtual void FaceDanger()
    {
        BallOwner carrier = Ball!.Owner!;
        isFocused = Vector3.Dot((Position - carrier.Position).Normalized(), carrier.Transform.Forward) > 0;
        if (isFocused) defenseTarget = carrier;
    }

    // ---------------------------------------------------------------- how he turns there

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

    /// <summary>Whom he has in mind he looks at, wherever he runs.</summary>
    internal bool FacesCarrier => defenseTarget != null && CanFaceTarget;

    private Vector3 faced;
    private long facedAt = -2;

    /// <summary>Told in the last frame or in this one.</summary>
    internal bool FacesPoint => Time.Frame <= facedAt + 1;

    public override void KeepFacing(Vector3 point) => (faced, facedAt) = (point, Time.Frame);
}
