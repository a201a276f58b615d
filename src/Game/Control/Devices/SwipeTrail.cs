namespace Corvane.Dravolin.Control.Devices;

/// <summary>
/// The line that shows the aim of a swipe, from the ball to the place that is meant. It is stored in places of the world, so that it stays there when
/// the camera moves.
/// </summary>
public sealed class SwipeTrail
{
    private const float FadeIn = 10, FadeOut = 3; // per second

    private bool following;

    public Vector3 Start { get; private set; }
    public Vector3 End { get; private set; }
    public float Alpha { get; private set; }
    public bool Visible { get; private set; }
    public bool Following => following;

    internal void Begin()
    {
        Alpha = 0;
        Visible = following = true;
    }

    internal void Follow(Vector3 ball, Vector3 place)
    {
        if (following) (Start, End) = (ball, place);
    }

    internal void LetGo() => following = false;

    /// <param name="ball">The ball's position while the player has it: the line begins there until the kick.</param>
    internal void TrailFade(float dt, Vector3? ball)
    {
        if (!Visible) return;
        Start = ball ?? Start;
        Alpha = Mathx.Clamp01(Alpha + dt * (following ? FadeIn : -FadeOut));
        if (!following && Alpha <= 0) Visible = false;
    }
}
