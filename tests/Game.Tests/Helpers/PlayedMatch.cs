using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>
/// A complete match without a window, with a user who does what the test says. The test can jump to a situation by setting clock and score, and by
/// letting footballers kick the ball where it is needed. From there, the match runs normally.
/// </summary>
internal sealed class PlayedMatch
{
    private const float Frame = 1 / 60f;

    public World World { get; }
    public Game Game => Game.Instance!;
    public Ball Ball => Game.Ball;
    public Team Mine => Game.TeamA.IsPlayerControlled ? Game.TeamA : Game.TeamB;
    public Team Theirs => Game.OtherTeam(Mine)!;
    public (int Home, int Away) Score => (Game.Score.HomeScore, Game.Score.AwayScore);

    /// <summary>Shows close-ups after shots that went out. A press would end them first, so most tests do without.</summary>
    public bool HasCloseUps { get; init; }

    public PlayedMatch(ulong seed = 5, bool userIsHome = true, bool cpuVsCpu = false, bool swipe = false)
    {
        World = Worlds.New(seed);
        GameScenes.Register(World);
        // Starts another match instead of returning to the menu.
        World.Scenes.Register(Core.SceneMainMenu, "next match", _ =>
        {
            GameScenes.SetupQuickMatch(World, cpuVsCpu: cpuVsCpu);
            World.Scenes.Load(Core.SceneMain);
        });
        PlayerSettings.SetSwipe(swipe);
        GameScenes.SetupQuickMatch(World, 3, 12, cpuVsCpu: cpuVsCpu);
        GameInfo info = GameInfo.Instance;
        info.SetHomeTeamId(3, userIsHome && !cpuVsCpu, KitType.Home, 0);
        info.SetAwayTeamId(12, !userIsHome && !cpuVsCpu, KitType.Away, 0);
        World.Scenes.Load(Core.SceneMain);
    }

    // ---------------------------------------------------------------- time

    public void Run(float seconds) => RunUntil(() => false, seconds);

    public bool RunUntil(Func<bool> done, float seconds, Action? eachFrame = null) => World.RunUntil(done, seconds, eachFrame);

    public void Until(string what, Func<bool> done, float seconds = 12) => Assert.True(RunUntil(done, seconds), $"{what}: {this}");

    /// <summary>Appears in the error message when something didn't happen.</summary>
    public override string ToString()
    {
        if (Game is not { } game) return "no match";
        string owner = Ball.Owner is { } man ? $"with {man.Object.Name}" : "free";
        (bool IsSo, string What)[] states =
        [
            (game.IsPlaying, "playing"), (game.IsWaitingForTap, "waits for a tap"), (game.IsPaused, "paused"),
            (game.IsThrowIn, "throw-in"), (game.IsKickIn, "goal kick"), (!game.Screens.Result.IsHidden, "result window"),
        ];
        return string.Join(", ", [$"{game.State}", $"{game.Clock.GameMinutes}'", $"{Score}", $"ball {Ball.Position:0.0} {owner}",
            .. states.Where(s => s.IsSo).Select(s => s.What)]);
    }

    // ---------------------------------------------------------------- hands

    public void Press(Key key, float seconds = 0.05f)
    {
        World.Input.SetKey(key, true);
        Run(seconds);
        World.Input.SetKey(key, false);
        Run(Frame);
    }

    public void Tap() => Press(Key.Space);

    /// <summary>Where a place on the pitch is on the screen.</summary>
    public Vector2 Seen(Vector3 place)
    {
        Vector3 pixel = World.Stage.Camera!.WorldToScreen(place);
        return new Vector2(pixel.X, pixel.Y) / World.Input.ScreenSize;
    }

    /// <summary>A finger that touches the screen and maybe moves on. Coordinates are shares of the screen, y upwards.</summary>
    public void Touch(Vector2 at, Vector2? to = null)
    {
        Vector2 size = World.Input.ScreenSize;
        World.Input.SetFinger(1, at * size, true);
        Run(2 * Frame);
        for (int i = 1; to is { } end && i <= 8; i++)
        {
            World.Input.SetFinger(1, Vector2.Lerp(at, end, i / 8f) * size, true);
            Run(Frame);
        }
        World.Input.SetFinger(1, (to ?? at) * size, false);
        Run(2 * Frame);
    }

