using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Animation;

/// <summary>Receives events from an <see cref="Animator"/> on the same object.</summary>
public interface IAnimationListener
{
    /// <summary>A clip has reached an event, for example when the ball leaves the foot.</summary>
    void OnClipEvent(string name, int value) { }
    /// <summary>How the clips have moved the body in this frame, in world space. The listener must move the object.</summary>
    void OnRootMotion(Vector3 move, Quaternion turn) { }
    /// <summary>Called when the transition to the state begins.</summary>
    void OnStateEnter(int layer, AnimationState state) { }
    /// <summary>Called when the state has faded out.</summary>
    void OnStateExit(int layer, AnimationState state) { }
}

/// <summary>
/// Runs a state machine of clips. States, transitions and parameters are identified by numbers that are created once from their names: `static
/// readonly int Speed = Animator.Id("speed")`. A transition's name is "source -> destination". Each frame only updates states, events and root
/// motion. The pose is only calculated when <see cref="Body"/> needs it.
/// </summary>
public sealed partial class Animator : Component, IBodyPose
{
    /// <summary>Different starting points keep a crowd from moving in step.</summary>
    public const float LoopSpread = 8.3f;

    private readonly LayerPlayer[] layers;
    private readonly AnimationValues values;
    private IAnimationListener[] listeners = [];
    private int knownComponents;

    public Animator(AnimationGraph graph)
    {
        Graph = graph;
        values = new AnimationValues(graph);
        layers = [.. graph.Layers.Select(l => new LayerPlayer(this, l))];
        Body = new BodyPose(this);
    }

    public AnimationGraph Graph { get; }
    /// <summary>Factor for the speed of all clips and events. 0 freezes the animator, so that <see cref="Play"/> can show any moment.</summary>
    public float Speed { get; set; } = 1;
    /// <summary>If false, listeners get no root motion, and the body moves on the spot.</summary>
    public bool MovesBody { get; set; } = true;
    /// <summary>From 0 to 1: where this body's loops start, and which of several variants it plays. Keeps a team from moving in step.</summary>
    public float Offbeat { get => values.Offbeat; set => values.Offbeat = value; }
    /// <summary>The visible body: its pose, its joints, and what it looks at.</summary>
    public BodyPose Body { get; }

    void IBodyPose.Palette(Span<Vector4> rows) => Body.Palette(rows);
    Vector3 IBodyPose.Joint(Bone bone) => Body.Joint(bone);
    float IBodyPose.Stature => Body.Stature;

    internal AnimationValues Values => values;
    internal ReadOnlySpan<LayerPlayer> Layers => layers;

    /// <summary>The number for a name. Never 0.</summary>
    public static int Id(string name)
    {
        uint hash = 2166136261;
        foreach (char c in name) hash = (hash ^ c) * 16777619;
        return hash == 0 ? 1 : (int)hash;
    }

    // ---------------------------------------------------------------- a frame

    protected internal override void Animate()
    {
        if (Speed == 0) return;
        if (knownComponents != Object.Components.Count) FindListeners();
        float dt = Time.DeltaTime, pace = dt * Speed;
        if (Graph.SpeedParameter >= 0) pace *= values[Graph.SpeedParameter];

        ulong changed = values.Changed;
        values.Changed = 0;
        foreach (LayerPlayer layer in layers) layer.Decide(changed);
        DropPulses(changed);

        Vector2 move = default;
        float turn = 0;
        foreach (LayerPlayer layer in layers)
            if (!layer.Silent) layer.Advance(pace, dt, ref move, ref turn);

        if (!MovesBody) (move, turn) = (default, 0);
        values.Pace = dt > 0 ? move.Length() / dt : 0;
        Vector3 way = default;
        if (move != default)
        {
            move *= Skeleton.UnitsPerMetre;
            way = Vector3.Transform(new Vector3(move.X, 0, move.Y), Object.Rotation);
        }
        Quaternion by = turn == 0 ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * (MathF.PI / 180));
        foreach (IAnimationListener listener in listeners) listener.OnRootMotion(way, by);
    }

    private void DropPulses(ulong changed)
    {
        if ((changed & Graph.Pulses) == 0) return;
        for (ulong left = Graph.Pulses & values.On; left != 0; left &= left - 1) values.Drop(BitOperations.TrailingZeroCount(left));
    }

    private void FindListeners()
    {
        knownComponents = Object.Components.Count;
        listeners = [.. Object.Components.OfType<IAnimationListener>()];
    }

    internal void Raise(string clipEvent, int value)
    {
        foreach (IAnimationListener listener in listeners) listener.OnClipEvent(clipEvent, value);
    }

    internal void Entered(int layer, AnimationState state)
    {
        if (knownComponents != Object.Components.Count) FindListeners();
        state.Behaviour?.OnEnter(this, state);
        foreach (IAnimationListener listener in listeners) listener.OnStateEnter(layer, state);
    }

    internal void Left(int layer, AnimationState state)
    {
        state.Behaviour?.OnExit(this, state);
        foreach (IAnimationListener listener in listeners) listener.OnStateExit(layer, state);
    }
}
