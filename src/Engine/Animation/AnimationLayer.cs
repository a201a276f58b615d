namespace Corvane.Engine.Animation;

/// <summary>The part of the body that a layer moves.</summary>
public enum BodyMask { All, UpperBody }

/// <summary>One state machine of a graph. Higher layers cover lower ones while their state plays something.</summary>
public sealed class AnimationLayer(AnimationGraph graph, string name, int index, BodyMask mask)
{
    private readonly List<AnimationState> states = [];
    private readonly List<Transition> transitions = [];
    private bool isClosed;

    public string Name { get; } = name;
    public int Index { get; } = index;
    public BodyMask Mask { get; } = mask;
    /// <summary>The layer starts with the first one.</summary>
    public IReadOnlyList<AnimationState> States => states;
    public IReadOnlyList<Transition> Transitions => transitions;

    /// <summary>A state that plays nothing, so that lower layers are visible.</summary>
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

    /// <summary>Adds a transition between two states that takes <paramref name="fade"/> seconds.</summary>
    public Transition Go(string from, string to, float fade = 0.1f) => Connect(new Transition(graph, Find(from), Find(to), fade));
    /// <summary>Adds a transition from any state. It can interrupt other transitions.</summary>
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

    /// <summary>Transitions from any state.</summary>
    internal Transition[] FromAny { get; private set; } = [];

    /// <summary>A bit for each parameter used by a transition from any state.</summary>
    internal ulong Watched { get; private set; }
    /// <summary>The same without speeds and angles.</summary>
    internal ulong Switches { get; private set; }

    /// <summary>Called by the first animator that plays the layer, when all states and transitions exist. Sorts them by their source.</summary>
    internal void Close()
    {
        if (isClosed) return;
        FromAny = [.. transitions.Where(t => t.From == null)];
        foreach (Transition t in FromAny) (Watched, Switches) = (Watched | t.Watched, Switches | t.Switches);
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

/// <summary>A state of the graph: plays a clip, a mix of clips, or nothing.</summary>
public sealed class AnimationState(string name)
{
    public string Name { get; } = name;
    public int Id { get; } = Animator.Id(name);
    public ClipMix? Motion { get; init; }
    public float Speed { get; set; } = 1;
    /// <summary>Called when the state starts, plays and ends.</summary>
    public StateBehaviour? Behaviour { get; set; }
    /// <summary>Name of a bool that mirrors the clip.</summary>
    public string? MirroredBy { get; set; }
    /// <summary>Name of a float with degrees to the right. When the state begins, the clip's own turn is scaled to this angle.</summary>
    public string? TurnsBy { get; set; }
    /// <summary>Name of a float from 0 to 1: where the state starts in the clip.</summary>
    public string? StartsAt { get; set; }

    /// <summary>Where in a stride the state starts, with the left foot on the ground. Half of all bodies start with the right foot.</summary>
    public float? StepsOffAt { get; set; }

    /// <summary>A loop that starts at a different place each time and for each body.</summary>
    public bool StartsAnywhere { get; set; }

    /// <summary>This state continues an earlier one. Transitions from any state to the earlier one don't interrupt it.</summary>
    public AnimationState? Continues { get; set; }

    public AnimationLayer Layer { get; internal set; } = null!;

    internal Transition[] Exits = [];
    internal ulong Watched;
    internal bool WaitsForTime;
}

/// <summary>Belongs to a state of the graph, and is shared by all animators that play it.</summary>
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, AnimationState state) { }
    public virtual void OnUpdate(Animator animator, AnimationState state, float normalizedTime) { }
    public virtual void OnExit(Animator animator, AnimationState state) { }
}
