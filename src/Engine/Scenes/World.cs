using System.Runtime.CompilerServices;
using Corvane.Engine.Audio;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Storage;
using Corvane.Engine.Ui;

namespace Corvane.Engine.Scenes;

/// <summary>
/// Everything that runs: objects, time, physics, input, sound and interface. Only <see cref="Step"/> advances it. So the same seed and the same input
/// always give the same game, with or without a window.
/// </summary>
public sealed class World
{
    /// <summary>If a slow machine falls further behind than this, the game slows down instead of catching up.</summary>
    private const int MostFixedStepsAFrame = 8;

    private readonly ComponentLists lists = new();
    private readonly List<Action> atFrameEnd = [];

    public World(ulong seed = 1, IPlatform? platform = null, ContentFolder? content = null)
    {
        Platform = platform ?? new HeadlessPlatform();
        Content = content ?? ContentFolder.Beside;
        Preferences = new PreferenceStore(Platform.DataFolder);
        Vault = new Vault(Preferences);
        Random = new RandomSource(seed);
        Sequences = new SequenceRunner(Time);
        Scenes = new SceneDirector(this);
        Audio = new AudioDirector(this);
        Ui = new UiRoot(this);
        Current = this;
    }

    /// <summary>The current world, for the few places that no object can reach.</summary>
    public static World Current { get; private set; } = null!;

    /// <summary>Use this after working with another world. Each step also does it.</summary>
    public void MakeCurrent() => Current = this;

    public Clock Time { get; } = new();
    public RandomSource Random { get; }
    public SequenceRunner Sequences { get; }
    public SceneDirector Scenes { get; }
    public PhysicsSpace Physics { get; } = new();
    public AudioDirector Audio { get; }
    public UiRoot Ui { get; }
    public Stage Stage { get; } = new();
    public InputState Input { get; } = new();
    public IPlatform Platform { get; }
    public ContentFolder Content { get; }
    /// <summary>Small values that are kept between sessions.</summary>
    public PreferenceStore Preferences { get; }
    /// <summary>Saves preferences and all other progress.</summary>
    public Vault Vault { get; }

    /// <summary>Where each <see cref="OnePerWorld{T}"/> stores its value for this world.</summary>
    internal Dictionary<object, object> Shared { get; } = [];

    /// <summary>The game has asked to quit.</summary>
    public bool QuitAsked { get; private set; }
    /// <summary>Called instead of quitting, by tools that play several matches in a row.</summary>
    public Action? InsteadOfQuitting { get; set; }

    public void Quit()
    {
        if (InsteadOfQuitting == null) QuitAsked = true;
        else InsteadOfQuitting();
    }

    // ---------------------------------------------------------------- objects

    public SceneObject Create(string name, Scene? scene = null)
    {
        scene ??= Scenes.Current;
        var made = new SceneObject(this, scene, name);
        scene.Objects.Add(made);
        return made;
    }

    public T Create<T>(string name, Scene? scene = null) where T : Component, new() => Create(name, scene).Add<T>();

    /// <summary>The object and its children now stay when scenes change.</summary>
    public void KeepAcrossScenes(SceneObject thing)
    {
        thing.Scene.Objects.Remove(thing);
        thing.Scene = Scenes.Lasting;
        Scenes.Lasting.Objects.Add(thing);
        foreach (SceneObject child in thing.Children) KeepAcrossScenes(child);
    }

    /// <summary>
    /// All running components of a type or interface, in order of creation. Searches the whole world, so don't call it in every frame.
    /// </summary>
    public IEnumerable<T> All<T>() where T : class => lists.All.OfType<T>().Where(c => !((Component)(object)c).Destroyed);

    public T? First<T>() where T : class => All<T>().FirstOrDefault();

    public void Destroy(Component component)
    {
        if (component.Destroyed) return;
        component.Enabled = false;
        component.Destroyed = true;
        Sequences.StopAll(component);
        Time.Go(component);
        component.OnDestroyed();
        component.Object.Drop(component);
        lists.Dirty = true;
    }

    /// <summary>Removes the object and its children at once.</summary>
    public void Destroy(SceneObject thing)
    {
        if (thing.Destroyed) return;
        thing.SetActive(false);
        while (thing.Children.Count > 0) Destroy(thing.Children[^1]);
        while (thing.Components.Count > 0) Destroy(thing.Components[^1]);
        thing.Destroyed = true;
        thing.Detach();
        thing.Scene.Objects.Remove(thing);
    }

