using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Keeps players out of the nets and from behind the goal lines, and from carrying the ball over their own.</summary>
internal sealed class GoalLines(NewPlayerController legs) : LegsPart(legs)
{
    /// <summary>From the own line: there he begins to turn, and there he has to; the ball is a step ahead of him.</summary>
    private const float TurnsFrom = 10, TurnsAt = 3;
    /// <summary>Beyond the line, without the ball: there he brakes, and there he stands. Photographers sit a few steps farther.</summary>
    private const float BrakesFrom = 0.5f, StopsAt = 4;
    /// <summary>The same between the posts: nobody plays on out of the net, and who has no business with the ball stays before the line.</summary>
    private const float BrakesInGoal = 0, StopsInGoal = 1, BrakesBeforeGoal = -5, StopsBeforeGoal = -1;

    private bool PlaysOn => !Legs.IsKeeper && Game is { IsMatch: true, IsPlaying: true };
    private int OverOwnLine => Player.ParentTeam is { } team ? -team.FieldSide.Attack() : 0;
    /// <summary>The line over which no swing carries him with the ball: his own, and for the user's man whom nobody leads also theirs beside the goal.</summary>
    private int OverBarredLine => Player.IsPlayerControlled && !Strides.IsSteered && MathF.Abs(Position.Z) > PitchMeasures.GoalHalfWidth
        ? MathF.Sign(Position.X) : OverOwnLine;

    /// <summary>The user's man, whom nobody told where to go; the others find out by themselves.</summary>
    public void Leave()
    {
        if (!Player.IsPlayerControlled || Errand.HasTarget || Strides.IsSteered || Player.HasBall) return;
        if (MathF.Abs(Position.X) > PitchMeasures.HalfLength && PlaysOn)
            Legs.MovePlayerTo(PitchMeasures.BackOnPitch(Position), false, false);
    }

    /// <summary>
    /// Where the game sends the user's man: also after a ball that will come down behind the line, where he would be of no use to anybody.
    /// </summary>
    public Vector3 Within(Vector3 place) => !Player.IsPlayerControlled || !PlaysOn ? place
        : place with { X = Math.Clamp(place.X, -PitchMeasures.HalfLength, PitchMeasures.HalfLength) };

    /// <summary>What is left of a wish to run somewhere.</summary>
    public Vector3 Respect(Vector3 wish)
    {
        if (!Player.HasBall) return PlaysOn && wish.X * Position.X > 0 ? wish with { X = wish.X * RoomBehind } : wish;
        if (wish.X * OverOwnLine <= 0 || !PlaysOn) return wish;
        return wish with { X = wish.X * Mathx.InverseLerp(TurnsAt, TurnsFrom, PitchMeasures.HalfLength - Position.X * OverOwnLine) };
    }

    /// <summary>1 up to the goal line, 0 where he has to stop behind it.</summary>
    private float RoomBehind
    {
        get
        {
            bool isInGoal = MathF.Abs(Position.Z) < PitchMeasures.GoalHalfWidth;
            (float stops, float brakes) = !isInGoal ? (StopsAt, BrakesFrom)
                : Player.IsAtTheBall ? (StopsInGoal, BrakesInGoal) : (StopsBeforeGoal, BrakesBeforeGoal);
            return Mathx.InverseLerp(stops, brakes, MathF.Abs(Position.X) - PitchMeasures.HalfLength);
        }
    }

    /// <summary>Where his swing carries him.</summary>
    public Vector3 Stay(Vector3 place)
    {
        if (!Player.HasBall)
            return PlaysOn && MathF.Abs(place.X) > MathF.Abs(Position.X) ? place with { X = Mathx.Lerp(Position.X, place.X, RoomBehind) } : place;
        int over = OverBarredLine;
        float last = MathF.Max(PitchMeasures.HalfLength - TurnsAt, Position.X * over);
        return place.X * over > last && PlaysOn ? place with { X = last * over } : place;
    }
}
