using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// How a clip moves a player over the ground, as curves over time. A controller can stretch this path to a wanted distance and knows when the contact
/// comes. Lengths are in game units, times in seconds.
/// </summary>
public sealed class ProceduralAnimation
{
    // Names of the clip's own curves from which records are made.
    public const string xCurve = "RootT.x", yCurve = "RootT.y", zCurve = "RootT.z";
    public const string rotXCurve = "RootQ.x", rotYCurve = "RootQ.y", rotZCurve = "RootQ.z", rotWCurve = "RootQ.w";

    private int stateHash;

    public required string StateName { get; init; }
    public string ClipName { get; init; } = "";
    /// <summary>Time of the contact event, at the clip's speed in play.</summary>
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
    /// <summary>Tells the animation graph which variant to play.</summary>
    public int TypeParam { get; init; }
    /// <summary>The distance that the clip covers without stretching.</summary>
    public float BaseDistanceUnit { get; init; } = 1;
    /// <summary>The path is never stretched beyond this; 0 means no limit.</summary>
    public float MaxDistance { get; init; }
    /// <summary>A goalkeeper without the ball walks back to his place afterwards.</summary>
    public bool KickinAfterFinish { get; init; }
    /// <summary>Empty means "Dummy".</summary>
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
