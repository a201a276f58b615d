using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Leads the place of an owned ball as the player's clips say: touched ahead at each step, rolled back in a trick, held at the chest.
/// Sits on the player; whatever hangs on <see cref="Anchor"/> follows.
/// </summary>
public sealed class BallAnchor : Component, IAnimationListener
{
    private const float Firmness = 22; // 1/s; soft enough that a change of clip does not make the ball jump

    private Animator? animator;

    public SceneObject Anchor { get; private set; } = null!;

    protected override void Awake()
    {
        Anchor = Object.AddChild("ball anchor");
        animator = Get<Animator>();
        if (animator != null) Anchor.LocalPosition = animator.Body.BallOfClips();
    }

    void IAnimationListener.OnRootMotion(Vector3 move, Quaternion turn)
    {
        if (Anchor.Children.Count == 0) return;
        animator ??= Get<Animator>()!;
        Anchor.LocalPosition = Vector3.Lerp(Anchor.LocalPosition, animator.Body.BallOfClips(), 1 - MathF.Exp(-Firmness * Time.DeltaTime));
    }
}
