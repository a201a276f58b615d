using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Keeps players away from a goalkeeper who has the ball in his hands, so that he can throw it. Opponents keep farther away than team-mates, and
/// the user can't steer them nearer.
/// </summary>
internal sealed class CatchersRoom(NewPlayerController legs) : LegsPart(legs)
{
    // Units between the goalkeeper and a player.
    private const float OpponentsRoom = 10.5f, MatesRoom = 7;
    private const float FullRetreat = 2.5f; // this much too near, he backs off as fast as he can

    private BallOwner? Catcher =>
        Ball?.Owner is { Type: FieldObjectType.Goalkeeper, BallInHands: true } catcher
        && !Legs.IsKeeper && Game is { IsMatch: true, IsPlaying: true } ? catcher : null;

    private float RoomOf(BallOwner catcher) => catcher.ParentTeam == Player.ParentTeam ? MatesRoom : OpponentsRoom;

    /// <summary>Players without an order jog out of the way.</summary>
    public void Leave()
    {
        if (Errand.HasTarget || Strides.IsSteered || Catcher is not { } catcher) return;
        Vector3 way = (Legs.Position - catcher.Position).Flat();
        float room = RoomOf(catcher);
        if (way.Length() < room - 1) Legs.MovePlayerTo(catcher.Position + way.Normalized() * (room + 1), false, false);
    }

    /// <summary>Turns a wish to run somewhere away from the goalkeeper.</summary>
    public Vector3 Respect(Vector3 wish)
    {
        const float least = 0.3f; // a slower wish would leave the player standing in the middle of a stride
        if (Catcher is not { } catcher || MathF.Abs(Position.X) > PitchMeasures.HalfLength) return wish; // the way back leads past him
        Vector3 way = (Legs.Position - catcher.Position).Flat(), outwards = way.Normalized();
        float towards = MathF.Max(0, -Vector3.Dot(wish, outwards)), distance = way.Length(), room = RoomOf(catcher);
        if (distance > room) return wish;
        if (towards > 0) Legs.KeepFacing(catcher.Position);
        Vector3 left = wish + outwards * (towards + Mathx.InverseLerp(room, room - FullRetreat, distance));
        return left.Length() < least ? default : left;
    }
}
