using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>What he does with the ball, and to win it.</summary>
public sealed partial class LevelBot
{
    /// <summary>Seconds in which he looks what comes of a kick.</summary>
    private const float AfterKick = 0.6f;
    /// <summary>Degrees.</summary>
    private const float MostBeside = 4;

    /// <summary>Each second of aiming he takes it less exactly: with a slow hand on the stick the arrow swings for ever.</summary>
    private const float Impatience = 1;

    private double kicksAgain;
    private double? aimsSince;
    private bool? idea;
    private Vector2? beside;

    /// <summary>Held without the ball, the shoot key sends him after it.</summary>
    /// <param name="finger">So many seconds it stays down before he looks again.</param>
    public void Chase(float finger = 2)
    {
        if (Touches) HoldPitch(finger);
        else Hold(ShootKey, 2);
    }

    /// <summary>Also slides, without the ball.</summary>
    public void Trick()
    {
        // A slide goes to where the man will be, as the hand in the lessons shows it.
        Vector3 meets = Ball.Position + (Ball.Owner?.Object.Forward ?? default) * 2;
        if (Touches && !Me.HasBall) Touch(Seen(Me.Position), Seen(Me.Position + (meets - Me.Position).Flat().Normalized() * 15), 0.12f);
        else Hold(SpecialKey, ShortTap);
    }

    /// <summary>A finger taps the place; keys only say how hard.</summary>
    public void PassTo(Vector3 place, float power)
    {
        if (Touches) TapAt(place); else Pass(power);
    }

    /// <summary>A finger swipes there; with keys he must face it already.</summary>
    public void ShootAt(Vector3 place, float power)
    {
        if (Touches) SwipeTo(place, power); else Shoot(power);
    }

    /// <param name="power">0 to 1, by the time that the key is held.</param>
    public void Pass(float power) => Kick(PassKey, power);
    public void Shoot(float power) => Kick(ShootKey, power);

    /// <summary>He keeps to a bad one until the ball has gone.</summary>
    public bool HasGoodIdea => idea ??= Manages();
    /// <summary>Degrees by which he is wrong about where this kick should go.</summary>
    public Vector2 Misjudges => beside ??= new Vector2(Slip(MostBeside), Slip(MostBeside));

    private void Kick(Key key, float power)
    {
        if (Time.UnscaledNow < kicksAgain) return;
        float held = Held(power);
        kicksAgain = Time.UnscaledNow + held + AfterKick;
        (idea, beside, aimsSince) = (null, null, null);
        Hold(key, held);
    }

    public void JumpLeft() => Hold(PassKey, ShortTap);
    public void JumpRight() => Hold(ShootKey, ShortTap);
    /// <summary>He swipes and taps, and needs not face anything.</summary>
    public bool Touches => device == Device.Swipes;
    public void JumpTo(Vector3 place)
    {
        if (Touches) TapAt(place);
        else if (place.Z > Me.Position.Z) JumpLeft();
        else JumpRight();
    }

    /// <summary>A dead ball through a point in the air: a swipe there, or the stick turns the arrow and the gauge gives the power.</summary>
    /// <param name="now">Off: he only aims, and waits for the moment.</param>
    public void StrikeAt(Vector3 point, float power, bool now = true)
    {
        if (!Game.CanShoot) return;
        if (Touches)
        {
            if (now) SwipeTo(point, power);
            return;
        }
        Vector3 kick = Ball.Movement.FreeKickThrough(point, power);
        float up = MathF.Max(5, MathF.Asin(kick.Normalized().Y) * Mathx.Rad2Deg);
        if (PointsArrow(Mathx.YawOf(kick), up, SeesItMiss ? 0.3f : 1) && now) Shoot(power);
    }

    /// <summary>The ring of a free kick is not green.</summary>
    private bool SeesItMiss => Game.World.First<CrossingMark>() is { GoesIn: false } && Game.Mode == PratciseGameMode.FreeKick;

    /// <param name="exactly">Degrees that it may be off.</param>
    /// <returns>It points there.</returns>
    public bool PointsArrow(float heading, float elevation, float exactly)
    {
        const float AlongPitch = 90; // from there the arrow counts its degrees
        float ahead = Game.Mode == PratciseGameMode.Corner ? 0 : Game.PenaltyArrow.Object.Yaw;
        float yaw = Game.PenaltyArrow.ClampX(Mathx.DeltaAngle(ahead, heading - AlongPitch)) + ahead - Game.ShootingAngle.X;
        float up = Game.PenaltyArrow.ClampY(elevation) - Game.ShootingAngle.Y;
        float near = Roughly(exactly) + Impatience * (float)(Time.UnscaledNow - (aimsSince ??= Time.UnscaledNow));
        TurnArrow(MathF.Abs(yaw) < near ? 0 : yaw, MathF.Abs(up) < near ? 0 : up);
        return MathF.Abs(yaw) < near && MathF.Abs(up) < near;
    }

    /// <summary>As far as it turns before he looks again: keys just so long, the stick just so far.</summary>
    private void TurnArrow(float right, float up)
    {
        if (Game.Mode == PratciseGameMode.Corner) // there the stick moves the place where the ball comes down
        {
            Vector3 way = Game.PenaltyArrow.WayOf(new Vector2(right, up / Game.PenaltyArrow.LiftsFor));
            Vector2 push = StickView.Towards(Game.World, way) * way.Length();
            (right, up) = (push.X, push.Y);
        }
        ArrowPace pace = ArrowPace.Of(Game.State);
        if (HasScreen)
        {
            Vector2 speed = new Vector2(right, up / pace.Lifts) / (Core.ShootingArrowMovementSpeed * Reaction * pace.After(Reaction / 2));
            PushStick(speed == Vector2.Zero ? speed : speed / MathF.Sqrt(speed.Length())); // a gentle push turns it even more gently
            return;
        }
        if (right != 0) Hold(right < 0 ? Key.Left : Key.Right, pace.HoldFor(MathF.Abs(right) / Core.ShootingArrowMovementSpeed));
        if (up != 0) Hold(up < 0 ? Key.Down : Key.Up, pace.HoldFor(MathF.Abs(up) / pace.Lifts / Core.ShootingArrowMovementSpeed));
    }

    private float Held(float power)
    {
        float fills = Game.Screens.PowerBooster.Fills; // whole gauges a second
        return Math.Clamp((power + Slip(0.25f)) / fills, 0.05f, 1 / fills);
    }
}
