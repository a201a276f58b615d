namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// Helps with slides by keys, which only know eight directions: a player who slides in time turns to where he will meet the opponent.
/// </summary>
internal sealed class SlideHelp
{
    private const float Ahead = 3; // units in front of the runner where the slide meets him
    private const float Within = 9; // distance from which slides are helped

    private bool slid;

    public static Vector3 Meeting(SoccerPlayer runner) => runner.Position + runner.Object.Forward * Ahead;

    /// <summary>Call this every frame.</summary>
    public void Watch(SoccerPlayer me, SoccerPlayer runner)
    {
        bool slides = me.State == PlayerState.Tackling;
        if (slides && !slid && Vector3.Distance(me.Position, runner.Position) < Within) me.Controller.LookAt(Meeting(runner));
        slid = slides;
    }
}
