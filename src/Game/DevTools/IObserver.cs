using System.Text.Json.Nodes;

namespace Corvane.Dravolin.DevTools;

/// <summary>Watches a run for `--until end` and for the line that `--report` prints.</summary>
public interface IObserver
{
    /// <summary>What it watches has ended.</summary>
    bool IsOver { get; }
    void WriteInto(JsonObject report);
}
