namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// A thumb stick drawn on the screen: where it is, how far it is pushed, and which part of the screen belongs to it.
/// All in pixels, y upwards, so that a picture of it only has to follow.
/// </summary>
public abstract class OnScreenStick : Component
{
    private const float Radius = 112;
    /// <summary>Where it waits for a thumb; canvas units from the lower left corner.</summary>
    public static readonly Vector2 RestPlace = new(176, 176);

    /// <summary>Part of the radius that counts as a full push: a thumb travels little.</summary>
    private const float FullPush = 0.6f;
    /// <summary>So near the middle it rests: nobody leads a thumb back there exactly.</summary>
    private const float Rest = 0.16f;

    private Vector2? grabbed;
    private Vector2 thumb;

    /// <summary>Jumps to the finger anywhere in its zone, instead of waiting to be grabbed.</summary>
    public bool SnapsToFinger { get; set; } = true;
    /// <summary>So far above its usual place it rests when something there must be seen.</summary>
    public float Lift { get; set; }
    /// <summary>−1..1, y upwards.</summary>
    public Vector2 Axes { get; private set; }

    /// <summary>Pixels to a canvas unit.</summary>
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
        Axes = thumb.Length() < Rest ? Vector2.Zero : AtMost(1, thumb / FullPush);
    }

    private static Vector2 AtMost(float length, Vector2 v) => v.LengthSquared() > length * length ? Vector2.Normalize(v) * length : v;

    protected void LetGo() => (grabbed, thumb, Axes) = (null, Vector2.Zero, Vector2.Zero);

    protected bool Covers(Vector2 finger) => Vector2.DistanceSquared(finger, Centre) <= BaseRadius * BaseRadius;

    /// <summary>The lower left of the screen.</summary>
    protected bool IsInZone(Vector2 finger) => finger.X < Input.ScreenSize.X * 0.35f && finger.Y < Input.ScreenSize.Y * 0.55f;
}