    /// <summary>The user may take his restart now.</summary>
    public bool MyTurn
    {
        get
        {
            if (Game.ControlledPlayer is not { } me || Game.Screens.Transition.IsAnimating || !Game.CanShootSetPiece) return false;
            return Game.State switch
            {
                GameState.PenaltyAttacking or GameState.BrankarKickIn => true,
                GameState.Corner when Game.IsStandardTaker(me) => true,
                _ => Game.IsThrowIn && me.HasBall,
            };
        }
    }

    /// <summary>Does only what the match is waiting for. Call it repeatedly.</summary>
    public void GoOn()
    {
        if (Game is not { IsReady: true } game || game.Screens.Transition.IsAnimating) return;
        if (!game.Screens.Result.IsHidden) World.Ui.Press("continue");
        else if (MyTurn) Press(Key.L, 0.3f);
        else if (game.IsWaitingForTap || game.State == GameState.MatchPreview) Tap();
    }

    // ---------------------------------------------------------------- moments

    /// <summary>Goes from the walk-out to open play.</summary>
    public PlayedMatch KickOff()
    {
        Until("the teams come", () => Game is { IsReady: true }, 30);
        Until("the line-ups end", () => Game.State != GameState.MatchPreview, 60);
        return Begin();
    }

    /// <summary>Goes from the opening flight of the camera to open play.</summary>
    public PlayedMatch Begin()
    {
        if (!HasCloseUps) Game.NearLook = null;
        Until("the flight ends", () => Game.State == GameState.Match);
        Run(0.3f);
        Tap();
        Until("the ball rolls", () => Game.IsPlaying && !Game.LockedByKickoff && !Ball.HasOwner);
        return this;
    }

    /// <summary>Ends the period while one of the user's players has the ball, far from any attack.</summary>
    public void EndPeriod(SoccerPlayer? holder = null)
    {
        Until("open play", () => Game.IsPlaying && Game.State == GameState.Match, 20);
        SoccerPlayer back = holder ?? Mine.Players[2]!;
        RunOut(() =>
        {
            if (Ball.Owner != back) GiveBall(back);
        });
        // An attack is finished first, and there may be a goal to celebrate.
        for (int i = 0; i < 60 && !RunUntil(() => !Game.Screens.Result.IsHidden, 1); i++) GoOn();
        Assert.False(Game.Screens.Result.IsHidden, $"the whistle: {this}");
    }

    /// <summary>Runs the clock to the end of the period, with the ball where <paramref name="eachFrame"/> keeps it.</summary>
    public void RunOut(Action? eachFrame = null)
    {
        MatchClock clock = Game.Clock;
        clock.SetGameTime(clock.IsFirstHalf ? 44 : clock.IsSecondHalf ? 89 : clock.IsFirstOverTime ? 104 : 119, 59);
        Assert.True(RunUntil(() => clock.ShouldFinish, 16, eachFrame), $"time does not run out: {this}");
    }

    /// <summary>Plays the rest of the match, whatever it waits for.</summary>
    public void PlayOut(Action eachFrame)
    {
        while (!Game.IsOver)
        {
            RunUntil(() => Game.IsOver, 0.6f, eachFrame);
            GoOn();
        }
    }

    public void GiveBall(SoccerPlayer to, bool toHands = false)
    {
        Ball.Owner?.GiveBall(null);
        Ball.Stop();
        to.GiveBall(Ball, toHands);
    }

    public void Continue()
    {
        Run(1);
        Assert.True(World.Ui.Press("continue"));
        Run(1);
    }

    public void SetScore(int home, int away) => Game.Score.SetScore(home, away);

