namespace Corvane.Engine.Animation;

/// <summary>Which part of the body a layer moves.</summary>
public enum BodyMask { All, UpperBody }

/// <summary>One state machine of a graph. Higher layers cover lower ones as long as their state plays something.</summary>
public sealed class AnimationLayer(AnimationGraph graph, string name, int index, BodyMask mask)
{
    private readonly List<AnimationState> states = [];
    private readonly List<Transition> transitions = [];
    private bool isClosed;

    public string Name { get; } = name;
    public int Index { get; } = index;
    public BodyMask Mask { get; } = mask;
    /// <summary>The first is where the layer begins.</summary>
    public IReadOnlyList<AnimationState> States => states;
    public IReadOnlyList<Transition> Transitions => transitions;

    /// <summary>A state that plays nothing and lets lower layers show.</summary>
    public AnimationState Empty(string name) => Add(new AnimationState(name));
    public AnimationState State(string name, string clip) => State(name, new SingleClip(graph.Clip(clip)));
    public AnimationState State(string name, ClipMix motion) => Add(new AnimationState(name) { Motion = motion });

    private AnimationState Add(AnimationState state)
    {
        if (states.Any(s => s.Name == state.Name)) throw new InvalidOperationException($"layer {Name} has two states '{state.Name}'");
        state.Layer = this;
        states.Add(state);
        return state;
    }

    /// <summary>From one state to another over <paramref name="fade"/> seconds.</summary>
    public Transition Go(string from, string to, float fade = 0.1f) => Connect(new Transition(graph, Find(from), Find(to), fade));
    /// <summary>From whatever plays here; may interrupt a transition.</summary>
    public Transition GoFromAny(string to, float fade = 0.1f) => Connect(new Transition(graph, null, Find(to), fade));

    private Transition Connect(Transition t)
    {
        transitions.Add(t);
        return t;
    }

    public AnimationState Find(string name) =>
        states.Find(s => s.Name == name) ?? throw new KeyNotFoundException($"layer {Name} has no state '{name}'");

    internal AnimationState? Find(int id)
    {
        for (int i = 0; i < states.Count; i++) if (states[i].Id == id) return states[i];
        return null;
    }

    /// <summary>Those that lead away from whatever plays.</summary>
    internal Transition[] FromAny { get; private set; } = [];

    /// <summary>Parameters that an any-state transition looks at, a bit each.</summary>
    internal ulong Watched { get; private set; }

    /// <summary>
    /// Called by the first body that plays the layer, when all states and transitions are there: sorts them by where they lead from.
    /// </summary>
    internal void Close()
    {
        if (isClosed) return;
        FromAny = [.. transitions.Where(t => t.From == null)];
        foreach (Transition t in FromAny) Watched |= t.Watched;
        foreach (AnimationState state in states)
        {
            state.Exits = [.. transitions.Where(t => t.From == state)];
            foreach (Transition t in state.Exits)
            {
                state.Watched |= t.Watched;
                state.WaitsForTime |= t.ExitPhase >= 0;
            }
        }
        isClosed = true;
    }
}

/// <summary>A place in the graph: plays a clip or a blend of clips, or nothing.</summary>
public sealed class AnimationState(string name)
{
    public string Name { get; } = name;
    public int Id { get; } = Animator.Id(name);
    public ClipMix? Motion { get; init; }
    public float Speed { get; set; } = 1;
    /// <summary>Told when the state begins, plays and ends.</summary>
    public StateBehaviour? Behaviour { get; set; }
    /// <summary>Name of a bool that reflects the clip, left for right.</summary>
    public string? MirroredBy { get; set; }
    /// <summary>Name of a float with degrees to the right: the clip's own turn is stretched to it when the state begins.</summary>
    public string? TurnsBy { get; set; }
    /// <summary>Name of a float 0..1: where in the clip the state begins.</summary>
    public string? StartsAt { get; set; }

    /// <summary>Where in a stride the state begins, with the left foot on the grass; half of all bodies begin with the right one.</summary>
    public float? StepsOffAt { get; set; }

    /// <summary>A loop that begins at another place each time and for each body.</summary>
    public bool StartsAnywhere { get; set; }

    /// <summary>A continuation of this earlier state: transitions from any state to that one do not interrupt it.</summary>
    public AnimationState? Continues { get; set; }

    public AnimationLayer Layer { get; internal set; } = null!;

    internal Transition[] Exits = [];
    internal ulong Watched;
    internal bool WaitsForTime;
}

/// <summary>Belongs to a state of a graph and serves every animator that plays it.</summary>
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, AnimationState state) { }
    public virtual void OnUpdate(Animator animator, AnimationState state, float normalizedTime) { }
    public virtual void OnExit(Animator animator, AnimationState state) { }
}
