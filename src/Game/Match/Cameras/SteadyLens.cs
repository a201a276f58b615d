namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Widens the picture at once, keeps it so for a moment and then narrows it slowly: a lens that follows every start, stop and turn makes one
/// seasick.
/// </summary>
internal struct SteadyLens
{
    /// <summary>Seconds before it narrows, and by which part of the picture it does so in a second; by more, the larger that is.</summary>
    private const float Rests = 0.4f, Narrows = 0.1f, NarrowsSooner = 0.03f, Usual = 16;

    private float rested;

    /// <summary>What it has shown last, and how small a picture it would show now.</summary>
    public float Size { get; private set; }
    public float Least { get; private set; }

    public void Show(float size, float dt)
    {
        const float wider = 1.001f;
        rested = size > Least * wider ? 0 : rested + dt;
        Size = Least = size;
        if (rested > Rests) Least *= 1 - (Narrows + NarrowsSooner * MathF.Max(0, size - Usual)) * dt;
    }
}
