using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>A controller that wants to know which action its body is in. States are identified by <see cref="Animator.Id"/>.</summary>
public interface IAnimatorDispatcherClient
{
    void AnimatorStateEntered(int hash);
    void AnimatorStateExited(int hash);
}

/// <summary>Reports state changes to the <see cref="IAnimatorDispatcherClient"/> on the animated object.</summary>
public sealed class AnimatorDispatcher : StateBehaviour
{
    public override void OnEnter(Animator animator, AnimationState state) =>
        animator.Get<IAnimatorDispatcherClient>()?.AnimatorStateEntered(state.Id);

    public override void OnExit(Animator animator, AnimationState state) =>
        animator.Get<IAnimatorDispatcherClient>()?.AnimatorStateExited(state.Id);
}
