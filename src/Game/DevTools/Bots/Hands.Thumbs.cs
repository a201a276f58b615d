using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>The input device that a bot uses.</summary>
public enum Device { Keys, Swipes, Buttons, Mouse }

/// <summary>The same actions on a touch screen: a thumb on the stick, and a finger for each button.</summary>
public abstract partial class Hands
{
    private const int StickFinger = 2, FirstThumb = 3;
    private const float FullPush = 100, Touched = 0.06f;
    /// <summary>Degrees. A thumb can't feel the stick's edges on glass.</summary>
    private const float ThumbStrays = 15;

    /// <summary>The on-screen button for each key, and the button that replaces it for players who swipe or dive.</summary>
    private static readonly (Key Key, string Name, string Else)[] Buttons =
        [(SpecialKey, "special", "swipe special"), (ShootKey, "shoot", "jump right"), (PassKey, "pass", "jump left")];

    /// <summary>How many seconds each button stays pressed.</summary>
    private readonly float[] thumbs = new float[Buttons.Length];
    private bool isPushing;
    private double buttonAgain;
    /// <summary>The thumb has left the special button, and presses it again in the next frame.</summary>
    private bool pressesAnew;

    /// <summary>Uses the stick and buttons on the screen instead of keys.</summary>
    protected virtual bool HasScreen => false;

    private static PlayerInputManager? Controls => PlayerInputManager.Instance;
    private float Pixel => Input.ScreenSize.Y / World.Ui.Size.Y;

    /// <summary>Touches the screen once, as a real player would have done in the menu.</summary>
    protected override void Awake()
    {
        if (!HasScreen) return;
        Put(0, default, true);
        Put(0, default, false);
    }

    /// <summary>The stick's direction follows the picture, which looks down on the grass.</summary>
    protected void PushStick(Vector3 way) =>
        PushStick(Vector2.Transform(StickView.Towards(World, way),
            Matrix3x2.CreateRotation(Random.Range(-ThumbStrays, ThumbStrays) * Mathx.Deg2Rad)));

    protected void PushStick(Vector2 axes)
    {
        if (axes.LengthSquared() > 1) axes = Vector2.Normalize(axes);
        // The stick ignores a thumb that was already there before it became active. So lift it and try again.
        bool isIgnored = isPushing && Controls is { Joystick.Axes: var pushed } && pushed == Vector2.Zero;
        isPushing = axes != Vector2.Zero && !isIgnored;
        Put(StickFinger, (OnScreenStick.RestPlace + new Vector2(0, Controls?.Joystick.Lift ?? 0) + axes * FullPush) * Pixel, isPushing);
    }

    /// <summary>Buttons ignore a finger that was already there before they appeared.</summary>
    private void HoldButton(bool down)
    {
        bool waits = down && Controls is not { CurrentController.IsSprinting: true } && Time.UnscaledNow > buttonAgain;
        if (waits) buttonAgain = Time.UnscaledNow + 0.9;
        SetThumb(0, down && !waits ? float.MaxValue : 0);
    }

    private static int ButtonOf(Key key) => Array.FindIndex(Buttons, b => b.Key == key);

    /// <summary>Presses the button that does the same as the key.</summary>
    private void Thumb(int i, float seconds)
    {
        if (thumbs[i] <= 0) SetThumb(i, seconds);
        else if (thumbs[i] == float.MaxValue) SetThumb(i, 0); // this was the sprint button: next time it will be free
    }

    private void SetThumb(int i, float seconds)
    {
        // The button may have moved since the last frame. If it is gone, press nothing.
        Widget? button = World.Ui.Find("thumb " + Buttons[i].Name) ?? World.Ui.Find("thumb " + Buttons[i].Else);
        thumbs[i] = button == null ? 0 : seconds;
        Vector2 place = button?.Seen.Center ?? default;
        Put(FirstThumb + i, new Vector2(place.X * Pixel, Input.ScreenSize.Y - place.Y * Pixel), thumbs[i] > 0);
    }

    protected void LiftThumbs(bool atOnce = false)
    {
        if (pressesAnew) SetThumb(0, Touched);
        pressesAnew = false;
        for (int i = 0; i < thumbs.Length; i++)
            if (thumbs[i] > 0 && ((thumbs[i] -= Time.UnscaledDeltaTime) <= 0 || atOnce)) SetThumb(i, 0);
    }
}
