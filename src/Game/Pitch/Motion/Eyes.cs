using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>Everybody follows the ball with his eyes. Changes the picture only.</summary>
public sealed class Eyes : Component
{
    private Animator animator = null!;

    protected override void Awake() => animator = Get<Animator>()!;

    protected override void LateUpdate()
    {
        if (Ball.Instance is not { } ball) return;
        bool own = ball.Owner is { } owner && owner.Object == Object;
        animator.Body.LookAt = own ? null : ball.Position; // who has the ball looks where his clips look
    }
}
