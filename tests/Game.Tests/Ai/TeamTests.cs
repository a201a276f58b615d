using System.Numerics;
using Corvane.Dravolin.Ai;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Two computer-led squads in whole matches, played headless from a seed.</summary>
public class TeamTests
{
    private readonly World world = Worlds.New(seed: 5);
    private readonly MatchObserver observer;

    public TeamTests()
    {
        GameScenes.Register(world);
        observer = world.Create<MatchObserver>("observer");
        GameScenes.SetupQuickMatch(world, 3, 5, length: 1, cpuVsCpu: true);
        world.Scenes.Load(Core.SceneMain);
        world.KeepAcrossScenes(world.Create<Spectator>("spectator").Object);
    }

    private static IEnumerable<AiTestPlayer> PlayersOf(Team team) => team.Players.Cast<AiTestPlayer>();

    private Game RunUntil(Func<Game, bool> condition, float seconds = 60)
    {
        Assert.True(world.RunUntil(() => Game.Instance is { IsReady: true } game && condition(game), seconds), "it never came to that");
        return Game.Instance!;
    }

    [Fact]
    public void Squads_stand_in_mirrored_formations_and_change_ends()
    {
        Game game = RunUntil(g => g.IsPlaying);
        foreach (Team team in (Team[])[game.TeamA, game.TeamB])
        {
            Assert.Equal(11, team.PlayerCount);
            Assert.Equal(FieldObjectType.Goalkeeper, team.Brankar!.Type);
            Assert.Equal(11, PlayersOf(team).Select(p => p.PlayerNumber).Distinct().Count());
            Assert.All(PlayersOf(team).Skip(1), p => Assert.True(p.DefenseFormationPosition.X * team.FieldSide.Attack() < 0));
        }
        Vector3[] before = [.. PlayersOf(game.TeamA).Select(p => p.DefenseFormationPosition)];
        Vector3 goal = ((AiTestTeam)game.TeamA.TeamAI!).BrankaPosition;
        game.TeamA.SwitchSide();
        Assert.Equal(FieldSide.Right, game.TeamA.FieldSide);
        Assert.All(PlayersOf(game.TeamA).Zip(before), p =>
            Assert.True(Vector3.Distance(p.First.DefenseFormationPosition, new Vector3(-p.Second.X, p.Second.Y, -p.Second.Z)) < 0.01f));
        Assert.Equal(-goal.X, ((AiTestTeam)game.TeamA.TeamAI!).BrankaPosition.X, 1f);
    }

    [Fact]
    public void A_whole_match_flows_and_both_teams_keep_their_shape()
    {
        int frames = 0, crowded = 0, beside = 0, outside = 0;
        RunUntil(game =>
        {
            if (!game.IsPlaying) return observer.IsOver;
            frames++;
            if (game.Ball.Owner is AiTestPlayer { Type: FieldObjectType.FieldPlayer } carrier
                && PlayersOf(carrier.ParentTeam!).Any(p => p != carrier && Vector3.Distance(p.Position, carrier.Position) < 7)) beside++;
            foreach (Team team in (Team[])[game.TeamA, game.TeamB])
            {
                int near = 0;
                foreach (AiTestPlayer p in PlayersOf(team))
                {
                    if (Vector3.Distance(p.Position, game.Ball.Position) < 10) near++;
                    if (Math.Abs(p.Position.X) > 106 || Math.Abs(p.Position.Z) > 68) outside++;
                }
                if (near > 4) crowded++;
            }
            return observer.IsOver;
        }, seconds: 600);

        Assert.Equal(0, outside);
        Assert.InRange(crowded, 0, frames / 20);
        Assert.InRange(beside, 0, frames / 12); // nobody runs shoulder to shoulder with a team-mate
        Assert.InRange(observer.LongestStandstill, 0, 12);
        int passes = observer.Home!.GetPassesTotal + observer.Away!.GetPassesTotal;
        int completed = observer.Home.GetPassesCompleted + observer.Away.GetPassesCompleted;
        Assert.True(passes >= 12 && completed * 2 > passes, $"{completed} of {passes} passes arrived");
        Assert.True(observer.Home.GetShotsTotal + observer.Away.GetShotsTotal > 0, "nobody shot");
    }