    internal void Enlist(Component component) => lists.Add(component);

    /// <summary>A component begins to run, perhaps for the first time.</summary>
    internal void Wake() => lists.AnyWoke = true;

    /// <summary>Called after the frame, when no component is being updated.</summary>
    public void AtFrameEnd(Action action) => atFrameEnd.Add(action);

    // ---------------------------------------------------------------- a frame

    /// <summary>
    /// Plays one frame: fixed steps (components, physics, triggers), updates, timed sequences, animation, late updates, everything that follows the
    /// cameras, interface. Drawing happens afterwards and changes nothing.
    /// </summary>
    public void Step(float dt)
    {
        Current = this;
        if (!IsHeld) Time.Advance(dt);
        Input.BeginFrame(dt);
        Ui.Dispatch(); // the interface comes first, so that a press on a button isn't also one on the pitch
        FrameBegins?.Invoke(dt);
        if (!IsHeld) Play();
        Ui.Step();
        Audio.Step();
        EndFrame();
        Vault.Step();
        lists.Sweep();
    }

    /// <remarks>PERF: compiled for speed at once. A match is nearly over before this has been called often enough.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Play()
    {
        lists.StartNew();
        float fixedStep = Time.FixedDeltaTime;
        for (int i = 0; Time.FixedDebt >= fixedStep; i++)
        {
            if (i == MostFixedStepsAFrame) { Time.FixedDebt = 0; break; }
            Time.FixedDebt -= fixedStep;
            List<Component> fixedUpdates = lists.FixedUpdates;
            for (int k = 0, n = fixedUpdates.Count; k < n; k++)
                if (fixedUpdates[k].Running) fixedUpdates[k].FixedUpdate();
            Physics.Step(fixedStep);
        }
        Physics.Show((float)(Time.FixedDebt / fixedStep));

        List<Component> updates = lists.Updates;
        for (int k = 0, n = updates.Count; k < n; k++)
            if (updates[k].Running) updates[k].Update();
        Sequences.Step();
        lists.StartNew(); // components created in this frame still take part in animation and late updates
        List<Component> animations = lists.Animations;
        for (int k = 0, n = animations.Count; k < n; k++)
            if (animations[k].Running) animations[k].Animate();
        List<Component> lateUpdates = lists.LateUpdates;
        for (int k = 0, n = lateUpdates.Count; k < n; k++)
            if (lateUpdates[k].Running) lateUpdates[k].LateUpdate();
        if (IsUnseen) return;
        List<Component> followers = lists.Followers;
        for (int k = 0, n = followers.Count; k < n; k++)
            if (followers[k].Running) followers[k].FollowPicture();
    }

    /// <summary>Nothing is drawn and nobody points at anything, so marks on the screen and details of bodies can be skipped.</summary>
    public bool IsUnseen { get; set; }

    private void EndFrame()
    {
        for (int k = 0; k < atFrameEnd.Count; k++) atFrameEnd[k]();
        atFrameEnd.Clear();
    }

    // ---------------------------------------------------------------- frames of the past

    /// <summary>Called once per frame, when time and input are known but nothing has moved.</summary>
    public Action<float>? FrameBegins { get; set; }

    /// <summary>The game is frozen while the interface continues, because somebody is looking at an earlier moment.</summary>
    public bool IsHeld { get; set; }

    /// <summary>
    /// Plays a frame again, without clicks on the interface and without sound. The caller must have restored the state at its start.
    /// </summary>
    /// <param name="dt">Null if the clock has already advanced.</param>
    public void Relive(float? dt)
    {
        (Mixer? ears, Audio.Mixer) = (Audio.Mixer, null);
        if (dt is { } passed) Time.Advance(passed);
        Play();
        Ui.Tweens.Step(Time.UnscaledDeltaTime);
        EndFrame();
        lists.Sweep();
        Audio.Mixer = ears;
    }

    public void SetFocus(bool focused)
    {
        Input.HasFocus = focused;
        Audio.SetFocus(focused);
        foreach (Component c in lists.All.ToArray())
            if (c.Running) c.OnFocus(focused);
        if (focused) return;
        Vault.Save();
        Vault.Step(); // the next frame may be far away
    }

    /// <summary>Announces the end of the program, so that everything is saved.</summary>
    public void Close()
    {
        foreach (Component c in lists.All.ToArray())
            if (!c.Destroyed) c.OnQuit();
        Vault.Flush();
    }
}
