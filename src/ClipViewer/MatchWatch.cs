using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Pitch.Teams;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Plays a real match, frame by frame, for whoever measures something in it or takes pictures of it. The game shows the same match
/// by the same seed (--seed, --close-up, --shot).
/// </summary>
internal sealed class MatchWatch : IDisposable
{
    public const float Step = 1 / 60f;

    private readonly List<Man> men = [];
    /// <summary>What the player of this match keeps; it goes with him.</summary>
    private readonly DirectoryInfo progress = Directory.CreateTempSubdirectory("dravolin-");

    /// <param name="patience">Seconds until he goes on, wherever the game waits for him.</param>
    /// <param name="user">A style of play, for a match with a pretended user.</param>
    public MatchWatch(ulong seed, float patience, string? user = null, int length = 1)
    {
        Name = $"{seed}";
        World = new World(seed, new HeadlessPlatform { DataFolder = progress.FullName }, Stage.Content);
        World.Input.ScreenSize = new Vector2(1280, 720);
        GameScenes.Register(World);
        if (user?.EndsWith("presser", StringComparison.Ordinal) == true) PlayerSettings.SetSwipe(false);
        World.Create<MatchObserver>("observer");
        Begin();
        if (user != null) World.KeepAcrossScenes(World.Create("bot").Add(Bot.OfStyle(user)).Object);
        World.KeepAcrossScenes(World.Create("spectator").Add(new Spectator { Patience = patience, PlayAnother = Begin }).Object);

        void Begin()
        {
            GameScenes.SetupQuickMatch(World, 3, 12, length, cpuVsCpu: user == null);
            World.Scenes.Load(Core.SceneMain);
        }
    }

    public World World { get; }

    /// <summary>Its seed, by which everything seen in it can be found again.</summary>
    public string Name { get; }

    /// <summary>All twenty-two; none before the match is ready.</summary>
    public IReadOnlyList<Man> Men => men;

    /// <summary>The pretended user lets go while a measure has his hands.</summary>
    public void LetUserPlay(bool plays)
    {
        if (World.First<Bot>() is { } user) user.Enabled = plays;
    }

    /// <summary>"away9"</summary>
    public Man Find(string who) => men.Find(m => m.Name == $"{Name}:{who}") ?? throw new ArgumentException($"nobody is called {who}");

    public void Dispose()
    {
        try
        {
            progress.Delete(recursive: true);
        }
        catch (IOException) { } // the game still writes there; the system clears it away some day
    }

    /// <param name="measure">Gets every frame that a viewer would see, with its time and length.</param>
    public void Run(float seconds, Action<Game, double, float> measure)
    {
        while (World.Time.UnscaledNow < seconds)
        {
            if (Next() is not { } game) continue;
            if (game.IsOver && !game.IsPlaying) return;
            if (!game.Screens.Transition.IsAnimating) measure(game, World.Time.UnscaledNow, Step);
        }
    }

    /// <summary>Plays on to this moment.</summary>
    public void RunTo(double time)
    {
        while (World.Time.UnscaledNow < time - Step / 2)
            if (Next() != null) LookAtAll();
    }

    /// <summary>Has to be called in every frame by measures of bodies as they are drawn.</summary>
    public void LookAtAll()
    {
        foreach (Man man in men) man.LookAt();
    }

    private Game? Next()
    {
        World.Step(Step);
        if (Game.Instance is not { IsReady: true } game) return null;
        if (men.Count > 0) return game;
        foreach ((Team team, string side) in ((Team, string)[])[(game.TeamA, "home"), (game.TeamB, "away")])
            men.AddRange(team.Players.Take(11).Select((player, i) => new Man(player!, $"{Name}:{side}{i}")));
        Dress(game);
        return game;
    }

    /// <summary>As in a window: what hides the ball depends on how it and men are drawn.</summary>
    private void Dress(Game game)
    {
        if (game.Ball.Object.Children.Count == 0) BallPicture.Put(game.Ball.Object, paint: null);
        foreach (Man man in men)
            if (man.Player.Get<FigureRenderer>() == null) man.Player.Object.Add(new FigureRenderer(""));
    }
}
