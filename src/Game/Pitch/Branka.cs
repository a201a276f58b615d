using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>A goal. It watches every kick and tells its goalkeeper where and when a shot will pass him.</summary>
public sealed partial class Branka : Component
{
    public required FieldSide FieldSide { get; init; }
    public SceneObject? brankarSpot;
    public ZadnaSiet? ZadnaSiet { get; set; }
    /// <summary>How far the goalkeeper strays from his base.</summary>
    public float StrafeDiameter { get; set; } = 11;

    public SoccerPlayer? Brankar { get; private set; }
    public void SetBrankar(SoccerPlayer? b) => Brankar = b;
    public Vector3 BrankarSpot => brankarSpot?.Position ?? Object.Position;
    public float BrankarAngle => Corvane.Engine.Maths.Mathx.Repeat(brankarSpot?.Yaw ?? 0, 360);

    public float Width => 0;
    public float Height => 0;
    /// <summary>Out of the goal into the pitch.</summary>
    public Vector3 Forward => FieldSide == FieldSide.Left ? Vector3.UnitX : -Vector3.UnitX;
    public Vector3 Right => FieldSide == FieldSide.Left ? -Vector3.UnitZ : Vector3.UnitZ;

    /// <summary>Corners of the mouth: 0 and 1 below, 2 and 3 above, each from −z to +z.</summary>
    public Vector3 GetCorner(int index) => default;
    public bool IsGoal(Vector3 hitPos) => false;
    public bool IsGoalX(Vector3 position, bool includeHrubka = true) => false;
    public void OnPenaltyAreaEnter(FieldObject o) { }
    public void OnPenaltyAreaExit(FieldObject o) { }
    public void SetPenaltyNotify(bool on) { }
}

/// <summary>Beside a goal, beyond the goal line.</summary>
public sealed class BehindGoal : Component
{
    public required Branka Branka { get; init; }
}

/// <summary>The back net: still, armed by a goal, rippling once the ball has come through.</summary>
public sealed class ZadnaSiet : Component
{
    /// <summary>The point the net is pushed out at, from the goal's centre on the ground.</summary>
    public Vector3 BallPosition { get; private set; }
    public bool MoveNet { get; private set; }
    public void Default() { }
}
