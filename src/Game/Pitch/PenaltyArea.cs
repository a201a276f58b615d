using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>The volume over a penalty area: tells its goal when the ball comes and goes.</summary>
public sealed class PenaltyArea : Component
{
    public required Branka Branka { get; init; }
    /// <summary>A penalty is being taken: the ball stays the keeper's business wherever it flies.</summary>
    public Func<bool> IsPenalty { get; set; } = static () => false;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Layer == Layers.Ball && other.Object.Get<FieldObject>() is { } ball) Branka.OnPenaltyAreaEnter(ball);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (IsPenalty()) return;
        if (other.Object.Layer == Layers.Ball && other.Object.Get<FieldObject>() is { } ball) Branka.OnPenaltyAreaExit(ball);
    }
}
