using System.Numerics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Held, the right button leads his man to the pointer: a mouse alone runs with it while the left one passes and shoots. A short
/// click is a trick.
/// </summary>
internal sealed class MouseRun(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Parts of the picture's height between his feet and the pointer: there he has arrived, and from there on he sprints.</summary>
    private const float Arrived = 0.035f, Far = 0.24f;
    /// <summary>Who sprints goes on until the pointer is clearly nearer: it moves with the picture.</summary>
    private const float Hysteresis = 0.05f;

    private double since;
    private bool wasHeld;

    /// <summary>The pointer is so far off that he sprints.</summary>
    public bool IsFar { get; private set; }

    public void Read()
    {
        bool isHeld = Input.IsHeld(Key.MouseRight);
        if (isHeld && !wasHeld) since = Time.Now;
        else if (!isHeld && wasHeld && Time.Now - since < Special.LongestTap) Special.Trick();
        wasHeld = isHeld;
        if (isHeld && Keys.Arrows == default) PlayerSettings.Hands = Foundation.Hands.OnMouse;

        if (!(isHeld || LeftOneLeads) || Situation.Task != SetPieceTask.None || Player == null || Eyes == null || Gestures.FocusingBall) Rest();
        else if (!Gestures.Tracking) Lead(Input.Pointer); // while it draws a shot he runs on as he did
    }

    /// <summary>It has won the ball and is still down, or there is nothing else that it could do.</summary>
    private bool LeftOneLeads => Input.LastSource == InputSource.Mouse && Hands.IsSwipe
        && (Hands.Fingers.HoldsOn || (Hands.Joystick.HasWholePitch && Input.Touches is [{ Position: var at }, ..] && !World.Ui.Covers(at)));

    private void Rest() => (Keys.ByMouse, IsFar) = (default, false);

    private void Lead(Vector2 pointer)
    {
        Vector2 feet = Pointing.PixelOf(Player!.Position.Flat()), way = (pointer - feet) / Input.ScreenSize.Y;
        float off = way.Length();
        // Straight in the picture is straight on the grass: a step before his feet shows the way, also to a pointer above the stands.
        if (off < Arrived || Pointing.PitchUnder(feet + way / off * Arrived * Input.ScreenSize.Y) is not { } step) Rest();
        else
        {
            Keys.ByMouse = StickView.Towards(World, step - Player.Position);
            IsFar = off > (IsFar ? Far - Hysteresis : Far) && Special.MaySprint && SteersOutfield;
        }
    }
}
