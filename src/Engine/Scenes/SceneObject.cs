using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Engine.Scenes;

/// <summary>
/// An object in the world with a position, a parent, children and components. The world is left-handed: x along the pitch, y up, +z away from the
/// television camera. Yaw 0 faces +z, 90 faces +x.
/// </summary>
public sealed class SceneObject
{
    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private bool activeSelf = true;

    internal SceneObject(World world, Scene scene, string name)
    {
        World = world;
        Scene = scene;
        Name = name;
    }

    public World World { get; }
    public Scene Scene { get; internal set; }
    public string Name { get; set; }
    /// <summary>A free text to recognise types of objects, such as "Player".</summary>
    public string Tag { get; set; } = "";
    /// <summary>Number 0..31 of the layer; masks are made of 1 &lt;&lt; layer.</summary>
    public int Layer { get; set; }
    public bool Destroyed { get; internal set; }

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    // ---------------------------------------------------------------- activity

    public bool ActiveSelf => activeSelf;
    /// <summary>True if the object and all its parents are active.</summary>
    public bool Active { get; private set; } = true;

    public void SetActive(bool active)
    {
        if (activeSelf == active) return;
        activeSelf = active;
        RefreshActive();
    }

    private void RefreshActive()
    {
        bool active = activeSelf && !Destroyed && (Parent?.Active ?? true);
        if (active == Active) return;
        Active = active;
        for (int i = 0; i < components.Count; i++) components[i].RefreshRunning();
        for (int i = 0; i < children.Count; i++) children[i].RefreshActive();
    }

    // ---------------------------------------------------------------- place

    public Vector3 LocalPosition { get; set { field = value; Moved(); } }
    public Quaternion LocalRotation { get; set { field = value; Moved(); } } = Quaternion.Identity;
    public Vector3 LocalScale { get; set { field = value; Moved(); } } = Vector3.One;

    public Vector3 Position
    {
        get => Parent == null || Parent.IsAtOrigin ? LocalPosition : Parent.ToWorld(LocalPosition);
        set => LocalPosition = Parent == null || Parent.IsAtOrigin ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null || Parent.IsAtOrigin ? LocalRotation : Quaternion.Normalize(Parent.Rotation * LocalRotation);
        set => LocalRotation = Parent == null ? value
            : Quaternion.Normalize(Parent.IsAtOrigin ? value : Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>Most parents only group objects, as teams do with players. Then local positions equal world positions.</summary>
    private bool IsAtOrigin => isAtOrigin && Parent == null;
    /// <summary>PERF: positions are read a hundred times as often as they change.</summary>
    private bool isAtOrigin = true;

    private void Moved() => isAtOrigin = LocalPosition == Vector3.Zero && LocalRotation.IsIdentity && LocalScale == Vector3.One;

    /// <summary>Scale including all parents. Only exact if no rotated parent has an uneven scale.</summary>
    public Vector3 Scale => Parent == null || Parent.IsAtOrigin ? LocalScale : Parent.Scale * LocalScale;

    /// <summary>Heading in degrees: 0 faces +z, 90 faces +x. Setting it also makes the object upright.</summary>
    public float Yaw { get => Mathx.YawOf(Forward); set => Rotation = Mathx.Turn(value); }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 ToWorld(Vector3 local) => Position + Vector3.Transform(local * Scale, Rotation);
    public Vector3 ToLocal(Vector3 world) => Vector3.Transform(world - Position, Quaternion.Inverse(Rotation)) / Scale;

    public Matrix4x4 Matrix =>
        Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotation) * Matrix4x4.CreateTranslation(Position);

    /// <param name="keepWorldPlace">True: the object doesn't move. False: its local position now refers to the new parent.</param>
    public void SetParent(SceneObject? parent, bool keepWorldPlace = true)
    {
        if (parent == Parent) return;
        for (SceneObject? p = parent; p != null; p = p.Parent)
            if (p == this) throw new InvalidOperationException($"{Name} cannot hang below itself");
        (Vector3 position, Quaternion rotation) = (Position, Rotation);
        Parent?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        if (keepWorldPlace) (Position, Rotation) = (position, rotation);
        RefreshActive();
    }

    // ---------------------------------------------------------------- parts

    public T Add<T>(T component) where T : Component
    {
        if (component.Object != null) throw new InvalidOperationException($"{component} already has an object");
        component.Object = this;
        components.Add(component);
        World.Enlist(component);
        component.Awake();
        component.RefreshRunning();
        return component;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    public SceneObject AddChild(string name, Vector3 localPosition = default)
    {
        SceneObject child = World.Create(name, Scene);
        child.SetParent(this, keepWorldPlace: false);
        child.LocalPosition = localPosition;
        return child;
    }

    /// <summary>The first component of this type or interface on the object.</summary>
    public T? Get<T>() where T : class
    {
        for (int i = 0; i < components.Count; i++)
            if (components[i] is T found && !components[i].Destroyed) return found;
        return null;
    }

    public T? GetInParents<T>() where T : class
    {
        for (SceneObject? o = this; o != null; o = o.Parent)
            if (o.Get<T>() is { } found) return found;
        return null;
    }

    public T? GetInChildren<T>() where T : class
    {
        if (Get<T>() is { } own) return own;
        for (int i = 0; i < children.Count; i++)
            if (children[i].GetInChildren<T>() is { } found) return found;
        return null;
    }

    public IEnumerable<T> AllInChildren<T>() where T : class
    {
        foreach (Component c in components)
            if (c is T found && !c.Destroyed) yield return found;
        foreach (SceneObject child in children)
            foreach (T found in child.AllInChildren<T>()) yield return found;
    }

    public SceneObject? Find(string name)
    {
        if (Name == name) return this;
        for (int i = 0; i < children.Count; i++)
            if (children[i].Find(name) is { } found) return found;
        return null;
    }

    public void Destroy() => World.Destroy(this);

    internal void Drop(Component component) => components.Remove(component);

    internal void Detach()
    {
        Parent?.children.Remove(this);
        Parent = null;
    }

    public override string ToString() => Name;
}
