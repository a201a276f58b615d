using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots;

/// <summary>Plays with only a mouse: the right button runs, the left one passes and shoots.</summary>
public abstract partial class Hands
{
    private bool sprints;

    protected virtual bool HasMouse => false;

    private void LeadByMouse(Vector3 way)
    {
        const float near = 0.15f, far = 0.3f; // share of the picture's height
        bool leads = way != default && PlayerInputManager.Instance?.CurrentController is not null;
        Input.SetKey(Key.MouseRight, leads);
        if (!leads || IsStroking) return;
        Vector3 feet = PlayerInputManager.Instance!.CurrentController!.Object.Position;
        Vector2 there = sprints ? StickView.Towards(World, way) * far : WayInPicture(feet, feet + Vector3.Normalize(way)) * near;
        Put(Finger, Seen(feet) + there * Input.ScreenSize.Y, false);
    }
}
