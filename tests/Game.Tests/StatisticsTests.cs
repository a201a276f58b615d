using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Match.Statistics;
using Corvane.Dravolin.Pitch;
using Xunit.Abstractions;

namespace Corvane.Dravolin.Tests;

public class StatisticsTests(ITestOutputHelper output)
{
    /// <summary>What somebody with a pencil notes beside the pitch.</summary>
    private sealed class Scribe
    {
        public readonly int[] Goals = new int[2], Shots = new int[2], Passes = new int[2], Completed = new int[2], Corners = new int[2], ThrowIns = new int[2];
        public readonly float[] Held = new float[2];
        private readonly Game game;
        private GameState state;
        private bool wasThrowIn;
        private int side = -1;

        public Scribe(Game game)
        {
            this.game = game;
            game.Ball.OwnerChanged += owner => { if (owner != null) side = (int)owner.TeamSide; };
        }

        public void Look()
        {
            if (game.State == GameState.Corner && state != GameState.Corner) Corners[1 - SideOn(game.StandardSide)]++;
            state = game.State;
            if (game.IsThrowIn && !wasThrowIn) ThrowIns[(int)game.Ball.Owner!.TeamSide]++;
            wasThrowIn = game.IsThrowIn;
            if (game.IsPlaying && side >= 0) Held[side] += 1 / 60f;
        }

        private int SideOn(FieldSide end) => game.HomeTeam.FieldSide == end ? 0 : 1;
    }

    [Fact]
    public void T()
    {
        for (ulong seed = 1; seed < 5; seed++)
        {
            var match = new PlayedMatch(seed, cpuVsCpu: true);
            match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
            Game game = match.Game;
            var scribe = new Scribe(game);
            float waited = 0;
            match.RunUntil(() => game.IsOver, 2000, () =>
            {
                scribe.Look();
                waited += 1 / 60f;
                match.World.Input.SetKey(Engine.Input.Key.Space, false);
                if (waited < 0.6f) return;
                waited = 0;
                if (!game.Screens.Result.IsHidden) match.World.Ui.Press("continue");
                else match.World.Input.SetKey(Engine.Input.Key.Space, true);
            });
            for (int s = 0; s < 2; s++)
            {
                GameTeamStats t = game.Stats.Stats(s);
                output.WriteLine($"{seed}/{s} shots {t.GetShotsTotal} on {t.GetShotsOnTargetTotal} saves {t.GetGkSavesTotal} passes {t.GetPassesCompleted}/{t.GetPassesTotal} corners {t.GetCornersTotal}={scribe.Corners[s]} throws {t.GetThrowInsTotal}={scribe.ThrowIns[s]} held {t.GetPossessionTotal:0}={scribe.Held[s]:0} goals {(s == 0 ? match.Score.Home : match.Score.Away)} tackles {t.Tackles}");
            }
        }
    }
}
