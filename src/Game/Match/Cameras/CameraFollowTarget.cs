using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// The follow camera, on the object of the main camera. Places it as the chosen <see cref="CameraMode"/> says. Modes can be set while it is switched
/// off; markers listen to <see cref="CameraChanged"/>.
/// </summary>
public sealed class CameraFollowTarget : Component
{
    private const float MostLead = 20; // units that the camera looks ahead, towards the nearer goal
    private const float SmoothMaxSpeed = 200; // units per second
    private const float UsualSmoothTime = 0.25f, OtherViewSmoothTime = 0.1f; // seconds

    public delegate void CameraChangedHandler(CameraMode mode, int index);

    /// <summary>A mode has been set.</summary>
    public static event CameraChangedHandler? CameraChanged;

    private Camera? camera;
    private CameraAnimator? animator;
    private SceneObject? target;
    private Vector3 smoothVelocity, relPosition;
    private float relYAngle, smoothTime = UsualSmoothTime;
    private int defaultCameraMode = Core.CameraModeDefault;
    private bool isFrozen;

    /// <summary>A flight has ended. The argument is the number of its mode.</summary>
    public event Action<int>? FlightFinished;

    public CameraMode[] Modes { get; set; } = CameraModes.All();
    public float DefaultFieldOfView { get; set; } = 45;
    public bool Smooth { get; set; } = true;
    /// <summary>While smoothing, keep the height of the last placement without smoothing.</summary>
    public bool StaticY { get; set; } = true;
    /// <summary>Dims everything behind the players during a shoot-out.</summary>
    public Renderer? Blur { get; set; }
    /// <summary>Whether the first half is being played. Determines the direction of the other view.</summary>
    public Func<bool> IsFirstHalf { get; set; } = static () => true;

    public bool CanChangeTarget { get; set; } = true;
    public SceneObject? CurrentTarget => target.Alive();
    public int SelectedModeIndex { get; private set; }
    public int CurrentIndex => SelectedModeIndex;
    public CameraMode CurrentMode => Modes[SelectedModeIndex];
    public SceneObject Transform => Object;

    protected override void Awake()
    {
        camera = Get<Camera>() ?? throw new InvalidOperationException("the follow camera needs a camera on its object");
        animator = Get<CameraAnimator>() ?? Object.Add<CameraAnimator>();
        CameraModes.AddFlights(animator);
        animator.Finished += AnimationFinished;
    }

    protected override void Start() => Setup(Core.CameraModeDefault);

    /// <summary>Sets exactly this mode, even if the player has chosen the other view.</summary>
    public void Setup(int initCameraMode)
    {
        SelectedModeIndex = initCameraMode;
        Apply();
    }

    public void SwitchCameraMode(int index)
    {
        if (index == Core.CameraModeDefault) index = defaultCameraMode;
        if (index < 0 || index >= Modes.Length) return;
        SelectedModeIndex = index;
        Apply();
    }

    public void SwitchCamera()
    {
        SelectedModeIndex = SelectedModeIndex + 1 < Modes.Length ? SelectedModeIndex + 1 : 0;
        Apply();
    }

    public void SetupClampByField(Vector3 min, Vector3 max)
    {
        ReadOnlySpan<int> television =
        [
            Core.CameraModeDefault, Core.CameraModeDefaultNoTiltNoFocus, Core.CameraModeDefaultNoTilt, Core.CameraModeDefaultNoTiltWithOffset,
        ];
        foreach (int i in television)
        {
            if (i >= Modes.Length) continue;
            Modes[i].SetMinClamp(min);
            Modes[i].SetMaxClamp(max);
        }
    }

    public void ForceUpdate() => UpdatePosition(instant: true);
    /// <summary>Stops the camera until the next mode is set.</summary>
    public void Freeze() => isFrozen = true;

    public void SetTarget(SceneObject? t)
    {
        if (CanChangeTarget) target = t;
    }

    /// <summary>Only has an effect in modes in which the caller places the camera.</summary>
    public void SetPositionAndRotation(Vector3 pos, float yRot)
    {
        if (Modes.Length == 0 || CurrentMode.Type != CameraFollowType.Relative) return;
        (relPosition, relYAngle) = (pos, yRot);
        PlaceRelative();
    }

    public void BlurEffect(bool b)
    {
        if (Blur.Alive() is { } blur) blur.Visible = b;
    }

