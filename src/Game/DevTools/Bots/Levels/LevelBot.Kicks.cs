using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>Kicking, and winning the ball.</summary>
public sealed partial class LevelBot
{
    /// <summary>Seconds that he watches a kick before he does something else.</summary>
    private const float AfterKick = 0.6f;
    /// <summary>Largest error of aim, in degrees.</summary>
    private const float MostBeside = 4;

    /// <summary>
    /// Accepted error grows by this many degrees per second. With a slow hand on the stick, the arrow would otherwise swing forever.
    /// </summary>
    private const float Impatience = 1;

    private double kicksAgain;
    private double? aimsSince;
    private bool? idea;
    private Vector2? beside;

    /// <summary>Without the ball, holding the shoot key makes the player chase it.</summary>
    /// <param name="finger">Seconds that the finger stays down before he looks again.</param>
    public void Chase(float finger = 2)
    {
        if (Touches) HoldPitch(finger);
        else Hold(ShootKey, 2);
    }

    /// <summary>Without the ball, this is a slide.</summary>
    public void Trick()
    {
        // Swipes to where the opponent will be, as the lesson shows it.
        Vector3 meets = Ball.Position + (Ball.Owner?.Object.Forward ?? default) * 2;
        if (Touches && !Me.HasBall) Touch(Seen(Me.Position), Seen(Me.Position + (meets - Me.Position).Flat().Normalized() * 15), 0.12f);
        else Hold(SpecialKey, ShortTap);
    }

    /// <summary>Taps the place with a finger. Keys only control the power.</summary>
    public void PassTo(Vector3 place, float power)
    {
        if (Touches) TapAt(place); else Pass(power);
    }

    /// <summary>Swipes to the place. With keys, he must already face it.</summary>
    public void ShootAt(Vector3 place, float power)
    {
        if (Touches) SwipeTo(place, power); else Shoot(power);
    }

    /// <param name="power">From 0 to 1, by how long the key is held.</param>
    public void Pass(float power) => Kick(PassKey, power);
    public void Shoot(float power) => Kick(ShootKey, power);

    /// <summary>Whether he chose well. A bad choice stays until the ball is gone.</summary>
    public bool HasGoodIdea => idea ??= Manages();
    /// <summary>Error of aim for this kick, in degrees.</summary>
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
    /// <summary>Swipes and taps, so he doesn't need to face the target.</summary>
    public bool Touches => device == Device.Swipes;
    public void JumpTo(Vector3 place)
    {
        if (Touches) TapAt(place);
        else if (place.Z > Me.Position.Z) JumpLeft();
        else JumpRight();
    }

    /// <summary>
    /// Shoots a free kick or corner through a point in the air, with a swipe, or with the stick for the arrow and the gauge for the power.
    /// </summary>
    /// <param name="now">False: only aim, and wait for the right moment.</param>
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

    /// <summary>The ring of a free kick isn't green: the shot would miss.</summary>
    private bool SeesItMiss => Game.World.First<CrossingMark>() is { GoesIn: false } && Game.Mode == PratciseGameMode.FreeKick;

    /// <param name="exactly">Accepted error in degrees.</param>
    /// <returns>True when the arrow points there.</returns>
    public bool PointsArrow(float heading, float elevation, float exactly)
    {
        const float AlongPitch = 90; // heading at which the arrow's angle is 0
        float ahead = Game.Mode == PratciseGameMode.Corner ? 0 : Game.PenaltyArrow.Object.Yaw;
        float yaw = Game.PenaltyArrow.ClampX(Mathx.DeltaAngle(ahead, heading - AlongPitch)) + ahead - Game.ShootingAngle.X;
        float up = Game.PenaltyArrow.ClampY(elevation) - Game.ShootingAngle.Y;
        float near = Roughly(exactly) + Impatience * (float)(Time.UnscaledNow - (aimsSince ??= Time.UnscaledNow));
        TurnArrow(MathF.Abs(yaw) < near ? 0 : yaw, MathF.Abs(up) < near ? 0 : up);
        return MathF.Abs(yaw) < near && MathF.Abs(up) < near;
    }

    /// <summary>Turns the arrow by this angle until he looks again: keys by how long they are held, the stick by how far it is pushed.</summary>
    private void TurnArrow(float right, float up)
    {
        if (Game.Mode == PratciseGameMode.Corner) // here the stick moves the landing point
        {
            Vector3 way = Game.PenaltyArrow.WayOf(new Vector2(right, up / Game.PenaltyArrow.LiftsFor));
            Vector2 push = StickView.Towards(Game.World, way) * way.Length();
            (right, up) = (push.X, push.Y);
        }
        ArrowPace pace = ArrowPace.Of(Game.State);
        if (HasScreen)
        {
            Vector2 speed = new Vector2(right, up / pace.Lifts) / (Core.ShootingArrowMovementSpeed * Reaction * pace.After(Reaction / 2));
            PushStick(speed == Vector2.Zero ? speed : speed / MathF.Sqrt(speed.Length())); // the arrow turns less than proportionally to the push
            return;
        }
        if (right != 0) Hold(right < 0 ? Key.Left : Key.Right, pace.HoldFor(MathF.Abs(right) / Core.ShootingArrowMovementSpeed));
        if (up != 0) Hold(up < 0 ? Key.Down : Key.Up, pace.HoldFor(MathF.Abs(up) / pace.Lifts / Core.ShootingArrowMovementSpeed));
    }

    private float Held(float power)
    {
        float fills = Game.Screens.PowerBooster.Fills; // full gauges per second
        return Math.Clamp((power + Slip(0.25f)) / fills, 0.05f, 1 / fills);
    }
}
