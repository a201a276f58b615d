using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control.V1;

/// <summary>How the goalkeeper answers shots, and when.</summary>
public sealed partial class BrankarController
{
    // Percent of the shots that he reads correctly.
    private const int PenaltyHitChance = 25, MatchHitChance = 40, MaxMatchHitChance = 75;

    private const float HighBall = 4; // units
    private const float FullDive = 0.5f; // units: a clip that moves less to the side than this is not stretched

    /// <summary>How well he reads shots, by the shooter's distance: 0 is near, 1 is <see cref="Far"/>.</summary>
    private static readonly Curve HitChance = new((0, 0.35f), (0.3f, 0.75f), (1, 1));
    private const float Far = 40; // units

    /// <summary>The action that he has chosen, and the seconds until it begins: hands and ball have to arrive together.</summary>
    private (FirstMove Move, bool Mirrored, float Stretch, float In)? answer;
    private bool isBeaten;
    private float insight;

    public Collider? DefaultCollider { get; set; }
    public Collider? DiveCollider { get; set; }
    public Collider? DiveGroundCollider { get; set; }
    public Collider? JumpCollider { get; set; }

    public void RaiseHitChance(float by) => insight += by;
    public float Lapses { get; set; } = 1;
    /// <summary>Where the last shot that he answered would cross the goal line.</summary>
    public Vector3 FocusPointRaw { get; private set; }
    public void SetFocusPointRaw(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu) => FocusPointRaw = point;

    public void SetFocusPoint(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu, bool canMiss = true)
    {
        bool usersPenalty = Game?.State == GameState.PenaltyAttacking;
        if (CompleteBlock || player.IsDummy || IsAnimating || (!isGoal && !usersPenalty)) return;
        FocusPointRaw = point;
        RemoveTarget();
        hasFocusPoint = cezBranu;
        Vector3 aside = (point - Transform.Position).Flat();
        bool toLeft = Vector3.Dot(aside, Transform.Right) < 0;
        bool misses = Random.Range(0, 100) > (usersPenalty ? PenaltyHitChance : Chance());
        if (!misses && !isGoal)
        {
            Play(FirstMove.LookBack, toLeft);
            return;
        }
        Branka goal = player.ParentTeam!.Branka!;
        float distance = MathF.Abs(aside.Z), quarter = goal.Width / 4;
        FirstMove dive = point.Y > goal.Height / 2 ? FirstMove.Dive : FirstMove.DiveGround;
        isBeaten = misses;
        if (misses) HandleAnimation(dive, !toLeft, quarter, 0);
        else if (distance > quarter) HandleAnimation(dive, toLeft, distance, timeToGoal);
        else
        {
            MovePlayerTo(Transform.Position with { Z = point.Z }, false, false);
            HandleAnimation(GetAnimationByBallY(point.Y), false, 0, timeToGoal);
        }
    }

    private static FirstMove GetAnimationByBallY(float height) =>
        height < PickGroundHeightMax ? FirstMove.PickGround : height < HighBall ? FirstMove.PickDefault : FirstMove.PickJump;

    public void GrabBall(float height) => Play(GetAnimationByBallY(height));

    private int Chance()
    {
        if (ball == null) return MaxMatchHitChance;
        float quality = HitChance.At(Mathx.Clamp01(Vector3.Distance(ball.Position, Transform.Position) / Far));
        return (int)Mathx.Lerp(MatchHitChance, MaxMatchHitChance, quality + insight);
    }

    private void HandleAnimation(FirstMove move, bool mirrored, float distance, float timeToGoal)
    {
        ProceduralAnimation path = PathOf(move);
        float own = MathF.Abs(path.XCurve!.At(path.EventTime));
        answer = (move, mirrored, own > FullDive ? distance / own : 1, MathF.Max(0, timeToGoal - path.EventTime));
    }

    /// <returns>True while the shot is all that matters to him.</returns>
    private bool AwaitShot()
    {
        if (answer is not { } next) return hasFocusPoint && !player.HasBall && ball is { HasOwner: false, IsMoving: true };
        next.In -= Time.DeltaTime;
        answer = next;
        if (next.In > 0) return true;
        answer = null;
        StopCharacter(true);
        Play(next.Move, next.Mirrored, next.Stretch);
        return true;
    }

    private void ForgetShot()
    {
        answer = null;
        hasFocusPoint = hasFocus = isBeaten = false;
    }

    public void JumpLeft() => Jump(toLeft: true);
    public void JumpRight() => Jump(toLeft: false);

    /// <summary>The user's dive: high and far from a run to the side, otherwise low.</summary>
    private void Jump(bool toLeft)
    {
        if (player.IsLocked || player.HasBall || IsAnimating) return;
        float run = MathF.Abs(animator!.GetFloat(FirstGraph.Aside));
        isBeaten = false;
        HandleAnimation(run > 0.5f ? FirstMove.Dive : FirstMove.DiveGround, toLeft, run > 0.5f ? 3 + 6 * (run - 0.5f) : 5, 0);
    }

    // ---------------------------------------------------------------- colliders of the hands

    protected override void ActionBegins(FirstMove move)
    {
        base.ActionBegins(move);
        if (move.IsKick) CatchWith(null, offHands: true);
        else if (move == FirstMove.Dive) CatchWith(DiveCollider);
        else if (move == FirstMove.DiveGround) CatchWith(DiveGroundCollider);
        else if (move == FirstMove.PickJump) CatchWith(JumpCollider);
    }

    /// <param name="hands">Null: the collider of a standing keeper.</param>
    private void CatchWith(Collider? hands, bool offHands = false)
    {
        if (hands == null && !offHands) isBeaten = false;
        foreach (Collider? one in (ReadOnlySpan<Collider?>)[DefaultCollider, DiveCollider, DiveGroundCollider, JumpCollider])
            if (one != null) one.Enabled = one == (hands ?? DefaultCollider) && !isBeaten && !offHands;
    }
}