    [Fact]
    public void Nobody_teleports_or_stands_inside_a_man_on_the_ground()
    {
        const float fastest = 0.7f; // units a frame
        const float inside = 0.5f; // units from the middle of the man on the ground
        int within = 0, slides = 0;
        var before = new Dictionary<AiTestPlayer, Vector3>();
        RunUntil(game =>
        {
            if (!game.IsPlaying) before.Clear();
            else
            {
                AiTestPlayer[] men = [.. PlayersOf(game.TeamA).Concat(PlayersOf(game.TeamB)).Where(p => p.Type == FieldObjectType.FieldPlayer)];
                foreach (AiTestPlayer p in men)
                {
                    if (before.TryGetValue(p, out Vector3 was)) Assert.InRange(Vector3.Distance(was, p.Position), 0, fastest);
                    before[p] = p.Position;
                    if (!p.Controller.IsOnTheGround) continue;
                    slides++;
                    if (men.Any(o => o != p && !o.HasBall && !o.Controller.IsOnTheGround && Vector3.Distance(o.Position, p.Position) < inside))
                        within++;
                }
            }
            return observer.IsOver;
        }, seconds: 600);
        Assert.InRange(within, 0, 3 + slides / 20);
    }

    /// <summary>Otherwise nobody can see who has it.</summary>
    [Fact]
    public void The_ball_is_not_crowded()
    {
        const float near = 9.5f;
        World evening = Worlds.New(3);
        GameScenes.Register(evening);
        GameScenes.SetupQuickMatch(evening, 3, 12);
        evening.Scenes.Load(Core.SceneMain);
        evening.KeepAcrossScenes(evening.Create<Spectator>("spectator").Object);
        evening.KeepAcrossScenes(evening.Create("bot").Add(Bot.OfStyle("good")).Object);
        int frames = 0, crowded = 0;
        evening.RunUntil(() => Game.Instance is { IsOver: true }, 200, () =>
        {
            if (Game.Instance is not { IsPlaying: true, State: GameState.Match } game) return;
            frames++;
            Vector3 ball = game.Ball.Position.Flat();
            if (game.AllPlayers.Count(p => Vector3.Distance(p.Position.Flat(), ball) < near) > 3) crowded++;
        });
        Assert.True(frames > 4000 && crowded < frames / 30, $"{crowded} of {frames} frames");
    }

    [Fact]
    public void Ratings_decide_matches()
    {
        TeamDefinition[] clubs = Database.Teams!.Clubs;
        int won = 0, lost = 0;
        for (int i = 0; i < 32; i++)
        {
            TeamDefinition weak = clubs.Where(c => c.Stats.Overall is >= 68 and <= 74).ElementAt(i % 16);
            TeamDefinition strong = clubs.Last(c => c.Stats.Overall == weak.Stats.Overall + 9);
            World evening = Worlds.New((ulong)i + 21);
            GameScenes.Register(evening);
            MatchObserver watcher = evening.Create<MatchObserver>("observer");
            (TeamDefinition home, TeamDefinition away) = i % 2 == 0 ? (weak, strong) : (strong, weak);
            GameScenes.SetupQuickMatch(evening, home.ID, away.ID, length: 1, cpuVsCpu: true);
            evening.Scenes.Load(Core.SceneMain);
            evening.KeepAcrossScenes(evening.Create<Spectator>("spectator").Object);
            for (int frame = 0; frame < 60 * 600 && !watcher.IsOver; frame++) evening.Step(1 / 60f);
            Assert.True(watcher.IsOver, "the match does not end");
            int lead = (watcher.Score.Home - watcher.Score.Away) * (i % 2 == 0 ? -1 : 1);
            if (lead > 0) won++; else if (lead < 0) lost++;
        }
        Assert.True(won > 2 * lost, $"nine points better: {won} won, {lost} lost");
    }

    [Fact]
    public void Thinking_allocates_nothing()
    {
        Game game = RunUntil(g => g.IsPlaying && g.Ball.Owner is { Type: FieldObjectType.FieldPlayer });
        world.Run(10);
        var team = (AiTestTeam)game.TeamA.TeamAI!;
        team.DoWeights();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 50; i++) team.DoWeights();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
