using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>Finds a path to a place, around everything that costs time or ends the attempt, including moving obstacles.</summary>
internal static class Navigator
{
    /// <summary>The zone that the player must not leave.</summary>
    private const string Arena = "area";
    private const float Pace = 10; // units per second
    private const float Body = 0.9f; // half the width of a player, in units
    private const float Step = 0.12f; // seconds between two checks of a path
    private const float TurnerReach = 8.5f; // units around a turning beam
    private const float Foresight = 1.2f; // seconds that he looks ahead on the second leg
    private const float Near = 3.5f; // units; this close, he runs straight to the goal
    private static readonly float[] Legs = [0.35f, 0.8f, 1.3f];

    /// <summary>
    /// Tries one leg in each of the eight directions, followed by a straight line to the goal, and takes the best. Repeated at every look.
    /// </summary>
    public static void Steer(LevelBot bot, Vector3 goal)
    {
        Vector3 from = bot.Me.Position.Flat(), best = default;
        float least = float.MaxValue;
        PratciseCheckpoint[] dangers = [.. Dangers(bot).Where(z => MathF.Abs(z.Position.X - from.X) < 30)];
        if (bot.IsNear(goal, Near))
        {
            bot.RunTo(goal);
            return;
        }
        for (int i = -1; i < 8; i++)
            foreach (float leg in Legs)
            {
                Vector3 way = i < 0 ? default : Mathx.Direction(i * 45), turn = from + way * (Pace * leg), rest = goal.Flat() - turn;
                float straightOn = MathF.Min(Foresight, rest.Length() / Pace);
                float free = Free(bot, dangers, from, way, 0, leg), later = Free(bot, dangers, turn, rest.Normalized(), leg, straightOn);
                float cost = leg + rest.Length() / Pace + (free < leg ? 20 - free * 8 : 0) + (later < straightOn ? 2.5f - later : 0);
                if (cost < least) (best, least) = (way, cost);
            }
        if (best == default) bot.Stand(); else bot.Face(from + best * 10);
    }

    /// <summary>The clumsy bot sometimes ignores obstacles.</summary>
    /// <param name="shareOfClumsy">How often the clumsy bot remembers them.</param>
    public static void SteerOrForget(LevelBot bot, Vector3 goal, float shareOfClumsy)
    {
        if (bot.Manages(shareOfClumsy)) Steer(bot, goal); else bot.RunTo(goal);
    }

    private static IEnumerable<PratciseCheckpoint> Dangers(LevelBot bot) => bot.AllZones.Where(z =>
        z.Object.Active && (z.IntData < 0 || z.Look == ZoneState.Danger || z.Name is "border" or "out"));

    /// <summary>Seconds until he would hit something on this path, if he starts it after a delay.</summary>
    private static float Free(LevelBot bot, PratciseCheckpoint[] dangers, Vector3 from, Vector3 way, float begun, float most)
    {
        for (float t = Step; t < most; t += Step)
            foreach (PratciseCheckpoint zone in dangers)
                if (Touches(zone, from + way * (Pace * t) - bot.SpeedOf(zone) * (begun + t))) return t;
        return most;
    }

    private static bool Touches(PratciseCheckpoint zone, Vector3 me)
    {
        if (zone.Name == "turner") return Vector3.Distance(zone.Position.Flat(), me) < TurnerReach;
        Vector3 off = Vector3.Abs(zone.Object.ToLocal(me));
        (float x, float z) = (zone.Size.X / 2, zone.Size.Y / 2);
        return zone.Name == Arena ? off.X > x - Body || off.Z > z - Body : off.X < x + Body && off.Z < z + Body;
    }
}
