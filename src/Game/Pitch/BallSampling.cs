using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Records the table of flights, from which penalties are predicted, by kicking the game's own ball in an empty world. It takes a few hundredths of a
/// second, so the table always fits the ball, however it is tuned.
/// </summary>
public static class BallSampling
{
    private const float LowestAngle = 5; // degrees
    private const float HighestAngle = 40;
    private const float LeastPower = 0.1f; // and the step to the next power
    /// <summary>Units. Keys are left out as long as a straight line is this close to the flight.</summary>
    private const float Precision = 0.03f;

    private static TrajectorySampleData? recorded;

    public static TrajectorySampleData TrajectoryData => recorded ??= Record(World.Current);

    public static TrajectorySampleData Record(World here)
    {
        var meadow = new World();
        SphereBody ball = PitchBuilder.BuildMeadow(meadow);
        var table = new TrajectorySampleData();
        for (int power = 1; power <= 10; power++)
            for (float angle = LowestAngle; angle <= HighestAngle; angle += TrajectorySampleData.AngleDelta)
                table.AddData(Fly(meadow, ball, angle, power * LeastPower));
        here.MakeCurrent();
        return table;
    }

    private static TrajectorySample Fly(World meadow, SphereBody ball, float angle, float power)
    {
        ball.IsKinematic = true; // switched on and off again to reset its movement
        ball.Object.Position = new Vector3(0, PitchMeasures.BallRadius, 0);
        ball.IsKinematic = false;
        ball.Velocity = PhysicsBallMovement.AngleKick(angle, power);
        List<(float Time, float Value)> way = [(0, 0)], height = [(0, PitchMeasures.BallRadius)];
        for (int step = 1; !ball.IsSleeping; step++)
        {
            meadow.Physics.Step(Clock.DefaultFixedStep);
            Vector3 p = ball.Object.Position;
            way.Add((step * Clock.DefaultFixedStep, p.X));
            height.Add((step * Clock.DefaultFixedStep, p.Y));
        }
        return new TrajectorySample(angle, power, ball.Object.Position.X, Thin(way), Thin(height));
    }

    /// <summary>Each straight line reaches as far as it stays close to all the samples it replaces.</summary>
    private static Curve Thin(List<(float Time, float Value)> samples)
    {
        List<(float Time, float Value)> keys = [samples[0]];
        int from = 0;
        float least = float.NegativeInfinity, most = float.PositiveInfinity;
        for (int i = 1; i < samples.Count; i++)
        {
            float time = samples[i].Time - samples[from].Time, rise = samples[i].Value - samples[from].Value;
            if (rise / time < least || rise / time > most)
            {
                from = i - 1;
                keys.Add(samples[from]);
                (least, most) = (float.NegativeInfinity, float.PositiveInfinity);
                (time, rise) = (samples[i].Time - samples[from].Time, samples[i].Value - samples[from].Value);
            }
            least = MathF.Max(least, (rise - Precision) / time);
            most = MathF.Min(most, (rise + Precision) / time);
        }
        keys.Add(samples[^1]);
        return new Curve([.. keys]);
    }
}
