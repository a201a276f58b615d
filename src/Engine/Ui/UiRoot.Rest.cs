namespace Corvane.Engine.Ui;

/// <summary>
/// PERF: what lies behind a window that takes every press is not painted anew: it is shown as it was, until a text changes or something
/// comes or goes.
/// </summary>
public sealed partial class UiRoot
{
    private Canvas? lastFront;
    private int lastSeen;

    /// <summary>Of the canvases; 0 when nothing lies behind it. A scene under the interface goes on, and so do the signs on it.</summary>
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