    /// <summary>Switches between the normal and the other view, for all default modes from now on.</summary>
    public void ForceChangeCamera()
    {
        bool toOther = defaultCameraMode == Core.CameraModeDefault;
        defaultCameraMode = !toOther ? Core.CameraModeDefault : IsFirstHalf() ? Core.CameraModeBehindToRight : Core.CameraModeBehindToLeft;
        smoothTime = toOther ? OtherViewSmoothTime : UsualSmoothTime;
        SwitchCameraMode(defaultCameraMode);
    }

    /// <summary>Sets the flight of a mode, if it depends on what should be shown.</summary>
    public void SetFlight(int mode, CameraFlight flight) => animator?.Add(Modes[mode].AnimTrigger, flight, mode);

    /// <summary>The user doesn't want to wait for the end of the flight, but still has to see which way he attacks.</summary>
    public void HurryFlight() => animator?.Hurry(1.7f);

    public void AnimationFinished(int mode) => FlightFinished?.Invoke(mode);

    public void ResetTriggers() => animator?.ResetTrigger();

    private void Apply()
    {
        if (Modes.Length == 0) return;
        (isFrozen, relPosition, relYAngle) = (false, default, 0);
        CameraMode mode = CurrentMode;
        camera!.FieldOfView = mode.FieldOfView > 0 ? mode.FieldOfView : DefaultFieldOfView;
        animator!.Enabled = mode.Type == CameraFollowType.Animated;
        SceneObject? ball = Ball.Instance?.Object;
        if (mode.Type != CameraFollowType.Animated) Object.Rotation = Turned(mode.RotationOffset);
        switch (mode.Type)
        {
            case CameraFollowType.Animated:
                ResetTriggers();
                animator.SetTrigger(mode.AnimTrigger);
                break;
            case CameraFollowType.Static:
                target = mode.BallFocus ? CurrentTarget ?? ball : null;
                Object.Position = mode.DistanceOffset;
                break;
            case CameraFollowType.Relative:
                PlaceRelative();
                break;
            case CameraFollowType.Moving:
                if (ball != null && (CurrentTarget == null || mode.BallFocus)) target = ball;
                UpdatePosition(instant: true);
                break;
        }
        CameraChanged?.Invoke(mode, SelectedModeIndex);
    }

    protected override void LateUpdate() => UpdatePosition(instant: false);

    private void UpdatePosition(bool instant)
    {
        if (isFrozen || Modes.Length == 0 || CurrentTarget is not { } followed) return;
        CameraMode mode = CurrentMode;
        if (mode.Type == CameraFollowType.Static) Object.Rotation = Mathx.LookRotation(followed.Position - Object.Position);
        if (mode.Type != CameraFollowType.Moving) return;

        bool glide = Smooth && !instant;
        Vector3 now = Object.Position, point = followed.Position;
        if (glide && mode.BallFocus && CanChangeTarget && Ball.Instance?.Owner is { } holder) point = holder.CameraAnchorPosition;
        if (mode.UseTilt) point.X += Lead(mode, glide ? now.X : followed.Position.X + mode.DistanceOffset.X) * (now.X > 0 ? 1 : -1);

        Vector3 place = point + mode.DistanceOffset;
        if (mode.UseClamp)
        {
            place.X = Math.Clamp(place.X, mode.ClampMin.X, mode.ClampMax.X);
            place.Z = Math.Clamp(place.Z, mode.ClampMin.Z, mode.ClampMax.Z);
        }
        if (glide)
        {
            place = Mathx.SmoothDamp(now, place, ref smoothVelocity, smoothTime, Time.DeltaTime, SmoothMaxSpeed);
            if (StaticY) place.Y = now.Y;
        }
        else smoothVelocity = default; // start again after a cut
        Object.Position = place;
    }

    private static float Lead(CameraMode mode, float x)
    {
        float most = mode.UseClamp ? mode.ClampMax.X : 100;
        return most > 0 ? MostLead * Mathx.Clamp01(MathF.Min(MathF.Abs(x), most) / most) : 0;
    }

    private void PlaceRelative()
    {
        CameraMode mode = CurrentMode;
        Object.Position = relPosition with { Y = mode.DistanceOffset.Y };
        Object.Rotation = Turned(mode.RotationOffset with { Y = relYAngle });
    }

    internal static Quaternion Turned(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Mathx.Deg2Rad, degrees.X * Mathx.Deg2Rad, degrees.Z * Mathx.Deg2Rad);
}
