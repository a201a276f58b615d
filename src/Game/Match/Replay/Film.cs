namespace Corvane.Dravolin.Match.Replay;

/// <summary>
/// Records how things looked in the last seconds. It only stores what is visible, so it costs next to nothing, and play can't continue from it.
/// </summary>
public sealed class Film
{
    public const int PerSecond = 30;
    private const int Seconds = 42, Length = PerSecond * Seconds;
    // Nobody runs so far between two pictures, so the player was placed there. If several players jump, a new scene has begun.
    private const float Jump = 2.5f; // units
    private const int Several = 3; // players

    private readonly ReplayObject[] things;
    private readonly int[] starts;
    private readonly int size;
    /// <summary>A ring buffer of pictures.</summary>
    private readonly float[] pictures;
    /// <summary>The blended picture for a moment between two recorded ones.</summary>
    private readonly float[] mixed;
    /// <summary>Whether a new scene starts with this picture.</summary>
    private readonly bool[] isCut = new bool[Length];
    private float due;

    public Film(params ReplayObject[] things)
    {
        this.things = things;
        starts = new int[things.Length];
        for (int i = 0; i < things.Length; i++) (starts[i], size) = (size, size + things[i].Size);
        // PERF: clearing so much memory would hold up the kick-off, and every picture is written before it is read.
        (pictures, mixed) = (GC.AllocateUninitializedArray<float>(Length * size), new float[size]);
    }

    /// <summary>Number of pictures ever taken. Each picture keeps its number, counted from 0.</summary>
    public int Taken { get; private set; }
    /// <summary>Number of the oldest picture still stored.</summary>
    public int First => Math.Max(0, Taken - Length);

    private Span<float> Picture(int number) => pictures.AsSpan(number % Length * size, size);

    /// <param name="dt">Game time, so slow motion is recorded at its own pace.</param>
    public void Record(float dt)
    {
        for (due += dt * PerSecond; due >= 1; due--) Take();
    }

    private void Take()
    {
        Span<float> now = Picture(Taken);
        for (int i = 0; i < things.Length; i++) things[i].UpdateData(now.Slice(starts[i], things[i].Size));
        int jumps = 0;
        for (int i = 0; i < things.Length && Taken > 0; i++)
            if (Vector3.Distance(PlaceOf(i, Taken), PlaceOf(i, Taken - 1)) > Jump) jumps++;
        isCut[Taken % Length] = jumps >= Several;
        Taken++;
    }

    private Vector3 PlaceOf(int thing, int number) => new(Picture(number)[starts[thing]..]);

    /// <summary>The first picture of the scene that this one belongs to, or <paramref name="notBefore"/> if the scene started earlier.</summary>
    public int SceneBegins(int number, int notBefore)
    {
        while (number > Math.Max(First, notBefore) && !isCut[number % Length]) number--;
        return number;
    }

    /// <summary>The thing doesn't move until the next picture.</summary>
    public bool Rests(int thing, int number) => Vector3.Distance(PlaceOf(thing, number), PlaceOf(thing, number + 1)) < 0.01f;

    /// <summary>A thing's smoothed position: the average over this many pictures before and after.</summary>
    public Vector3 Around(int thing, float at, int reach)
    {
        (int first, int last) = Near((int)at, reach);
        Vector3 sum = default;
        for (int i = first; i <= last; i++) sum += PlaceOf(thing, i);
        return sum / (last - first + 1);
    }

    /// <summary>A smoothed height that the thing never exceeds: the average of the highest positions near each of these pictures.</summary>
    public float Crest(int thing, float at, int reach)
    {
        (int first, int last) = Near((int)at, reach);
        float sum = 0;
        for (int i = first; i <= last; i++)
        {
            (int from, int to) = Near(i, reach);
            float highest = PlaceOf(thing, i).Y;
            for (int near = from; near <= to; near++) highest = MathF.Max(highest, PlaceOf(thing, near).Y);
            sum += highest;
        }
        return sum / (last - first + 1);
    }

    /// <summary>The first and the last picture within this distance that belong to the same scene.</summary>
    private (int First, int Last) Near(int number, int reach)
    {
        int last = number;
        while (last + 1 < Taken && last < number + reach && !isCut[(last + 1) % Length]) last++;
        return (SceneBegins(number, notBefore: number - reach), last);
    }

    /// <param name="at">May be between two pictures.</param>
    public void Show(float at)
    {
        int number = Math.Clamp((int)at, First, Taken - 1), next = Math.Min(number + 1, Taken - 1);
        float share = isCut[next % Length] ? 0 : Math.Clamp(at - number, 0, 1);
        Span<float> one = Picture(number), other = Picture(next);
        for (int i = 0; i < mixed.Length; i++) mixed[i] = one[i] + (other[i] - one[i]) * share;
        for (int i = 0; i < things.Length; i++) things[i].SetFrame(mixed.AsSpan(starts[i], things[i].Size));
    }

    public void ToggleReplayMode(bool replayActive)
    {
        foreach (ReplayObject thing in things) thing.ToggleReplayMode(replayActive);
    }
}
