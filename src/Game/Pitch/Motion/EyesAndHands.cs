using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>Lets a goalkeeper's hands find the ball while he saves, and everybody's eyes follow it. Changes the picture only.</summary>
public sealed class EyesAndHands : Component
{
    private Animator animator = null!;

    protected override void Awake() => animator = Get<Animator>()!;

    protected override void LateUpdate()
    {
        if (Ball.Instance is not { } ball) return;
        bool own = ball.Owner is { } owner && owner.Object == Object;
        animator.Body.LookAt = own ? null : ball.Position; // who has the ball looks where his clips look
        animator.Body.HandsAt = ball.Position;
        animator.Body.Reach = ball.Owner is null && animator.IsTagged(GoalkeeperGraph.Layer, GoalkeeperGraph.SaveTag) ? 1 : 0;
    }
}
