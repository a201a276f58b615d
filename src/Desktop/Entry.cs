using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.DevTools.Bots.Evening;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.DevTools.TestPitch;
using Corvane.Dravolin.DevTools.Workshop;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Menu;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>Decides where a run starts, and which bots and observers take part.</summary>
internal static class Entry
{
    public static IObserver Begin(World world, StartOptions options)
    {
        if (options.Profile is { } profile && !ProfileMaker.Prepare(world, profile))
            throw new WrongOptionException($"--profile: there is no {profile}; there are {string.Join(", ", ProfileMaker.Names)}");
        if (options.Controls is { } controls) PlayerSettings.SetSwipe(controls == "swipe");
        if (options.Bot == "clicker") return Wander(world);
        if (options.Bot?.Split(':') is ["evening" or "evening-fair" or "evening-good", ..] evening)
            return BeginEvening(world, evening[0], evening.ElementAtOrDefault(1));
        if (options.Workshop is { } name)
        {
            Tool tool = Workbench.Find(name) ?? throw new WrongOptionException($"--workshop: there is no {name}; --list workshops prints all");
            MatchTools.Add(world, options.Rewind, Generations.Of(options.Generation));
            return tool.Open(world, options.Out);
        }
        if (options.Level is { } level) return BeginLevel(world, level, options);
        IObserver observer = world.Create<MatchObserver>("observer");
        if (options.AiTest is { } sides)
        {
            CheckTeams(sides.Home, sides.Away);
            AiTestScene.Open(world, sides.Home, sides.Away, options.Generation);
            return observer;
        }
        if (options.Screen is { } screens)
        {
            if (GameScenes.OpenScreen(world, screens) is { } unknown)
                throw new WrongOptionException($"--screen: there is no {unknown}; --list screens prints all");
        }
        else if (options is not { Match: null, Length: null, Headless: false, IsExperiment: false })
            BeginMatch(world, options);
        else GameScenes.Start(world);
        return observer;
    }

    /// <param name="mode">The only competition that the bot plays. Null: any.</param>
    private static IObserver BeginEvening(World world, string evening, string? mode)
    {
        GameModeType only = GameModeType.Unknown;
        if (mode == "club") only = GameModeType.RealCareer;
        else if (mode != null && !Enum.TryParse(mode, ignoreCase: true, out only))
            throw new WrongOptionException($"--bot: there is no {mode}; there are {string.Join(", ", Enum.GetNames<GameModeType>())}");
        GameScenes.Start(world);
        return EveningPlayer.Begin(world, evening switch { "evening" => "clumsy", "evening-fair" => "middling", _ => "good" }, only);
    }

    private static IObserver BeginLevel(World world, string level, StartOptions options)
    {
        if (options.Bot is LevelExam.Everybody or LevelExam.Skills or LevelExam.Parrot or LevelExam.Holder)
        {
            string[] levels = [.. LevelEntry.Names(world.Content)
                .Where(name => level.Split(',').Any(begins => name.StartsWith(begins, StringComparison.Ordinal)))];
            var exam = new LevelExam(levels, options.Bot);
            Accompany(world, "exam", exam);
            return exam;
        }
        try
        {
            LevelEntry.Start(world, level);
        }
        catch (ArgumentException e)
        {
            throw new WrongOptionException($"--level: {e.Message}");
        }
        CheckHands(options);
        if (options.Bot is { } bot) Accompany(world, "bot", LevelBot.OfSkill(bot));
        var observer = new LevelObserver(level);
        Accompany(world, "observer", observer);
        return observer;
    }

    private static Clicker Wander(World world)
    {
        ProgressManager.Instance.Get<CareerProgress>().GetStats(out _, out int lessons);
        if (lessons == 0) Simulator.PlayCareerNode(); // nobody can skip the first level, and random input never solves it
        GameScenes.Start(world);
        return world.Create<Clicker>("clicker");
    }

    /// <summary>A bot that presses buttons on the screen needs them to be shown.</summary>
    private static void CheckHands(StartOptions options)
    {
        if (options.Bot?.EndsWith("presser", StringComparison.Ordinal) == true && PlayerSettings.Swipe)
            throw new WrongOptionException($"--bot: {options.Bot} presses buttons on the screen: add --controls buttons");
    }

    private static void BeginMatch(World world, StartOptions options)
    {
        CheckTeams(options.Match?.Home ?? 0, options.Match?.Away ?? 0);
        CheckHands(options);
        if (options.Rewind || options.Generation != 2) MatchTools.Add(world, options.Rewind, Generations.Of(options.Generation));
        Begin();
        if (options.Bot is { } style) Accompany(world, "bot", Bot.OfStyle(style));
        if (options.CpuVsCpu || options.Bot != null)
            Accompany(world, "spectator", new Spectator { Patience = options.Patience, PlayAnother = Begin });
        if (options.Restarts) Accompany(world, "restarts", new Restarts());
        if (options.CloseUp != null) Accompany(world, "close-up", new CloseUp(options.CloseUp));

        void Begin()
        {
            GameScenes.SetupQuickMatch(world, options.Match?.Home ?? 0, options.Match?.Away ?? 0, options.Length ?? 1, options.CpuVsCpu);
            GameInfo.Instance.SetGameParams(options.Stadium, options.Weather, options.Length ?? 1, SpecialMode.None);
            world.Scenes.Load(Core.SceneMain);
        }
    }

    private static void Accompany(World world, string name, Component who) => world.KeepAcrossScenes(world.Create(name).Add(who).Object);

    private static void CheckTeams(params ReadOnlySpan<int> ids)
    {
        foreach (int id in ids)
            if (id != 0 && Database.Teams?.GetTeamById(id) == null) throw new WrongOptionException($"there is no team {id}");
    }
}
