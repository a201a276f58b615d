using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>Predicts every shot: where and when it passes the goalkeeper, whether it reaches the line and whether it goes in.</summary>
public sealed partial class Branka
{
    private const int MostSteps = 1000;
    /// <summary>The keeper reaches for the ball on the pitch side of the line.</summary>
    private const float LastReach = PitchMeasures.HalfLength - 0.44f;

    private TrajectoryQuery? query;

    /// <param name="HitPos">Where the ball passes the keeper's line.</param>
    /// <param name="Time">Seconds until then.</param>
    /// <param name="Pace">Its velocity there.</param>
    /// <param name="CezBranu">The ball crosses the goal line.</param>
    public readonly record struct Prediction(Vector3 HitPos, float Time, Vector3 Pace, bool CezBranu, bool IsGoal);

    private void OnBallTrajectory(Vector3 from, Vector3 velocity, float angle, float power)
    {
        if (Brankar is not { IsDummy: false } keeper || brankarController == null || ball == null) return;
        GameState? state = Game?.State;
        bool kicksCount = Game is { IsMatch: true }
            && state is not (GameState.Match or GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick);
        bool isHisOwn = ball.PreviousOwner is { } kicker && kicker.ParentTeam == keeper.ParentTeam && (!ball.WasReflected || kicker == keeper);
        if (Vector3.Dot(Forward, velocity) >= 0) return;

        Prediction p = state == GameState.PenaltyAttacking
            ? PredictTrajectoryByData(from, velocity, angle * Mathx.Rad2Deg, power)
            : PredictTrajectory(from, velocity);
        if (!kicksCount && isHisOwn && !GoesInBeside(keeper, p)) return;
        // At a penalty the user decides where his keeper dives.
        if (state == GameState.PenaltyDefending && keeper.ParentTeam is { IsPlayerControlled: true })
            brankarController.SetFocusPointRaw(p.HitPos, p.Time, p.IsGoal, p.CezBranu);
        else brankarController.SetFocusPoint(p.HitPos, p.Time, p.IsGoal, p.CezBranu);
    }

    /// <summary>A team-mate's ball to the keeper is a pass. One that goes past him into the goal must be saved like any shot.</summary>
    private static bool GoesInBeside(SoccerPlayer keeper, Prediction p)
    {
        const float takesStanding = 2; // units
        return p.IsGoal && (p.HitPos - keeper.Position).Flat().LengthSquared() > takesStanding * takesStanding;
    }

    /// <summary>Simulates the flight, including bounces on the grass.</summary>
    public Prediction PredictTrajectory(Vector3 position, Vector3 velocity)
    {
        const float dt = Clock.DefaultFixedStep;
        Vector3 gravity = FootballMath.BallGravity, roll = default;
        float drag = ball!.Movement.DragKoef, rolling = ball.Movement.Body.Rolling;
        var watch = new LineWatch(this, position, velocity);
        for (int i = 0; i < MostSteps; i++)
        {
            Vector3 before = position;
            Flight.Step(ref position, ref velocity, gravity, drag, dt);
            if (velocity.LengthSquared() < 0.025f) return watch.End(position);
            FootballMath.TouchGround(before, ref position, ref velocity, ref roll, rolling, dt);
            if (watch.Passes(before, position, dt)) return watch.AtGoalLine(before);
        }
        return watch.End(position);
    }

    /// <summary>Like <see cref="PredictTrajectory"/>, but from recorded flights.</summary>
    public Prediction PredictTrajectoryByData(Vector3 position, Vector3 velocity, float angle, float power)
    {
        const float dt = Clock.DefaultFixedStep;
        query ??= new TrajectoryQuery();
        BallSampling.TrajectoryData.QueryData(angle, Math.Clamp(power, 0.1f, 1), query);
        var watch = new LineWatch(this, position, velocity);
        Vector3 start = position, way = velocity.Flat().Normalized(), before = position;
        for (float t = dt; query.QueryX(t, out float x) && query.QueryY(t, out float y); t += dt)
        {
            Vector3 now = (start + way * x) with { Y = y };
            if (watch.Passes(before, now, dt)) return watch.AtGoalLine(before);
            before = now;
        }
        return watch.End(before);
    }

    /// <summary>
    /// Where the shot crosses the line along which the keeper moves. In open play that line is square to the ball, which he faces. Otherwise it runs
    /// along the goal, or, if he has left his base, square to the way he came.
    /// </summary>
    private bool IntersectWithGoalkeeper(out Vector3 intersection, Vector3 start, Vector3 velocity)
    {
        Vector3 keeper = Brankar!.Position.Flat(), fromBase = keeper - Brankar.Controller.BasePosition.Flat();
        bool inPlay = Game is { IsMatch: true, State: GameState.Match };
        bool strays = fromBase.LengthSquared() > MathF.Max(StrafeDiameter * StrafeDiameter, 1);
        Vector3 line = inPlay ? Vector3.Cross(Vector3.UnitY, (start.Flat() - keeper).Normalized())
            : strays ? Vector3.Cross(Vector3.UnitY, fromBase.Normalized()) : Right;
        bool meet = FootballMath.LineLineIntersection(out intersection, start.Flat(), velocity.Flat(), keeper, line);
        if (!inPlay || (meet && MathF.Abs(intersection.X) < LastReach)) return meet;
        var lastLine = new Vector3(IsLeft ? -LastReach : LastReach, 0, 0);
        return FootballMath.LineLineIntersection(out intersection, start.Flat(), velocity.Flat(), lastLine, Right);
    }

    /// <summary>Follows a predicted flight past the keeper's line to the goal line.</summary>
    private struct LineWatch
    {
        private readonly Branka goal;
        private readonly Vector3 start, crossing;
        private readonly bool hasKeeperLine;
        private readonly float reach;
        private Vector3 hit, pace;
        private float time;
        private bool crossed;

        public LineWatch(Branka goal, Vector3 start, Vector3 velocity)
        {
            (this.goal, this.start) = (goal, start);
            hasKeeperLine = goal.Brankar != null && goal.IntersectWithGoalkeeper(out crossing, start, velocity);
            reach = (crossing - start).Flat().LengthSquared();
        }

        /// <returns>Whether this step reaches the goal line.</returns>
        public bool Passes(Vector3 before, Vector3 now, float dt)
        {
            if (goal.IsGoalX(now)) return true;
            if (crossed) return false;
            pace = (now - before) / dt;
            if (!hasKeeperLine) return false;
            if ((now - start).Flat().LengthSquared() < reach)
            {
                time += dt;
                return false;
            }
            crossed = true;
            if (!FootballMath.LinePlaneIntersection(out hit, before, (now - before).Normalized(), -goal.Forward, crossing)) hit = now;
            return false;
        }

        /// <summary>Uses the position one step before the line, which is the last that the keeper can react to.</summary>
        public Prediction AtGoalLine(Vector3 before) => Result(before, true, goal.IsGoal(before));

        public Prediction End(Vector3 last) => Result(last, false, false);

        private Prediction Result(Vector3 last, bool reachesLine, bool isGoal)
        {
            if (hasKeeperLine && !crossed) hit = last;
            hit.X = goal.IsLeft ? MathF.Max(hit.X, -LastReach) : MathF.Min(hit.X, LastReach);
            return new Prediction(hit, time, pace, reachesLine, isGoal);
        }
    }
}
