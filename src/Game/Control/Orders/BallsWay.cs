using Corvane.Dravolin.Pitch;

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

    /// <summary>Units: how far a leg reaches, and how far a tackle.</summary>
    private const float Leg = 1.7f, Lunge = 3.5f;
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
        Vector3 from = man.PlaceIn(LooseBall.TurnsRound);
        bool isOutOfIt = man.Controller.IsBeaten || man.Controller.IsOnTheGround;
        float starts = IsFelled(man) ? LooseBall.FindsHisFeet : LooseBall.TurnsRound;
        for (int i = isOutOfIt ? (int)(LooseBall.FindsHisFeet / Step) : 0; i <= Steps; i++)
        {
            float time = i * Step, loses = starts + (ComesFromBehind(from, i) ? PastHisBody : 0);
            float reach = MathF.Max(0, time - loses) * AbstractController.SprintPace + (time < theirs ? Leg : Lunge);
            if (way[i].Y < PhysicsBallMovement.ChestHigh && Beside(from, i) < reach) return time;
        }
        return Never + Vector3.Distance(from, way[Steps]) / AbstractController.SprintPace;
    }

    /// <summary>He has to get up first; who slides for the ball may have it at once, until it is past him.</summary>
    public static bool IsFelled(SoccerPlayer man) => man.Controller.IsOnTheGround && !man.MayWinBySlide;

    /// <summary>There the carrier's body is before the ball.</summary>
    private bool ComesFromBehind(Vector3 from, int i) => i * Step >= theirs && i < Steps && Vector3.Dot(way[i + 1] - way[i], from - way[i]) < 0;

    /// <summary>Seconds until an opponent has it; 0 if one has it now.</summary>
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

    /// <remarks>PERF: once in a frame, for all who ask.</remarks>
    private void Foresee()
    {
        if (seen == Time.Frame) return;
        seen = Time.Frame;
        way[0] = Ball!.Position;
        (SoccerPlayer? carrier, int taken) = Ball.Owner is SoccerPlayer owner ? (owner, 0) : FlyUntilTaken();
        theirs = carrier == null ? Never : taken * Step;
        if (carrier != null) GoOnWith(carrier, taken);
    }

    /// <returns>Which opponent takes it, and at which step.</returns>
    private (SoccerPlayer? Taker, int At) FlyUntilTaken()
    {
        PhysicsBallMovement.Course course = new(Ball!.Movement);
        for (int i = 0; i <= Steps; i++)
        {
            while (course.After < i * Step && course.GoesOn()) { }
            way[i] = course.At;
            if (TakerAt(i) is { } taker) return (taker, i);
        }
        return default;
    }

    /// <summary>He runs as he does now, and turns towards the goal; a goalkeeper stays.</summary>
    private void GoOnWith(SoccerPlayer carrier, int first)
    {
        Vector3 runs = Ball!.HasOwner ? carrier.WayIn(1) : default;
        Vector3 goal = new(PitchMeasures.HalfLength * (carrier.ParentTeam?.FieldSide.Attack() ?? 0), 0, 0);
        for (int i = first; i < Steps; i++)
        {
            Vector3 toGoal = carrier.Type == FieldObjectType.FieldPlayer ? (goal - way[i]).Flat().Normalized() * Carried : default;
            way[i + 1] = (way[i] + Vector3.Lerp(runs, toGoal, MathF.Min(1, (i - first) * Step / TurnsToGoal)) * Step) with { Y = Core.BallZeroY };
        }
    }

    /// <summary>Which opponent can have it there by then.</summary>
    private SoccerPlayer? TakerAt(int i)
    {
        float after = i * Step;
        if (way[i].Y > PhysicsBallMovement.ChestHigh || OtherTeam(Player?.ParentTeam) is not { } opponents) return null;
        float runs = MathF.Max(0, after - LooseBall.TurnsRound) * AbstractController.SprintPace + Leg;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man is { Controller.ReachesForBall: true } && !(man == Ball!.PreviousOwner && after < LooseBall.FindsHisFeet)
                && Beside(man.PlaceIn(MathF.Min(after, LooseBall.TurnsRound)), i) < runs) return man;
        return null;
    }

    /// <summary>How near the ball comes to a place in the last step of its way there: a fast one is past a man between two steps.</summary>
    private float Beside(Vector3 place, int i)
    {
        Vector3 from = way[Math.Max(0, i - 1)].Flat(), step = way[i].Flat() - from, there = place.Flat() - from;
        float part = step == default ? 0 : Mathx.Clamp01(Vector3.Dot(there, step) / step.LengthSquared());
        return (there - step * part).Length();
    }
}
