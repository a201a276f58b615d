using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>Repeats a single trick that may be a weakness of the game. None of them should win more matches than it loses.</summary>
public abstract class TrickBot : Bot
{
    protected const float UsualShot = 0.45f;

    protected bool IsPressed(float within) => NearestOpponent(Me.Position, out float near) != null && near < within;
}

/// <summary>Shoots as soon as the ball could reach the goal, even from the kick-off.</summary>
public sealed class HopefulBot : TrickBot
{
    protected override void WithBall()
    {
        if (ToGoal < 100) Shoot(0.55f);
        else Advance();
    }
}

/// <summary>Dribbles past everybody until he is in front of the goalkeeper.</summary>
public sealed class WalkInBot : TrickBot
{
    protected override void WithBall()
    {
        if (ToGoal < 17) Shoot(0.3f);
        else Dribble();
    }
}

/// <summary>Plays long balls forward, to a free team-mate if possible, and shoots when the ball comes down near the goal.</summary>
public sealed class LongBallBot : TrickBot
{
    protected override void WithBall()
    {
        if (ToGoal < 36) Shoot(UsualShot);
        else if (ToGoal < 60) Dribble();
        else if (!Pass(farthest: 110, leastGain: 50))
        {
            Run(Goal - Me.Position);
            Hold(PassKey, 0.6f);
        }
    }
}

/// <summary>Runs down the empty touch line and crosses.</summary>
public sealed class WingerBot : TrickBot
{
    private const float Line = PitchMeasures.HalfWidth - 10;

    protected override void WithBall()
    {
        float left = MathF.Abs(Goal.X - Me.Position.X);
        if (MathF.Abs(Me.Position.Z) < 18 && ToGoal < 34) Shoot(UsualShot);
        else if (left < 26 && Pass(farthest: 70)) return;
        else if (left < 15) Run(Goal - Me.Position);
        else
        {
            float line = Me.Position.Z < 0 ? -Line : Line;
            Run(new Vector3(MathF.Sign(Goal.X) * 25, 0, line - Me.Position.Z));
            Sprint();
        }
    }
}

/// <summary>Never keeps the ball: passes back and forth between two players, and forwards when it is safe.</summary>
public sealed class PingPongBot : TrickBot
{
    protected override void WithBall()
    {
        if (ToGoal < 32) Shoot(UsualShot);
        else if (!Pass(farthest: 35, leastGain: -12)) Dribble();
    }
}

/// <summary>Waits in front of the opponents' goalkeeper for bad passes.</summary>
public sealed class LurkerBot : TrickBot
{
    protected override void WithBall()
    {
        if (ToGoal < 34) Shoot(UsualShot);
        else if (!IsPressed(within: 7) || !Pass(leastGain: 5)) Dribble();
    }

    protected override void WithoutBall()
    {
        if (Ball.Owner is not { Type: FieldObjectType.Goalkeeper } keeper || keeper.ParentTeam == Me.ParentTeam)
        {
            base.WithoutBall();
            return;
        }
        Run(Vector3.Lerp(keeper.Position, -Goal, 0.05f) - Me.Position);
        Sprint();
    }
}

/// <summary>Slides at every ball, and runs with it when he has won it.</summary>
public sealed class SliderBot : TrickBot
{
    protected override void WithBall()
    {
        if (ToGoal < 30) Shoot(UsualShot);
        else Dribble();
    }

    protected override void WithoutBall()
    {
        base.WithoutBall();
        if (Ball.Owner is not { } carrier || carrier.ParentTeam == Me.ParentTeam) return;
        if (Vector3.Distance(Me.Position, carrier.Position) <= 10) Special();
    }
}

/// <summary>Does a trick or turn at every opponent, then shoots.</summary>
public sealed class TricksterBot : TrickBot
{
    protected override void WithBall()
    {
        Run(Goal - Me.Position);
        if (ToGoal < 26) Shoot(UsualShot);
        else if (IsPressed(within: 8)) Special();
        else Sprint();
    }
}

/// <summary>Wins the ball, and then stands still until time is up.</summary>
public sealed class TimeWasterBot : TrickBot
{
    protected override void WithBall()
    {
        Run(default);
        Release(SpecialKey);
    }
}

/// <summary>Sprints straight at the goal, whoever is in the way.</summary>
public sealed class SprinterBot : TrickBot
{
    protected override void WithBall()
    {
        Run(Goal - Me.Position);
        if (ToGoal < 30) Shoot(UsualShot);
        else Sprint();
    }
}

