/*
 * Drives one footballer through 99 passes along the X axis, aimed from 3 to 101 units away in
 * steps of one. Work resets the man and the ball before each pass, samples the flight once per
 * frame, and adds a row to passes. WriteInto can pick rows by index because they are in order of
 * the aimed distance.
 */
using System.Text.Json.Nodes;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>A player passes over longer and longer distances. Measures how long each pass takes and how high it flies.</summary>
public sealed class ShotTest : TrainingGround
{
    private const float Nearest = 3, Farthest = 101;
    private static readonly Vector3 Spot = new(-60, 0, 0);

    private readonly JsonArray passes = [];

    /// <summary>
    /// Row 0 belongs to 3 units, so the pass over 15 units is at index 12. Distances not reached
    /// yet are left out. Rows are cloned because a JsonNode can have only one parent.
    /// </summary>
    public override void WriteInto(JsonObject report)
    {
        report["passes"] = passes.Count;
        // The most common passes: to the next player, across the centre circle, and over half the pitch.
        foreach (int far in (ReadOnlySpan<int>)[15, 35, 90])
            if (passes.ElementAtOrDefault(far - (int)Nearest) is { } pass) report[$"pass{far}"] = pass.DeepClone();
    }

    protected override IEnumerator<Wait> Work()
    {
        SoccerPlayer man = AddMan(Spot, 90);
        for (float far = Nearest; far <= Farthest; far++)
        {
            man.StopAll(true);
            man.SetPosition(Spot, useDefaultY: true);
            man.SetAngle(90);
            PutBall(Spot);
            man.GiveBall(Ball);
            yield return Wait.Seconds(0.3f);
            man.SetShotPower(1);
            man.PassBall(man.Position + Vector3.UnitX * far);
            // Time and distance count from the first movement, so the wait before the kick isn't
            // measured.
            yield return Wait.Until(() => Ball.IsMoving);
            Vector3 from = Ball.Position;
            double start = Time.Now;
            float highest = 0;
            while (Ball.IsBallMovingToTarget)
            {
                highest = Math.Max(highest, Ball.Position.Y);
                yield return Wait.Frame;
            }
            passes.Add(new JsonObject
            {
                ["dist"] = MathF.Round((Ball.Position - from).Flat().Length(), 2),
                ["time"] = Math.Round(Time.Now - start, 2), ["maxY"] = MathF.Round(highest, 2),
            });
        }
        Workbench.Write(Folder, "passes", passes.DeepClone());
        IsOver = true;
    }
}
