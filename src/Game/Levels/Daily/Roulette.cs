namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Hops faster and faster, stays at full speed for a while, and slows down again.</summary>
internal sealed class Roulette
{
    private const float Slowest = 0.25f; // seconds between two hops
    private const float Fastest = 0.05f;

    private float pause, waited;
    private int races;
    private bool speedsUp;

    public bool IsOver { get; private set; }

    public void StartBallPlacing(RandomSource random) => (pause, waited, races, speedsUp, IsOver) = (Slowest, 0, random.Range(8, 17), true, false);

    /// <returns>Whether it hops in this frame.</returns>
    public bool Hops(float dt, RandomSource random)
    {
        if (IsOver || (waited += dt) <= pause) return false;
        waited = 0;
        float change = random.Range(0.05f, 0.075f);
        if (speedsUp)
        {
            pause -= change;
            if (pause < Fastest)
            {
                pause = Fastest;
                speedsUp = --races > 0;
            }
        }
        else if ((pause += change) > Slowest) IsOver = true;
        return true;
    }
}
