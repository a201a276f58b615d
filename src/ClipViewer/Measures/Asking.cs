/*
 * Compares the man whom the user steers shortly after a press with the team-mate who was nearest
 * to the ball at the press. Watch notices the press and lets Ask store the situation; once the
 * ring has had time to move, Judge names the choice and files it under that situation. Tell prints
 * the shares after the last match.
 */
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Foundation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Which player the user gets when he presses switch: one close to the ball or to where it lands, or one far away.</summary>
internal sealed class Asking(MatchWatch match)
{
    /// <summary>Seconds until the ring has moved.</summary>
    private const double Answered = 0.08;
    private const float Beside = 14; // units; this close, he is next to the ball
    private const float Clearly = 10; // units; another player this much closer is a clearly better choice

    private static readonly SortedDictionary<string, List<string>> Cases = [];

    private bool wasHeld;
    private double pressed = -1;
    private SoccerPlayer? before, nearest;
    private string where = "";

    public void Watch(Game game, double now, float dt)
    {
        PlayerInputManager? hands = PlayerInputManager.Instance;
        bool isHeld = hands?.Keys.IsHeld(ControlAction.Pass) == true, isNew = isHeld && !wasHeld;
        wasHeld = isHeld;
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me })
        {
            (pressed, before) = (-1, null);
            return;
        }
        if (pressed >= 0 && now - pressed > Answered) Judge(game, me);
        // Uses the man from the previous frame, since the press may already have changed the
        // steered one. Presses while his own team has the ball are left out; a free ball has no
        // owner and passes the check.
        if (isNew && before != null && game.Ball.Owner?.ParentTeam != me.ParentTeam && !hands!.IsForNextTouch) Ask(game, before, now);
        // Stands still while an answer is pending, so that Judge can still tell whether the user
        // kept his man.
        if (pressed < 0) before = me;
    }

    private static bool IsOnItsWay(Ball ball) => ball is { HasOwner: false, IsBallMovingToTarget: true };
    private static bool IsHigh(Ball ball) => IsOnItsWay(ball) && ball.Position.Y > PhysicsBallMovement.ChestHigh;
    /// <summary>
    /// For a pass on its way, nearness is measured to where it will arrive, not to where it is now.
    /// </summary>
    private static Vector3 Place(Ball ball) => IsOnItsWay(ball) ? ball.Target : ball.Position;
    private static float Away(Ball ball, SoccerPlayer man) => (man.Position - Place(ball)).Flat().Length();

    private void Ask(Game game, SoccerPlayer me, double now)
    {
        Ball ball = game.Ball;
        pressed = now;
        nearest = me.ParentTeam!.Players.OfType<SoccerPlayer>()
            .Where(man => man != me && man.Type == FieldObjectType.FieldPlayer && !man.Controller.IsOnTheGround).MinBy(man => Away(ball, man))!;
        // True if he is more than 3.5 units farther towards the opponents' goal than the ball, so
        // he would have to come back for it.
        bool isBehind = (nearest.Position.X - Place(ball).X) * me.ParentTeam.FieldSide.Attack() > Beside / 4;
        string what = ball.HasOwner ? "carrier" : IsHigh(ball) ? "high ball" : ball.IsBallMovingToTarget ? "their pass" : "free ball";
        where = $"{what}, {(Away(ball, nearest) > Beside ? "nobody" : isBehind ? "one behind" : "one")} beside it";
    }

    private void Judge(Game game, SoccerPlayer to)
    {
        // Both distances are taken now, though nearest was chosen at the press. If the new man is
        // 25 units away and the nearest 8, the difference of 17 is above 10 and counts as far off.
        float farther = Away(game.Ball, to) - Away(game.Ball, nearest!);
        string what = to == nearest ? "him"
            : to == before ? farther > Clearly ? "keeps one farther off" : "keeps his"
            : farther > Clearly ? "one far off" : "another";
        if (!Cases.TryGetValue(where, out List<string>? some)) Cases[where] = some = [];
        some.Add(what);
        // Kept men and far choices are printed at once with match and time, to be looked up; a far
        // choice is no news when nobody was beside the ball.
        if (what.StartsWith("keeps", StringComparison.Ordinal) || (what.Contains("far") && !where.Contains("nobody"))) Console.WriteLine($"{match.Name}@{pressed:0.0} {where}: {what}, {farther:0} units");
        (pressed, before) = (-1, to);
    }

    public static void Tell()
    {
        foreach ((string key, List<string> some) in Cases)
        {
            IEnumerable<string> shares = some.CountBy(s => s).OrderByDescending(s => s.Value).Select(s => $"{s.Key} {(float)s.Value / some.Count:0%}");
            Console.WriteLine($"  {key,-34}{some.Count,4} x  {string.Join(", ", shares)}");
        }
    }
}
