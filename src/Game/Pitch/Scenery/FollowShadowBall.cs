using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A soft dark spot on the grass below the ball, wider and fainter the higher the ball is. It lies on the same side as the players' shadows, or a
/// ball on the grass would seem to float.
/// </summary>
public sealed class FollowShadowBall : Component
{
    private const float Size = 1.3f, Aside = 0.3f;
    private const float High = 3; // at this height of the ball
    private const float Wide = 1.9f; // the shadow is this many times as large, or nobody would find it from the stand

    private SpriteRenderer sprite = null!;
    private Ball? ball;

    /// <summary>Show the shadow even while somebody has the ball.</summary>
    public bool ShowIfOwnerByPlayer { get; set; } = true;
    public float MaxHeight { get; set; } = 15;
    public float MinAlpha { get; set; } = 0.25f;
    public float DefaultY { get; set; } = 0.01f;

    protected override void Awake() => sprite = Object.Lay("shadow", GroundPictures.BallShadow, Size, Colour.White, 0);

    protected override void LateUpdate()
    {
        if (ball.Alive() == null) ball = Ball.Instance;
        sprite.Visible = ball is { Object.Active: true } && (ShowIfOwnerByPlayer || !ball.HasOwner) && ball.Get<SeenBall>() is not { IsHidden: true };
        if (!sprite.Visible) return;
        Vector3 from = World.Stage.Light.Direction.Flat();
        Object.Position = (ball!.SeenAt - from * Aside) with { Y = DefaultY };
        Object.LocalScale = new Vector3(Mathx.Lerp(1, Wide, ball.Position.Y / High));
        sprite.Colour = Colour.White.Fade(1 + Mathx.Clamp01(ball.Position.Y / MaxHeight) * (MinAlpha - 1));
    }
}
