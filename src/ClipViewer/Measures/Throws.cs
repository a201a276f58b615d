using Corvane.Dravolin.Foundation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// What happens after a goalkeeper plays the ball out: who gets it, and whether he loses it at once. And whether opponents could guess where it goes.
/// </summary>
internal sealed class Throws(MatchWatch match)
{
    private const float AtOnce = 3.5f; // seconds; a receiver who has it this long has kept the ball
    private const float Followed = 8; // seconds for which a ball is watched
    private const float Far = 62; // units
    private const float SameSpot = 12; // units between two balls that come down at the same spot

    private const string Kept = "kept", PlayedOn = "played on";

    /// <param name="To">Where it comes down, seen from the goalkeeper's own goal.</param>
    private sealed record Played(string How, Vector2 To, bool IsLong, string When)
    {
        public string Fate { get; set; } = "";
    }

    private static readonly List<Played> All = [];

    private SoccerPlayer? keeper, receiver;
    private bool isGoalKick;
    private double thrown, got;
    private Played? played;

    public void Watch(Game game, double now, float _)
    {
        if (game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper } holder)
        {
            isGoalKick = game.IsKickIn || game.State == GameState.BrankarKickIn || (isGoalKick && keeper == holder && played == null);
            (keeper, receiver, thrown, played) = (holder, null, now, null);
        }
        else if (keeper != null && (now - thrown > Followed || game.IsThrowIn)) End("out of play, or nobody's");
        if (keeper is not { ParentTeam: { } team }) return;
        if (played == null && game.Ball is { HasOwner: false } ball)
        {
            Vector3 to = ball.Target;
            float room = game.OtherTeam(team)!.Players.Min(p => Vector3.Distance(p!.Position, to));
            played = new Played(
                $"{(team.IsPlayerControlled ? "the user's" : "the computer's")} {(isGoalKick ? "goal kicks" : "balls from the hands")}",
                new Vector2(to.X * team.FieldSide.Attack(), to.Z), Vector3.Distance(to, keeper.Position) > Far,
                $"{match.Name}@{now:0.0} ({room:0} units free)");
        }
        if (game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } owner) return;
        if (owner.ParentTeam != team) End(receiver == null ? "cut out" : "robbed at once");
        else if (receiver == null) (receiver, got) = (owner, now);
        else if (owner != receiver) End(PlayedOn);
        else if (now - got > AtOnce) End(Kept);
    }

    private void End(string fate)
    {
        if (played != null) All.Add(played);
        played?.Fate = fate;
        (keeper, played) = (null, null);
    }

    public static void Tell()
    {
        foreach (var kind in All.GroupBy(p => p.How).OrderBy(k => k.Key))
        {
            int count = kind.Count(), same = kind.Max(p => kind.Count(q => Vector2.Distance(p.To, q.To) < SameSpot));
            Console.WriteLine($"{count,4} x  {kind.Key}: the team keeps {kind.Count(p => p.Fate is Kept or PlayedOn) * 100 / count} %, "
                + $"{kind.Count(p => p.IsLong) * 100 / count} % are long, {same * 100 / count} % come down at the same spot");
            foreach (var fate in kind.GroupBy(p => p.Fate).OrderByDescending(f => f.Count()))
                Console.WriteLine($"{fate.Count(),11} x  {fate.Key,-26} {string.Join(", ", fate.Take(12).Select(p => p.When))}");
        }
    }
}
