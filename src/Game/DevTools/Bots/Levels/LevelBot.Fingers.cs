using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>The same wishes with two thumbs on the glass: one on the stick, one that taps and draws.</summary>
public sealed partial class LevelBot
{
    private const int StickFinger = 1, DrawingFinger = 2;

    private Vector3 meant;
    private Vector2 from, to;
    private float left, lasts;
    private bool steers, holds;

    /// <summary>The special button in the lower right corner.</summary>
    private Vector2 SpecialPlace => new(Input.ScreenSize.X - 152 / World.Ui.Size.X * Input.ScreenSize.X, 150 / World.Ui.Size.Y * Input.ScreenSize.Y);

    private void Steer(Vector3 way)
    {
        if (!byFinger)
        {
            base.Run(way);
            return;
        }
        JoystickEventHandler stick = Game.Controls.Joystick;
        if (way == Vector3.Zero)
        {
            if (steers) Input.SetFinger(StickFinger, stick.Centre, false);
            steers = false;
            return;
        }
        Vector3 right = World.Stage.Camera!.Object.Right.Flat().Normalized(), ahead = new(-right.Z, 0, right.X);
        way = way.Flat().Normalized();
        var push = new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, ahead));
        Input.SetFinger(StickFinger, steers ? stick.Centre + push * stick.BaseRadius : stick.Centre, true);
        steers = true;
    }

    private Vector2 Seen(Vector3 place)
    {
        Vector3 at = World.Stage.Camera!.WorldToScreen(place);
        return Vector2.Clamp(new Vector2(at.X, at.Y), new Vector2(20), Input.ScreenSize - new Vector2(20));
    }

    private void Touch(Vector2 at) => Draw(at, at, 0.07f);

    /// <param name="power">Quick strokes are hard ones.</param>
    private void Swipe(Vector3 ball, Vector3 target, float power) => Draw(Seen(ball), Seen(target with { Y = MathF.Max(target.Y, 2.5f) }), Mathx.Lerp(0.35f, 0.12f, power));

    private void Draw(Vector2 a, Vector2 b, float seconds)
    {
        if (left > 0 || holds) return;
        (from, to, left, lasts) = (a, b, seconds, seconds);
        Input.SetFinger(DrawingFinger, a, true);
    }

    private void HoldOn(Vector3 place) => Hold(Seen(place));
    private void HoldSpecial(bool on)
    {
        if (on) Hold(SpecialPlace); else if (holds) LiftFingers();
    }

    private void Hold(Vector2 at)
    {
        if (left > 0) return;
        if (!holds) to = at; // the finger stays where it came down
        holds = true;
        Input.SetFinger(DrawingFinger, to, true);
    }

    private void MoveFingers()
    {
        if (holds && Me is { HasBall: true } && !Me.Controller.IsSprinting && Game.Controls.Allowed.HasFlag(Can.Shoot)) LiftFingers();
        if (left <= 0) return;
        left -= Time.UnscaledDeltaTime;
        Input.SetFinger(DrawingFinger, Vector2.Lerp(to, from, Mathx.Clamp01(left / lasts)), left > 0);
    }

    private void LiftFingers()
    {
        if (holds) Input.SetFinger(DrawingFinger, to, false);
        holds = false;
    }
}
