namespace Corvane.Engine.Animation;

public enum ParameterKind
{
    Float, Integer, Bool,
    /// <summary>Stays set until a transition uses it or it is reset.</summary>
    Trigger,
    /// <summary>A trigger for all layers at once. It is reset at the end of the frame.</summary>
    Pulse,
}

/// <summary>Layers, states, transitions and parameters, shared by many <see cref="Animator"/>s.</summary>
public sealed class AnimationGraph
{
    private readonly List<(string Name, ParameterKind Kind, float Start)> parameters = [];
    private readonly List<AnimationLayer> layers = [];
    private readonly Dictionary<string, Clip> clips;

    public AnimationGraph(Dictionary<string, Clip> clips) => this.clips = clips;

    public IReadOnlyList<AnimationLayer> Layers => layers;
    public IReadOnlyList<(string Name, ParameterKind Kind, float Start)> Parameters => parameters;
    /// <summary>Index of a float that multiplies all speeds; −1 if there is none.</summary>
    public int SpeedParameter { get; private set; } = -1;
    /// <summary>Height of the object's origin above the soles.</summary>
    public float RootHeight { get; init; }

    /// <summary>Without these clips, bodies don't turn to an opponent; see <see cref="Animation.Sidesteps"/>.</summary>
    public Clip[]? Sidesteps { get; set; }

    /// <summary>What a body does about somebody in its way: a leap in its stride, with an event when it lands, or a stumble. Without them, nothing.</summary>
    public Clip? Leap { get; set; }
    public Clip? Trip { get; set; }
    /// <summary>A header from standing and from a run, with an event when the ball is hit. Without it, nobody jumps.</summary>
    public ClipMix? Header { get; set; }

    public Clip Clip(string name) =>
        clips.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"the animation asks for a clip '{name}' that no *.clip file holds");

    public AnimationGraph Float(params string[] names) => Declare(ParameterKind.Float, 0, names);
    public AnimationGraph Float(string name, float start) => Declare(ParameterKind.Float, start, name);
    public AnimationGraph Integer(string name, int start = 0) => Declare(ParameterKind.Integer, start, name);
    public AnimationGraph Bool(params string[] names) => Declare(ParameterKind.Bool, 0, names);
    public AnimationGraph Trigger(params string[] names) => Declare(ParameterKind.Trigger, 0, names);
    public AnimationGraph Pulse(params string[] names) => Declare(ParameterKind.Pulse, 0, names);

    internal ulong Pulses { get; private set; }

    public AnimationGraph SpeedFrom(string name)
    {
        SpeedParameter = IndexOf(name);
        return this;
    }

    public AnimationLayer Layer(string name, BodyMask mask = BodyMask.All)
    {
        var layer = new AnimationLayer(this, name, layers.Count, mask);
        layers.Add(layer);
        return layer;
    }

    private AnimationGraph Declare(ParameterKind kind, float start, params string[] names)
    {
        foreach (string name in names)
        {
            if (kind == ParameterKind.Pulse) Pulses |= 1ul << parameters.Count;
            parameters.Add((name, kind, start));
        }
        if (parameters.Count > 64) throw new InvalidOperationException("a graph holds up to 64 parameters");
        return this;
    }

    internal int IndexOf(string name)
    {
        int index = parameters.FindIndex(p => p.Name == name);
        return index >= 0 ? index : throw new KeyNotFoundException($"no animation parameter '{name}'");
    }

    // ---------------------------------------------------------------- ids to indexes

    /// <summary>A hash table. Free slots have the id 0.</summary>
    private (int Id, int Index)[] slots = [];

    /// <summary>Index of a parameter by its id; −1 if it doesn't exist.</summary>
    internal int Find(int id)
    {
        if (slots.Length == 0) FillSlots();
        int mask = slots.Length - 1;
        for (int i = id & mask; slots[i].Id != 0; i = i + 1 & mask)
            if (slots[i].Id == id) return slots[i].Index;
        return -1;
    }

    private void FillSlots()
    {
        slots = new (int, int)[256];
        for (int p = 0; p < parameters.Count; p++)
        {
            int id = Animator.Id(parameters[p].Name), i = id & 255;
            while (slots[i].Id != 0) i = i + 1 & 255;
            slots[i] = (id, p);
        }
    }
}
