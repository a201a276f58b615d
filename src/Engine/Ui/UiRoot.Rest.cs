namespace Corvane.Engine.Ui;

/// <summary>
/// PERF: canvases behind a window that blocks all presses aren't drawn again. Their last picture is reused until a text changes or something appears
/// or disappears.
/// </summary>
public sealed partial class UiRoot
{
    private Canvas? lastFront;
    private int lastSeen;

    /// <summary>Index of the front canvas, or 0 if none is behind it. With a 3D scene below, everything keeps moving, so all are drawn.</summary>
    private int FindFront() => World.Stage.Camera != null ? 0 : Math.Max(0, canvases.FindLastIndex(static c => c.Solid && c.IsOpen));

    private bool IsAtRestBehind(int front)
    {
        bool rests = front > 0 && canvases[front] == lastFront && gliding.Count == 0;
        int seen = 0;
        for (int i = 0; i < canvases.Count; i++)
        {
            Canvas canvas = canvases[i];
            canvas.IsBehind = i < front;
            if (canvas.IsBehind && canvas.IsSeen)
            {
                seen++;
                rests &= !canvas.HasChanged;
            }
            canvas.HasChanged = false;
        }
        rests &= seen == lastSeen && !Tweens.AnyBehind();
        (lastFront, lastSeen) = (front > 0 ? canvases[front] : null, seen);
        return rests;
    }
}
