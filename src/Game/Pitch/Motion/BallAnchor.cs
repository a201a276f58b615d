using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Hangs on a player and carries his ball. At the feet it goes where the clips say: touched ahead at each step, rolled back in a
/// trick. In the hands it stays between them, and the arms close around it.
/// </summary>
public sealed class BallAnchor(bool hands) : Component
{
    private const float Firmness = 28; // 1/s; soft enough that neither a new clip nor a received ball jumps
    /// <summary>So softly a ball is taken along in the first moment, and after so many seconds it goes as his steps want it.</summary>
    private const float FirstTouch = 3, TakenAlong = 0.18f;
    private const float High = 0.8f, Falling = 9; // off the chest it drops

    private static readonly int HoldsBall = Animator.Id("holdsBall");

    private Animator animator = null!;
    private bool holds;
    private float sinceReceived = TakenAlong;

    protected override void Awake()
    {
        animator = Object.GetInParents<Animator>() ?? throw new InvalidOperationException("a ball anchor needs an animator above it");
        Object.LocalPosition = Place;
    }

    private Vector3 Place => hands ? animator.Body.BetweenHandsOfClips() : animator.Body.BallOfClips();

    /// <summary>The ball comes from there: the anchor meets it and leads it in.</summary>
    public void Receive(Vector3 ball)
    {
        const float near = 4.5f; // from farther away it was put here, not played
        bool played = Vector3.DistanceSquared(ball, Object.Position) < near * near;
        Object.LocalPosition = played ? Object.Parent!.ToLocal(ball) : Place;
        sinceReceived = played ? 0 : TakenAlong;
    }

    protected override void Animate()
    {
        bool carries = Object.Children.Count > 0;
        if (hands && carries != holds) animator.SetBool(HoldsBall, holds = carries);
        if (!carries) return;
        Vector3 place = Place;
        bool drops = !hands && Object.LocalPosition.Y > place.Y + High;
        sinceReceived += Time.DeltaTime;
        float firmness = Mathx.Lerp(FirstTouch, drops ? Falling : Firmness, Mathx.Clamp01(sinceReceived / TakenAlong));
        Object.LocalPosition = Vector3.Lerp(Object.LocalPosition, place, 1 - MathF.Exp(-firmness * Time.DeltaTime));
    }
}
