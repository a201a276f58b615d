using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Leads the place of an owned ball. At the feet it goes where the clips say: touched ahead at each step, rolled back in a trick.
/// In the hands it stays between them, and the arms close around it. Whatever hangs on an anchor follows.
/// </summary>
public sealed class BallAnchor : Component, IAnimationListener
{
    private const float Firmness = 22; // 1/s; soft enough that a change of clip does not make the ball jump

    private static readonly int HoldsBall = Animator.Id("holdsBall");

    private Animator animator = null!;

    public SceneObject Feet { get; private set; } = null!;
    public SceneObject Hands { get; private set; } = null!;

    protected override void Awake()
    {
        animator = Get<Animator>() ?? throw new InvalidOperationException("a ball anchor needs an animator on its object");
        Feet = Object.AddChild("ball at the feet", animator.Body.BallOfClips());
        Hands = Object.AddChild("ball in the hands", BetweenHands());
    }

    void IAnimationListener.OnRootMotion(Vector3 move, Quaternion turn)
    {
        animator.SetBool(HoldsBall, Hands.Children.Count > 0);
        if (Feet.Children.Count > 0) Follow(Feet, animator.Body.BallOfClips());
        if (Hands.Children.Count > 0) Follow(Hands, BetweenHands());
    }

    private void Follow(SceneObject anchor, Vector3 place) =>
        anchor.LocalPosition = Vector3.Lerp(anchor.LocalPosition, place, 1 - MathF.Exp(-Firmness * Time.DeltaTime));

    private Vector3 BetweenHands()
    {
        (Vector3 left, Vector3 right) = animator.Body.HandsOfClips();
        return (left + right) / 2;
    }
}
