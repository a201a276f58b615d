using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>What a hand plays with.</summary>
public enum Device { Keys, Swipes, Buttons, Mouse }

/// <summary>The same actions for hands that touch the screen: a thumb on the stick, and a finger for each button.</summary>
public abstract partial class Hands
{
    private const int StickFinger = 2, FirstThumb = 3;
    private const float FullPush = 100, Touched = 0.06f;
    /// <summary>Degrees: glass has no edges that a thumb could feel.</summary>
    private const float ThumbStrays = 15;

    /// <summary>The button that does the same, and which takes its place for hands that swipe or dive.</summary>
    private static readonly (Key Key, string Name, string Else)[] Buttons =
        [(SpecialKey, "special", "swipe special"), (ShootKey, "shoot", "jump right"), (PassKey, "pass", "jump left")];

    /// <summary>Seconds for which each one still presses.</summary>
    private readonly float[] thumbs = new float[Buttons.Length];
    private bool isPushing;
    private double buttonAgain;
    /// <summary>The thumb that has left the special button comes down on it in the next frame.</summary>
    private bool pressesAnew;

    /// <summary>Stick and buttons of the screen, in place of the keys.</summary>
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

    /// <summary>As the stick is meant: along the picture, which looks down at the grass.</summary>
    protected void PushStick(Vector3 way) =>
        PushStick(Vector2.Transform(StickView.Towards(World, way),
            Matrix3x2.CreateRotation(Random.Range(-ThumbStrays, ThumbStrays) * Mathx.Deg2Rad)));

    protected void PushStick(Vector2 axes)
    {
        if (axes.LengthSquared() > 1) axes = Vector2.Normalize(axes);
        // A thumb that lay there before the stick was free does not count: he lifts it and tries again.
        bool isIgnored = isPushing && Controls is { Joystick.Axes: var pushed } && pushed == Vector2.Zero;
        isPushing = axes != Vector2.Zero && !isIgnored;
        Put(StickFinger, (OnScreenStick.RestPlace + new Vector2(0, Controls?.Joystick.Lift ?? 0) + axes * FullPush) * Pixel, isPushing);
    }

    /// <summary>A finger that was there before the button must come anew.</summary>
    private void HoldButton(bool down)
    {
        bool waits = down && Controls is not { CurrentController.IsSprinting: true } && Time.UnscaledNow > buttonAgain;
        if (waits) buttonAgain = Time.UnscaledNow + 0.9;
        SetThumb(0, down && !waits ? float.MaxValue : 0);
    }

    private static int ButtonOf(Key key) => Array.FindIndex(Buttons, b => b.Key == key);

    /// <summary>Presses the button that does what the key does.</summary>
    private void Thumb(int i, float seconds)
    {
        if (thumbs[i] <= 0) SetThumb(i, seconds);
        else if (thumbs[i] == float.MaxValue) SetThumb(i, 0); // it sprints: the next time he looks it is free
    }

    private void SetThumb(int i, float seconds)
    {
        // It may stand elsewhere than a moment ago, and where there is none he presses nothing.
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
