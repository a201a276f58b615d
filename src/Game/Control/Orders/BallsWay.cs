using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// The way that the ball takes in the next seconds: as it flies and rolls until an opponent has it, and then with him towards the goal. Who of
/// the user's men is on it soonest can do most about it, whether it is a duel, a long ball or a rebound.
/// </summary>
internal sealed class BallsWay(PlayerInputManager hands) : HandsPart(hands)
{
    private const float Step = 0.1f;
    private const int Steps = 40;
    /// <summary>Whoever does not come upon it at all comes after so many seconds.</summary>
    public const float Never = Step * Steps;

    /// <summary>Seconds that a turn takes, how far a leg reaches, and how far a tackle.</summary>
    private const float TurnsRound = 0.2f, Leg = 1.7f, Lunge = 3.5f;
    /// <summary>Whoever has just lost a duel needs at least so many seconds.</summary>
    private const float FindsHisFeet = 1;
    /// <summary>Units a second with the ball, and seconds after which a carrier has turned to the goal.</summary>
    private const float Carried = 9, TurnsToGoal = 0.4f;
    /// <summary>Seconds more for whoever comes from behind.</summary>
    private const float PastHisBody = 0.2f;

    private readonly Vector3[] way = new Vector3[Steps + 1];
    private long seen = -1;
    /// <summary>So many seconds from now an opponent has it.</summary>
    private float theirs;

    /// <summary>Seconds until somebody of the user's side can be at the ball.</summary>
    public float After(SoccerPlayer man)
    {
        Foresee();
        Vector3 from = man.PlaceIn(TurnsRound);
        bool isOutOfIt = man.Controller.IsBeaten || man.Controller.IsOnTheGround;
        for (int i = isOutOfIt ? (int)(FindsHisFeet / Step) : 0; i <= Steps; i++)
        {
            float runs = MathF.Max(0, i * Step - TurnsRound - (ComesFromBehind(from, i) ? PastHisBody : 0)) * LooseBall.ChasePace + (i * Step < theirs ? Leg : Lunge);
            if (way[i].Y < PhysicsBallMovement.ChestHigh && (way[i] - from).Flat().LengthSquared() < runs * runs) return i * Step;
        }
        return Never + Vector3.Distance(from, way[Steps]) / LooseBall.ChasePace;
    }

    /// <summary>There the carrier's body is before the ball.</summary>
    private bool ComesFromBehind(Vector3 from, int i) => i * Step >= theirs && i < Steps && Vector3.Dot(way[i + 1] - way[i], from - way[i]) < 0;

    /// <summary>Seconds until an opponent has it; none, if he has.</summary>
    public float UntilTheirs
    {
        get
        {
            Foresee();
            return theirs;
        }
    }

    /// <summary>Where it will be; the picture follows it there.</summary>
    public Vector3 In(float seconds)
    {
        Foresee();
        return way[Math.Clamp((int)(seconds / Step), 0, Steps)];
    }

    private void Foresee()
    {
        if (seen == Time.Frame) return;
        seen = Time.Frame;
        int i = 0;
        SoccerPlayer? carrier = Ball!.Owner as SoccerPlayer;
        way[0] = Ball.Position;
        if (carrier == null)
        {
            PhysicsBallMovement.Course course = new(Ball.Movement);
            while ((carrier = TakerAt(way[i], i * Step)) == null && i < Steps)
            {
                i++;
                while (course.After < i * Step && course.GoesOn()) { }
                way[i] = course.At;
            }
        }
        theirs = carrier == null ? Never : i * Step;
        Vector3 runs = Ball.HasOwner && carrier != null ? carrier.WayIn(1) : default;
        Vector3 goal = new(PitchMeasures.HalfLength * (carrier?.ParentTeam?.FieldSide.Attack() ?? 0), 0, 0);
        bool stays = carrier is not { Type: FieldObjectType.FieldPlayer };
        for (int first = i; i < Steps; i++)
        {
            Vector3 toGoal = stays ? default : (goal - way[i]).Flat().Normalized() * Carried;
            way[i + 1] = (way[i] + Vector3.Lerp(runs, toGoal, MathF.Min(1, (i - first) * Step / TurnsToGoal)) * Step) with { Y = Core.BallZeroY };
        }
    }

    /// <summary>Which opponent can have it there by then.</summary>
    private SoccerPlayer? TakerAt(Vector3 place, float after)
    {
        if (place.Y > PhysicsBallMovement.ChestHigh || OtherTeam(Player?.ParentTeam) is not { } opponents) return null;
        float runs = MathF.Max(0, after - TurnsRound) * LooseBall.ChasePace + Leg;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man is { Controller.ReachesForBall: true } && !(man == Ball!.PreviousOwner && after < FindsHisFeet)
                && (man.PlaceIn(MathF.Min(after, TurnsRound)) - place).Flat().LengthSquared() < runs * runs) return man;
        return null;
    }
}
