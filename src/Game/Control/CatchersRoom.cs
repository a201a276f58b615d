using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Keeps a distance from a goalkeeper who has the ball, so that he can throw it: opponents more than team-mates, wherever the user pushes
/// them.
/// </summary>
internal sealed class CatchersRoom(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>From man to man; and the last steps, in which he backs off as fast as he can.</summary>
    private const float OpponentsRoom = 10.5f, MatesRoom = 7, LastSteps = 2.5f;

    private BallOwner? Catcher =>
        Ball?.Owner is { Type: FieldObjectType.Goalkeeper, BallInHands: true } catcher
        && !Legs.IsKeeper && Game is { IsMatch: true, IsPlaying: true } ? catcher : null;

    private float RoomOf(BallOwner catcher) => catcher.ParentTeam == Player.ParentTeam ? MatesRoom : OpponentsRoom;

    /// <summary>Nobody told him where to go: he jogs out of the way.</summary>
    public void Leave()
    {
        if (Errand.HasTarget || Strides.IsSteered || Catcher is not { } catcher) return;
        Vector3 way = (Legs.Position - catcher.Position).Flat();
        float room = RoomOf(catcher);
        if (way.Length() < room - 1) Legs.MovePlayerTo(catcher.Position + way.Normalized() * (room + 1), false, false);
    }

    /// <summary>What is left of a wish to run somewhere.</summary>
    public Vector3 Respect(Vector3 wish)
    {
        const float least = 0.3f; // with less he would stand there in the middle of a stride
        if (Catcher is not { } catcher || MathF.Abs(Position.X) > PitchMeasures.HalfLength) return wish; // there is no way back but past him
        Vector3 way = (Legs.Position - catcher.Position).Flat(), outwards = way.Normalized();
        float towards = MathF.Max(0, -Vector3.Dot(wish, outwards)), distance = way.Length(), room = RoomOf(catcher);
        if (distance > room) return wish;
        if (towards > 0) Legs.KeepFacing(catcher.Position);
        Vector3 left = wish + outwards * (towards + Mathx.InverseLerp(room, room - LastSteps, distance));
        return left.Length() < least ? default : left;
    }
}
