using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

public class StatisticsTests
{
    /// <summary>Counts by watching the match, like somebody with a pencil next to the pitch.</summary>
    private sealed class Scribe
    {
        public readonly int[] Goals = new int[2], Passes = new int[2], Completed = new int[2],
            Tackles = new int[2], Corners = new int[2], ThrowIns = new int[2];
        public readonly float[] Held = new float[2];
        /// <summary>Balls played by the goalkeepers. From afar, a pass and a clearance look alike.</summary>
        public readonly int[] Keeper = new int[2];
        private readonly Game game;
        private GameState state;
        public float Flying;
        private bool wasThrowIn, played, isFlying;
        private int side = -1, passer = -1;
        private SoccerPlayer? carrier;
        private readonly HashSet<SoccerPlayer> stumbling = [];

        public Scribe(Game game)
        {
            this.game = game;
            game.Ball.OwnerChanged += OwnerChanged;
        }

        private void OwnerChanged(BallOwner? owner)
        {
            if (owner is not SoccerPlayer player)
            {
                bool keeper = carrier is { Type: FieldObjectType.Goalkeeper };
                if (!played || (!game.Ball.IsPassed && !keeper)) return;
                passer = side;
                if (keeper) Keeper[side]++;
                return;
            }
            if (played && passer >= 0)
            {
                Passes[passer]++;
                if ((int)player.TeamSide == passer) Completed[passer]++;
            }
            (carrier, side, passer) = (player, (int)player.TeamSide, -1);
        }

        public void Look()
        {
            if (game.State == GameState.Corner && state != GameState.Corner) Corners[game.HomeTeam.FieldSide == game.StandardSide ? 1 : 0]++;
            state = game.State;
            if (game.IsThrowIn && !wasThrowIn) ThrowIns[(int)game.Ball.Owner!.TeamSide]++;
            wasThrowIn = game.IsThrowIn;
            foreach (Team team in (Team[])[game.TeamA, game.TeamB])
                foreach (SoccerPlayer? man in team.Players)
                    if (man!.Controller is not NewPlayerController { IsStaggerFallFull: true }) stumbling.Remove(man);
                    else if (stumbling.Add(man!) && !man.Controller.IsTackling) Tackles[1 - (int)man.TeamSide]++; // he missed his own tackle
            // If somebody has the ball right after a restart, it isn't clear whose pass it was.
            if (game.Ball.HasOwner) isFlying = false;
            else if (game.IsPlaying && !played) isFlying = true;
            if (game.IsPlaying && isFlying) Flying += 1 / 60f;
            played = game.IsPlaying;
            if (!played) passer = -1;
            if (played && side >= 0) Held[side] += 1 / 60f;
            if (!game.IsPenaltyShootout) (Goals[0], Goals[1]) = (game.Score.HomeScore, game.Score.AwayScore);
        }
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6)]
    public void A_matchs_statistics_equal_what_a_spectator_counts(int seed)
    {
        var match = new PlayedMatch((ulong)seed, cpuVsCpu: true);
        match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
        Game game = match.Game;
        var scribe = new Scribe(game);
        match.PlayOut(scribe.Look);
        for (int side = 0; side < 2; side++)
        {
            GameTeamStats stats = game.Stats.Stats(side), others = game.Stats.Stats(1 - side);
            int givenAway = game.MatchStats.Players.Where(p => (int)game.GetPlayerByID(p.Key)!.TeamSide != side).Sum(p => p.Value.OwnGoals);
            Assert.Equal((scribe.Corners[side], scribe.ThrowIns[side]), (stats.GetCornersTotal, stats.GetThrowInsTotal));
            Assert.Equal(scribe.Goals[side] - givenAway + others.GetGkSavesTotal, stats.GetShotsOnTargetTotal);
            Assert.InRange(stats.GetShotsTotal, stats.GetShotsOnTargetTotal, 40);
            // A pass that was deflected can be counted either way.
            Assert.InRange(stats.GetPassesTotal, scribe.Passes[side] - scribe.Keeper[side] - 3, scribe.Passes[side] + 3);
            Assert.InRange(stats.GetPassesCompleted, scribe.Completed[side] - scribe.Keeper[side] - 3, scribe.Completed[side] + 3);
            float share = Share(stats.GetPossessionTotal, others.GetPossessionTotal), seen = Share(scribe.Held[side], scribe.Held[1 - side]);
            float unclear = 3 + 100 * scribe.Flying / scribe.Held.Sum();
            Assert.InRange(share, seen - unclear, seen + unclear);
            Assert.Equal(scribe.Tackles[side], stats.Tackles);
        }
    }

    /// <summary>He catches or deflects most shots with his hands. Some just hit him.</summary>
    [Theory, InlineData("a defender"), InlineData("the net"), InlineData("the whistle")]
    public void A_shot_that_bounces_off_the_goalkeeper_is_a_save_unless_it_goes_in(string next)
    {
        bool goesIn = next == "the net";
        PlayedMatch match = new PlayedMatch().KickOff();
        GameStats stats = match.Game.Stats;
        int mine = (int)match.Mine.TeamSide, theirs = (int)match.Theirs.TeamSide;
        Vector3 towardsGoal = match.GoalLine(match.Theirs).Normalized();
        match.KickIn(match.Mine, match.Theirs);
        match.Ball.BounceOff(match.Theirs.Brankar!, goesIn ? towardsGoal : -towardsGoal, wantsIt: false);
        if (goesIn)
        {
            match.Ball.Position = match.GoalLine(match.Theirs) + new Vector3(0, 1, 8.5f); // closer to the field, somebody would still get it
            match.Until("goal", () => match.Score != (0, 0), 4);
        }
        else if (next == "the whistle") match.Game.SetPlaying(false);
        else match.GiveBall(match.Theirs.Players[3]!);
        Assert.Equal((1, 1, goesIn ? 0 : 1),
            (stats.Stats(mine).GetShotsTotal, stats.Stats(mine).GetShotsOnTargetTotal, stats.Stats(theirs).GetGkSavesTotal));
    }

    /// <summary>A defender who blocks the ball stops a shot. One who simply gets it doesn't.</summary>
    [Theory, InlineData(true, false, 1), InlineData(false, false, 0), InlineData(false, true, 1)]
    public void Only_balls_that_are_stopped_or_reach_the_goalkeeper_are_shots(bool keeper, bool blocks, int shots)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.KickIn(match.Mine, match.Theirs);
        if (blocks) match.Ball.BounceOff(match.Theirs.Players[3]!, match.GoalLine(match.Mine).Normalized(), wantsIt: false);
        (keeper ? match.Theirs.Brankar! : match.Theirs.Players[3]!).GiveBall(match.Ball, toHands: keeper);
        Assert.Equal(shots, match.Game.Stats.Stats((int)match.Mine.TeamSide).GetShotsTotal);
    }

    [Fact]
    public void Hitting_the_post_counts_as_a_shot()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.KickIn(match.Mine, match.Theirs, beside: PitchMeasures.GoalHalfWidth + 0.2f);
        match.Until("it comes back", () => MathF.Abs(match.Ball.Position.X) < PitchMeasures.HalfLength - 4, 2);
        match.GiveBall(match.Theirs.Players[3]!);
        GameTeamStats stats = match.Game.Stats.Stats((int)match.Mine.TeamSide);
        Assert.Equal((1, 0), (stats.GetShotsTotal, stats.GetShotsOnTargetTotal));
    }

    private static float Share(float mine, float theirs) => 100 * mine / (mine + theirs);
}
