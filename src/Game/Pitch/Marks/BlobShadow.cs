/*
 * Lays a flat sprite on the grass in Awake and moves it under its owner after each frame's
 * updates. The subclasses decide in LateUpdate whom to follow and whether the blot shows, then
 * pass the owner's position to the shared Follow, which sets place and opacity. Until Awake has
 * made the sprite, the others do nothing.
 */
using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>A soft dark blot on the grass below something, fainter the higher that is.</summary>
public abstract class BlobShadow : Component
{
    /// <summary>Below 1 nothing moves.</summary>
    public float MaxHeight { get; set; } = 15;
    public float MinAlpha { get; set; } = 0.25f;
    public float DefaultY { get; set; } = 0.01f;

    protected SpriteRenderer? Sprite { get; private set; }
    /// <summary>
    /// NaN makes the first distance comparison in Follow false, so the first call places the
    /// shadow.
    /// </summary>
    private Vector3 lastPosition = new(float.NaN);

    protected abstract float Size { get; }

    protected override void Awake() => Sprite ??= Object.Lay("shadow", GroundPictures.Shadow, Size, Colour.White, 0);

    /// <summary>
    /// Falls in a straight line from 1 on the ground to MinAlpha at MaxHeight and stays there above
    /// it: with 15 and 0.25, a height of 7.5 gives 0.625.
    /// </summary>
    public float Opacity(float height) => MathF.Max(0, 1 + Mathx.Clamp01(height / MaxHeight) * (MinAlpha - 1));

    protected void Follow(Vector3 owner)
    {
        Vector3 place = owner with { Y = DefaultY };
        if (MaxHeight < 1 || Sprite == null || Vector3.DistanceSquared(place, lastPosition) < 1e-10f) return;
        Object.Position = lastPosition = place;
        Sprite.Colour = Colour.White.Fade(Opacity(owner.Y));
    }
}

/// <summary>The ball's shadow.</summary>
public sealed class FollowShadowBall : BlobShadow
{
    private Ball? ball;

    /// <summary>Also while somebody has the ball.</summary>
    public bool ShowIfOwnerByPlayer { get; set; } = true;

    protected override float Size => 1.15f;

    protected override void OnEnabled() => Watch(Ball.Instance);
    protected override void OnDisabled() => Watch(null);

    /// <summary>
    /// Unsubscribes before it subscribes, so passing the same ball again doesn't register Toggle
    /// twice.
    /// </summary>
    private void Watch(Ball? next)
    {
        if (ball != null) ball.OwnerChanged -= Toggle;
        ball = next;
        if (ball != null) ball.OwnerChanged += Toggle;
    }

    public void Toggle(BallOwner? owner)
    {
        if (Sprite != null) Sprite.Visible = ShowIfOwnerByPlayer || owner is null;
    }

    protected override void LateUpdate()
    {
        // A ball that is gone is replaced by the current one, along with the subscription.
        if (ball.Alive() == null) Watch(Ball.Instance);
        if (MaxHeight < 1 || ball == null || Sprite == null) return;
        Sprite.Visible = ball.Object.Active && (ShowIfOwnerByPlayer || !ball.HasOwner);
        if (Sprite.Visible) Follow(ball.Position);
    }
}

/// <summary>A goalkeeper's shadow stays on the ground while he dives.</summary>
public sealed class FollowShadowGoalie : BlobShadow
{
    private FieldObject? brankar;

    protected override float Size => 3;

    public void SetGoalie(FieldObject? b)
    {
        brankar = b;
        Place();
    }

    protected override void LateUpdate() => Place();

    private void Place()
    {
        if (Sprite == null) return;
        // Visible implies that brankar isn't null, which the next line relies on.
        Sprite.Visible = brankar.Alive() is { Object.Active: true };
        if (Sprite.Visible) Follow(brankar!.Position);
    }
}
