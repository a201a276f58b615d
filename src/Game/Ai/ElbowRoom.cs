using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Keeps room around the ball for the players who fight for it. Everybody else goes round it.</summary>
internal sealed class ElbowRoom(AiTestPlayer man) : PlayerThought(man)
{
    private const float ArmsLength = 18; // a team-mate this close to the carrier moves aside to give him room
    private const float ComesBy = 0.6f; // seconds that players look ahead on the carrier's way
    private const float RunsOnAhead = 0.6f; // how much such a team-mate still moves forward

    // How far players stay from the ball if they don't fight for it.
    private const float RoomForTheBall = 15; // while their team has it
    private const float WithoutIt = 26; // while it hasn't: then one player goes for the carrier, one covers him, and the others keep their shape
    private const float GoesRound = 1.2f; // times this distance while they run round it
    private const float Across = 1.5f; // times this distance across the pitch, where players hide each other from the camera

    /// <summary>The side of the carrier on which he stays, −1 or 1 along z; 0 while he is far away.</summary>
    private int elbowSide;
    /// <summary>Where he is running now.</summary>
    public Vector3 RunsTo { get; set; }
    /// <summary>He is too close to the ball to stay where he is.</summary>
    public bool IsInTheWay { get; private set; }
    /// <summary>The user's player fights for the ball. A second player would only hinder him, so this one covers him.</summary>
    public bool LeavesItToUser { get; set; }

    /// <summary>Where to run to get to his place: round the ball if it is on the way, or away from it if he stands there.</summary>
    public Vector3 PastTheBall(Vector3 place)
    {
        IsInTheWay = false;
        if (Man.IsAtTheBall || AiTeam!.Marking.Cover == Man || (MarkedPlayer is { HasBall: true } && !LeavesItToUser)
            || AiTeam.Ball is not { } ball) return place;
        if (!ball.HasOwner && ball.PreviousOwner == Man) return place; // the ball is leaving him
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

    /// <summary>The point of a way that is closest to him.</summary>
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
        if (z * elbowSide > PitchMeasures.HalfWidth - ArmsLength) elbowSide = -elbowSide; // on that side there is only the touch line
        if ((place.Z - z) * elbowSide >= ArmsLength) return place;
        float near = Mathx.InverseLerp(ArmsLength, ArmsLength / 2, distance);
        // Straight out of the way, because a player who keeps running ahead of a sprinter is overrun.
        return new Vector3(Mathx.Lerp(place.X, Mathx.Lerp(Spot.X, place.X, RunsOnAhead), near),
            place.Y, Mathx.Lerp(place.Z, z + elbowSide * ArmsLength, near));
    }
}
