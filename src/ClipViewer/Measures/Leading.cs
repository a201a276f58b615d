using Corvane.Dravolin.Foundation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Whether a pass to a man who runs is played into his run, or behind his back.</summary>
internal sealed class Leading(MatchWatch match)
{
    /// <summary>Units a second from which he runs, and units behind him from which he has to turn back.</summary>
    private const float Runs = 6, TurnsBack = 1.5f;

    private static readonly SortedDictionary<string, (int Won, int Of)> Cases = [];
    private static readonly List<string> Behind = [];

    private SoccerPlayer? passer, receiver;
    private string? waits;

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        if (ball.Owner is SoccerPlayer owner)
        {
            if (waits != null)
            {
                (int won, int of) = Cases.GetValueOrDefault(waits);
                Cases[waits] = (won + (owner.ParentTeam == passer!.ParentTeam ? 1 : 0), of + 1);
            }
            waits = null;
            if (owner.PassTarget is { } target) (passer, receiver) = (owner, target);
        }
        else if (receiver != null && ball.IsPassed && ball.PreviousOwner == passer)
        {
            Vector3 run = receiver.Object.Forward * receiver.Controller.RealAvgSpeed;
            float ahead = run.Length() < Runs ? 0 : Vector3.Dot((ball.Target - receiver.Position).Flat(), run.Normalized());
            string where = run.Length() < Runs ? "he stands" : run.X * receiver.ParentTeam!.FieldSide.Attack() < 0 ? "he jogs back" : ahead < -TurnsBack ? "behind him" : "into his run";
            waits = $"{(passer!.IsPlayerControlled ? "user" : "computer")}, {where}";
            if (passer.IsPlayerControlled && where == "behind him") Behind.Add($"{match.Name}@{now:0.0} ({-ahead:0})");
            receiver = null;
        }
    }

    public static void Tell()
    {
        foreach ((string what, (int won, int of)) in Cases) Console.WriteLine($"{what,-26}{of,5} x, {(float)won / of:0%} arrive");
        Console.WriteLine(string.Join(", ", Behind.Take(40)));
    }
}
