using Corvane.Dravolin.Foundation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What the user's player does next to a carrier while tackle is held: how long he only runs along, and how soon he wins the ball.</summary>
internal sealed class Holding(MatchWatch match)
{
    private const float AtHim = 7; // units; this close, he is at the carrier
    private const float Wonders = 1.2f; // seconds without an attempt until it looks strange
    private const float GivesUp = 5; // seconds until the user gives up

    private static double theirs, beside, idle, behind;
    private static int won, lost, vain;
    private static readonly List<string> Longest = [];

    private double began = -1, tried, last;

    private readonly Arrivals arrivals = new(match);

    /// <summary>How long he keeps the ball himself. If he does nothing with it, he should lose it soon.</summary>
    private static readonly List<(double Seconds, string When)> Kept = [];
    private SoccerPlayer? keeps;
    private double keptFrom;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me }
            || game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper })
        {
            (began, keeps) = (-1, null);
            arrivals.Stop();
            return;
        }
        arrivals.Watch(game, me, now, dt);
        WatchHisBall(me, now);
        if (game.Ball.Owner?.ParentTeam == me.ParentTeam)
        {
            if (began >= 0) won++;
            if (began >= 0 && now - began > GivesUp) vain++;
            began = -1;
            return;
        }
        if (game.Ball.Owner is not SoccerPlayer carrier) return;
        if (began < 0) (began, tried, last) = (now, now, now);
        theirs += dt;
        if ((me.Position.X - carrier.Position.X) * me.ParentTeam!.FieldSide.Attack() > 0) behind += dt;
        bool tries = me.Controller.IsTackling || me.Controller.IsBarging(carrier) || match.Men.First(m => m.Player == me).Animator.Body.IsPoking;
        if (Vector3.Distance(me.Position, carrier.Position) > AtHim || tries) tried = now;
        else beside += dt;
        if (now - tried > Wonders) idle += dt;
        if (now - last > GivesUp)
        {
            last = now;
            lost++;
            Longest.Add($"{match.Name}@{now:0.0}");
        }
    }

    private void WatchHisBall(SoccerPlayer me, double now)
    {
        if (keeps != null && !keeps.HasBall)
        {
            Kept.Add((now - keptFrom, $"{match.Name}@{keptFrom:0.0}"));
            keeps = null;
        }
        if (keeps == null && me.HasBall) (keeps, keptFrom) = (me, now);
    }

    public static void Tell()
    {
        if (Kept.Count > 0)
            Console.WriteLine($"had the ball {Kept.Count} times for {Kept.Average(k => k.Seconds):0.0} s, longest "
                + string.Join(", ", Kept.OrderByDescending(k => k.Seconds).Take(8).Select(k => $"{k.When} ({k.Seconds:0.0} s)")));
        Arrivals.Tell();
        Console.WriteLine($"{theirs:0} s of their ball, {behind / theirs:0%} of it behind the carrier, {beside:0} s beside the carrier, {idle:0.0} s of these without a try for more than {Wonders} s");
        Console.WriteLine($"won {won} times, after {theirs / won:0.0} s on average, {vain} times after more than {GivesUp} s; "
            + $"{lost} times {GivesUp} s in vain: {string.Join(", ", Longest.Take(20))}");
    }
}
