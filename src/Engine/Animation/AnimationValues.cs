namespace Corvane.Engine.Animation;

/// <summary>The parameters of an animator, by their index in the graph.</summary>
public sealed class AnimationValues
{
    private readonly AnimationGraph graph;
    private readonly float[] values;
    /// <summary>A bit for each parameter that isn't 0.</summary>
    internal ulong On { get; private set; }
    /// <summary>A bit for each parameter that has changed since the last check of transitions.</summary>
    internal ulong Changed = ulong.MaxValue;

    internal AnimationValues(AnimationGraph graph)
    {
        this.graph = graph;
        values = new float[graph.Parameters.Count];
        for (int i = 0; i < values.Length; i++) Put(i, graph.Parameters[i].Start);
    }

    /// <summary>Speed of the clips over the ground in the last frame, in m/s.</summary>
    public float Pace { get; internal set; }

    /// <summary>See <see cref="Animator.Offbeat"/>.</summary>
    public float Offbeat { get; internal set; }

    /// <summary>Number of loops started so far, so that each idle loop differs from the last.</summary>
    internal int Begun;

    public float this[int index]
    {
        get => values[index];
        internal set
        {
            if (values[index] == value) return;
            Put(index, value);
            Changed |= 1ul << index;
        }
    }

    /// <summary>Resets a value that a transition has used, without triggering other transitions.</summary>
    internal void Drop(int index) => Put(index, 0);

    private void Put(int index, float value)
    {
        values[index] = value;
        On = value != 0 ? On | 1ul << index : On & ~(1ul << index);
    }

    /// <summary>Converts an id made by <see cref="Animator.Id"/> to an index.</summary>
    public int IndexOf(int id) => graph.Find(id) is >= 0 and var index
        ? index : throw new KeyNotFoundException("the graph lacks a parameter that a blend asks for");
}
