using System.Numerics;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Screens.Teams;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Everything that the player does is reported once to achievements and quests, however often he looks at it or restarts the game.</summary>
public class DeedTests
{
    public DeedTests() => _ = new World();

    /// <summary>Ways through the whole game, and the achievements that they report. The host of a final is random.</summary>
    private static readonly Dictionary<string, (Func<Ear> Go, string Told)> Journeys = new()
    {
        ["basics"] = (static () => Press(GameModeType.Career_Basics, "new", _ => (3, 0), () => Get<CareerProgress>().IsFinished).Told,
            "1 2x11 3 4 5 6 7 8 9 10 11 12 13 14 15 16"),
        ["copa"] = (static () => Cup(GameModeType.Copa), "30 31 32 34 35 36"),
        ["euro"] = (static () => Cup(GameModeType.Euro), "90 91 92 93 94 95 96 97x7 98x7 101x7"),
        ["a long final"] = (ALongFinal, "85 93 99 100 101"),
        ["league of champions"] = (static () => Cup(GameModeType.LOC), "37 38 39 41 42 43"),
        ["qatar"] = (static () => Cup(GameModeType.Qatar), "108 109 110 111 112 113 114 115x7 116x7 117x7"),
        ["season won"] = (static () => Season(_ => (2, 0)), "52 53 54 55 105x9 106x9 107"),
        ["season lost"] = (static () => Season(game => game < 3 ? (1, 0) : (0, 1)), "52 105x2 106x2 107"),
        ["tournament won"] = (static () => Tournament(_ => (3, 0)), "44x4 45x3 46 47 48 49 50 51 102 103x7|44x3 45x4 46 47 48 49 50 51 102 103x7"),
        ["tournament lost"] = (static () => Tournament(_ => (0, 1)), "51 102"),
        ["club"] = (static () => Press(GameModeType.RealCareer, "basics-done", _ => (2, 0), () => Get<RealCareerSchedule>().SeasonEnded()).Told, ""),
        ["daily challenges"] = (DailyChallenges, "17 18x9 19x9 20 21 22 23 24 25 26 27 28 29 71 72x10"),
        ["quick matches"] = (QuickMatches, "56x3 57x3 58x2 59x2 60x2 61 62 63 64 65 66 67 85"),
        ["team editor"] = (TeamEditor, "86x3 87 88 89"),
    };

