using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>A controller that wants to know which action its body is in. State numbers are <see cref="Animator.Id"/>s.</summary>
public interface IAnimatorDispatcherClient
{
    void AnimatorStateEntered(int hash, AnimatorDispatcher dispatcher);
    void AnimatorStateUpdate(int hash, float normalizedTime, AnimatorDispatcher dispatcher);
    void AnimatorStateExited(int hash, AnimatorDispatcher dispatcher);
}

/// <summary>Reports a state to the <see cref="IAnimatorDispatcherClient"/> on the animated object.</summary>
public sealed class AnimatorDispatcher : StateBehaviour
{
    public bool KeepRootMotion { get; init; }
    public bool BlockInput { get; init; }
    public bool PauseMovementUpdate { get; init; }
    public bool ProceduralUpdate { get; init; }
    public bool GoalkeeperMode { get; init; }

    public override void OnEnter(Animator animator, AnimationState state)
    {
        if (animator.Get<IAnimatorDispatcherClient>() is not { } client) return;
        client.AnimatorStateEntered(state.Id, this);
        client.AnimatorStateUpdate(state.Id, 0, this);
    }

    public override void OnUpdate(Animator animator, AnimationState state, float normalizedTime) =>
        animator.Get<IAnimatorDispatcherClient>()?.AnimatorStateUpdate(state.Id, normalizedTime, this);

    public override void OnExit(Animator animator, AnimationState state) =>
        animator.Get<IAnimatorDispatcherClient>()?.AnimatorStateExited(state.Id, this);
}
