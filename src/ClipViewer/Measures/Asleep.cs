/*
 * Measures how players react to a free ball. Watch calls Look only when the ball has been free for
 * a moment and isn't still on its way as a pass or shot. Look takes the quickest man of each team,
 * Sleeps compares his place with the one Watch stored at the previous call, and Why finds the
 * reason. Totals and findings are static, so Tell reports on all instances together.
 */
using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Free balls where the player who would be first doesn't run to them, and those that a team-mate of the user's player could get first.
/// </summary>
internal sealed class Asleep(MatchWatch match)
{
    private const float Stands = 3; // units per second; slower players aren't running
    private const float AWay = 2.5f; // units; shorter ways don't count
    private const float Spare = 0.4f; // seconds; with more time to spare, he needn't run yet
    private const float Sees = 0.25f; // seconds to react
    private const float Clearly = 0.3f; // seconds; a smaller lead isn't obvious
    private const float Box = 45;

    private static readonly Episodes Found = new();
    private static double free, box;

    /// <summary>
    /// Places at the previous call, from which Sleeps works out speeds.
    /// </summary>
    private readonly Dictionary<SoccerPlayer, Vector3> places = [];
    /// <summary>
    /// When the ball became free, or -1 while it isn't, so the clock must not run below zero.
    /// </summary>
    private double since = -1;

    public void Watch(Game game, double now, float dt)
    {
        bool isFree = game is { IsPlaying: true, State: GameState.Match, IsThrowIn: false, Ball.HasOwner: false };
        if (!isFree) since = -1;
        else if (since < 0) since = now;
        if (isFree && now - since > Sees && PlayerInputManager.Instance is { } hands && !IsOnItsWay(game.Ball)) Look(game, hands, now, dt);
        // This has to follow Look: with the new places stored first, everybody would seem to stand
        // still.
        foreach (Man man in match.Men) places[man.Player] = man.Player.Position;
    }

    /// <summary>An untouched pass or shot: waiting for it is right.</summary>
    private static bool IsOnItsWay(Ball ball) =>
        !ball.WasReflected && (ball.Speed > AbstractController.SprintPace || ball is { IsPassed: true, IsBallMovingToTarget: true });

    private void Look(Game game, PlayerInputManager hands, double now, float dt)
    {
        free += dt;
        bool isBox = PitchMeasures.HalfLength - MathF.Abs(game.Ball.Position.X) < Box;
        if (isBox) box += dt;
        (SoccerPlayer? a, float afterA) = hands.FirstOf(game.TeamA);
        (SoccerPlayer? b, float afterB) = hands.FirstOf(game.TeamB);
        // Both men are examined if they are about equally quick: 1.0 s and 1.2 s pass, but with
        // 1.0 s and 1.5 s the second is skipped, as 1.5 > 1.0 + 0.3.
        foreach ((SoccerPlayer? man, float after, float others) in ((SoccerPlayer?, float, float)[])[(a, afterA, afterB), (b, afterB, afterA)])
        {
            if (man == null || after > others + Clearly || RollsOutBefore(man, game.Ball)) continue;
            string whose = game.ControlledPlayer == man ? "steered" : man.ParentTeam!.IsPlayerControlled ? "mate" : "opponent";
            string where = isBox ? ", before a goal" : "";
            if (Sleeps(game.Ball, man, after, dt)) Found.See($"{whose} {Why(man)}{where}", Who(man), now, dt);
            // Noted whether or not the mate runs: what counts is that the user steers somebody
            // clearly slower to the ball while the better man is in the picture.
            if (whose == "mate" && game.ControlledPlayer is { } me && hands.TimeToBall(me) > after + Clearly && game.Camera.Sees(man.Position))
                Found.See($"the ring is with another{where}", $"{Who(me)}<{Who(man)}", now, dt);
        }
    }

    /// <summary>
    /// Without a stadium, null == false gives false, and the ball counts as staying in.
    /// </summary>
    private static bool RollsOutBefore(SoccerPlayer man, Ball ball) =>
        Stadium.Instance?.IsInsideField(ball.Movement.WhereToMeet(man.Position), out _) == false;

    private bool Sleeps(Ball ball, SoccerPlayer man, float after, float dt)
    {
        Vector3 way = (ball.Movement.WhereToMeet(man.Position) - man.Position).Flat();
        float far = way.Length();
        // If a sprint to the meeting point takes 1.0 s but he meets the ball only after 1.5 s, he
        // may wait, as 1.5 > 1.0 + 0.4.
        if (far < AWay || after > far / AbstractController.SprintPace + Spare) return false;
        // Only the speed towards the meeting point counts, so a man who runs sideways or away
        // sleeps too.
        return Vector3.Dot((man.Position - places.GetValueOrDefault(man, man.Position)).Flat() / dt, way / far) < Stands;
    }

    /// <summary>
    /// The first reason that fits wins, so a man on the ground is never called busy or asleep.
    /// </summary>
    private static string Why(SoccerPlayer man) => man.Controller.IsOnTheGround ? "lies" : !man.Controller.CanUpdateMovement ? "is busy"
        : man is not AiTestPlayer { IsPlayerControlled: false, AiParentTeam: { } team } his ? "sleeps"
        : team.PlayerMarkingBall == his ? "is sent and sleeps"
        : team.PlayerMarkingBall == null ? "sleeps, nobody is sent" : "sleeps, another is sent";

    private string Who(SoccerPlayer man) => match.Men.First(m => m.Player == man).Name;

    public static void Tell()
    {
        Console.WriteLine($"{free:0} s of free balls, {box:0} s of them before a goal");
        Found.Print();
    }
}