    public static TheoryData<string> Names => [.. Journeys.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Each_deed_is_reported_once(string journey) => Assert.Contains(Journeys[journey].Go().ToString(), Journeys[journey].Told.Split('|'));

    /// <summary>Presses whatever stands out, and sometimes restarts the game.</summary>
    private static Visitor Press(GameModeType mode, string profile, Func<int, (int, int)> result, Func<bool> isOver)
    {
        var player = new Visitor(profile: profile) { Result = result };
        player.Open(mode);
        for (int press = 0; !isOver(); press++)
        {
            if (press % 13 == 12) player.Start();
            // The game may have led him to something else.
            if (player.Menu.Current == null || player.Menu.Here.Mode != mode || player.Menu.Here.Layer == 0 && press % 13 == 12) player.Open(mode);
            if (player.Next()) continue;
            player.World.Run(2); // an animation is still running
            Assert.True(press < 400 && player.Next(), string.Join(", ", player.Log.TakeLast(12)));
        }
        player.Start();
        player.Open(mode);
        player.GoOn();
        return player;
    }

    /// <summary>Wins everything, including levels that aren't needed for the first match, and then one level again.</summary>
    private static Ear Cup(GameModeType mode)
    {
        CupProgress Way() => CupRules.Of(ModeInfo.Of(mode).Game)!.Progress;
        Visitor player = Press(mode, "basics-done", _ => (5, 0), () => Way().TrophyIsClaimed);
        while (Way().Save!.Items.FirstOrDefault(n => n.Open && !n.IsDone) is { } left) Play(left.LevelId);
        Play(Way().Rules.Ladder[1]);
        return player.Told;

        void Play(int level)
        {
            player.Open(mode, level);
            Assert.True(player.Press("play"), $"level {level}: {string.Join(", ", player.Log.TakeLast(12))}");
            player.GoOn();
        }
    }

    private static Ear ALongFinal()
    {
        var player = new Visitor(profile: "cup-final") { GoesToPenalties = true };
        player.Open(GameModeType.Euro);
        Assert.True(player.Next() && player.Press("option MatchLength on") && player.Next());
        return player.Told;
    }

    private static Ear Season(Func<int, (int, int)> result) =>
        Press(GameModeType.Season, "basics-done", result, () => Get<SeasonSchedule>().Save is { } save && save.AllGames.All(g => g.WasPlayed)).Told;

    private static Ear Tournament(Func<int, (int, int)> result) =>
        Press(GameModeType.Tournament, "basics-done", result, () => Get<TournamentProgress>().Save is { PlayoffEnded: true }).Told;

    /// <summary>Up to the last division, and then one level again.</summary>
    private static Ear DailyChallenges()
    {
        const int HighestDivision = 12;
        var player = new Visitor();
        player.Open(GameModeType.DailyChallenges);
        player.World.Input.AddTyped("Ada");
        player.Calm();
        Assert.True(player.Press("start"));
        for (int press = 0; !Get<CareerProgress>().IsTrophyClaimed(HighestDivision); press++)
        {
            if (press % 9 == 8) player.Start();
            if (player.Menu.Current == null) player.Open(GameModeType.DailyChallenges);
            player.GoOn();
            if (!Get<DailyChallengeProgress>().CycleIsComplete) Assert.True(press < 200 && player.Next(), string.Join(", ", player.Log.TakeLast(12)));
            else
            {
                Currency.Instance.UpdateByValue(300);
                Assert.True(player.Press("new round"));
            }
        }
        player.GoOn();
        DailyChallengeCycleItem First() => Get<DailyChallengeProgress>().Save!.Cycle!.Items.First();
        while (!First().Completed) Assert.True(player.Next());
        Assert.True(player.Press($"node{First().LevelId}") && player.Press("play"), string.Join(", ", player.Log.TakeLast(12)));
        return player.Told;
    }

    private static Ear QuickMatches()
    {
        var player = new Visitor();
        player.Open(GameModeType.QuickMatch);
        Assert.True(player.Press("random") && player.Press("option MatchLength on"));
        GameInfo info = GameInfo.Instance;
        foreach (SpecialMode rule in Enum.GetValues<SpecialMode>())
        {
            info.ResetGame();
            info.SetQuickMatchGame(true);
            info.SetGameParams((int)rule % 2 + 1, (int)rule % 3 + 1, 1, rule);
            Simulator.EndMatch(1, 0);
        }
        return player.Told;
    }

    private static Ear TeamEditor()
    {
        _ = Worlds.New();
        Ear ear = new Ear().Listen();
        TeamDefinition nation = Database.Teams!.Nations[0], club = Database.Teams.GetTeamById(3)!;
        foreach (TeamDefinition team in (TeamDefinition[])[nation, club, nation])
        {
            var editor = new SquadEditor(team);
            foreach (SquadEditor.Entry man in editor.Players) editor.SurnameCheck(man, man.Surname + "x");
            editor.SaveCustomizedCaptain(team == club ? 10 : editor.CaptainIndex);
        }
        return ear;
    }

    /// <summary>An excellent player meets the weakest team, until every possible deed has been seen.</summary>
    [Fact]
    public void Everything_on_the_pitch_is_reported_as_often_as_it_happens()
    {
        List<int> missing = [.. InPlay];
        for (ulong seed = 1; missing.Count > 0; seed++)
        {
            Assert.True(seed <= 16, $"not seen: {string.Join(", ", missing)}");
            Ear ear = Play(seed, Styles[seed % 3], Counted[seed % 3]);
            missing.RemoveAll(ear.Heard);
        }
    }

    private static readonly string[] Styles = ["slider", "good", "trickster"];
    private static readonly GameType[] Counted = [GameType.Copa, GameType.LoC, GameType.Tournament];
    private static readonly int[] InPlay = [33, 40, 73, 74, 75, 76, 77, 78, 79, 80, 81, 82, 83, 84, 104];

    private static Ear Play(ulong seed, string style, GameType competition)
    {
        World world = Worlds.New(seed);
        GameScenes.Register(world);
        TeamDefinition[] clubs = [.. Database.Teams!.Clubs.OrderByDescending(c => c.Stats.Overall)];
        GameScenes.SetupQuickMatch(world, clubs[0].ID, clubs[^1].ID, length: 3);
        Ear ear = new Ear().Listen();
        world.Scenes.Load(Core.SceneMain);
        foreach (Component user in (Component[])[world.Create("hands").Add(Bot.OfStyle(style)), world.Create<Spectator>("taps")])
            world.KeepAcrossScenes(user.Object);
        world.RunUntil(() => Game.Instance is { IsReady: true }, 30);
        Game game = Game.Instance!;
        GameInfo.Instance.SetCupGame(competition, 0); // its goals count too
        Assert.True(world.RunUntil(() => game.Clock.GameMinutes >= 85 && game.IsPlaying, 900));
        GameTeamStats mine = game.Stats.Stats(0);
        int given = game.MatchStats.Players.Where(p => game.GetPlayerByID(p.Key)!.ParentTeam == game.AwayTeam).Sum(p => p.Value.OwnGoals);
        Assert.Equal((game.Score.HomeScore - given, mine.GetPassesCompleted), (ear[73], ear[74]));
        Assert.InRange(ear[75] + ear[76], 0, mine.Tackles);
        Assert.InRange(ear[77], 0, mine.GetThrowInsTotal);
        Assert.InRange(ear[78], 0, mine.GetCornersTotal);

        game.Score.SetScore(1, 1);
        game.Clock.SetGameTime(119, 50);
        Assert.True(world.RunUntil(() => game.IsOver, 600));
        Assert.Equal(game.Score.HomePenalties.Scored, ear[80]);
        Assert.InRange(ear[82] + ear[83], 0, 1); // somebody may still score
        return ear;
    }

    /// <summary>He does the trick right in front of an opponent or a few steps earlier, and gets past him.</summary>
    [Theory]
    [InlineData(3, true), InlineData(9, true), InlineData(30, false)]
    public void A_trick_counts_for_every_opponent_it_leaves_behind(float before, bool counts)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Game.ControlledPlayer!, rival = match.Theirs.Players[7]!;
        Vector3 ahead = Vector3.UnitX * match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-80 * ahead.X);
        me.SetPosition(Vector3.Zero, true);
        me.Controller.LookAt(ahead);
        rival.SetPosition(ahead * before, true);
        match.GiveBall(me);
        Ear ear = new Ear().Listen();
        Assert.True(me.SpecialMove());
        match.Run(0.1f);
        rival.SetPosition(ahead * (counts ? -6 : before), true);
        match.RunUntil(() => false, 1.5f, () => match.Ball.Owner?.GiveBall(match.Ball));
        Assert.Equal(counts ? 1 : 0, ear[Core.AchievementGeneralTrickPlayersId]);
    }

    /// <summary>The game must not promise coins for something impossible.</summary>
    [Fact]
    public void Every_achievement_can_be_reached_on_one_of_these_ways()
    {
        IEnumerable<int> told = Journeys.Values.SelectMany(j => j.Told.Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries))
            .Select(told => int.Parse(told.Split('x')[0])).Concat(InPlay);
        string missing = string.Join(", ", Database.Achievements!.AllAchievements.Select(a => a.Id).Except(told));
        Assert.True(missing.Length == 0, $"nobody earns achievement {missing}: add it to {nameof(Journeys)} or {nameof(InPlay)}, where it is earned");
    }
}
