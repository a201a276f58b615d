namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What happens after a goalkeeper plays the ball out: who gets it, and whether he loses it at once.</summary>
internal sealed class Throws(MatchWatch match)
{
    private const float AtOnce = 3.5f; // seconds; a receiver who has it this long has kept the ball
    private const float Followed = 8; // seconds for which a ball is watched

    private static readonly SortedDictionary<string, (int Count, List<string> When)> Fates = [];

    private SoccerPlayer? keeper, receiver;
    private double thrown, got;
    private string how = "";

    public void Watch(Game game, double now, float _)
    {
        if (game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper } holder) (keeper, receiver, thrown, how) = (holder, null, now, "");
        else if (keeper != null && (now - thrown > Followed || game.IsThrowIn)) End("out of play, or nobody's");
        if (keeper is not { ParentTeam: { } team }) return;
        if (how == "" && game.Ball is { HasOwner: false } ball)
        {
            Vector3 to = ball.Target;
            float room = game.OtherTeam(team)!.Players.Min(p => Vector3.Distance(p!.Position, to));
            how = $"{(team.IsPlayerControlled ? "the user's" : "the computer's")}, {(Vector3.Distance(to, keeper.Position) < 62 ? "near" : "far")}";
            place = $"{match.Name}@{now:0.0} ({room:0} units free)";
        }
        if (game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } owner) return;
        if (owner.ParentTeam != team) End(receiver == null ? "cut out" : "robbed at once");
        else if (receiver == null) (receiver, got) = (owner, now);
        else if (owner != receiver) End("played on");
        else if (now - got > AtOnce) End("kept");
    }

    private string place = "";

    private void End(string fate)
    {
        string key = $"{how}: {fate}";
        (int count, List<string> when) = Fates.GetValueOrDefault(key, (0, []));
        when.Add(place);
        Fates[key] = (count + 1, when);
        keeper = null;
    }

    public static void Tell()
    {
        foreach ((string what, (int count, List<string> when)) in Fates)
            Console.WriteLine($"{count,4} x  {what,-40} {string.Join(", ", when.Take(12))}");
    }
}
