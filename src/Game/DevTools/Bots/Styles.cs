using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>Only takes the kicks that the match waits for.</summary>
public sealed class IdleBot : Bot
{
    // Lets go of the keys with which he has thrown the ball out or taken a set piece.
    protected override void WithBall() => Rest();
    protected override void WithoutBall() => Rest();

    private void Rest()
    {
        Run(default);
        Release(SpecialKey);
    }
}

/// <summary>Dribbles towards the goal as fast as possible, around everybody in the way.</summary>
public sealed class DribblerBot : Bot
{
    protected override void WithBall()
    {
        if (ToGoal < 28) Shoot(0.45f);
        else Dribble();
    }
}

/// <summary>Passes before an opponent gets near, and shoots only from good positions.</summary>
public sealed class PasserBot : Bot
{
    private float held;

    protected override void WithBall()
    {
        held += Reaction;
        if (ToGoal < 40) Shoot(0.5f);
        else if (held > 0.3f && PassesUnderPressure()) held = 0;
        else Advance();
    }

    /// <summary>Prefers to pass forwards. Passes back only if somebody is about to tackle.</summary>
    private bool PassesUnderPressure()
    {
        if (NearestOpponent(Me.Position, out float near) == null || near >= 7) return false;
        return Pass(leastGain: 5) || (near < 5 && Pass(leastGain: -15));
    }

    protected override void WithoutBall()
    {
        held = 0;
        base.WithoutBall();
    }
}

/// <summary>Never passes, and shoots from anywhere.</summary>
public sealed class ShooterBot : Bot
{
    protected override void WithBall()
    {
        if (ToGoal < 42) Shoot(0.5f);
        else if (NearestOpponent(Me.Position, out float near) == null || near > 6 || !Pass(leastGain: 0)) Advance();
    }
}

/// <summary>Shoots with full power in whatever direction he faces.</summary>
public sealed class WildBot : Bot
{
    protected override void WithBall()
    {
        Run(Vector3.Transform(Goal - Me.Position, Mathx.Turn(Random.Range(-60f, 60f))));
        if (Random.Value < 0.3f) Hold(ShootKey, 0.6f);
    }
}

/// <summary>Wins balls and clears them.</summary>
public sealed class DefenderBot : Bot
{
    protected override void WithBall()
    {
        if (ToGoal < 35) Shoot(0.45f);
        else if (ToGoal > 110 || (NearestOpponent(Me.Position, out float near) != null && near < 10))
        {
            if (Pass(80)) return;
            Run(Goal - Me.Position);
            Hold(PassKey, 0.5f);
        }
        else Advance();
    }

    protected override void WithoutBall()
    {
        base.WithoutBall();
        if (Ball.Owner is not { } carrier || carrier.ParentTeam == Me.ParentTeam) return;
        if (Vector3.Distance(Me.Position, carrier.Position) is > 4 and < 7) Tap(SpecialKey); // slides
    }
}

/// <summary>
/// Without the ball, he holds the stick in one direction for a while, whatever happens, and presses tackle when an opponent is next to him. Shows
/// whether the controls obey.
/// </summary>
public sealed class StubbornBot : Bot
{
    private const float Strikes = 4;

    private float left;
    private Vector3 way;

    protected override void WithBall()
    {
        if (ToGoal < 35) Shoot(0.45f);
        else if (NearestOpponent(Me.Position, out float near) == null || near > 6 || !Pass(leastGain: -5)) Advance();
    }

    protected override void WithoutBall()
    {
        if ((left -= Reaction) < 0) (left, way) = (Random.Range(1f, 4f), Mathx.Direction(Random.Range(0, 8) * 45));
        Run(way);
        Sprint();
        if (Ball.Owner is { } carrier && carrier.ParentTeam != Me.ParentTeam && Vector3.Distance(Me.Position, carrier.Position) < Strikes)
            Hold(ShootKey, 0.1f);
    }
}

/// <summary>Plays by touch: taps team-mates, swipes at the goal, holds to win the ball.</summary>
public sealed class SwiperBot : Bot
{
    protected override void WithBall()
    {
        Vector3 corner = Goal with { Y = 3, Z = Random.Value < 0.5f ? 7 : -7 };
        if (ToGoal < 45) Stroke(Seen(Ball.Position), Seen(corner), 0.2f);
        else if (NearestOpponent(Me.Position, out float near) != null && near < 10 && FreeMate(45, 0) is { } mate) TapAt(mate.Position);
        else Advance();
    }

    protected override void WithoutBall()
    {
        base.WithoutBall();
        if (Ball.Owner is { } carrier && carrier.ParentTeam != Me.ParentTeam) ChaseByFinger();
    }

    protected override void SetPiece() => SetPieceByFinger();
}

/// <summary>
/// Plays well, but only watches while nobody has the ball, like people who have just shot. His thumb stays where it was for a moment, then rests.
/// Shows who goes for the ball by himself.
/// </summary>
public sealed class OnlookerBot() : HumanBot(Skill.Good)
{
    private const float Moment = 0.4f;
    private float looked;

    protected override void Defend()
    {
        looked = Ball.HasOwner ? 0 : looked + Reaction;
        if (Ball.HasOwner) base.Defend();
        else if (looked > Moment) Run(default);
    }
}

/// <summary>Plays well, and switches players at random moments. Shows which player he gets.</summary>
public sealed class SwitcherBot() : HumanBot(Skill.Good)
{
    private const float OftenAsks = 0.15f;

    protected override void Defend()
    {
        base.Defend();
        if (Ball.Owner?.ParentTeam != Me.ParentTeam && Random.Value < OftenAsks) Tap(PassKey);
    }
}

/// <summary>
/// Plays like a careful person who is new to the game: with the ball he first stands and looks, then walks on, and passes late. Without it, he stays in
/// the carrier's way and seldom tackles. Shows how dangerous opponents are who get the ball seldom.
/// </summary>
public sealed class CarefulBot : Bot
{
    private const float Looks = 0.8f, Waits = 3.5f; // seconds with the ball until he moves, and until he passes unasked
    private const float UponHim = 6, ShootsWithin = 34, InTheWay = 6, Strikes = 5; // units

    private float held;

    protected override float Reaction => 0.35f;

    protected override void WithBall()
    {
        held += Reaction;
        Release(SpecialKey);
        NearestOpponent(Me.Position, out float near);
        if (ToGoal < ShootsWithin) Shoot(0.4f);
        else if ((near < UponHim || held > Waits) && Pass(leastGain: near < UponHim ? -20 : -5)) held = 0;
        else Run(held < Looks ? default : Goal - Me.Position);
    }

    protected override void WithoutBall()
    {
        held = 0;
        Release(SpecialKey);
        if (Ball.Owner is not SoccerPlayer carrier)
        {
            base.WithoutBall();
            return;
        }
        if (carrier.ParentTeam == Me.ParentTeam) return;
        float far = Vector3.Distance(Me.Position, carrier.Position);
        if (MateWithin(far - 15, carrier.Position) is { } nearer && TakesOver(nearer)) return;
        Run(carrier.Position + (-Goal - carrier.Position).Flat().Normalized() * InTheWay - Me.Position);
        if (far < Strikes) Hold(ShootKey, 0.3f);
    }
}
