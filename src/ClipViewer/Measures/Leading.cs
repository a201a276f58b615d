using Corvane.Dravolin.Foundation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether passes to running players go into their run or behind them, and whether they get past an opponent right in front of the passer.
/// </summary>
internal sealed class Leading(MatchWatch match)
{
    private const float Runs = 6; // units per second; faster players are running
    private const float TurnsBack = 1.5f; // units; a ball this far behind him makes him turn back

    private static readonly SortedDictionary<string, (int Won, int Of)> Cases = [];
    private static readonly List<string> WentWrong = [];

    private SoccerPlayer? passer, receiver;
    private string? waits, past;

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        if (ball.Owner is SoccerPlayer owner)
        {
            Count(waits, owner);
            Count(past, owner);
            if (past != null && owner.ParentTeam != passer!.ParentTeam) WentWrong.Add($"{match.Name}@{now:0.0} {past}");
            waits = past = null;
            if (owner.PassTarget is { } target) (passer, receiver) = (owner, target);
        }
        else if (receiver != null && ball.IsPassed && ball.PreviousOwner == passer)
        {
            Vector3 run = receiver.Object.Forward * receiver.Controller.RealAvgSpeed;
            float ahead = run.Length() < Runs ? 0 : Vector3.Dot((ball.Target - receiver.Position).Flat(), run.Normalized());
            string where = run.Length() < Runs ? "he stands" : run.X * receiver.ParentTeam!.FieldSide.Attack() < 0 ? "he jogs back" : ahead < -TurnsBack ? "behind him" : "into his run";
            waits = $"{(passer!.IsPlayerControlled ? "user" : "computer")}, {where}";
            if (passer.IsPlayerControlled && where == "behind him") WentWrong.Add($"{match.Name}@{now:0.0} ({-ahead:0})");
            past = passer.IsPlayerControlled ? WhoBars(game, ball.Position.Flat(), receiver.Position.Flat()) : null;
            receiver = null;
        }
    }

    private void Count(string? what, SoccerPlayer owner)
    {
        if (what == null) return;
        (int won, int of) = Cases.GetValueOrDefault(what);
        Cases[what] = (won + (owner.ParentTeam == passer!.ParentTeam ? 1 : 0), of + 1);
    }

    /// <summary>Describes an opponent who stands in the way of the pass, and how far from the ball.</summary>
    private string? WhoBars(Game game, Vector3 ball, Vector3 mate)
    {
        const float leg = 1.7f, farthest = 12, step = 3;
        Vector3 way = (mate - ball).Normalized();
        float nearest = game.OtherTeam(passer!.ParentTeam!)!.Players.Select(p => p!.Position.Flat() - ball)
            .Where(to => Vector3.Dot(to, way) is > 0 and < farthest && (to - way * Vector3.Dot(to, way)).Length() < leg)
            .Select(to => to.Length()).DefaultIfEmpty(float.MaxValue).Min();
        if (nearest > farthest || nearest > Vector3.Distance(ball, mate) - leg) return null;
        return $"user, past a man {MathF.Floor(nearest / step) * step:00} units ahead{((mate - ball).Length() < 32 ? "" : ", far off")}";
    }

    public static void Tell()
    {
        foreach ((string what, (int won, int of)) in Cases) Console.WriteLine($"{what,-46}{of,5} x, {(float)won / of:0%} arrive");
        Console.WriteLine(string.Join(", ", WentWrong.Take(40)));
    }
}
