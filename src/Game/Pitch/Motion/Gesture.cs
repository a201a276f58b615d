namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>What a footballer says with his arms alone, while his legs go on. Each has a clip of its name: "gestureCall".</summary>
public enum Gesture
{
    Call, Point, Clap, Despair,
    /// <summary>Somebody has scored, and runs or is run to: both fists up, arms like wings, a fist that pumps, arms wide open.</summary>
    Joy, Wings, Pump, Embrace,
    /// <summary>To those who have come, with one arm.</summary>
    WaveLeft, WaveRight,
    /// <summary>His arms follow the ball that they have thrown.</summary>
    Thrown,
}
