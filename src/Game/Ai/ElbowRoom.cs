using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Keeps room round the ball for those who fight for it: everybody else goes round it on his way.</summary>
internal sealed class ElbowRoom(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>Nobody runs beside the carrier: a team-mate this near opens the game to his side.</summary>
    private const float ArmsLength = 18, ComesBy = 0.6f, RunsOnAhead = 0.6f;
    /// <summary>
    /// Who is not at the ball keeps so far from it, and a little farther where he goes round it. The others of the side that has lost it keep
    /// their order: one goes for the carrier, one covers him.
    /// </summary>
    private const float RoomForTheBall = 15, WithoutIt = 26, GoesRound = 1.2f;
    /// <summary>From the touch line men behind each other grow together: across the pitch they need so much more room than along it.</summary>
    private const float Across = 1.5f;

    /// <summary>On which side of the carrier he stays, −1 or 1 along z; 0 while he is far.</summary>
    private int elbowSide;
    /// <summary>Where he runs now, and whether he is too near to the ball to stay where he is.</summary>
    public Vector3 RunsTo { get; set; }
    public bool IsInTheWay { get; private set; }
    /// <summary>Two of a side in one duel hinder each other: the one whom the user steers there has it, and he covers him.</summary>
    public bool LeavesItToUser { get; set; }

    /// <summary>Where he runs to get to his place: past the ball if it is on his way, off it if he stands there.</summary>
    public Vector3 PastTheBall(Vector3 place)
    {
        IsInTheWay = false;
        if (Man.IsAtTheBall || AiTeam!.Marking.Cover == Man || (MarkedPlayer is { HasBall: true } && !LeavesItToUser)
            || AiTeam.Ball is not { } ball) return place;
        if (!ball.HasOwner && ball.PreviousOwner == Man) return place; // it leaves him
        float room = ParentTeam!.HasBall ? RoomForTheBall : WithoutIt;
        Vector3 middle = ball.Owner is AiTestPlayer carrier ? Nearest(carrier.Spot, carrier.SoonAt(ComesBy)) : AiTeam.BallSoon;
        var asSeen = new Vector3(1, 0, 1 / Across);
        Vector3 way = (place - Spot) * asSeen, there = (middle - Spot) * asSeen;
        Vector3 aside = way * Math.Clamp(Vector3.Dot(there, way) / Math.Max(way.LengthSquared(), 1), 0, 1) - there;
        float near = aside.Length();
        if (near >= room) return place;
        IsInTheWay = there.Length() < room;
        aside = near > 0.1f ? aside / near : new Vector3(-Ahead, 0, 0);
        Vector3 past = middle + aside * new Vector3(1, 0, Across) * (room * GoesRound);
        return new Vector3(past.X, place.Y, Math.Clamp(past.Z, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth));
    }

    /// <summary>The point of a way that is nearest to him.</summary>
    private Vector3 Nearest(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        return from + way * Math.Clamp(Vector3.Dot(Spot - from, way) / Math.Max(way.LengthSquared(), 1), 0, 1);
    }

    /// <summary>His place while a team-mate near him has the ball.</summary>
    public Vector3 LeaveRoom(Vector3 place, Ball ball)
    {
        if (ball.Owner is not AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier
            || MathF.Min(Vector3.Distance(Spot, carrier.Position),
                Vector3.Distance(Spot, carrier.SoonAt(ComesBy))) is not (< ArmsLength and var distance))
        {
            elbowSide = 0;
            return place;
        }
        float z = carrier.Position.Z;
        if (elbowSide == 0) elbowSide = Spot.Z < z ? -1 : 1;
        if (z * elbowSide > PitchMeasures.HalfWidth - ArmsLength) elbowSide = -elbowSide; // there is only the touch line
        if ((place.Z - z) * elbowSide >= ArmsLength) return place;
        float near = Mathx.InverseLerp(ArmsLength, ArmsLength / 2, distance);
        // Straight out of his way: who runs on ahead of a sprinter is overrun.
        return new Vector3(Mathx.Lerp(place.X, Mathx.Lerp(Spot.X, place.X, RunsOnAhead), near),
            place.Y, Mathx.Lerp(place.Z, z + elbowSide * ArmsLength, near));
    }
}
