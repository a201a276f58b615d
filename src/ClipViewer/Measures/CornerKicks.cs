/*
 * Follows each corner from the kick to its outcome and sums up the outcomes for the user's side
 * and the computer's. Watch notices when the game leaves the corner state and calls Begin, which
 * counts the attackers near the goal; later calls note the first player at the ball, until End
 * closes the kick. The kicks of all matches share one static list, which Tell prints.
 */
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Teams;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What comes of corners: who gets to the ball first, and how many goals follow. And how much room the attackers have.</summary>
internal sealed class CornerKicks(MatchWatch match)
{
    private const float Followed = 8; // seconds after the kick in which a goal counts
    private const float Edge = 45; // units from the goal line: attackers nearer than this are counted
    private const float Free = 8; // units without an opponent

    private sealed record Kick(string Whose, string When, int Near, int Unmarked)
    {
        public string First { get; set; } = "nobody";
        /// <summary>
        /// Stays empty if watching stops before End is called; Tell then lists the kick without an
        /// outcome.
        /// </summary>
        public string End { get; set; } = "";
    }

    private static readonly List<Kick> All = [];

    private bool waits;
    private double kicked;
    private Kick? kick;
    private Team? takers;
    /// <summary>
    /// Goals of both teams together at the kick, so a goal by either one raises the sum.
    /// </summary>
    private int goals;

    public void Watch(Game game, double now, float _)
    {
        if (game.State == GameState.Corner) waits = true;
        else if (waits)
        {
            waits = false;
            Begin(game, now);
        }
        if (kick == null) return;
        // Without an owner, a player off whom the ball bounced counts as first. Once set, the name
        // stays.
        if (kick.First == "nobody" && (game.Ball.Owner ?? (game.Ball.WasReflected ? game.Ball.PreviousOwner : null)) is SoccerPlayer first)
            kick.First = first.Type == FieldObjectType.Goalkeeper ? "the goalkeeper" : first.ParentTeam == takers ? "an attacker" : "a defender";
        // Tested before IsPlaying, so that a goal that also stops play isn't counted as out of
        // play.
        if (game.Score.HomeScore + game.Score.AwayScore > goals) End("goal");
        else if (!game.IsPlaying) End("out of play");
        else if (now - kicked > Followed) End(game.Ball.Owner?.ParentTeam == takers ? "still theirs" : "cleared");
    }

    private void Begin(Game game, double now)
    {
        // The last owner is taken for the kicker. Without one, the corner isn't recorded.
        if (game.Ball.PreviousOwner?.ParentTeam is not { } team) return;
        (takers, kicked, goals) = (team, now, game.Score.HomeScore + game.Score.AwayScore);
        // Attack() turns X into the direction of attack, so the same distance to the goal line
        // works for both sides. The kicker himself is left out.
        SoccerPlayer[] near = [.. team.Players.OfType<SoccerPlayer>().Where(p => p != game.Ball.PreviousOwner
            && PitchMeasures.HalfLength - p.Position.X * team.FieldSide.Attack() < Edge)];
        int unmarked = near.Count(p => game.OtherTeam(team)!.Players.Min(q => Vector3.Distance(q!.Position, p.Position)) > Free);
        // The list holds the same object as kick, so what Watch and End set later shows up in
        // Tell.
        All.Add(kick = new Kick(team.IsPlayerControlled ? "the user's" : "the computer's", $"{match.Name}@{now:0.0}", near.Length, unmarked));
    }

    private void End(string how)
    {
        kick!.End = how;
        kick = null;
    }

    public static void Tell()
    {
        foreach (var side in All.GroupBy(k => k.Whose))
        {
            int count = side.Count();
            Console.WriteLine($"{count,4} x  {side.Key} corners: {side.Count(k => k.End == "goal") * 100f / count:0} of 100 are goals; "
                + $"when they are kicked, {side.Average(k => k.Unmarked):0.0} of {side.Average(k => k.Near):0.0} attackers in front of the goal are free");
            foreach (var fate in side.GroupBy(k => $"{k.First} first, {k.End}").OrderByDescending(f => f.Count()))
                Console.WriteLine($"{fate.Count(),11} x  {fate.Key,-36} {string.Join(", ", fate.Take(10).Select(k => k.When))}");
        }
    }
}
