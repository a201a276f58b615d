/*
 * Follows whoever carries the ball and counts two things: attacks by the user's team that get from
 * beyond Starts to within BeforeKeeper, and long runs by a single opponent. Watch runs once a
 * frame, hands each carrier to WatchOpponents, and then starts, ends or completes the attack in
 * now. The tallies are static and add up over all instances until Tell prints them.
 */
using Corvane.Dravolin.Foundation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How often the user's team brings the ball from its own half to the opponents' goalkeeper, right after a kick-off and otherwise. And how often one of
/// his opponents carries it far across the pitch alone.
/// </summary>
internal sealed class Solos(MatchWatch match)
{
    // Units from the opponents' goal line.
    private const float Starts = 85;
    private const float BeforeKeeper = 34;

    private sealed class Attacks
    {
        public int Total, Through;
        public double Seconds;
        public readonly List<string> When = [];
    }

    private static readonly Attacks KickOffs = new(), Others = new();

    /// <summary>
    /// The tally that the running attack belongs to, or null while there is none.
    /// </summary>
    private Attacks? now;
    private double since;
    /// <summary>
    /// Stays set through the break until an attack starts or an opponent has the ball, so only the
    /// first attack after a kick-off counts as such.
    /// </summary>
    private bool awaitsKickOff = true;

    private const float FarAlone = 50; // units that one opponent has carried the ball
    private static readonly List<string> Alone = [];
    private static int opponentsWithBall;
    private SoccerPlayer? opponent;
    private Vector3 from;
    private bool isFar;

    private void WatchOpponents(SoccerPlayer carrier, double time)
    {
        // A man who loses the ball and gets it back before anybody else has it continues his run
        // from the old place.
        if (carrier != opponent)
        {
            (opponent, from, isFar) = (carrier, carrier.Position, false);
            if (!carrier.ParentTeam!.IsPlayerControlled) opponentsWithBall++;
        }
        // The distance is a straight line from where he got the ball, and isFar lets each run
        // count once.
        if (isFar || carrier.ParentTeam!.IsPlayerControlled || Vector3.Distance(from, carrier.Position) < FarAlone) return;
        isFar = true;
        Alone.Add($"{match.Name}@{time:0.0}");
    }

    public void Watch(Game game, double time, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn)
        {
            (now, awaitsKickOff) = (null, awaitsKickOff || game.State == GameState.Kickoff);
            return;
        }
        if (game.Ball.Owner is not SoccerPlayer { ParentTeam: { } team } carrier) return;
        // The user's men are passed on too, so that an opponent who wins the ball back from them
        // starts a new case.
        WatchOpponents(carrier, time);
        if (!team.IsPlayerControlled)
        {
            (now, awaitsKickOff) = (null, false);
            return;
        }
        // Attack() turns X towards the goal that the team attacks, so left shrinks as the carrier
        // advances, whichever side it plays on.
        float left = PitchMeasures.HalfLength - carrier.Position.X * team.FieldSide.Attack();
        // A ball won nearer than Starts begins no attack unless it is carried or passed back
        // beyond that line.
        if (now == null && left > Starts)
        {
            (now, since) = (awaitsKickOff ? KickOffs : Others, time);
            now.Total++;
            awaitsKickOff = false;
        }
        if (now == null || left > BeforeKeeper) return;
        now.Through++;
        // Only completed attacks add their time, which is why Tell divides by Through and not by
        // Total.
        now.Seconds += time - since;
        now.When.Add($"{match.Name}@{since:0.0}-{time:0.0}");
        now = null;
    }

    public static void Tell()
    {
        foreach ((string name, Attacks a) in new[] { ("after a kick-off", KickOffs), ("otherwise", Others) })
            Console.WriteLine($"{name,16}: before the goalkeeper in {a.Through} of {a.Total} attacks ({(float)a.Through / Math.Max(1, a.Total):0%}), "
                + $"after {a.Seconds / Math.Max(1, a.Through):0.0} s; {string.Join(", ", a.When.Take(12))}");
        Console.WriteLine($"{"opponents",16}: carried it {FarAlone} units alone in {Alone.Count} of {opponentsWithBall} cases ({(float)Alone.Count / Math.Max(1, opponentsWithBall):0%}); "
            + string.Join(", ", Alone.Take(12)));
    }
}
