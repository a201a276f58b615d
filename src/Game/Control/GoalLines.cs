using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Keeps players out of the nets and from running behind the goal lines, and stops them from carrying the ball over their own.</summary>
internal sealed class GoalLines(NewPlayerController legs) : LegsPart(legs)
{
    // With the ball: units before his own goal line where a player begins to turn away, and where he has to. The ball is a step ahead of him.
    private const float TurnsFrom = 10, TurnsAt = 3;

    // Without the ball: units behind the goal line where he slows down, and where he stops.
    private const float BrakesFrom = 0.5f, StopsAt = 4; // photographers sit a few steps farther back
    private const float BrakesInGoal = 0, StopsInGoal = 1; // between the posts, for a player who goes for the ball
    private const float BrakesBeforeGoal = -5, StopsBeforeGoal = -1; // between the posts, for all others: they stay on the pitch

    private bool PlaysOn => !Legs.IsKeeper && Game is { IsMatch: true, IsPlaying: true };
    private int OwnLineSide => Player.ParentTeam is { } team ? -team.FieldSide.Attack() : 0;
    /// <summary>
    /// The goal line over which a player can't carry the ball, as the sign of its x. It is his own. While nobody steers the user's player, it is also
    /// the opponents' line beside the goal.
    /// </summary>
    private int BarredLineSide => Player.IsPlayerControlled && !Strides.IsSteered && MathF.Abs(Position.Z) > PitchMeasures.GoalHalfWidth
        ? MathF.Sign(Position.X) : OwnLineSide;

    /// <summary>Brings the user's player back onto the pitch when nobody steers him. The others find back by themselves.</summary>
    public void Leave()
    {
        if (!Player.IsPlayerControlled || Errand.HasTarget || Strides.IsSteered || Player.HasBall) return;
        if (MathF.Abs(Position.X) > PitchMeasures.HalfLength && PlaysOn)
            Legs.MovePlayerTo(PitchMeasures.BackOnPitch(Position), false, false);
    }

    /// <summary>
    /// Keeps the places to which the game sends the user's player on the pitch. A ball may come down behind the goal line, but he is of no use there.
    /// </summary>
    public Vector3 Within(Vector3 place) => !Player.IsPlayerControlled || !PlaysOn ? place
        : place with { X = Math.Clamp(place.X, -PitchMeasures.HalfLength, PitchMeasures.HalfLength) };

    /// <summary>Reduces a wish to run somewhere, near or behind the goal lines.</summary>
    public Vector3 Respect(Vector3 wish)
    {
        if (!Player.HasBall) return wish.X * Position.X > 0 && PlaysOn ? wish with { X = wish.X * RoomBehind } : wish;
        if (wish.X * OwnLineSide <= 0 || !PlaysOn) return wish;
        float room = Mathx.InverseLerp(TurnsAt, TurnsFrom, PitchMeasures.HalfLength - Position.X * OwnLineSide);
        if (!Strides.IsSteeredNow) return wish with { X = wish.X * room };
        return new Vector3(wish.X * room, 0, wish.Z + Along(wish) * (1 - room)).Normalized() * wish.Length();
    }

    /// <summary>
    /// A player whom the user steers straight at his own goal line turns along it instead of standing there: away from the goal, unless he already runs
    /// the other way.
    /// </summary>
    private float Along(Vector3 wish)
    {
        const float clearly = 0.3f, already = 0.8f; // sines of the angle to the goal line's normal
        float runs = Legs.Transform.Forward.Z, aside = MathF.Abs(wish.Z) > clearly ? wish.Z : MathF.Abs(runs) > already ? runs : Position.Z;
        return MathF.CopySign(MathF.Abs(wish.X), aside);
    }

    /// <summary>Room to run on behind the goal line: 1 where he needn't slow down yet, 0 where he has to stop.</summary>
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

    /// <summary>Corrects the place to which the player's momentum carries him.</summary>
    public Vector3 Stay(Vector3 place)
    {
        if (!Player.HasBall)
            return MathF.Abs(place.X) > MathF.Abs(Position.X) && PlaysOn ? place with { X = Mathx.Lerp(Position.X, place.X, RoomBehind) } : place;
        int over = BarredLineSide;
        float last = MathF.Max(PitchMeasures.HalfLength - TurnsAt, Position.X * over);
        return place.X * over > last && PlaysOn ? place with { X = last * over } : place;
    }
}
