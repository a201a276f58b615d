/*
 * Measures the playing time from when a computer-led side holds the ball until it shoots; Watch
 * adds each wait to a list shared by the instances, and Tell sums them up.
 */
namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Whether opponents who have won the ball soon get to a shot while the user does nothing.</summary>
internal sealed class HandsOff(string match)
{
    private const float Soon = 15; // seconds of play

    private static readonly List<(float Seconds, string When)> Waits = [];

    /// <summary>
    /// Seconds waited so far; negative while no wait runs.
    /// </summary>
    private float waits = -1;
    private double since;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, Ball: var ball }) return;
        SoccerPlayer? last = (ball.Owner ?? ball.PreviousOwner) as SoccerPlayer;
        bool isTheirs = last?.ParentTeam is { IsPlayerControlled: false };
        if (waits < 0 && isTheirs && ball.HasOwner) (waits, since) = (0, now);
        if (waits < 0) return;
        // Stoppages returned above, so they add nothing. Losing the ball to the user's side
        // doesn't reset the wait; it runs on until the opponents shoot.
        waits += dt;
        if (!isTheirs || ball is not { HasOwner: false, IsShot: true }) return;
        Waits.Add((waits, $"{match}@{since:0.0}"));
        waits = -1;
    }

    public static void Tell()
    {
        IEnumerable<string> late = Waits.Where(w => w.Seconds > Soon).OrderByDescending(w => w.Seconds).Select(w => $"{w.When} ({w.Seconds:0} s)");
        Console.WriteLine($"{Waits.Count} shots, {Waits.Average(w => w.Seconds):0.0} s after they got the ball; "
            + $"{late.Count()} later than {Soon} s: {string.Join(", ", late.Take(12))}");
    }
}
