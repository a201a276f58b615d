namespace Corvane.Engine.Ui;

/// <summary>Repeats a held key: once at once, and then regularly after a delay.</summary>
internal struct KeyRepeat(float every)
{
    private const float Patience = 0.4f;

    private float held;

    /// <summary>The key was pressed for something else, so it only counts after a new press.</summary>
    public void Forget() => held = float.NegativeInfinity;
    public readonly bool IsForgotten => held < 0;
    public readonly bool IsRepeating => held > Patience;
    /// <summary>Another key has replaced it without a pause.</summary>
    public void BeginAnew() => held = 0;

    public bool Strikes(bool isHeld, float dt)
    {
        if (!isHeld)
        {
            held = 0;
            return false;
        }
        float before = held;
        held += dt;
        return before == 0 || before > Patience && (int)(before / every) != (int)(held / every);
    }
}
