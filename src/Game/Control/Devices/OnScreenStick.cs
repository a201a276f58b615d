namespace Corvane.Dravolin.Control.Devices;

/// <summary>
/// The state of a thumb stick on the screen: where it is, how far it is pushed, and which part of the screen belongs to it. All in pixels, y upwards,
/// so that the widget that draws it only has to follow.
/// </summary>
public abstract class OnScreenStick : Component
{
    // Canvas units.
    private const float Radius = 112;
    /// <summary>The place of the untouched stick, from the lower left corner.</summary>
    public static readonly Vector2 RestPlace = new(176, 176);

    // Shares of the radius.
    private const float FullPush = 0.6f; // a thumb doesn't travel far
    private const float DeadZone = 0.16f; // nobody moves a thumb back to the exact middle

    private Vector2? grabbed;
    private Vector2 thumb;

    /// <summary>The stick jumps to a finger anywhere in its zone, instead of waiting to be grabbed.</summary>
    public bool SnapsToFinger { get; set; } = true;
    /// <summary>Canvas units by which the untouched stick is moved up, to uncover something below it.</summary>
    public float Lift { get; set; }
    /// <summary>From −1 to 1, y upwards.</summary>
    public Vector2 Axes { get; private set; }

    /// <summary>Pixels of a canvas unit.</summary>
    private float Unit => MathF.Min(Input.ScreenSize.X / 1920, Input.ScreenSize.Y / 1080);
    public float BaseRadius => Radius * Unit;
    public Vector2 Centre => grabbed ?? (RestPlace + new Vector2(0, Lift)) * Unit;
    public Vector2 Knob => Centre + AtMost(1, thumb) * BaseRadius;

    protected void Grab(Vector2 finger)
    {
        grabbed = SnapsToFinger && !Covers(finger) ? finger : Centre;
        Drag(finger);
    }

    protected void Drag(Vector2 finger)
    {
        thumb = (finger - Centre) / BaseRadius;
        Axes = thumb.Length() < DeadZone ? Vector2.Zero : AtMost(1, thumb / FullPush);
    }

    private static Vector2 AtMost(float length, Vector2 v) => v.LengthSquared() > length * length ? Vector2.Normalize(v) * length : v;

    protected void LetGo() => (grabbed, thumb, Axes) = (null, Vector2.Zero, Vector2.Zero);

    protected bool Covers(Vector2 finger) => Vector2.DistanceSquared(finger, Centre) <= BaseRadius * BaseRadius;

    /// <summary>The lower left of the screen.</summary>
    protected bool IsInZone(Vector2 finger) => finger.X < Input.ScreenSize.X * 0.35f && finger.Y < Input.ScreenSize.Y * 0.55f;
}
