using System.Text.Json;
using System.Text.Json.Nodes;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Desktop;

namespace Corvane.Dravolin.Desktop;

/// <summary>What `--report` prints: one line of JSON about the run and, if one was played, the match.</summary>
internal static class Report
{
    public static string Write(FrameStatistics run, MatchObserver? match)
    {
        var report = new JsonObject
        {
            ["simSeconds"] = Math.Round(run.SimSeconds, 2),
            ["wallSeconds"] = Math.Round(run.WallSeconds, 3),
            ["frames"] = run.Frames,
            ["frameMs"] = new JsonObject { ["median"] = Math.Round(run.MedianMs, 3), ["p99"] = Math.Round(run.P99Ms, 3) },
            ["bytesPerFrame"] = Math.Round(run.BytesPerFrame, 1),
        };
        if (match is { Home: { } home, Away: { } away })
        {
            report["score"] = new JsonArray(match.Score.Home, match.Score.Away);
            report["goalsAt"] = new JsonArray([.. match.Goals.Select(t => JsonValue.Create(Math.Round(t, 1)))]);
            Pair("shots", s => s.GetShotsTotal);
            Pair("onTarget", s => s.GetShotsOnTargetTotal);
            Pair("passes", s => s.GetPassesTotal);
            Pair("passesCompleted", s => s.GetPassesCompleted);
            float held = home.GetPossessionTotal + away.GetPossessionTotal;
            Pair("possession", s => held > 0 ? (int)MathF.Round(100 * s.GetPossessionTotal / held) : 50);
            Pair("tackles", s => s.Tackles);
            Pair("corners", s => s.GetCornersTotal);
            Pair("throwIns", s => s.GetThrowInsTotal);
            Pair("saves", s => s.GetGkSavesTotal);
            report["goalKicks"] = new JsonArray(match.GoalKicksHome, match.GoalKicksAway);
            report["longestStandstillSeconds"] = Math.Round(match.LongestStandstill, 1);
            report["finished"] = match.IsOver;

            void Pair(string name, Func<GameTeamStats, int> value) => report[name] = new JsonArray(value(home), value(away));
        }
        return report.ToJsonString(new JsonSerializerOptions { WriteIndented = false });
    }
}
