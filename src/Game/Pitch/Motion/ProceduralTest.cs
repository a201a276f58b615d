/*
 * Poses a player at a chosen moment of a clip. Enabling looks up the state's record through the
 * controller on the same object and stores the starting place, axes, yaw and animator speed. Each
 * update places him relative to that start, and disabling restores only the speed.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>A controller that knows how its clips move a player.</summary>
public interface IProceduralTestClient
{
    ProceduralAnimation? GetAnimationByHash(int hash);
}

/// <summary>A tool for developers: holds a player at one moment of a clip, at the place to which the clip has moved him by then.</summary>
public sealed class ProceduralTest : Component
{
    private ProceduralAnimation? record;
    private Animator? animator;
    private Vector3 start, right, up, forward;
    private float yaw, speed;

    public string TestAnimationState { get; set; } = "slide";
    /// <summary>0 to 1.</summary>
    public float AnimationNormalizedTime { get; set; }
    public Vector3 Scale { get; set; } = Vector3.One;
    public bool UseX { get; set; } = true;
    public bool UseY { get; set; } = true;
    public bool UseZ { get; set; } = true;

    protected override void OnEnabled()
    {
        record = Get<IProceduralTestClient>()?.GetAnimationByHash(Animator.Id(TestAnimationState));
        animator = Get<Animator>();
        (start, yaw, right, up, forward) = (Object.Position, Object.Yaw, Object.Right, Object.Up, Object.Forward);
        speed = animator?.Speed ?? 1;
    }

    protected override void Update()
    {
        if (record == null || animator == null) return;
        // The Z curve's length turns normalized time into seconds for the other curves too: 0.5 of
        // a 1.2-second curve samples them at 0.6. Without a Z curve, t stays 0.
        float t = AnimationNormalizedTime * (record.ZCurve?.Length ?? 0);
        float Along(Curve? curve, bool used) => used && curve != null ? curve.At(t) : 0;
        Object.Position = start + right * (Along(record.XCurve, UseX) * Scale.X) + up * (Along(record.YCurve, UseY) * Scale.Y)
            + forward * (Along(record.ZCurve, UseZ) * Scale.Z);
        // For a turn about the vertical, y and w are the sine and cosine of half the angle, hence
        // the doubling: 0.707 and 0.707 give 45°, so he turns 90°.
        if (record.RotYCurve is { } y && record.RotWCurve is { } w) Object.Yaw = yaw + 2 * MathF.Atan2(y.At(t), w.At(t)) * Mathx.Rad2Deg;
        animator.Speed = 0;
        for (int layer = 0; layer < animator.Graph.Layers.Count; layer++) animator.Play(record.StateHash, layer, AnimationNormalizedTime);
    }

    protected override void OnDisabled()
    {
        if (animator != null) animator.Speed = speed;
    }
}
