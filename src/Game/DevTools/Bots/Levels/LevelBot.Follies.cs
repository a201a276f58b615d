namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>
/// The wild bot often begins an attempt well, and then does one foolish thing after another. This sooner or later finds every way in which an attempt
/// can end, including those that need a good start.
/// </summary>
public sealed partial class LevelBot
{
    private const float LongestSense = 8; // seconds before the first folly
    private const float LongestFolly = 5; // seconds of a folly
    private const float ChangesCourse = 0.06f; // chance of a new direction at each look

    private enum Folly { StandsStill, RunsOff, Passes, Shoots, PlaysTricks, DribblesIn }

    private Folly folly;
    /// <summary>When he stops being sensible, and when the next folly begins, in seconds of the attempt.</summary>
    private float sense, nextFolly;
    private Vector3 course;

    /// <summary>Half of his attempts are foolish from the start.</summary>
    private void ThinkAnew() => (sense, nextFolly) = (Random.Range(-LongestSense, LongestSense), 0);

    private void DoSomethingFoolish()
    {
        if (Seconds > nextFolly)
        {
            (folly, nextFolly) = ((Folly)Random.Range(0, 6), Seconds + Random.Range(0.5f, LongestFolly));
            Sprint(on: false);
        }
        if (course == default || Random.Value < ChangesCourse) course = SomeWay();
        switch (folly)
        {
            case Folly.StandsStill: Stand(); break;
            case Folly.RunsOff: Run(course); break;
            case Folly.Passes: PassTo(Me.Position + SomeWay() * Random.Range(5f, 150), Random.Value); break;
            case Folly.Shoots:
                if (!Touches) Run(course); // one finger is enough
                ShootAt(Ball.Position + SomeWay() * 30, Random.Value);
                break;
            case Folly.PlaysTricks: Run(course); Trick(); break;
            case Folly.DribblesIn: RunRoundKeeper(); break;
        }
    }

    /// <summary>Dribbles the ball over the goal line.</summary>
    private void RunRoundKeeper()
    {
        const float SeesHim = 16, Aside = 7;
        Vector3 goal = new(104, 0, Math.Clamp(Me.Position.Z, -Aside, Aside));
        if (Game.Data!.TeamB.Players is [{ } keeper, ..] && IsNear(keeper.Position, SeesHim) && keeper.Position.X > Me.Position.X)
            goal = keeper.Position + new Vector3(0, 0, keeper.Position.Z > Me.Position.Z ? -Aside : Aside);
        Sprint(on: true);
        Run(goal - Me.Position);
    }

    private Vector3 SomeWay() => Vector3.Transform(Vector3.UnitX, Mathx.Turn(Random.Range(-180f, 180)));
}
