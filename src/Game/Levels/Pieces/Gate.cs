using System.Numerics;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A row of barriers across a course. Whoever touches it is told to the level; when it has done its duty, or was run down, it
/// tips over and sinks into the grass.
/// </summary>
internal sealed class Gate : Component
{
    public const string Name = "gate";

    private const float Piece = 5, TipTime = 0.25f, SinkSpeed = 5, Depth = 3;

    private readonly List<SceneObject> barriers = [];
    private float down = -1;

    public PratciseCheckpoint Zone { get; private init; } = null!;
    public bool IsUp => down < 0;

    /// <summary>Along z, between two heights of the pitch.</summary>
    /// <param name="solid">Stops whoever runs into it, in place of falling over.</param>
    public static Gate Put(PratciseData level, float x, float fromZ, float toZ, int code, bool solid = false)
    {
        float length = MathF.Abs(toZ - fromZ);
        SceneObject place = level.Object.AddChild(Name, new Vector3(x, 0, (fromZ + toZ) / 2));
        var zone = place.Add(new PratciseCheckpoint { Parent = level, Name = Name, IntData = code, Size = new Vector2(1.6f, length), Height = 2.4f, Unseen = true });
        var gate = place.Add(new Gate { Zone = zone });
        int count = Math.Max(1, (int)MathF.Ceiling(length / Piece - 0.15f));
        float step = count == 1 ? 0 : (length - Piece) / (count - 1);
        for (int i = 0; i < count; i++)
        {
            SceneObject barrier = Toys.Put(place, "barrier", new Vector3(0, 0, count == 1 ? 0 : Piece / 2 - length / 2 + i * step), 90, solid);
            if (length < Piece) barrier.LocalScale = new Vector3(length / Piece, 1, 1);
            gate.barriers.Add(barrier);
        }
        return gate;
    }

    public void ResetPosition()
    {
        down = -1;
        foreach (SceneObject barrier in barriers)
        {
            barrier.SetActive(true);
            barrier.LocalPosition = barrier.LocalPosition with { Y = 0 };
            barrier.LocalRotation = Mathx.Turn(90);
        }
    }

    public void GateDown()
    {
        if (IsUp) down = 0;
    }

    protected override void Update()
    {
        if (IsUp || down > TipTime + Depth / SinkSpeed) return;
        down += Time.DeltaTime;
        float tip = Mathx.Clamp01(down / TipTime), sunk = MathF.Max(0, down - TipTime) * SinkSpeed;
        foreach (SceneObject barrier in barriers)
        {
            barrier.LocalRotation = Mathx.Turn(90) * Mathx.Turn(Vector3.UnitX, tip * tip * 90);
            barrier.LocalPosition = barrier.LocalPosition with { Y = -sunk };
            if (sunk > Depth) barrier.SetActive(false);
        }
    }
}
