/*
 * Plays matches and shootouts from a row of seeds and checks the sums against ranges. Play runs
 * one match to the end that MatchObserver reports, and can call back after each step in which the
 * match is ready; two tests use this to count frames or seconds in variables of their own.
 * Shootouts have a loop of their own and take the score from the match. Measured values are
 * written to the output before the range is checked, so a failure shows them too.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Engine.Scenes;
using Xunit.Abstractions;

namespace Corvane.Dravolin.Tests;

/// <summary>Whole matches with bots: every style of play has a chance, and doing nothing loses.</summary>
public class StylesTests(ITestOutputHelper output)
{
    private const int Shootouts = 30, Matches = 4, EvenHome = 4, EvenAway = 7;

    /// <summary>The goalkeeper is neither unbeatable nor useless. If the user keeps losing, the keeper guesses worse.</summary>
    [Theory]
    [InlineData("clumsy", 0, 6, 24), InlineData("clumsy", 30, 21, 30), InlineData("good", 0, 7, 26)]
    public void Shootouts_can_be_won_and_lost(string style, int ease, int least, int most)
    {
        int won = 0;
        for (ulong seed = 1; seed <= Shootouts; seed++)
        {
            World world = Worlds.New(seed);
            GameScenes.Register(world);
            GameScenes.SetupQuickMatch(world, 3, EvenHome);
            GameInfo.Instance.SetPratciseGame(Database.Career!.AllLevels.First(IsShootout).Id);
            GameInfo.Instance.OpponentsEase = ease;
            world.Scenes.Load(Core.SceneMain);
            SceneObject user = world.Create("user");
            world.KeepAcrossScenes(user);
            user.Add(Bot.OfStyle(style));
            user.Add(new Spectator());
            world.RunUntil(() => Match.Game.Instance is { IsOver: true }, 400);
            (int my, int their) = Match.Game.Instance!.Score.Final;
            if (my > their) won++;
        }
        output.WriteLine($"{style}, ease {ease}: {won} of {Shootouts}");
        // Wins out of 30. The clumsy bot must win between 6 and 24 without ease, and at least 21
        // with an ease of 30.
        Assert.InRange(won, least, most);
    }

    /// <summary>
    /// Follows the level to its practice and on to the match, which must start at 120 or later. A
    /// lookup that finds nothing gives null, which fails the pattern, so such a level is no
    /// shootout.
    /// </summary>
    internal static bool IsShootout(CareerDefinition level) =>
        Database.Pratcises?.GetPratciseMatchById(Database.Pratcises.GetPratciseById(level.PratciseId)?.MatchId ?? 0) is { StartTime: >= 120 };

    /// <summary>
    /// The limits are for the sum of goal differences over all seeds. The idle bot plays ten
    /// matches, so -40 to -4 means that it loses by 0.4 to 4 goals on average. The others play
    /// four.
    /// </summary>
    [Theory]
    [InlineData("idle", -40, -4, 10), InlineData("dribbler", -8, 15), InlineData("passer", -10, 15), InlineData("shooter", -10, 15)]
    [InlineData("defender", -10, 16), InlineData("swiper", -12, 15)]
    public void Scores_make_sense(string style, int worst, int best, int matches = Matches)
    {
        int difference = 0;
        for (ulong seed = 1; seed <= (ulong)matches; seed++)
        {
            (int mine, int theirs) = Play(style, seed);
            output.WriteLine($"{style} {mine}:{theirs}");
            Assert.InRange(mine, 0, 8);
            Assert.InRange(theirs, 0, 8);
            difference += mine - theirs;
        }
        Assert.InRange(difference, worst, best);
    }

    /// <summary>A single pass to him would be a goal.</summary>
    [Fact]
    public void Nobody_waits_behind_the_defence_while_a_soloist_draws_it_out()
    {
        const float alone = 4; // units ahead of the last defender and the ball
        const int aMoment = 60; // frames; runners are there for this long whenever defenders step out
        int frames = 0, since = 0, waiting = 0;
        for (ulong seed = 1; seed <= 4 * Matches; seed++)
            Play("walk-in", seed, game =>
            {
                // Counts the frames since the last one in which all was well, and is set back
                // below. Only frames after the first 60 count as waiting: a runner who stays ahead
                // for 90 frames in a row adds 30.
                since++;
                if (!game.IsPlaying || game.ControlledPlayer is not { HasBall: true, Type: FieldObjectType.FieldPlayer, ParentTeam: { } team } me)
                {
                    since = 0;
                    return;
                }
                // Turns x into the direction of the attack, so that larger is nearer to the other
                // goal for either side.
                float Ahead(SoccerPlayer p) => p.Position.X * team.FieldSide.Attack();
                // Goalkeepers are left out. For the other team this gives its last defender, who
                // would otherwise be hidden by the goalkeeper behind him.
                float Foremost(Team of) => of.Players.OfType<SoccerPlayer>().Where(p => p.Type == FieldObjectType.FieldPlayer).Max(Ahead);
                frames++;
                // The line is the last defender or the ball, whichever is further forward, plus 4
                // units. With the defender at 20 and the ball at 25, a player at 28 is fine and
                // one at 30 waits.
                if (Foremost(team) <= MathF.Max(Foremost(game.OtherTeam(team)!), Ahead(me)) + alone) since = 0;
                else if (since > aMoment) waiting++;
            });
        output.WriteLine($"{waiting} of {frames} frames");
        Assert.InRange(waiting, 0, frames / 30);
    }

    [Fact]
    public void Nobody_may_run_down_the_clock_by_standing_with_the_ball()
    {
        const float longest = 7; // units; deep in his own half, help is far away
        float stands = 0, most = 0;
        for (ulong seed = 3; seed < 3 + Matches; seed++)
            Play("time-waster", seed, game =>
            {
                bool holds = game is
                {
                    IsPlaying: true, IsThrowIn: false, State: GameState.Match, ControlledPlayer: { HasBall: true, Type: FieldObjectType.FieldPlayer },
                };
                // Any frame without the ball in open play sets the time back to 0, so most is the
                // longest unbroken hold. Holds of 3 s and 5 s give 5, not 8.
                stands = holds ? stands + game.World.Time.DeltaTime : 0;
                most = MathF.Max(most, stands);
            });
        output.WriteLine($"{most:0.0} s");
        // The lower limit makes sure that the bot held the ball at all. Without it, a match in
        // which it never got the ball would pass.
        Assert.InRange(most, 1, longest);
    }

    private static (int, int) Play(string style, ulong seed, Action<Match.Game>? look = null)
    {
        World world = Worlds.New(seed);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(style == "swiper");
        MatchObserver observer = world.Create<MatchObserver>("observer");
        GameScenes.SetupQuickMatch(world, EvenHome, EvenAway);
        world.Scenes.Load(Core.SceneMain);
        world.KeepAcrossScenes(world.Create<Spectator>("spectator").Object);
        world.KeepAcrossScenes(world.Create("bot").Add(Bot.OfStyle(style)).Object);
        for (int frame = 0; !observer.IsOver; frame++)
        {
            // Ten minutes of simulated time. A match that gets stuck fails here instead of running
            // on without end.
            Assert.True(frame < 60 * 600, "the match does not end");
            world.Step(1 / 60f);
            if (Match.Game.Instance is { IsReady: true } game) look?.Invoke(game);
        }
        return observer.Score;
    }
}
