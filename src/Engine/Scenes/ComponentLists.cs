using System.Collections.Concurrent;
using System.Reflection;

namespace Corvane.Engine.Scenes;

/// <summary>Knows which components take part in each step, in order of creation. Methods that a type doesn't override cost nothing.</summary>
internal sealed class ComponentLists
{
    [Flags]
    private enum Hooks { None = 0, Fixed = 1, Update = 2, Animate = 4, Late = 8, Follow = 16 }

    /// <summary>Shared by all worlds, including those on other threads.</summary>
    private static readonly ConcurrentDictionary<Type, Hooks> HooksOf = [];

    public readonly List<Component> All = [], FixedUpdates = [], Updates = [], Animations = [], LateUpdates = [], Followers = [];
    private readonly List<Component> fresh = [];
    public bool Dirty;
    /// <summary>A component has begun to run since the last <see cref="StartNew"/>. PERF: otherwise nobody has to be started.</summary>
    public bool AnyWoke;

    public void Add(Component c)
    {
        All.Add(c);
        fresh.Add(c);
    }

    public void StartNew()
    {
        if (!AnyWoke) return;
        AnyWoke = false;
        // Starting a component may create others, which start in the same round. Components on inactive objects wait.
        bool any = false;
        for (int i = 0; i < fresh.Count; i++)
        {
            Component c = fresh[i];
            if (!c.Running) continue;
            any = true;
            fresh[i] = null!;
            Hooks hooks = Find(c.GetType());
            if (hooks.HasFlag(Hooks.Fixed)) FixedUpdates.Add(c);
            if (hooks.HasFlag(Hooks.Update)) Updates.Add(c);
            if (hooks.HasFlag(Hooks.Animate)) Animations.Add(c);
            if (hooks.HasFlag(Hooks.Late)) LateUpdates.Add(c);
            if (hooks.HasFlag(Hooks.Follow)) Followers.Add(c);
            c.Start();
        }
        if (any) fresh.RemoveAll(static c => c is null);
    }

    public void Sweep()
    {
        if (!Dirty) return;
        Dirty = false;
        foreach (List<Component> list in (ReadOnlySpan<List<Component>>)[All, fresh, FixedUpdates, Updates, Animations, LateUpdates, Followers])
            list.RemoveAll(static c => c.Destroyed);
    }

    private static Hooks Find(Type type)
    {
        if (HooksOf.TryGetValue(type, out Hooks hooks)) return hooks;
        if (Overrides(nameof(Component.FixedUpdate))) hooks |= Hooks.Fixed;
        if (Overrides(nameof(Component.Update))) hooks |= Hooks.Update;
        if (Overrides(nameof(Component.Animate))) hooks |= Hooks.Animate;
        if (Overrides(nameof(Component.LateUpdate))) hooks |= Hooks.Late;
        if (Overrides(nameof(Component.FollowPicture))) hooks |= Hooks.Follow;
        return HooksOf[type] = hooks;

        bool Overrides(string name) => type.GetMethod(name,
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
    }
}
