using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>What throws a player off balance (pushes, lost duels, shoulder charges), and how he recovers.</summary>
internal sealed class Footing(NewPlayerController legs) : LegsPart(legs)
{
    private const float PushFadeRate = 6; // per second

    private double jostledAt = double.NegativeInfinity, outOfStepAt = double.NegativeInfinity;
    private Vector3 pushed, struggleDirection;

    /// <summary>A harder push costs the player more of his speed and drives him farther off his line.</summary>
    /// <param name="push">Units a second.</param>
    public void Jostle(Vector3 push)
    {
        const float pause = 0.7f; // seconds between two pushes that count
        const float weakest = 3; // units a second
        const float speedLoss = 0.4f; // share of his speed that a hard push costs
        const float farthest = 1.3f; // units that a hard push moves him
        float force = push.Length();
        if (force < weakest || Time.Now - jostledAt < pause || !Legs.CanUpdateMovement) return;
        jostledAt = Time.Now;
        push /= MathF.Max(force, AbstractController.HardPush);
        Strides.LoseStep(speedLoss * push.Length());
        if (force >= AbstractController.HardPush) outOfStepAt = Time.Now;
        pushed = push * (farthest * PushFadeRate);
        AudioManager.Instance?.Play(Cues.Shoulder, push.LengthSquared(), Position); // squared, so that a light touch is not heard
        Animator?.Body.Jolt(push);
    }

    public void Overreach(Vector3 after)
    {
        const float speedLoss = 0.4f; // share of his speed
        const float sway = 1.3f; // 1 is a hard push
        LoseDuel();
        if (!Player.IsPlayerControlled) // the user shouldn't have to wait for the player's recovery
        {
            Legs.Stagger(slide: false);
            return;
        }
        if (Ball is { HasOwner: true }) Animator?.Body.Jolt((after - Position).Flat().Normalized() * sway); // he doesn't bow to one that is gone
        Strides.LoseStep(speedLoss);
    }

    /// <summary>Share of his speed that a player has after a hard push. The user's player recovers sooner.</summary>
    public float Steadiness
    {
        get
        {
            const float tumbles = 0.35f, userTumbles = 0.2f; // seconds at the lowest share
            const float recovers = 0.3f; // seconds from there to full speed
            const float lowest = 0.4f;
            float since = (float)(Time.Now - outOfStepAt) - (Player.IsPlayerControlled ? userTumbles : tumbles);
            return Mathx.Lerp(lowest, 1, Mathx.InverseLerp(0, recovers, since));
        }
    }

    /// <summary>A player who staggers can't run, but slowly moves and turns the way the user steers.</summary>
    public void StruggleTo(Vector3 way) => struggleDirection = way;

    /// <returns>The movement in this frame that comes from pushes, shoulder charges and staggering.</returns>
    public Vector3 Stumble()
    {
        const float staggerPace = 1.3f; // units a second
        const float turnRate = 3.5f; // per second
        const float weakest = 0.2f; // units a second: a weaker push has worn off
        (Vector3 way, Vector3 aside) = (struggleDirection, NotOffThePitch(pushed * Time.DeltaTime) + BargeMovement());
        struggleDirection = default;
        pushed = pushed.Length() < weakest ? default : pushed * MathF.Exp(-PushFadeRate * Time.DeltaTime);
        if (way == default || Time.DeltaTime <= 0) return aside;
        Legs.Transform.Rotation = Mathx.LookRotation(Strides.TurnTowards(Legs.Transform.Forward, way, turnRate * Time.DeltaTime));
        return aside + way * (staggerPace * Time.DeltaTime);
    }

    /// <summary>A push never moves the carrier over a line: otherwise he would lose every duel beside it.</summary>
    private Vector3 NotOffThePitch(Vector3 by)
    {
        const float margin = 3.5f; // units
        if (!Player.HasBall) return by;
        if (MathF.Abs(Position.X) > PitchMeasures.HalfLength - margin && by.X * Position.X > 0) by.X = 0;
        if (MathF.Abs(Position.Z) > PitchMeasures.HalfWidth - margin && by.Z * Position.Z > 0) by.Z = 0;
        return by;
    }

    // ---------------------------------------------------------------- winners and losers of a duel

    // Seconds after a duel.
    private const float WinnerRunsClear = 0.6f;
    private const float LoserIsBeaten = 0.9f;
    private const float UserIsBeaten = 0.5f; // who holds the key to win the ball soon sees him try again

    private double duelWonAt = double.NegativeInfinity, duelLostAt = double.NegativeInfinity;

    public bool RunsClear => Player.HasBall && Time.Now - duelWonAt < WinnerRunsClear;

    public void WinDuel()
    {
        if (Game is { IsMatch: true }) duelWonAt = Time.Now;
    }

    public bool IsBeaten => Time.Now - duelLostAt < (Player.IsPlayerControlled ? UserIsBeaten : LoserIsBeaten);

    public void LoseDuel()
    {
        const float extraTumble = 0.4f; // seconds; the user's player stays steerable
        if (Game is not { IsMatch: true }) return;
        duelLostAt = Time.Now;
        if (!Player.IsPlayerControlled) outOfStepAt = Time.Now + extraTumble;
    }

    // ---------------------------------------------------------------- shoulder charges

    private SoccerPlayer? barged;
    private double bargedAt = double.NegativeInfinity;

    public bool Barge(SoccerPlayer carrier)
    {
        const float reach = 3.9f; // units
        const float pause = 1.3f; // seconds between two charges
        const float lean = 0.9f; // of a hard push
        Vector3 way = (carrier.Position - Position).Flat();
        if (IsBeaten || way.Length() > reach || Time.Now - bargedAt < pause || !Legs.CanUpdateMovement || !carrier.Controller.CanUpdateMovement
            || carrier.Type == FieldObjectType.Goalkeeper) return false;
        (barged, bargedAt, jostledAt) = (carrier, Time.Now, Time.Now);
        Animator?.Body.Jolt(way.Normalized() * lean);
        return true;
    }

    public bool IsBarging(BallOwner other)
    {
        const float duration = 0.28f; // seconds
        return ReferenceEquals(other, barged) && Time.Now - bargedAt < duration;
    }

    private Vector3 BargeMovement()
    {
        const float pace = 11; // units a second
        if (barged == null || !IsBarging(barged)) return default;
        Vector3 way = (barged.Position - Position).Flat();
        return way.Normalized() * Math.Clamp(way.Length() - AbstractController.ShoulderToShoulder, 0, pace * Time.DeltaTime);
    }
}
