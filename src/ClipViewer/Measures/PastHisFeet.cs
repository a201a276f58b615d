using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Free balls that reach the feet of the user's player while he wants them, but pass without being touched.</summary>
internal sealed class PastHisFeet(MatchWatch match)
{
    private const float Reach = 3; // units from his centre: 0.8 m beyond the foot after a step
    private const float Knee = 1.2f; // units; higher balls are hard to control
    private const float Hard = 30; // units per second; so are faster ones
    /// <summary>Seconds in which he may still get it before anybody else.</summary>
    private const float Grace = 0.4f;
    private const float Towards = 0.6f;

    private static double free;
    private static int came, taken;
    private static readonly SortedDictionary<string, List<(float For, string When)>> Why = [];

    private SoccerPlayer? man;
    private double since, near;
    private float nearest;
    private string why = "";

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        if (man != null && (ball.HasOwner || !game.IsPlaying || now - near > Grace)) End(ball, now);
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me }
            || ball.HasOwner || PlayerInputManager.Instance is not { InputEnabled: true } hands) return;
        free += dt;
        float away = (ball.Position - me.Position).Flat().Length();
        bool isGift = away < Reach && ball.Position.Y < Knee && ball.Speed < Hard && (ball.PreviousOwner != me || ball.SinceKick > Grace);
        if (!isGift || (man == null ? !Comes(ball, me) : man != me) || !IsWanted(hands, me, ball)) return;
        if (man == null) (man, since, nearest) = (me, now, float.MaxValue);
        near = now;
        if (away >= nearest) return;
        (nearest, why) = (away, Reason(me, ball));
    }

    /// <summary>A ball that an opponent beside him kicks away from him never was at his feet.</summary>
    private static bool Comes(Ball ball, SoccerPlayer me) => Vector3.Dot(ball.Movement.Body.Velocity, (me.Position - ball.Position).Flat()) > 0;

    private bool IsWanted(PlayerInputManager hands, SoccerPlayer me, Ball ball) => hands.Keys.IsHeld(ControlAction.Shoot)
        || match.World.Input.Touches.Count > 0 || (hands.Keys.Axes is var push && push != default
            && Vector3.Dot(StickView.OnPitch(match.World, new Vector3(push, 0)), (ball.Position - me.Position).Flat().Normalized()) > Towards);

    private string Reason(SoccerPlayer me, Ball ball) =>
        !ball.CanCatch(me) ? "kicked this moment"
        : me.Controller.IsOnTheGround ? "he lies"
        : !me.Controller.ReachesForBall ? $"he has lost a duel: {State(me)}"
        : !me.Controller.CanUpdateMovement ? $"busy: {State(me)}"
        : $"free to take it: {State(me)}";

    private string State(SoccerPlayer me) => match.Men.First(m => m.Player == me).State;

    private void End(Ball ball, double now)
    {
        came++;
        if (ball.Owner == man || (ball.Owner == null && ball.PreviousOwner == man)) taken++; // perhaps with a first-time pass
        else
        {
            string whose = ball.Owner == null ? "runs on" : ball.Owner.ParentTeam == man!.ParentTeam ? "a mate has it" : "theirs";
            if (!Why.TryGetValue($"{why}, {whose}", out var all)) Why[$"{why}, {whose}"] = all = [];
            all.Add(((float)(now - since), $"{match.Name}@{since:0.0}"));
        }
        man = null;
    }

    public static void Tell()
    {
        Console.WriteLine($"{free:0} s of free balls; {came} came to his feet and were wanted, {taken} of them he took, {came - taken} went past");
        foreach ((string what, var all) in Why.OrderByDescending(w => w.Value.Count))
            Console.WriteLine($"{all.Count,5}  {what,-60} {string.Join(", ", all.OrderByDescending(a => a.For).Take(6).Select(a => a.When))}");
    }
}