/// <summary>Wins the ball and plays it ahead, sprints after it, repeats that, and shoots from fifteen metres.</summary>
public sealed class BreakawayBot : TrickBot
{
    /// <summary>Seconds of sprint between two passes.</summary>
    private const float Sprints = 1.2f;
    private float ranFor = Sprints;

    protected override void WithBall()
    {
        ranFor += Reaction;
        if (ToGoal < 30) Shoot(UsualShot);
        else if (ranFor > Sprints && ToGoal > 50 && Pass(farthest: 60, leastGain: 10)) ranFor = 0;
        else Dribble();
    }

    protected override void WithoutBall()
    {
        if (Ball.Owner is { } owner && owner.ParentTeam != Me.ParentTeam) ranFor = Sprints; // plays a ball that he has just won at once
        base.WithoutBall();
    }
}

/// <summary>Plays well with the ball. Without it, he only holds the button that wins it, perhaps also sprint.</summary>
/// <param name="steers">Whether he also steers to the ball. If not, his player finds the way.</param>
public class HolderBot(Skill withBall, bool sprints = false, bool steers = false) : HumanBot(withBall)
{
    protected override void Update()
    {
        base.Update();
        if (Match.Game.Instance is { ControlledPlayer: { } me, Ball: { } ball } && !IsPressing(ShootKey))
            Input.SetKey(ShootKey, HoldsOn || (!me.HasBall && (ball.Owner ?? ball.PreviousOwner)?.ParentTeam != me.ParentTeam));
    }

    /// <summary>Keeps holding the button when he has the ball.</summary>
    protected virtual bool HoldsOn => false;

    protected override void Defend()
    {
        Run(steers ? WhereBallCanBeHad - Me.Position : default);
        if (sprints) Sprint(); else Release(SpecialKey);
    }
}

/// <summary>Plays well with the ball and does nothing without it. Shows what defending is worth.</summary>
public sealed class BystanderBot() : HumanBot(Skill.Good)
{
    protected override void Defend()
    {
        Run(default);
        Release(SpecialKey);
    }
}

/// <summary>Only ever holds the button that wins the ball, with and without it.</summary>
public sealed class LeanerBot() : HolderBot(Skill.Clumsy)
{
    protected override bool HoldsOn => true;
    protected override void WithBall() => Run(default);
}

/// <summary>
/// Plays well with the ball and defends sensibly: he stays between the carrier and his own goal, and tackles when the ball is in reach.
/// </summary>
public sealed class MarkerBot() : HumanBot(Skill.Good)
{
    protected override void Defend()
    {
        if (Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier || carrier.ParentTeam == Me.ParentTeam)
        {
            base.Defend();
            return;
        }
        const float pace = 14, farthest = 1, goalSide = 2.5f, leg = 6, nearby = 9, step = 0.2f;
        float far = Vector3.Distance(Me.Position, carrier.Position);
        if (MateWithin(far - 8, carrier.Position) is { } nearer && TakesOver(nearer)) return;
        Vector3 runs = carrier.Object.Forward * carrier.Controller.RealAvgSpeed;
        Vector3 soon = carrier.Position + runs * Math.Clamp(far / pace, step, farthest);
        if (far > nearby) Sprint(); else Release(SpecialKey);
        Run((far > leg ? soon + (-Goal - soon).Flat().Normalized() * goalSide : Ball.Position + runs * step) - Me.Position);
        if (far < leg) Hold(ShootKey, 0.25f);
    }
}

/// <summary>Rests his hand: the left mouse button stays down, on the ball or towards the goal, and is only lifted to shoot. Only with a mouse.</summary>
public sealed class RestingBot : TrickBot
{
    private bool rests;

    protected override void WithoutBall() => Rest(Ball.Position);

    protected override void WithBall()
    {
        const float shootsFrom = 28, ahead = 30; // units
        if (ToGoal > shootsFrom) Rest(Me.Position + (Goal - Me.Position).Normalized() * ahead);
        else if (rests) Lift();
        else Shoot(UsualShot);
    }

    protected override void SetPiece()
    {
        if (rests) Lift(); else base.SetPiece();
    }

    private void Rest(Vector3 on)
    {
        rests = true;
        Put(Finger, Seen(on), true);
    }

    private void Lift()
    {
        rests = false;
        Put(Finger, Input.Pointer, false);
    }
}
