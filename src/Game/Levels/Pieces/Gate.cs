using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A row of barriers across a course, with the length needed this time. The level is told who touches it. When it is run down or no longer needed, it
/// tips over and sinks into the grass. Before that it can be lowered step by step.
/// </summary>
internal sealed class Gate : Component
{
    public const string Name = "gate";

    private const float Piece = 5; // length of one barrier
    private const float TipTime = 0.25f; // seconds until it lies
    private const float SinkTime = 0.2f; // seconds that all of it then takes to sink
    private const float Lowers = 0.5f; // share of its height. If it lost more, it would look open
    private const float Feels = 1.3f; // how deep the zone around a barrier is
    private const float StopsBefore = 1.5f; // what a runner needs to come to a halt

    private SceneObject[] barriers = [];
    private PratciseCheckpoint[] zones = [];
    private float down = -1, before, low, lowest;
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
        float length = MathF.Abs(toZ - fromZ);
        Object.Position = new Vector3(x, 0, MathF.Min(fromZ, toZ));
        (down, count, low, lowest) = (-1, CountFor(length), 0, 0);
        float step = count == 1 ? 0 : (length - Piece) / (count - 1);
        for (int i = 0; i < barriers.Length; i++)
        {
            barriers[i].SetActive(i < count);
            zones[i].Object.SetActive(i < count);
            zones[i].IntData = code;
            Vector3 place = new(0, 0, Piece / 2 + i * step);
            zones[i].Object.LocalPosition = place with { X = -before / 2 };
            (barriers[i].LocalPosition, barriers[i].LocalRotation, barriers[i].LocalScale) = (place, Mathx.Turn(90), Vector3.One);
        }
    }

    /// <summary>Lowers it a little, but it still closes the way.</summary>
    /// <param name="share">Share of what has to be done before it opens.</param>
    public void Lower(float share) => lowest = Lowers * share;

    public void GateDown()
    {
        if (!IsUp) return;
        down = 0;
        foreach (PratciseCheckpoint zone in zones) zone.IntData = 0;
    }

    protected override void Update()
    {
        if (IsUp ? low >= lowest : down > TipTime + SinkTime) return;
        low = MathF.Min(lowest, low + Time.DeltaTime / SinkTime);
        if (!IsUp) down += Time.DeltaTime;
        float tip = Mathx.Clamp01(down / TipTime), left = 1 - (down - TipTime) / SinkTime;
        for (int i = 0; i < count; i++)
        {
            barriers[i].LocalRotation = Mathx.Turn(90) * Mathx.Turn(Vector3.UnitX, tip * tip * 90);
            // It shrinks instead of moving down, because the ground doesn't hide what is below it.
            barriers[i].LocalScale = new Vector3(1, (1 - low) * Mathx.Clamp01(left), 1);
            if (left <= 0) barriers[i].SetActive(false);
        }
    }
}
