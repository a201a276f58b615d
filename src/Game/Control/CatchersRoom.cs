using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Nobody stands in the arms of an opponent's goalkeeper who has the ball: he backs off and leaves him room to throw it, wherever the
/// user pushes him.
/// </summary>
internal sealed class CatchersRoom(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>From man to man; and up to where he backs off as fast as he can.</summary>
    private const float Room = 10.5f, NearlyThere = 8;

    private BallOwner? Catcher =>
        Ball?.Owner is { Type: FieldObjectType.Goalkeeper, BallInHands: true } catcher && catcher.ParentTeam != Player.ParentTeam
        && !Legs.IsKeeper && Game is { IsMatch: true, IsPlaying: true } ? catcher : null;

    /// <summary>Nobody told him where to go: he jogs out of the way.</summary>
    public void Leave()
    {
        if (!Player.IsPlayerControlled || Errand.HasTarget || Strides.IsSteered || Catcher is not { } catcher) return;
        Vector3 way = (Legs.Position - catcher.Position).Flat();
        if (way.Length() < Room - 1) Legs.MovePlayerTo(catcher.Position + way.Normalized() * (Room + 1), false, false);
    }

    /// <summary>What is left of a wish to run somewhere.</summary>
    public Vector3 Respect(Vector3 wish)
    {
        if (Catcher is not { } catcher || MathF.Abs(Position.X) > PitchMeasures.HalfLength) return wish; // there is no way back but past him
        Vector3 way = (Legs.Position - catcher.Position).Flat(), outwards = way.Normalized();
        float towards = -Vector3.Dot(wish, outwards), distance = way.Length();
        if (distance > Room || towards <= 0) return wish;
        Legs.KeepFacing(catcher.Position);
        return wish + outwards * (towards + Mathx.InverseLerp(Room, NearlyThere, distance));
    }
}
