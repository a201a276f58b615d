namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Whether a receiver faces the ball. A ball that comes down his back seems to go through him.</summary>
internal sealed class Receiving(MatchWatch match)
{
    private const float OffTheGround = 1.2f; // units; higher balls count as high
    private const float Watched = 0.4f; // seconds for which he is watched
    private const float Behind = 100; // degrees; then the ball is behind him

    private static readonly Findings
        Turned = new("FROM HIS CHEST TO THE BALL AS IT COMES (degrees)"),
        AtHisBack = new("HOW LONG IT IS BEHIND HIM THEN (hundredths of a second)");

    private BallOwner? owner;
    private (Man Man, string How, double Time, float Behind)? taken;

    public void Watch(Game game, double now, float step)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        if (ball.Owner is { BallInHands: false } taker && owner is null && game.IsPlaying && ball.PreviousOwner != taker
            && match.Men.FirstOrDefault(m => ReferenceEquals(m.Player, taker)) is { } man)
        {
            string how = (ball.Position.Y > OffTheGround ? "high" : "low") + (taker.IsPlayerControlled ? ", user" : "") + ", " + man.State;
            taken = (man, how, now, 0);
            Turned.Note(how, man.OffFrom(ball.Position), now, man.Name);
        }
        owner = ball.Owner;
        if (taken is not { } seen) return;
        if (seen.Man.OffFrom(ball.Position) > Behind) seen.Behind += step;
        taken = seen;
        if (now - seen.Time < Watched && ReferenceEquals(owner, seen.Man.Player)) return;
        AtHisBack.Note(seen.How, seen.Behind * 100, seen.Time, seen.Man.Name);
        taken = null;
    }

    public static void Tell()
    {
        Turned.Print();
        AtHisBack.Print();
    }
}
