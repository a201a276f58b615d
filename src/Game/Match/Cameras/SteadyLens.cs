namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Widens the picture at once, but narrows it slowly and after a pause. A lens that follows every movement makes players seasick.</summary>
internal struct SteadyLens
{
    private const float RestTime = 0.4f; // seconds before it narrows
    private const float NarrowSpeed = 0.12f; // share of the picture per second
    private const float ExtraNarrowSpeed = 0.03f; // added for each unit by which the picture is larger than usual
    private const float UsualSize = 16;

    private float rested;

    /// <summary>The size shown last.</summary>
    public float Size { get; private set; }
    /// <summary>The smallest size it would show now.</summary>
    public float Least { get; private set; }

    public void Show(float size, float dt)
    {
        const float wider = 1.001f;
        rested = size > Least * wider ? 0 : rested + dt;
        Size = Least = size;
        if (rested > RestTime) Least *= 1 - (NarrowSpeed + ExtraNarrowSpeed * MathF.Max(0, size - UsualSize)) * dt;
    }
}
