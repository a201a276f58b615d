namespace Corvane.Engine.Scenes;

/// <summary>All times in seconds. Advanced by <see cref="World.Step"/> alone, never by a wall clock.</summary>
public sealed class Clock
{
    public const float DefaultFixedStep = 0.0133f;

    /// <summary>0 pauses the game: scaled time and fixed steps stand still.</summary>
    public float Scale { get; set; } = 1;
    public float FixedDeltaTime { get; set; } = DefaultFixedStep;

    public float DeltaTime { get; private set; }
    public float UnscaledDeltaTime { get; private set; }
    public double Now { get; private set; }
    public double UnscaledNow { get; private set; }
    public long Frame { get; private set; }

    internal double FixedDebt;

    internal void Advance(float dt)
    {
        UnscaledDeltaTime = dt;
        DeltaTime = dt * Scale;
        UnscaledNow += dt;
        Now += DeltaTime;
        FixedDebt += DeltaTime;
        Frame++;
    }
}
