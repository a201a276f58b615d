using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>The same wishes for hands that touch the screen: a thumb on the stick, a finger that taps and swipes, one for the button.</summary>
public sealed partial class LevelBot
{
    private const int StickFinger = 2, ButtonFinger = 3;
    /// <summary>Canvas units from the lower left and lower right corner.</summary>
    private static readonly Vector2 Stick = new(229, 210), SpecialButton = new(152, 150);
    private const float FullPush = 100, ShortTap = 0.08f;

    private float buttonLeft;

    private float Pixel => Input.ScreenSize.Y / World.Ui.Size.Y;

    /// <summary>Then he looks what comes of it.</summary>
    private void Touch(Vector2 from, Vector2 to, float seconds, Vector3? on = null)
    {
        if (IsStroking || Time.UnscaledNow < kicksAgain) return;
        kicksAgain = Time.UnscaledNow + seconds + 0.6;
        idea = null;
        Stroke(from, to, seconds, on);
    }

    private void TapAt(Vector3 place) => Touch(Seen(place), Seen(place), ShortTap, place);

    /// <summary>The finger stays on the pitch, as long as there is something to chase.</summary>
    private void HoldPitch()
    {
        kicksAgain = 0;
        Touch(Seen(Ball.Position), Seen(Ball.Position), 2);
    }

    /// <summary>The faster, the harder: from half the screen's width a second to more than three.</summary>
    private void SwipeTo(Vector3 place, float power)
    {
        Vector2 from = Seen(Ball.Position), to = Seen(place + new Vector3(0, Slip(2), Slip(4)));
        float speed = Input.ScreenSize.X * Mathx.Lerp(0.5f, 3.33f, power);
        Touch(from, to, Math.Clamp(Vector2.Distance(from, to) / speed, 0.05f, 0.8f));
    }

    /// <summary>As the stick is meant: along the picture, which looks down at the grass.</summary>
    private void PushStick(Vector3 way)
    {
        Quaternion eyes = World.Stage.Camera!.Object.Rotation;
        Vector3 right = Vector3.Transform(Vector3.UnitX, eyes).Flat().Normalized(), up = Vector3.Transform(Vector3.UnitY, eyes).Flat();
        way = way.Flat().Normalized();
        var axes = new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, up.Normalized()) / MathF.Max(0.1f, up.Length()));
        PushStick(axes);
    }

    private void PushStick(Vector2 axes)
    {
        if (axes != Vector2.Zero) axes = Vector2.Normalize(axes);
        Input.SetFinger(StickFinger, (Stick + axes * FullPush) * Pixel, axes != Vector2.Zero);
    }

    /// <summary>A finger that was there before the button must come anew.</summary>
    private void HoldButton(bool down)
    {
        bool waits = down && !Me.Controller.IsSprinting && Time.UnscaledNow > buttonAgain;
        if (waits) buttonAgain = Time.UnscaledNow + 0.9;
        PressButton(down && !waits);
    }

    private double buttonAgain;

    private void PressButton(bool down) =>
        Input.SetFinger(ButtonFinger, new Vector2(Input.ScreenSize.X, 0) + SpecialButton * new Vector2(-1, 1) * Pixel, down);
}
