using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>The volume over a penalty area. It tells the goal when the ball enters and leaves.</summary>
public sealed class PenaltyArea : Component
{
    public required Branka Branka { get; init; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Layer == Layers.Ball && other.Object.Get<FieldObject>() is { } ball) Branka.OnPenaltyAreaEnter(ball);
    }

    protected override void OnTriggerExit(Collider other)
    {
        // A penalty that bounces out again still belongs to the goalkeeper.
        if (World.First<IPitchGame>() is { IsMatch: true, State: GameState.PenaltyAttacking or GameState.PenaltyDefending }) return;
        if (other.Object.Layer == Layers.Ball && other.Object.Get<FieldObject>() is { } ball) Branka.OnPenaltyAreaExit(ball);
    }
}
