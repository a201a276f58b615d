using Corvane.Engine.Audio;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;

namespace Corvane.Engine.Scenes;

/// <summary>
/// Gives a <see cref="SceneObject"/> one ability. Override only the methods you need; others aren't called. For their order, see
/// <see cref="World.Step"/>. Within a step, components run in order of creation.
/// </summary>
public abstract class Component
{
    private bool enabled = true;

    /// <summary>The object that it belongs to. Set before <see cref="Awake"/>.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public World World => Object.World;
    public bool Destroyed { get; internal set; }

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            RefreshRunning();
        }
    }

    /// <summary>Enabled, on an active object and not destroyed. Updates are only called then.</summary>
    public bool Running { get; private set; }

    protected Clock Time => World.Time;
    protected RandomSource Random => World.Random;
    protected InputState Input => World.Input;
    protected PhysicsSpace Physics => World.Physics;
    protected AudioDirector Audio => World.Audio;

    /// <summary>Called at once when the component is added, also on inactive objects.</summary>
    protected internal virtual void Awake() { }
    protected internal virtual void OnEnabled() { }
    protected internal virtual void OnDisabled() { }
    /// <summary>Called once, before the first update of any kind.</summary>
    protected internal virtual void Start() { }
    /// <summary>Called every 0.0133 s of game time, before the physics step.</summary>
    protected internal virtual void FixedUpdate() { }
    protected internal virtual void Update() { }
    /// <summary>Called after all updates and timed sequences, for state machines of animations with their events and root motion.</summary>
    protected internal virtual void Animate() { }
    protected internal virtual void LateUpdate() { }
    /// <summary>Called after all cameras have moved, for marks on the screen that belong to something in the world.</summary>
    protected internal virtual void FollowPicture() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>A solid object has entered, stays in, or has left a trigger volume of this object.</summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }
    protected internal virtual void OnTriggerStay(Collider other) { }
    protected internal virtual void OnTriggerExit(Collider other) { }
    protected internal virtual void OnCollision(in Collision collision) { }

    /// <summary>The window has lost or regained the focus.</summary>
    protected internal virtual void OnFocus(bool focused) { }
    protected internal virtual void OnQuit() { }

    /// <summary>Starts a timed sequence. Its first part runs during this call. It ends with this component.</summary>
    public Sequence Run(IEnumerator<Wait> steps) => World.Sequences.Run(this, steps);

    public void StopSequences() => World.Sequences.StopAll(this);

    public T? Get<T>() where T : class => Object.Get<T>();

    public void Destroy() => World.Destroy(this);

    internal void RefreshRunning()
    {
        bool running = enabled && !Destroyed && Object.Active;
        if (running == Running) return;
        Running = running;
        if (running)
        {
            World.Wake();
            OnEnabled();
        }
        else OnDisabled();
    }

    public override string ToString() => $"{GetType().Name} on {Object?.Name}";
}

public static class Existence
{
    /// <summary>Treats a destroyed component, or one from an old world, as null: `if (target.Alive() is { } t)`.</summary>
    public static T? Alive<T>(this T? component) where T : Component =>
        component is { Destroyed: false } && component.World == World.Current ? component : null;

    public static SceneObject? Alive(this SceneObject? thing) => thing is { Destroyed: false } ? thing : null;
}
