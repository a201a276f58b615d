using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>What the bot sees of a level.</summary>
public sealed partial class LevelBot
{
    /// <summary>After this many frames without looking, he forgets how fast something moved.</summary>
    private const int Glance = 45;

    private readonly Dictionary<SceneObject, (Vector3 Place, Vector3 Speed, long Frame)> watched = [];

    public IEnumerable<PratciseCheckpoint> AllZones => Game.Data!.Object.AllInChildren<PratciseCheckpoint>().Where(z => z.IsShown);

    /// <summary>All active zones with this name.</summary>
    public IEnumerable<PratciseCheckpoint> Zones(string name) => AllZones.Where(z => z.Name == name && z.Object.Active);

    /// <summary>The zone that is the next task.</summary>
    public PratciseCheckpoint? NextZone => AllZones.FirstOrDefault(z => z.Look == ZoneState.Next);

    /// <summary>Zones that must not be touched now.</summary>
    public IEnumerable<PratciseCheckpoint> Reds => AllZones.Where(z => z.Look == ZoneState.Danger);

    /// <summary>An active object of the level, by its name.</summary>
    public SceneObject? Thing(string name) => Find(Game.Data!.Object, name);

    private static SceneObject? Find(SceneObject place, string name)
    {
        if (!place.ActiveSelf) return null;
        if (place.Name == name) return place;
        foreach (SceneObject child in place.Children)
            if (Find(child, name) is { } found) return found;
        return null;
    }

    public Vector3 SpeedOf(PratciseCheckpoint zone) => SpeedOf(zone.Object);

    /// <summary>Speed of an object, as far as he has watched it.</summary>
    public Vector3 SpeedOf(SceneObject thing)
    {
        (Vector3 place, Vector3 speed, long frame) = watched.GetValueOrDefault(thing, (thing.Position, default, Time.Frame));
        if (Time.Frame > frame)
        {
            Vector3 now = (thing.Position - place) / ((Time.Frame - frame) / 60f);
            bool wasPut = now.Length() > 40 || Time.Frame - frame > Glance; // it was moved, or he wasn't looking
            if (!wasPut) speed = now;
        }
        watched[thing] = (thing.Position, speed, Time.Frame);
        return speed;
    }

    public bool IsNear(Vector3 place, float distance) => Vector3.DistanceSquared(Me.Position.Flat(), place.Flat()) < distance * distance;
}
