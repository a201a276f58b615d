namespace Corvane.Dravolin.Control;

/// <summary>A player's real speed, averaged over the last half second so that single steps don't show.</summary>
internal sealed class RecentSpeed
{
    private readonly float[] frames = new float[30];
    private int kept, next;
    private float sum;

    /// <summary>Units a second.</summary>
    public float Average => kept == 0 ? 0 : sum / kept;

    public void Forget() => (kept, next, sum) = (0, 0, 0);

    /// <param name="distance">Distance covered in this frame.</param>
    public void Note(float distance, float dt)
    {
        if (dt <= 0) return; // paused: a runner keeps his speed for when the game goes on
        if (kept == frames.Length) sum -= frames[next];
        else kept++;
        frames[next] = distance / dt;
        sum += frames[next];
        next = (next + 1) % frames.Length;
    }
}
