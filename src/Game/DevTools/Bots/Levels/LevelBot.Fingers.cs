using System.Numerics;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>What a hand plays with.</summary>
public enum Hand { Keys, Swipes, Buttons }

/// <summary>The same wishes for hands that touch the screen: a thumb on the stick, a finger that taps and swipes, one for each button.</summary>
public sealed partial class LevelBot
{
    private const int StickFinger = 2, FirstThumb = 3;
    private const float FullPush = 100, ShortTap = 0.08f;

    /// <summary>Canvas units from the lower left corner, the buttons' from the lower right one.</summary>
    private static readonly Vector2 Stick = new(229, 210), LoneButton = new(152, 150);
    private static readonly (Key Key, Vector2 Place, Vector2 InGoal)[] Buttons =
        [(SpecialKey, new(324, 322), new(324, 322)), (ShootKey, new(178, 176), new(162, 160)), (PassKey, new(396, 132), new(382, 160))];

    /// <summary>So many seconds each one still presses.</summary>
    private readonly float[] thumbs = new float[Buttons.Length];
    private bool isPushing;
    private double buttonAgain;

    private float Pixel => Input.ScreenSize.Y / World.Ui.Size.Y;

    private void Touch(Vector2 from, Vector2 to, float seconds, Vector3? on = null)
    {
        if (IsStroking || Time.UnscaledNow < kicksAgain) return;
        kicksAgain = Time.UnscaledNow + seconds + AfterKick;
        idea = null;
        Stroke(from, to, seconds, on);
    }

    private void TapAt(Vector3 place)
    {
        place += new Vector3(Slip(4), 0, Slip(4));
        Touch(Seen(place), Seen(place), ShortTap, place);
    }

    /// <summary>The finger stays on the pitch, as long as there is something to chase.</summary>
    private void HoldPitch(float seconds)
    {
        kicksAgain = 0;
        Touch(Seen(Ball.Position), Seen(Ball.Position), seconds);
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
        if (axes.LengthSquared() > 1) axes = Vector2.Normalize(axes);
        // A thumb that lay there before the stick was free does not count: he lifts it and tries again.
        bool isIgnored = isPushing && Game.Controls.Joystick.Axes == Vector2.Zero;
        isPushing = axes != Vector2.Zero && !isIgnored;
        Put(StickFinger, (Stick + axes * FullPush) * Pixel, isPushing);
    }

    /// <summary>A finger that was there before the button must come anew.</summary>
    private void HoldButton(bool down)
    {
        bool waits = down && !Me.Controller.IsSprinting && Time.UnscaledNow > buttonAgain;
        if (waits) buttonAgain = Time.UnscaledNow + 0.9;
        SetThumb(0, down && !waits ? float.MaxValue : 0);
    }

    /// <summary>Presses the button that does what the key does.</summary>
    private void Thumb(Key key, float seconds)
    {
        int i = Array.FindIndex(Buttons, b => b.Key == key);
        if (thumbs[i] <= 0) SetThumb(i, seconds);
        else if (thumbs[i] == float.MaxValue) SetThumb(i, 0); // it sprints: the next time he looks it is free
    }

    private void SetThumb(int i, float seconds)
    {
        thumbs[i] = seconds;
        bool isAlone = Buttons[i].Key == SpecialKey && (hand == Hand.Swipes || !Game.Controls.ShootButton.Visible);
        Vector2 place = isAlone ? LoneButton : Game.Mode == PratciseGameMode.PenaltyDefending ? Buttons[i].InGoal : Buttons[i].Place;
        Put(FirstThumb + i, new Vector2(Input.ScreenSize.X, 0) + place * new Vector2(-1, 1) * Pixel, seconds > 0);
    }

    private void LiftThumbs(bool atOnce = false)
    {
        for (int i = 0; i < thumbs.Length; i++)
            if (thumbs[i] > 0 && ((thumbs[i] -= Time.UnscaledDeltaTime) <= 0 || atOnce)) SetThumb(i, 0);
    }
}
