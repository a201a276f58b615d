namespace Corvane.Engine.Animation;

internal enum Test { Above, Below, Is, IsNot, On, Off, Fired }

/// <summary>A transition between two states. It is possible while all its conditions are true.</summary>
public sealed class Transition
{
    private readonly record struct Condition(int Parameter, Test Test, float Value);

    private readonly AnimationGraph graph;
    /// <summary>Conditions for speeds and angles, which change in every frame, and all others.</summary>
    private Condition[] levels = [], switches = [];

    internal Transition(AnimationGraph graph, AnimationState? from, AnimationState to, float fade)
    {
        (this.graph, From, To, Fade) = (graph, from, to, fade);
        Name = $"{from?.Name ?? "AnyState"} -> {to.Name}";
        Id = Animator.Id(Name);
    }

    public AnimationState? From { get; }
    public AnimationState To { get; }
    /// <summary>Seconds.</summary>
    public float Fade { get; }
    public string Name { get; }
    public int Id { get; }
    /// <summary>Progress of the clip from which the transition is possible. −1: always.</summary>
    public float ExitPhase { get; private set; } = -1;
    /// <summary>A bit for each parameter of a condition.</summary>
    internal ulong Watched { get; private set; }
    /// <summary>The same without speeds and angles.</summary>
    internal ulong Switches { get; private set; }
    /// <summary>PERF: most transitions are impossible because one of these is 0.</summary>
    private ulong needed;

    /// <summary>Only allows the transition after this share of the clip.</summary>
    public Transition After(float phase)
    {
        ExitPhase = phase;
        return this;
    }

    public Transition When(string trigger) => Add(trigger, Test.Fired, 0);
    public Transition WhenOn(string flag) => Add(flag, Test.On, 0);
    public Transition WhenOff(string flag) => Add(flag, Test.Off, 0);
    public Transition WhenAbove(string parameter, float value) => Add(parameter, Test.Above, value);
    public Transition WhenBelow(string parameter, float value) => Add(parameter, Test.Below, value);
    public Transition WhenIs(string parameter, int value) => Add(parameter, Test.Is, value);
    public Transition WhenIsNot(string parameter, int value) => Add(parameter, Test.IsNot, value);

    private Transition Add(string parameter, Test test, float value)
    {
        int index = graph.IndexOf(parameter);
        Watched |= 1ul << index;
        if (test is Test.Above or Test.Below) levels = [.. levels, new Condition(index, test, value)];
        else
        {
            switches = [.. switches, new Condition(index, test, value)];
            Switches |= 1ul << index;
        }
        if (test is Test.On or Test.Fired) needed |= 1ul << index;
        return this;
    }

    /// <summary>It only waits for time, speeds and angles.</summary>
    internal bool IsArmed(AnimationValues values) => (needed & ~values.On) == 0 && AllHold(switches, values);

    internal bool IsOpen(AnimationValues values, float phase) => IsArmed(values) && phase >= ExitPhase && AllHold(levels, values);

    private static bool AllHold(Condition[] conditions, AnimationValues values)
    {
        foreach (ref readonly Condition c in conditions.AsSpan())
        {
            float v = values[c.Parameter];
            bool holds = c.Test switch
            {
                Test.Above => v > c.Value,
                Test.Below => v < c.Value,
                Test.Is => v == c.Value,
                Test.IsNot => v != c.Value,
                Test.Off => v == 0,
                _ => v != 0,
            };
            if (!holds) return false;
        }
        return true;
    }

    /// <summary>Resets triggers. Pulses stay for the other layers.</summary>
    internal void UseTriggers(AnimationValues values)
    {
        foreach (ref readonly Condition c in switches.AsSpan())
            if (c.Test == Test.Fired && graph.Parameters[c.Parameter].Kind == ParameterKind.Trigger) values.Drop(c.Parameter);
    }
}
