namespace Corvane.Engine.Animation;

/// <summary>The states and transitions that many <see cref="Animator"/>s share.</summary>
public sealed class AnimationGraph
{
}

/// <summary>A place in the graph: plays a clip or a blend of clips.</summary>
public sealed class AnimationState(string name)
{
    public string Name { get; } = name;
    public int Id { get; } = Animator.Id(name);
    /// <summary>Free word for listeners: which kind of behaviour goes with this state.</summary>
    public string Tag { get; init; } = "";
}
