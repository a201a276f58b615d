using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools;

/// <summary>
/// Shoots the ball into both goals, then puts it out at every side and end, and finishes with a shoot-out. This shows all cameras of a match.
/// </summary>
public sealed class Restarts : Component
{
    private const float PlayBetween = 2.5f;

    private static readonly Action<Game>[] All =
    [
        Score(-1), Score(1),
        .. from side in (int[])[0, 1] from z in (int[])[-1, 1] select Out(side, z, isCorner: true),
        .. from z in (int[])[-1, 1] from x in (int[])[-90, -30, 45, 90] select (Action<Game>)(game => ThrowIn(game, x, z)),
        Out(0, 1, isCorner: false), Out(1, -1, isCorner: false),
        Penalties,
    ];

    private float played;
    private int next;

    protected override void LateUpdate()
    {
        if (Game.Instance is not { State: GameState.Match, GameIsRunning: true, IsPlaying: true, IsThrowIn: false, LockedByKickoff: false } game)
            return;
        played += Time.DeltaTime;
        if (played < PlayBetween || next == All.Length) return;
        played = 0;
        (game.Ball.Owner as SoccerPlayer)?.GiveBall(null);
        All[next++](game);
    }

    /// <summary>The match ends with the shoot-out.</summary>
    private static void Penalties(Game game)
    {
        game.Clock.SetGameTime(120, 0);
        game.EndPeriod(); // or the ball would still count after the last penalty
        game.PenaltyShootout();
    }

    private static Action<Game> Out(int side, int z, bool isCorner) => game =>
    {
        if (game.Stad?.Side(side).Branka is not { Brankar.ParentTeam: { } defenders } goal) return;
        Team last = isCorner ? defenders : game.OtherTeam(defenders)!;
        game.Ball.Object.Position = new Vector3((side * 2 - 1) * (PitchMeasures.HalfLength + 2), PitchMeasures.BallRadius, z * 30);
        game.BehindGoal(new BehindGoal { Branka = goal }, last.GetClosestPlayer(game.Ball.Position));
    };

    private static void ThrowIn(Game game, float x, int z)
    {
        game.Ball.Object.Position = new Vector3(x, PitchMeasures.BallRadius, z * (PitchMeasures.HalfWidth + 1));
        game.Aut();
    }

    private static Action<Game> Score(int end) => game =>
    {
        game.Ball.Object.Position = new Vector3(end * (PitchMeasures.HalfLength - 9), 2, 7);
        game.Ball.Movement.Body.Velocity = new Vector3(end * 60, 4, 2);
    };
}
