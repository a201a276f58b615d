using System.Reflection;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Rewind;

/// <summary>Marks components that keep their state when the game is rewound, such as the replay's own window.</summary>
public interface IOutOfTime;

/// <summary>
/// A snapshot of the game between two frames, including its random numbers. The game can return to it any number of times, and the same input always
/// leads to the same result. Classes don't have to support this: the snapshot contains every object that can be reached from the world, and what the
/// screens show. Sounds, progress and the user's input aren't part of it.
/// </summary>
public sealed class Moment
{
    /// <summary>Namespaces whose objects aren't part of play or never change.</summary>
    private static readonly string[] Elsewhere =
    [
        "Corvane.Engine.Ui", "Corvane.Engine.Audio", "Corvane.Engine.Storage", "Corvane.Engine.Content",
        "Corvane.Dravolin.Data", "Corvane.Dravolin.Progress", "Corvane.Dravolin.Economy", "Corvane.Dravolin.Audio", "Corvane.Dravolin.UI",
        "Corvane.Dravolin.Translations", "Corvane.Dravolin.Foundation", "Corvane.Dravolin.Menu", "Corvane.Dravolin.Screens",
    ];

    private static readonly Type[] Fixed =
        [typeof(IOutOfTime), typeof(Moment), typeof(Tape), typeof(AnimationGraph), typeof(AnimationLayer),
            typeof(AnimationState), typeof(Clip), typeof(ClipMix), typeof(Skeleton), typeof(Texture),
            typeof(Material), typeof(Mesh), typeof(FigureMesh)];

    /// <summary>Of the interface, only the visible state.</summary>
    private static readonly Type[] Seen = [typeof(Widget), typeof(WidgetList), typeof(TextLayout), typeof(Tweens)];

    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private static readonly Func<object, object> Copy =
        typeof(object).GetMethod("MemberwiseClone", BindingFlags.Instance | BindingFlags.NonPublic)!.CreateDelegate<Func<object, object>>();

    private static readonly Dictionary<Type, Plan> Plans = [];

    private readonly List<(object Thing, object Copy)> things = [];
    private readonly List<(FieldInfo Field, object? Value)> shared = [];
    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<object> open = [];
    private readonly Tweens? tweens;

    /// <param name="world">Must be between two frames, or at the start of one.</param>
    public Moment(World world)
    {
        seen.Add(world.Input);
        Meet(tweens = world.Ui.Tweens);
        foreach (FieldInfo field in Shared.Value)
        {
            object? value = field.GetValue(null);
            if (!field.IsInitOnly) shared.Add((field, value));
            Meet(value);
        }
        KeepAll(world);
    }

    /// <summary>Only the user's input.</summary>
    public Moment(InputState hands) => KeepAll(hands);

    /// <summary>Restores the snapshot. Only call this between two frames.</summary>
    public void Return()
    {
        if (tweens == null) PutBack();
        else tweens.LeaveAlone(IsOutOfTime, PutBack);
    }

    private void PutBack()
    {
        foreach ((FieldInfo field, object? value) in shared) field.SetValue(null, value);
        foreach ((object thing, object copy) in things)
        {
            if (thing is Array into) Array.Copy((Array)copy, into, into.Length);
            else
                foreach (FieldInfo field in PlanOf(thing.GetType()).Fields) field.SetValue(thing, field.GetValue(copy));
        }
    }

    // ---------------------------------------------------------------- from thing to thing

    private void KeepAll(object root)
    {
        Meet(root);
        while (open.TryPop(out object? thing)) Keep(thing);
        seen.Clear();
        seen.TrimExcess();
    }

    private static bool IsOutOfTime(Widget widget) => widget.Canvas?.Owner is IOutOfTime;

    private void Meet(object? thing)
    {
        if (thing == null || thing is Widget widget && IsOutOfTime(widget) || PlanOf(thing.GetType()).Kind == Kind.Skip || !seen.Add(thing)) return;
        open.Push(thing);
    }

    private void Keep(object thing)
    {
        Plan plan = PlanOf(thing.GetType());
        switch (plan.Kind)
        {
            case Kind.Call:
                foreach (Delegate call in ((Delegate)thing).GetInvocationList()) Meet(call.Target);
                return;
            case Kind.List:
                things.Add((thing, ((Array)thing).Clone()));
                if (plan.Leads)
                    foreach (object? item in (Array)thing) Follow(item);
                return;
            default:
                things.Add((thing, Copy(thing)));
                foreach (FieldInfo field in plan.Links) Follow(field.GetValue(thing));
                return;
        }
    }

    private void Follow(object? value)
    {
        if (value is ValueType)
            foreach (FieldInfo field in PlanOf(value.GetType()).Links) Follow(field.GetValue(value));
        else Meet(value);
    }

    // ---------------------------------------------------------------- what is known of a type

    private enum Kind { Skip, Thing, List, Call }

    /// <param name="Fields">All fields.</param>
    /// <param name="Links">Fields that lead to other objects.</param>
    /// <param name="Leads">Its items lead to other objects.</param>
    private sealed record Plan(Kind Kind, FieldInfo[] Fields, FieldInfo[] Links, bool Leads = false);

    private static Plan PlanOf(Type type) => Plans.TryGetValue(type, out Plan? plan) ? plan : Plans[type] = Make(type);

    private static Plan Make(Type type)
    {
        if (typeof(Delegate).IsAssignableFrom(type)) return new Plan(Kind.Call, [], []);
        if (type.IsArray) return new Plan(Kind.List, [], [], MayLead(type.GetElementType()!));
        if (!Counts(type)) return new Plan(Kind.Skip, [], []);
        var fields = new List<FieldInfo>();
        for (Type? t = type; t != null && t != typeof(object); t = t.BaseType) fields.AddRange(t.GetFields(All));
        return new Plan(Kind.Thing, [.. fields], [.. fields.Where(f => MayLead(f.FieldType))]);
    }

    private static bool Counts(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string)) return false;
        if (Array.Exists(Fixed, f => f.IsAssignableFrom(type))) return false;
        if (Array.Exists(Seen, s => s.IsAssignableFrom(type))) return true;
        string room = type.Namespace ?? "";
        return type.IsValueType || room.StartsWith("System.Collections.Generic", StringComparison.Ordinal)
            || (room.StartsWith("Corvane.", StringComparison.Ordinal) && !Array.Exists(Elsewhere, room.StartsWith));
    }

    private static bool MayLead(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string)) return false;
        if (type.IsValueType) return type.GetFields(All).Any(f => MayLead(f.FieldType));
        return !type.IsSealed || type.IsArray || typeof(Delegate).IsAssignableFrom(type) || Counts(type);
    }

    /// <summary>Static fields: listeners of events, and the current game.</summary>
    private static readonly Lazy<FieldInfo[]> Shared = new(() =>
    [
        .. from assembly in (Assembly[])[typeof(World).Assembly, typeof(Ball).Assembly]
           from type in assembly.GetTypes()
           where !type.ContainsGenericParameters && !type.Name.StartsWith('<') && Counts(type)
           from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
           where !field.IsLiteral && (!field.IsInitOnly || MayLead(field.FieldType))
           select field,
    ]);
}
