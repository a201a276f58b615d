using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Pitch.Teams;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Plays a real match frame by frame, to measure something or take pictures. The game shows the same match with the same seed (--seed, --close-up,
/// --shot).
/// </summary>
internal sealed class MatchWatch : IDisposable
{
    public const float Step = 1 / 60f;

    private readonly List<Man> men = [];
    /// <summary>The user's progress in this match. Deleted afterwards.</summary>
    private readonly DirectoryInfo progress = Directory.CreateTempSubdirectory("dravolin-");

    /// <param name="patience">Seconds until the match continues wherever it waits for the user.</param>
    /// <param name="user">Name of a bot that plays as the user.</param>
    /// <param name="wishes">May give the clubs and the length: home=12 away=3 length=2.</param>
    public MatchWatch(ulong seed, float patience, string? user = null, Wishes? wishes = null)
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
            GameScenes.SetupQuickMatch(World, Wish("home", 3), Wish("away", 12), Wish("length", 1), cpuVsCpu: user == null);
            World.Scenes.Load(Core.SceneMain);
        }

        int Wish(string name, int otherwise) => (int)(wishes?.Option(name, otherwise) ?? otherwise);
    }

    public World World { get; }

    /// <summary>The match's seed, to find everything seen in it again.</summary>
    public string Name { get; }

    /// <summary>All twenty-two players. Empty until the match is ready.</summary>
    public IReadOnlyList<Man> Men => men;

    /// <summary>Pauses the bot while a measurement uses its input.</summary>
    public void LetUserPlay(bool plays)
    {
        if (World.First<Bot>() is { } user) user.Enabled = plays;
    }

    /// <summary>Finds a player by a name such as "away9".</summary>
    public Man Find(string who) => men.Find(m => m.Name == $"{Name}:{who}") ?? throw new ArgumentException($"nobody is called {who}");

    public void Dispose()
    {
        try
        {
            progress.Delete(recursive: true);
        }
        catch (IOException) { } // the game is still writing there; the system will delete it some day
    }

    /// <param name="measure">Called for every visible frame, with its time and duration.</param>
    public void Run(float seconds, Action<Game, double, float> measure)
    {
        while (World.Time.UnscaledNow < seconds)
        {
            if (Next() is not { } game) continue;
            if (game.IsOver && !game.IsPlaying) return;
            if (!game.Screens.Transition.IsAnimating) measure(game, World.Time.UnscaledNow, Step);
        }
    }

    /// <summary>Plays until this moment.</summary>
    public void RunTo(double time)
    {
        while (World.Time.UnscaledNow < time - Step / 2)
            if (Next() != null) LookAtAll();
    }

    /// <summary>Measurements of drawn bodies must call this in every frame.</summary>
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

    /// <summary>Dresses the players as in a window, because that affects what hides the ball.</summary>
    private void Dress(Game game)
    {
        if (game.Ball.Object.Children.Count == 0) BallPicture.Put(game.Ball.Object, paint: null);
        foreach (Man man in men)
            if (man.Player.Get<FigureRenderer>() == null) man.Player.Object.Add(new FigureRenderer(""));
    }
}
