using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>Does nothing but take the kicks for which the match waits.</summary>
public sealed class IdleBot : Bot
{
    protected override void WithBall() { }
    protected override void WithoutBall() { }
}

/// <summary>Runs at the goal as fast as he can, around whoever stands in the way.</summary>
public sealed class DribblerBot : Bot
{
    protected override void WithBall()
    {
        if (ToGoal < 28)
        {
            Release(SpecialKey);
            Shoot(0.45f);
            return;
        }
        Vector3 way = (Goal - Me.Position).Normalized();
        if (NearestOpponent(Me.Position + way * 6, out float near) is { } man && near < 7)
        {
            float side = man.Position.Z > Me.Position.Z ? -1 : 1;
            way = (way + new Vector3(0, 0, side)).Normalized();
        }
        Run(way);
        Sprint();
    }
}

/// <summary>Gives the ball away before anybody gets near, and shoots from where it counts.</summary>
public sealed class PasserBot : Bot
{
    private float held;

    protected override void WithBall()
    {
        held += 0.2f;
        if (ToGoal < 40) Shoot(0.5f);
        else if (held > 0.3f && NearestOpponent(Me.Position, out float near) != null && near < 7 && (Pass(leastGain: 5) || (near < 5 && Pass(leastGain: -15)))) held = 0;
        else Advance();
    }

    protected override void WithoutBall()
    {
        held = 0;
        base.WithoutBall();
    }
}

/// <summary>Why pass?</summary>
public sealed class ShooterBot : Bot
{
    protected override void WithBall()
    {
        if (ToGoal < 42) Shoot(0.5f);
        else if (NearestOpponent(Me.Position, out float near) == null || near > 6 || !Pass(leastGain: 0)) Advance();
    }
}

/// <summary>Wins balls and hits them far away.</summary>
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
        if (Ball.Owner is { } carrier && carrier.ParentTeam != Me.ParentTeam && Vector3.Distance(Me.Position, carrier.Position) is > 4 and < 7) Tap(SpecialKey);
    }
}

/// <summary>Plays with a finger: taps team-mates, swipes at the goal, holds to win the ball.</summary>
public sealed class SwiperBot : Bot
{
    private const int Finger = 1;
    private Vector2 from, to;
    private float left, lasts;
    private bool chases;

    protected override void Update()
    {
        if (left > 0)
        {
            left -= Time.UnscaledDeltaTime;
            if (chases && Me is { HasBall: true }) left = 0; // won: the finger is needed for something better
            Input.SetFinger(Finger, Vector2.Lerp(to, from, Mathx.Clamp01(left / lasts)), left > 0);
        }
        base.Update();
    }

    private void Stroke(Vector2 a, Vector2 b, float seconds)
    {
        if (left > 0) return;
        (from, to, left, lasts, chases) = (a, b, seconds, seconds, false);
        Input.SetFinger(Finger, a, true);
    }

    private Vector2 Seen(Vector3 place)
    {
        Vector3 at = World.Stage.Camera!.WorldToScreen(place);
        return Vector2.Clamp(new Vector2(at.X, at.Y), new Vector2(20), Input.ScreenSize - new Vector2(20));
    }

    protected override void WithBall()
    {
        Vector3 corner = Goal with { Y = 3, Z = Random.Value < 0.5f ? 7 : -7 };
        if (ToGoal < 45) Stroke(Seen(Ball.Position), Seen(corner), 0.2f);
        else if (NearestOpponent(Me.Position, out float near) != null && near < 10 && FreeMate(45, 0) is { } mate) Stroke(Seen(mate.Position), Seen(mate.Position), 0.08f);
        else Advance();
    }

    protected override void WithoutBall()
    {
        base.WithoutBall();
        if (Ball.Owner is { } carrier && carrier.ParentTeam != Me.ParentTeam && left <= 0)
        {
            Stroke(Seen(Ball.Position), Seen(Ball.Position), 0.8f);
            chases = true;
        }
    }

    protected override void SetPiece()
    {
        if (Random.Value > 0.2f) return;
        if (Game.IsThrowIn || Game.State == GameState.Corner)
        {
            // Out of the corner of the pitch he may see nobody: then into the open.
            Vector3 place = Random.Value < 0.7f && FreeMate(60, -60) is { } mate ? mate.Position : Ball.Position * 0.7f;
            Stroke(Seen(place), Seen(place), 0.08f);
        }
        else Stroke(Seen(Ball.Position), Seen(Goal with { Y = 3, Z = Random.Range(-7f, 7f) }), 0.25f);
    }
}
