using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>Nobody waits behind a goal line or in a net, and nobody carries the ball over his own: he turns away before it.</summary>
internal sealed class GoalLines(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>From the own line: there he begins to turn, and there he has to; the ball is a step ahead of him.</summary>
    private const float TurnsFrom = 10, TurnsAt = 3;

    private bool PlaysOn => !Legs.IsKeeper && Game is { IsMatch: true, IsPlaying: true };
    private int OverOwnLine => Player.ParentTeam is { } team ? -team.FieldSide.Attack() : 0;

    /// <summary>The user's man, whom nobody told where to go; the others find out by themselves.</summary>
    public void Leave()
    {
        if (!Player.IsPlayerControlled || Errand.HasTarget || Strides.IsSteered || Player.HasBall) return;
        if (MathF.Abs(Position.X) > PitchMeasures.HalfLength && PlaysOn)
            Legs.MovePlayerTo(PitchMeasures.BackOnPitch(Position), false, false);
    }

    /// <summary>What is left of a wish to run somewhere.</summary>
    public Vector3 Respect(Vector3 wish)
    {
        if (!Player.HasBall || wish.X * OverOwnLine <= 0 || !PlaysOn) return wish;
        return wish with { X = wish.X * Mathx.InverseLerp(TurnsAt, TurnsFrom, PitchMeasures.HalfLength - Position.X * OverOwnLine) };
    }

    /// <summary>Where his swing carries him with the ball.</summary>
    public Vector3 Stay(Vector3 place)
    {
        int over = OverOwnLine;
        float last = MathF.Max(PitchMeasures.HalfLength - TurnsAt, Position.X * over);
        return place.X * over > last && PlaysOn ? place with { X = last * over } : place;
    }
}
