using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots.Evening;

/// <summary>Finds what stands out in the menu, as a new player would, and presses it.</summary>
internal sealed class MenuFinger(World world)
{
    private const int Finger = 0;

    private Vector2 at;
    private bool isDown;

    private UiRoot Ui => world.Ui;

    // ---------------------------------------------------------------- looking

    /// <summary>
    /// The yellow button of the front window, or whatever else is marked as the next step. If there are several, the last one is in front.
    /// </summary>
    public Widget? NextThing()
    {
        for (int i = Ui.Canvases.Count - 1; i >= 0; i--)
        {
            Canvas canvas = Ui.Canvases[i];
            if (!canvas.IsOpen) continue;
            if (Last<Widget>(canvas, w => StandsOut(w) && IsInSight(w)) is { } next) return next;
            if (canvas.Solid) return null;
        }
        return null;
    }

    /// <summary>False if it has scrolled out of the window.</summary>
    public bool IsInSight(Widget widget) => widget.Seen.Center is var at && at.Y > 0 && at.Y < Ui.Size.Y && at.X > 0 && at.X < Ui.Size.X;

    private static bool StandsOut(Widget widget) =>
        widget is InputField { Value: "" } or TapPlate || widget.IsMain && widget is not (Card or Button { Enabled: false });

    public T? Find<T>(Func<T, bool> fits) where T : Widget =>
        Ui.Canvases.Where(c => c.IsOpen).Select(c => Last(c, fits)).FirstOrDefault(w => w != null);

    private static T? Last<T>(Widget below, Func<T, bool> fits) where T : Widget
    {
        if (!below.Visible) return null;
        for (int i = below.Children.Count - 1; i >= 0; i--)
            if (Last(below.Children[i], fits) is { } found) return found;
        return below is T widget && fits(widget) ? widget : null;
    }

    // ---------------------------------------------------------------- pressing

    /// <summary>Stays pressed until <see cref="Lifts"/> is called in the next frame.</summary>
    public void Press(Widget? what)
    {
        if (what == null) return;
        at = Ui.ToPixel(what.Seen.Center);
        world.Input.SetFinger(Finger, at, true);
        isDown = true;
    }

    /// <returns>True if the finger was down.</returns>
    public bool Lifts()
    {
        if (!isDown) return false;
        world.Input.SetFinger(Finger, at, false);
        isDown = false;
        return true;
    }

    /// <summary>Drags the map.</summary>
    public void Drag(Vector2 way) => world.Sequences.Run(null, Dragging(way));

    private IEnumerator<Wait> Dragging(Vector2 way)
    {
        Vector2 from = Ui.Size * new Vector2(0.35f, 0.5f);
        for (float done = 0; done < 1; done += 0.1f)
        {
            world.Input.SetFinger(Finger, Ui.ToPixel(from + way * done), true);
            yield return Wait.Frame;
        }
        world.Input.SetFinger(Finger, Ui.ToPixel(from + way), false);
    }

    public void Tap(Key key) => world.Sequences.Run(null, Tapping(key));

    private IEnumerator<Wait> Tapping(Key key)
    {
        world.Input.SetKey(key, true);
        yield return Wait.Frame;
        world.Input.SetKey(key, false);
    }
}
