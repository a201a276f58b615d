namespace Corvane.Dravolin.Control;

/// <summary>A player's real speed, as the mean of the last half second, so that single steps do not show.</summary>
internal sealed class RecentSpeed
{
    private readonly float[] frames = new float[30];
    private int kept, next;
    private float sum;

    /// <summary>Units a second.</summary>
    public float Average => kept == 0 ? 0 : sum / kept;

    public void Forget() => (kept, next, sum) = (0, 0, 0);

    /// <param name="way">So far he has come in this frame.</param>
    public void Note(float way, float dt)
    {
        if (dt <= 0) return; // whoever runs into a pause runs on after it
        if (kept == frames.Length) sum -= frames[next];
        else kept++;
        frames[next] = way / dt;
        sum += frames[next];
        next = (next + 1) % frames.Length;
    }
}