    /// <summary>A player of this team kicks the ball over a line, from close to it and above everybody.</summary>
    public void KickOut(Team by, Vector3 over)
    {
        Touch(by, over * 0.97f + new Vector3(0, 4, 0));
        Ball.PassTo(over * 1.2f, 1, isThrow: false, updateMarker: false, updateStats: false);
    }

    /// <summary>The opponents put the ball out, so that the user gets a throw-in.</summary>
    /// <param name="side">-1: the line close to the camera; 1: the far one.</param>
    public void GetThrowIn(float x = 0, int side = 1)
    {
        KickOut(Theirs, new Vector3(x, 0, side * PitchMeasures.HalfWidth));
        Until("the user's throw-in", () => Game.IsThrowIn && MyTurn);
    }

    /// <summary>The opponents put the ball over their own goal line, so that the user gets a corner.</summary>
    public void GetCorner(int side = 1)
    {
        KickOut(Theirs, GoalLine(Theirs) with { Z = 30 * side });
        Until("the user's corner", () => Game.State == GameState.Corner && MyTurn);
    }

    /// <summary>The opponents miss the user's goal, so that his goalkeeper gets a goal kick.</summary>
    public void GetGoalKick()
    {
        KickOut(Theirs, GoalLine(Mine) with { Z = 30 });
        Until("the user's goal kick", () => MyTurn);
    }

    /// <summary>
    /// The opponents' goalkeeper has made a save and is on the ground. Only the user's player, who is returned, is in front of the goal.
    /// </summary>
    /// <param name="ahead">Where the ball lies in front of him, as a share of the way from the centre to the goal.</param>
    public SoccerPlayer GetRebound(float ahead)
    {
        Run(1);
        SoccerPlayer striker = Mine.Players[10]!, keeper = Theirs.Brankar!;
        Vector3 goal = GoalLine(Theirs);
        Theirs.Players.Skip(1).LineUpAt(0);
        Mine.Players.Skip(1).LineUpAt(0);
        striker.SetPosition(goal * 0.8f, true);
        Game.SwitchControlledPlayer(striker, true, true);
        keeper.SetPosition(goal * 0.93f + new Vector3(0, 0, 9), true);
        GiveBall(keeper);
        Run(0.3f);
        keeper.GiveBall(null);
        keeper.Lock(true);
        Ball.SetPosition(striker.Position + goal * ahead, true);
        return striker;
    }

    /// <summary>A player of this team shoots into a goal, past the goalkeeper or at this distance from its centre.</summary>
    public void KickIn(Team by, Team goalOf, float? beside = null)
    {
        int side = goalOf.FieldSide == FieldSide.Left ? -1 : 1;
        float aside = beside ?? (goalOf.Brankar is { Position.Z: > 0 } ? -8.5f : 8.5f);
        Touch(by, new Vector3(side * (PitchMeasures.HalfLength - 3), 1, aside));
        Ball.ShootTo(new Vector3(side * (PitchMeasures.HalfLength + 3), 0, aside), 0.3f);
    }

    /// <summary>The ball rolls away to where nobody is.</summary>
    public void KickAside()
    {
        Ball.Stop();
        Ball.Position = new Vector3(0, 0.3f, -30);
        Ball.PassTo(new Vector3(0, 0, -33), 0.2f, isThrow: false, updateMarker: false, updateStats: false);
    }

    private void Touch(Team by, Vector3 at)
    {
        Ball.Owner?.GiveBall(null);
        Ball.Stop();
        Ball.Position = at;
        Ball.CountTouchOf(by.Players[6]!);
    }

    public Vector3 GoalLine(Team of) => new(of.FieldSide == FieldSide.Left ? -PitchMeasures.HalfLength : PitchMeasures.HalfLength, 0, 0);
}

internal static class Players
{
    /// <summary>Moves players out of the way: to the same line across the pitch, without changing their sideways position.</summary>
    public static void LineUpAt(this IEnumerable<SoccerPlayer?> men, float x)
    {
        foreach (SoccerPlayer? man in men) man!.SetPosition(new Vector3(x, 0, man.Position.Z), true);
    }
}
