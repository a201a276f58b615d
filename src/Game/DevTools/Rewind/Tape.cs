namespace Corvane.Dravolin.DevTools.Rewind;

/// <summary>
/// Records the last frames of play. For each frame it only stores the duration and the input, and sometimes a complete <see cref="Moment"/>. Any
/// frame can be restored by replaying from the moment before it.
/// </summary>
public sealed class Tape(World world, int length)
{
    private const int BetweenMoments = 30;

    /// <param name="Begin">The world at the start of the frame. Only stored for some frames.</param>
    private readonly record struct Frame(float Dt, Moment Hands, Moment? Begin);

    private readonly List<Frame> frames = [];

    /// <summary>Number of frames that can be shown.</summary>
    public int Count => Math.Min(frames.Count, length);

    /// <summary>Call this in every frame of play, as soon as the input is known.</summary>
    public void Record(float dt)
    {
        // Clicks on the interface can't be replayed, so the world must be stored after them.
        bool isWhole = frames.Count % BetweenMoments == 0 || world.Input.Touches.Count > 0;
        frames.Add(new Frame(dt, new Moment(world.Input), isWhole ? new Moment(world) : null));
        if (frames.Count >= length + BetweenMoments) frames.RemoveRange(0, BetweenMoments);
    }

    /// <summary>Restores the world at the end of a frame.</summary>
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

    /// <summary>Deletes all later frames.</summary>
    public void Cut(int index)
    {
        int kept = frames.Count - Count + index + 1;
        frames.RemoveRange(kept, frames.Count - kept);
    }
}
