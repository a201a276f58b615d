namespace Corvane.Engine.Animation;

/// <summary>The parameters of one animator, by the index that the graph gives them.</summary>
public sealed class AnimationValues
{
    private readonly AnimationGraph graph;
    private readonly float[] values;
    /// <summary>Those that are not 0, a bit each.</summary>
    internal ulong On { get; private set; }
    /// <summary>Those that have changed since the transitions were last looked at, a bit each.</summary>
    internal ulong Changed = ulong.MaxValue;

    internal AnimationValues(AnimationGraph graph)
    {
        this.graph = graph;
        values = new float[graph.Parameters.Count];
        for (int i = 0; i < values.Length; i++) Put(i, graph.Parameters[i].Start);
    }

    /// <summary>How fast the clips led the body over the ground in the last frame, m/s.</summary>
    public float Pace { get; internal set; }

    /// <summary>See <see cref="Animator.Offbeat"/>.</summary>
    public float Offbeat { get; internal set; }

    /// <summary>How many loops have begun, so that each waiting differs from the one before.</summary>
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

    /// <summary>Clears a value that a transition has used, without waking other transitions.</summary>
    internal void Drop(int index) => Put(index, 0);

    private void Put(int index, float value)
    {
        values[index] = value;
        On = value != 0 ? On | 1ul << index : On & ~(1ul << index);
    }

    /// <summary>Index of an id made by <see cref="Animator.Id"/>.</summary>
    public int IndexOf(int id) => graph.Find(id) is >= 0 and var index
        ? index : throw new KeyNotFoundException("the graph lacks a parameter that a blend asks for");
}
