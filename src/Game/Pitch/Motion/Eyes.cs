using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>Everybody follows the ball with his eyes, and goes to meet it when it comes to him. Changes the picture only.</summary>
public sealed class Eyes : Component
{
    /// <summary>Seconds before the touch in which he gets ready, and after it in which he takes the ball down.</summary>
    private const float Foresight = 0.32f, TakesItDown = 0.25f;
    /// <summary>So near the ball is his.</summary>
    private const float Touch = 1.05f, TooHigh = 3.6f;

    private Animator animator = null!;
    private Vector3 wayBefore;
    private float sinceTaken;

    protected override void Awake() => animator = Get<Animator>()!;

    protected override void LateUpdate()
    {
        if (Ball.Instance is not { } ball) return;
        bool own = ball.Owner is { } owner && owner.Object == Object;
        BodyPose body = animator.Body;
        body.LookAt = own ? null : ball.Position; // who has the ball looks where his clips look

        Vector3 way = ball.Position - Object.Position, comes = (way - wayBefore) / MathF.Max(Time.DeltaTime, 1e-3f);
        wayBefore = way;
        sinceTaken = own ? sinceTaken + Time.DeltaTime : 0;
        if (own) (body.Meets, body.MeetsAt) = (Mathx.InverseLerp(TakesItDown, 0.05f, sinceTaken), ball.Position);
        else if (!ball.HasOwner && ball.IsMoving && SecondsToTouch(way.Flat(), comes.Flat()) is var time and < Foresight)
        {
            Vector3 there = Object.Position + way + comes * time;
            there.Y = MathF.Max(Core.BallZeroY, there.Y + FootballMath.BallGravity.Y * time * time / 2);
            (body.Meets, body.MeetsAt) = (there.Y < TooHigh ? 1 - time / Foresight : 0, there);
        }
        else body.Meets = 0;
    }

    /// <summary>Until a ball at <paramref name="way"/> from him, moving past him like <paramref name="comes"/>, is near enough.</summary>
    private static float SecondsToTouch(Vector3 way, Vector3 comes)
    {
        float pace = comes.LengthSquared(), nearest = -Vector3.Dot(way, comes) / MathF.Max(pace, 1e-3f);
        float miss = (way + comes * nearest).LengthSquared();
        return pace < 4 || nearest < 0 || miss > Touch * Touch ? float.MaxValue : MathF.Max(0, nearest - MathF.Sqrt((Touch * Touch - miss) / pace));
    }
}
