namespace Corvane.Dravolin.DevTools.Rewind;

/// <summary>
/// The last frames of play. Of each it keeps only how long it took and what the hands did, and now and then a whole
/// <see cref="Moment"/>: any frame comes back by playing on from the moment before it, exactly as it was.
/// </summary>
public sealed class Tape(World world, int length)
{
    private const int BetweenMoments = 30;

    /// <param name="Begin">The world when this frame began; kept of some.</param>
    private readonly record struct Frame(float Dt, Moment Hands, Moment? Begin);

    private readonly List<Frame> frames = [];

    /// <summary>Frames that can be shown.</summary>
    public int Count => Math.Min(frames.Count, length);

    /// <summary>In every frame of play, as soon as the hands are known.</summary>
    public void Record(float dt)
    {
        // A press on the interface is not played again: whatever it has changed must be kept with the world.
        bool isWhole = frames.Count % BetweenMoments == 0 || world.Input.Touches.Count > 0;
        frames.Add(new Frame(dt, new Moment(world.Input), isWhole ? new Moment(world) : null));
        if (frames.Count >= length + BetweenMoments) frames.RemoveRange(0, BetweenMoments);
    }

    /// <summary>The world is again as it was at the end of this frame.</summary>
    /// <param name="index">0 is the oldest.</param>
    public void Show(int index)
    {
        var now = new Moment(world.Input);
        int last = frames.Count - Count + index, first = last;
        while (frames[first].Begin == null) first--;
        frames[first].Begin!.Return();
        for (int i = first; i <= last; i++)
        {
            frames[i].Hands.Return();
            world.Relive(i == first ? null : frames[i].Dt);
        }
        now.Return();
    }

    /// <summary>Forgets everything after this frame.</summary>
    public void Cut(int index)
    {
        int kept = frames.Count - Count + index + 1;
        frames.RemoveRange(kept, frames.Count - kept);
    }
}
