namespace Corvane.Dravolin.Control.Orders;

internal readonly record struct Shot(
    float Power, bool IsSwipe = false, Vector3 Direction = default, float ReferenceDistance = 0, Vector3? Aim = null);
/// <param name="Point">None: to the best man ahead.</param>
/// <param name="To">He stood there, and gets it wherever he has run until then.</param>
internal readonly record struct Pass(Vector3? Point = null, float Power = 0, SoccerPlayer? To = null);
