using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Stumbles: what throws a player out of his step, and how he finds his balance again.</summary>
internal sealed class Footing(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>How fast a push wears off, per second.</summary>
    private const float Settles = 6;

    private double jostledAt = double.NegativeInfinity, outOfStepAt = double.NegativeInfinity;
    private Vector3 driven, struggle;

    /// <summary>The harder, the more of his pace it costs, and the farther off his line he is driven.</summary>
    /// <param name="push">Units a second.</param>
    public void Jostle(Vector3 push)
    {
        const float recovers = 0.7f, least = 3, costs = 0.4f, farthest = 1.3f; // seconds, units a second, part of his pace, units
        float force = push.Length();
        if (force < least || Time.Now - jostledAt < recovers || !Legs.CanUpdateMovement) return;
        jostledAt = Time.Now;
        push /= MathF.Max(force, AbstractController.HardPush);
        Strides.LoseStep(costs * push.Length());
        if (force >= AbstractController.HardPush) outOfStepAt = Time.Now;
        driven = push * (farthest * Settles);
        AudioManager.Instance?.Play(Cues.Shoulder, push.LengthSquared(), Position); // who only brushes past is not heard
        Animator?.Body.Jolt(push);
    }

    public void Overreach(Vector3 after)
    {
        const float costs = 0.4f, sways = 1.3f; // part of his pace, and 1 is a hard push
        LoseDuel();
        if (!Player.IsPlayerControlled) // the user has his man back at once
        {
            Legs.Stagger(slide: false);
            return;
        }
        Animator?.Body.Jolt((after - Position).Flat().Normalized() * sways);
        Strides.LoseStep(costs);
    }

    /// <summary>Part of his pace: a hard shoulder costs him a step or two. The user has his man back sooner.</summary>
    public float Steadiness
    {
        get
        {
            const float tumbles = 0.35f, users = 0.2f, recovers = 0.3f, least = 0.4f; // seconds, and part of his pace
            float since = (float)(Time.Now - outOfStepAt) - (Player.IsPlayerControlled ? users : tumbles);
            return Mathx.Lerp(least, 1, Mathx.InverseLerp(0, recovers, since));
        }
    }

    /// <summary>Whoever has just lost the ball cannot run yet, but he fights for his balance the way the user wants him to go.</summary>
    public void StruggleTo(Vector3 way) => struggle = way;

    /// <returns>How far he comes in this frame without a step of his own.</returns>
    public Vector3 Stumble()
    {
        const float pace = 1.3f, turning = 3.5f, stands = 0.2f;
        (Vector3 way, Vector3 aside) = (struggle, NotOffThePitch(driven * Time.DeltaTime) + IntoHim());
        struggle = default;
        driven = driven.Length() < stands ? default : driven * MathF.Exp(-Settles * Time.DeltaTime);
        if (way == default || Time.DeltaTime <= 0) return aside;
        Legs.Transform.Rotation = Mathx.LookRotation(Strides.TurnTowards(Legs.Transform.Forward, way, turning * Time.DeltaTime));
        return aside + way * (pace * Time.DeltaTime);
    }

    /// <summary>Nobody is shoved over a line with the ball: by the line he would lose every duel.</summary>
    private Vector3 NotOffThePitch(Vector3 by)
    {
        const float room = 3.5f;
        if (!Player.HasBall) return by;
        if (MathF.Abs(Position.X) > PitchMeasures.HalfLength - room && by.X * Position.X > 0) by.X = 0;
        if (MathF.Abs(Position.Z) > PitchMeasures.HalfWidth - room && by.Z * Position.Z > 0) by.Z = 0;
        return by;
    }

    // ---------------------------------------------------------------- a duel has a winner

    /// <summary>
    /// Seconds for which the winner runs clear, and the loser is out of it. The user is forgiven sooner, if he has steered his man there: who only
    /// holds a key is beaten by a turn.
    /// </summary>
    private const float GetsAway = 0.6f, OutOfIt = 0.9f, UserIsOutOfIt = 0.6f;

    private double wonAt = double.NegativeInfinity, beatenAt = double.NegativeInfinity;

    public bool RunsClear => Player.HasBall && Time.Now - wonAt < GetsAway;

    public void WinDuel()
    {
        if (Game is { IsMatch: true }) wonAt = Time.Now;
    }

    public bool IsBeaten => Time.Now - beatenAt < (Player is { IsPlayerControlled: true, TimesHisTackle: true } ? UserIsOutOfIt : OutOfIt);

    public void LoseDuel()
    {
        const float stands = 0.4f; // the user's man goes where he is steered
        if (Game is not { IsMatch: true }) return;
        beatenAt = Time.Now;
        if (!Player.IsPlayerControlled) outOfStepAt = Time.Now + stands;
    }

    // ---------------------------------------------------------------- shoulder against shoulder

    private SoccerPlayer? barged;
    private double bargedAt = double.NegativeInfinity;

    public bool Barge(SoccerPlayer carrier)
    {
        const float reach = 3.9f, gathers = 1.3f, leans = 0.9f; // units, seconds
        Vector3 way = (carrier.Position - Position).Flat();
        if (IsBeaten || way.Length() > reach || Time.Now - bargedAt < gathers || !Legs.CanUpdateMovement || !carrier.Controller.CanUpdateMovement
            || carrier.Type == FieldObjectType.Goalkeeper) return false;
        (barged, bargedAt, jostledAt) = (carrier, Time.Now, Time.Now);
        Animator?.Body.Jolt(way.Normalized() * leans);
        return true;
    }

    public bool IsBarging(BallOwner other)
    {
        const float lasts = 0.28f;
        return ReferenceEquals(other, barged) && Time.Now - bargedAt < lasts;
    }

    private Vector3 IntoHim()
    {
        const float pace = 11;
        if (barged == null || !IsBarging(barged)) return default;
        Vector3 way = (barged.Position - Position).Flat();
        return way.Normalized() * Math.Clamp(way.Length() - AbstractController.ShoulderToShoulder, 0, pace * Time.DeltaTime);
    }
}
