using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Engine.Cameras;

/// <summary>Position of a flying camera at a certain time, and what it looks at.</summary>
public readonly record struct FlightKey(float Time, Vector3 From, Vector3 At, float FieldOfView = 40);

/// <summary>A predefined camera movement through its keys, on smooth curves.</summary>
public sealed class CameraFlight(params FlightKey[] keys)
{
    public float Length => keys[^1].Time;

    public View At(float time)
    {
        if (time >= Length) return Of(keys[^1]);
        if (time <= keys[0].Time) return Of(keys[0]);
        int i = 0;
        while (time >= keys[i + 1].Time) i++;
        float t = (time - keys[i].Time) / (keys[i + 1].Time - keys[i].Time);
        float fieldOfView = Curve(i, t, static k => new Vector3(k.FieldOfView)).X;
        return Of(new FlightKey(time, Curve(i, t, static k => k.From), Curve(i, t, static k => k.At), fieldOfView));
    }

    private static View Of(in FlightKey k) => new(k.From, Mathx.LookRotation(k.At - k.From), k.FieldOfView);

    /// <summary>A Hermite curve: at rest at both ends, and moving at the keys in between.</summary>
    private Vector3 Curve(int i, float t, Func<FlightKey, Vector3> part)
    {
        float length = keys[i + 1].Time - keys[i].Time;
        Vector3 a = part(keys[i]), b = part(keys[i + 1]), leave = Speed(i, part) * length, arrive = Speed(i + 1, part) * length;
        float t2 = t * t, t3 = t2 * t;
        return a * (2 * t3 - 3 * t2 + 1) + leave * (t3 - 2 * t2 + t) + b * (3 * t2 - 2 * t3) + arrive * (t3 - t2);
    }

    private Vector3 Speed(int i, Func<FlightKey, Vector3> part) => i == 0 || i == keys.Length - 1 ? default
        : (part(keys[i + 1]) - part(keys[i - 1])) / (keys[i + 1].Time - keys[i - 1].Time);
}
