using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Predicts where the ball will be in the next seconds: it flies and rolls until an opponent has it, who then takes it towards the goal. The player
/// who gets onto this path first can do most about it, be it a duel, a long ball or a rebound.
/// </summary>
internal sealed class BallsWay(PlayerInputManager hands) : HandsPart(hands)
{
    private const float Step = 0.1f; // seconds
    private const int Steps = 40;
    /// <summary>Seconds for a player who doesn't reach the ball's path within the prediction.</summary>
    public const float Never = Step * Steps;

    private const float LegReach = 1.7f, TackleReach = 3.5f; // units
    private const float CarrierPace = 9; // units a second with the ball
    private const float TurnsToGoalWithin = 0.4f; // seconds
    private const float FromBehindDelay = 0.2f; // seconds that it takes to get around the carrier's body

    private readonly Vector3[] way = new Vector3[Steps + 1];
    /// <summary>The same over the ground, from step to step. PERF: kept, as everybody is compared with it.</summary>
    private readonly (Vector3 From, Vector3 Step, float Squared)[] ground = new (Vector3, Vector3, float)[Steps + 1];
    private long predictedFrame = -1;
    private float untilTheirs; // seconds until an opponent has the ball

    /// <summary>Seconds until a player can reach the ball.</summary>
    public float After(SoccerPlayer man)
    {
        Predict();
        Vector3 from = man.PlaceIn(LooseBall.TurnsRound);
        bool isOutOfIt = man.Controller.IsBeaten || man.Controller.IsOnTheGround;
        float starts = IsFelled(man) ? LooseBall.FindsHisFeet : LooseBall.TurnsRound;
        for (int i = isOutOfIt ? (int)(LooseBall.FindsHisFeet / Step) : 0; i <= Steps; i++)
        {
            float time = i * Step, loses = starts + (ComesFromBehind(from, i) ? FromBehindDelay : 0);
            float reach = MathF.Max(0, time - loses) * AbstractController.SprintPace + (time < untilTheirs ? LegReach : TackleReach);
            if (way[i].Y < PhysicsBallMovement.ChestHigh && Beside(from, i) < reach) return time;
        }
        return Never + Vector3.Distance(from, way[Steps]) / AbstractController.SprintPace;
    }

    /// <summary>The player has to get up first. Not so while he slides for the ball and may still win it.</summary>
    public static bool IsFelled(SoccerPlayer man) => man.Controller.IsOnTheGround && !man.MayWinBySlide;

    /// <summary>The carrier's body is between the player and the ball at this step.</summary>
    private bool ComesFromBehind(Vector3 from, int i) => i * Step >= untilTheirs && i < Steps && Vector3.Dot(way[i + 1] - way[i], from - way[i]) < 0;

    /// <summary>Seconds until an opponent has the ball; 0 if one has it now.</summary>
    public float UntilTheirs
    {
        get
        {
            Predict();
            return untilTheirs;
        }
    }

    /// <summary>The ball's position after so many seconds. The camera uses it too.</summary>
    public Vector3 In(float seconds)
    {
        Predict();
        return way[Math.Clamp((int)(seconds / Step), 0, Steps)];
    }

    /// <remarks>PERF: once a frame, for everybody who asks.</remarks>
    private void Predict()
    {
        if (predictedFrame == Time.Frame) return;
        predictedFrame = Time.Frame;
        Continue(0, Ball!.Position);
        (SoccerPlayer? carrier, int taken) = Ball.Owner is SoccerPlayer owner ? (owner, 0) : FlyUntilTaken();
        untilTheirs = carrier == null ? Never : taken * Step;
        if (carrier != null) GoOnWith(carrier, taken);
    }

    private void Continue(int i, Vector3 at)
    {
        way[i] = at;
        Vector3 from = way[Math.Max(0, i - 1)].Flat(), step = at.Flat() - from;
        ground[i] = (from, step, step.LengthSquared());
    }

    /// <returns>The opponent who takes the ball, and at which step.</returns>
    private (SoccerPlayer? Taker, int At) FlyUntilTaken()
    {
        PhysicsBallMovement.Course course = new(Ball!.Movement);
        for (int i = 0; i <= Steps; i++)
        {
            while (course.After < i * Step && course.GoesOn()) { }
            Continue(i, course.At);
            if (TakerAt(i) is { } taker) return (taker, i);
        }
        return default;
    }

    /// <summary>The carrier goes on as he runs now, and turns towards the goal. A goalkeeper stays where he is.</summary>
    private void GoOnWith(SoccerPlayer carrier, int first)
    {
        Vector3 runs = Ball!.HasOwner ? carrier.WayIn(1) : default;
        Vector3 goal = new(PitchMeasures.HalfLength * (carrier.ParentTeam?.FieldSide.Attack() ?? 0), 0, 0);
        for (int i = first; i < Steps; i++)
        {
            Vector3 toGoal = carrier.Type == FieldObjectType.FieldPlayer ? (goal - way[i]).Flat().Normalized() * CarrierPace : default;
            float turned = MathF.Min(1, (i - first) * Step / TurnsToGoalWithin);
            Continue(i + 1, (way[i] + Vector3.Lerp(runs, toGoal, turned) * Step) with { Y = Core.BallZeroY });
        }
    }

    /// <summary>The opponent who can have the ball at this step.</summary>
    private SoccerPlayer? TakerAt(int i)
    {
        float after = i * Step;
        if (way[i].Y > PhysicsBallMovement.ChestHigh || OtherTeam(Player?.ParentTeam) is not { } opponents) return null;
        float runs = MathF.Max(0, after - LooseBall.TurnsRound) * AbstractController.SprintPace + LegReach;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man is { Controller.ReachesForBall: true } && !(man == Ball!.PreviousOwner && after < LooseBall.FindsHisFeet)
                && Beside(man.PlaceIn(MathF.Min(after, LooseBall.TurnsRound)), i) < runs) return man;
        return null;
    }

    /// <summary>How near the ball comes to a place during the last step. A fast ball may pass a player between two steps.</summary>
    private float Beside(Vector3 place, int i)
    {
        (Vector3 from, Vector3 step, float squared) = ground[i];
        Vector3 there = place.Flat() - from;
        float part = step == default ? 0 : Mathx.Clamp01(Vector3.Dot(there, step) / squared);
        return (there - step * part).Length();
    }
}
