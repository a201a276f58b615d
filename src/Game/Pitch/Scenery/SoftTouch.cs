using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>A ball taken out of the air belongs to the foot at once; one sees it come down there.</summary>
public sealed class SoftTouch : Component
{
    /// <summary>What is no run any more and not yet a new place: that one is taken at once.</summary>
    private const float LeastJump = 0.9f, MostJump = 6;
    private const float Haste = 13;

    private Vector3 last, offset;

    protected override void LateUpdate()
    {
        if (Object.Parent is not { } ball) return;
        Vector3 now = ball.Position, jump = last - now;
        last = now;
        if (Ball.Instance is { HasOwner: true } && jump.Length() is > LeastJump and < MostJump) offset = jump;
        if (offset == Vector3.Zero) return;
        offset *= MathF.Exp(-Haste * Time.DeltaTime);
        if (offset.LengthSquared() < 1e-4f) offset = Vector3.Zero;
        Object.Position = now + offset;
    }
}
