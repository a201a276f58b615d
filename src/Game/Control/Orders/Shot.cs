namespace Corvane.Dravolin.Control.Orders;

internal readonly record struct Shot(
    float Power, bool IsSwipe = false, Vector3 Direction = default, float ReferenceDistance = 0, Vector3? Aim = null);
/// <param name="Point">Null: to the best receiver ahead.</param>
/// <param name="To">The receiver, who gets the ball wherever he has run meanwhile.</param>
internal readonly record struct Pass(Vector3? Point = null, float Power = 0, SoccerPlayer? To = null);
