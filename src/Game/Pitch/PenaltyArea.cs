using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>The volume over a penalty area: tells its goal when the ball comes and goes.</summary>
public sealed class PenaltyArea : Component
{
    public required Branka Branka { get; init; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Layer == Layers.Ball && other.Object.Get<FieldObject>() is { } ball) Branka.OnPenaltyAreaEnter(ball);
    }

    protected override void OnTriggerExit(Collider other)
    {
        // A penalty that bounces out again is still the goalkeeper's.
        if (World.First<IPitchGame>() is { IsMatch: true, State: GameState.PenaltyAttacking or GameState.PenaltyDefending }) return;
        if (other.Object.Layer == Layers.Ball && other.Object.Get<FieldObject>() is { } ball) Branka.OnPenaltyAreaExit(ball);
    }
}
