namespace Corvane.Engine.Ui;

/// <summary>A key that is held strikes at once, and after a while again and again.</summary>
internal struct KeyRepeat(float every)
{
    private const float Patience = 0.4f;

    private float held;

    /// <summary>The key that is down now was meant for something else: it counts when it is pressed anew.</summary>
    public void Forget() => held = float.NegativeInfinity;
    public readonly bool IsForgotten => held < 0;
    /// <summary>Another one has taken its place without a pause.</summary>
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
