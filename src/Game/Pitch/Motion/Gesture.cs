namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>What a player says with his arms while his legs do something else. Each clip is named after it: "gestureCall".</summary>
public enum Gesture
{
    Call, Point, Clap, Despair,
    /// <summary>After a goal, for the scorer and those who run to him: both fists up, arms like wings, a pumping fist, arms wide open.</summary>
    Joy, Wings, Pump, Embrace,
    /// <summary>To the fans, with one arm.</summary>
    WaveLeft, WaveRight,
    /// <summary>His arms follow through after a throw-in.</summary>
    Thrown,
}
