using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// The way a clip leads a player over the ground, as curves over time, so that a controller can stretch it to a wanted distance
/// and knows when the contact comes. Lengths in game units, times in seconds.
/// </summary>
public sealed class ProceduralAnimation
{
    // Names of the clip's own curves that the records are taken from.
    public const string xCurve = "RootT.x", yCurve = "RootT.y", zCurve = "RootT.z";
    public const string rotXCurve = "RootQ.x", rotYCurve = "RootQ.y", rotZCurve = "RootQ.z", rotWCurve = "RootQ.w";

    private int stateHash;

    public required string StateName { get; init; }
    public string ClipName { get; init; } = "";
    /// <summary>Of the contact event, at the clip's speed in play.</summary>
    public float EventTime { get; private set; }
    public bool HasEventTime { get; private set; }
    public bool PositionChange { get; init; } = true;
    public bool NormalizePosition { get; init; } = true;
    public Curve? XCurve { get; init; }
    public Curve? YCurve { get; init; }
    public Curve? ZCurve { get; init; }
    public float PositionScale { get; init; } = 1;
    public bool SourceIsMirrored { get; init; }
    public bool RotationChange { get; init; } = true;
    public Curve? RotXCurve { get; init; }
    public Curve? RotYCurve { get; init; }
    public Curve? RotZCurve { get; init; }
    public Curve? RotWCurve { get; init; }
    public float Speed { get; init; } = 1;
    /// <summary>Handed to the state machine to choose the variant.</summary>
    public int TypeParam { get; init; }
    /// <summary>Distance that the clip covers by itself.</summary>
    public float BaseDistanceUnit { get; init; } = 1;
    /// <summary>The path is not stretched beyond this; 0: no limit.</summary>
    public float MaxDistance { get; init; }
    /// <summary>A goalkeeper without the ball walks home afterwards.</summary>
    public bool KickinAfterFinish { get; init; }
    /// <summary>Empty: "Dummy".</summary>
    public string EventName { get; init; } = "";

    public int StateHash
    {
        get
        {
            if (stateHash == 0) UpdateHash();
            return stateHash;
        }
    }

    public void UpdateHash() => stateHash = Animator.Id(StateName);

    public void SetEventTime(float time) => (EventTime, HasEventTime) = (time, true);
}
