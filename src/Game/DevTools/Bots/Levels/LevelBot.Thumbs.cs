/*
 * Turns key presses into touches when the bot plays with thumbs: arrow keys share one stick
 * position, kept between calls in arrows, and other keys press or lift a finger. Otherwise the
 * base class handles the key.
 */
using System.Numerics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>Whoever plays with the buttons on the screen wants what the keys do: each key is a place for a thumb.</summary>
public sealed partial class LevelBot
{
    private const int ShootFinger = 4, PassFinger = 5, TapFinger = 6;
    /// <summary>Canvas units from the lower right corner.</summary>
    private static readonly Vector2 Shooting = new(178, 176), Passing = new(396, 132), Special = new(324, 322);

    private Vector2 arrows;

    protected override void SetKey(Key key, bool down)
    {
        if (plays != PlaysWith.Thumbs)
        {
            base.SetKey(key, down);
            return;
        }
        switch (key)
        {
            case Key.Right or Key.Left:
                Lean(ref arrows.X, key == Key.Right ? 1 : -1, down);
                PushStick(arrows);
                break;
            case Key.Up or Key.Down:
                Lean(ref arrows.Y, key == Key.Up ? 1 : -1, down);
                PushStick(arrows);
                break;
            case ShootKey: Thumb(ShootFinger, Shooting, down); break;
            case PassKey: Thumb(PassFinger, Passing, down); break;
            case SpecialKey: Thumb(ButtonFinger, Special, down); break;
            // Every other key, such as Space, becomes the same touch, halfway across the screen.
            default: Input.SetFinger(TapFinger, Input.ScreenSize * new Vector2(0.5f, 0.3f), down); break;
        }

        static void Lean(ref float axis, int way, bool down)
        {
            // A release clears the axis only if its own direction is still set: Right down, then
            // Left up, leaves 1.
            if (down) axis = way;
            else if (axis == way) axis = 0;
        }
    }

    /// <summary>
    /// Negates x because corner counts leftwards from the right edge: with width 1920 and Pixel 2,
    /// Shooting lands at (1564, 352).
    /// </summary>
    private void Thumb(int finger, Vector2 corner, bool down) =>
        Input.SetFinger(finger, new Vector2(Input.ScreenSize.X, 0) + corner * new Vector2(-1, 1) * Pixel, down);
}
