/*
 * Hooks that run as an animator enters, updates or leaves a state: one overrides root motion and
 * then puts the earlier setting back, the other records when the state began and finished.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>Sets whether clips move the body while a state lasts.</summary>
public sealed class UpdatePosition : StateBehaviour
{
    /// <summary>
    /// Keyed by animator, so that one instance can serve several without mixing up their settings.
    /// </summary>
    private readonly Dictionary<Animator, bool> before = [];

    public bool KeepRootMotion { get; init; } = true;

    public override void OnEnter(Animator animator, AnimationState state)
    {
        before[animator] = animator.MovesBody;
        animator.MovesBody = KeepRootMotion;
    }

    public override void OnExit(Animator animator, AnimationState state)
    {
        if (before.Remove(animator, out bool moved)) animator.MovesBody = moved;
    }
}

/// <summary>Measures how long a state really takes, for tuning clips.</summary>
public sealed class StateLength : StateBehaviour
{
    public float StartTime { get; private set; }
    public float EndTime { get; private set; }

    public override void OnEnter(Animator animator, AnimationState state) => (StartTime, EndTime) = ((float)animator.World.Time.Now, 0);

    public override void OnUpdate(Animator animator, AnimationState state, float normalizedTime)
    {
        // Zero means not yet measured, so later updates past 1 don't overwrite the first end time.
        if (normalizedTime >= 1 && EndTime == 0) EndTime = (float)animator.World.Time.Now;
    }
}
