using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A row of barriers across a course, with the length needed this time. The level is told who touches it. When it is run down or no longer needed, it
/// tips over and sinks into the grass.
/// </summary>
internal sealed class Gate : Component
{
    public const string Name = "gate";

    private const float Piece = 5; // length of one barrier
    private const float TipTime = 0.25f; // seconds until it lies
    private const float SinkSpeed = 5;
    private const float Feels = 1.3f; // how deep the zone around a barrier is
    private const float StopsBefore = 1.5f; // what a runner needs to come to a halt
    private const float Depth = 3; // it sinks this far before it vanishes

    private SceneObject[] barriers = [];
    private PratciseCheckpoint[] zones = [];
    private float down = -1, before;
    private int count, code;

    public bool IsUp => down < 0;

    /// <param name="longest">Its greatest length along z.</param>
    /// <param name="code">The code of its zones while it stands.</param>
    /// <param name="isClosed">Touching it ends the attempt. A runner who comes along +x then stops in front of it, not inside.</param>
    public static Gate Put(PratciseData level, float longest, int code, bool isClosed = false)
    {
        SceneObject place = level.Object.AddChild(Name);
        var gate = place.Add(new Gate { code = code, before = isClosed ? StopsBefore : 0 });
        int most = CountFor(longest);
        gate.barriers = [.. Enumerable.Range(0, most).Select(_ => Toys.Put(place, "barrier", default, 90, solid: false))];
        gate.zones = [.. Enumerable.Range(0, most).Select(_ => place.AddChild("feels").Add(new PratciseCheckpoint
        {
            Parent = level, Name = Name, Size = new Vector2(Feels + gate.before, Piece), Height = 2.4f, Unseen = true,
        }))];
        return gate;
    }

    private static int CountFor(float length) => Math.Max(1, (int)MathF.Ceiling(length / Piece - 0.1f));

    public bool Owns(PratciseCheckpoint zone) => Array.IndexOf(zones, zone) >= 0;

    /// <summary>Puts it up from one z to the other.</summary>
    public void Stand(float x, float fromZ, float toZ)
    {
        (float low, float length) = (MathF.Min(fromZ, toZ), MathF.Abs(toZ - fromZ));
        Object.Position = new Vector3(x, 0, low);
        (down, count) = (-1, CountFor(length));
        float step = count == 1 ? 0 : (length - Piece) / (count - 1);
        for (int i = 0; i < barriers.Length; i++)
        {
            barriers[i].SetActive(i < count);
            zones[i].Object.SetActive(i < count);
            zones[i].IntData = code;
            Vector3 place = new(0, 0, Piece / 2 + i * step);
            zones[i].Object.LocalPosition = place with { X = -before / 2 };
            (barriers[i].LocalPosition, barriers[i].LocalRotation) = (place, Mathx.Turn(90));
        }
    }

    public void GateDown()
    {
        if (!IsUp) return;
        down = 0;
        foreach (PratciseCheckpoint zone in zones) zone.IntData = 0;
    }

    protected override void Update()
    {
        if (IsUp || down > TipTime + Depth / SinkSpeed) return;
        down += Time.DeltaTime;
        float tip = Mathx.Clamp01(down / TipTime), sunk = MathF.Max(0, down - TipTime) * SinkSpeed;
        for (int i = 0; i < count; i++)
        {
            barriers[i].LocalRotation = Mathx.Turn(90) * Mathx.Turn(Vector3.UnitX, tip * tip * 90);
            barriers[i].LocalPosition = barriers[i].LocalPosition with { Y = -sunk };
            if (sunk > Depth) barriers[i].SetActive(false);
        }
    }
}
