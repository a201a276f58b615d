namespace Corvane.Dravolin.Control.Orders;

/// <summary>The stroke under a swiping finger, for whoever draws it. Pixels, y upwards.</summary>
public sealed class SwipeTrail
{
    private const float FadeIn = 10, FadeOut = 3; // a second

    private bool following;

    public Vector2 Start { get; private set; }
    public Vector2 End { get; private set; }
    public float Alpha { get; private set; }
    public bool Visible { get; private set; }
    public bool Following => following;

    internal void Begin(Vector2 at)
    {
        (Start, End, Alpha) = (at, at, 0);
        Visible = following = true;
    }

    internal void Follow(Vector2 to)
    {
        if (following) End = to;
    }

    internal void LetGo() => following = false;

    /// <summary>The picture moves on, and the end of the stroke with what it means there.</summary>
    internal void Carry(Vector2 to) => End = to;

    internal void TrailFade(float dt)
    {
        if (!Visible) return;
        Alpha = Mathx.Clamp01(Alpha + dt * (following ? FadeIn : -FadeOut));
        if (!following && Alpha <= 0) Visible = false;
    }
}
