using System.Text.Json.Nodes;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.DevTools;

/// <summary>Waits for the result of a level that was started directly.</summary>
public sealed class LevelObserver(string level) : Component, IObserver
{
    private LevelReport last = new(level, "none", 0, 0, 0);

    public bool IsOver => last.Result != "none";

    /// <summary>The level disappears when its player leaves, so the result must be stored at once.</summary>
    protected override void LateUpdate()
    {
        if (PratciseGame.Instance is { Result: not LevelResult.None }) Look();
    }

    private void Look()
    {
        if (!IsOver && LevelEntry.Report(World) is { } now) last = now;
    }

    public void WriteInto(JsonObject report)
    {
        Look();
        (report["level"], report["result"], report["score"], report["stars"]) = (last.Level, last.Result, last.Score, last.Stars);
        report["simSeconds"] = last.SimSeconds;
    }
}
