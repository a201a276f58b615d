using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>A mouse and nothing else: the right button leads his man, the left one strokes.</summary>
public abstract partial class Hands
{
    private bool sprints;

    protected virtual bool HasMouse => false;

    private void LeadByMouse(Vector3 way)
    {
        const float near = 0.15f, far = 0.3f; // parts of the picture's height
        bool leads = way != default && PlayerInputManager.Instance?.CurrentController is not null;
        Input.SetKey(Key.MouseRight, leads);
        if (!leads || IsStroking) return;
        Vector3 feet = PlayerInputManager.Instance!.CurrentController!.Object.Position;
        Put(Finger, Seen(feet) + WayInPicture(feet, feet + Vector3.Normalize(way)) * (sprints ? far : near) * Input.ScreenSize.Y, false);
    }
}
