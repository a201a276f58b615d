namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What the steered man does beside a carrier while tackle is held: how long he only runs along, and how soon the ball is won.</summary>
internal sealed class Holding(MatchWatch match)
{
    /// <summary>Units: he is at him. Seconds without a try after which one wonders, and after which one gives up.</summary>
    private const float AtHim = 7, Wonders = 1.2f, GivesUp = 5;

    private static double theirs, beside, idle;
    private static int won, lost, vain;
    private static readonly List<string> Longest = [];

    private double began = -1, tried, last;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me }
            || game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.Goalkeeper })
        {
            began = -1;
            return;
        }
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

    public static void Tell()
    {
        Console.WriteLine($"{theirs:0} s of their ball, {beside:0} s beside the carrier, {idle:0.0} s of these without a try for more than {Wonders} s");
        Console.WriteLine($"won {won} times, after {theirs / won:0.0} s on average, {vain} times after more than {GivesUp} s; "
            + $"{lost} times {GivesUp} s in vain: {string.Join(", ", Longest.Take(20))}");
    }
}
