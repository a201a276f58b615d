using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>
/// A player who goes through the real screens of the menu with his finger. Matches and levels aren't played: they end with <see cref="Result"/>. From
/// time to time he restarts the game.
/// </summary>
internal sealed class Visitor
{
    private readonly string folder = Folders.New();
    private readonly ulong seed;
    private int starts;

    public Visitor(ulong seed = 1, string profile = "basics-done")
    {
        this.seed = seed;
        Start();
        Assert.True(ProfileMaker.Prepare(World, profile));
        Start();
        Told.Forget();
    }

    public World World { get; private set; } = null!;
    public int Games { get; private set; }
    /// <summary>Goals for and against. A draw is won on penalties.</summary>
    public Func<int, (int My, int Their)> Result { get; set; } = static _ => (2, 1);
    /// <summary>The match is decided by a shoot-out.</summary>
    public bool GoesToPenalties { get; set; }
    /// <summary>Leaves the next match or level from its pause window.</summary>
    public bool GivesUp { get; set; }
    public Func<int, int> Stars { get; set; } = static _ => 3;
    public List<string> Log { get; } = [];
    /// <summary>All deeds reported since he started.</summary>
    public Ear Told { get; } = new();

    public MainMenu Menu => MainMenu.Instance!;

    /// <summary>Starts the game, or restarts it with everything that was saved.</summary>
    public void Start()
    {
        if (starts > 0) World.Vault.Flush();
        World = Worlds.New(seed + (ulong)starts++, folder);
        GameScenes.Register(World);
        Told.Listen();
        World.Scenes.Register(Core.SceneMain, "match", _ => World.Create<Played>("match").By = this);
        World.Scenes.Register(Core.ScenePratcise, "level", _ => World.Create<Played>("level").By = this);
        World.Scenes.Load(Core.SceneMainMenu);
        Calm();
    }

    /// <summary>Waits until no animation blocks the menu.</summary>
    public void Calm()
    {
        for (int i = 0; i < 60 * 40; i++)
        {
            World.Step(1 / 60f);
            if (i < 20 || LoadingScreen.Instance.IsSwitching || MainMenu.Instance is not { IsReady: true } menu) continue;
            if (!menu.BlockButtons || World.Ui.Find("continue") != null) return;
        }
        Assert.Fail($"nothing goes on any more after {string.Join(", ", Log.TakeLast(8))}");
    }

    public void Open(GameModeType mode, int id = 0)
    {
        Menu.GoTo(new Spot(mode, id));
        Calm();
    }

    public bool Press(string name)
    {
        if (!World.Ui.Press(name)) return false;
        Log.Add(name);
        Calm();
        return true;
    }

    /// <summary>Skips all celebrations.</summary>
    public void GoOn()
    {
        for (int i = 0; i < 5 && Press("continue"); i++) { }
    }

    /// <summary>Presses the yellow button, as a new player would.</summary>
    public bool Next()
    {
        foreach (string name in (ReadOnlySpan<string>)["continue", "accept", "play"])
            if (World.Ui.Find(name) is Button { IsShown: true, Enabled: true } && Press(name)) return true;
        return NextNode is { } node && Press(node.Name);
    }

    /// <summary>Presses what stands out in a mode until something is reached.</summary>
    /// <param name="sitting">Number of presses until he restarts the game.</param>
    public void PlayUntil(Func<bool> isReached, GameModeType mode, int sitting, int most)
    {
        for (int press = 1; !isReached(); press++)
        {
            if (press % sitting == 0) Start();
            if (Menu.Current == null) Open(mode);
            Assert.True(press <= most && Next(), $"no way on after {press}: {string.Join(", ", Log.TakeLast(12))}");
        }
    }

    public MapNode? NextNode => World.Ui.Canvases.Where(c => c.IsOpen).Select(Find).FirstOrDefault(n => n != null);

    private static MapNode? Find(Widget below)
    {
        if (below is MapNode { IsNext: true } found) return found;
        foreach (Widget child in below.Children)
            if (Find(child) is { } inside) return inside;
        return null;
    }

    /// <summary>Replaces the pitch.</summary>
    private sealed class Played : Component
    {
        public Visitor By = null!;
        private bool isOver;

        protected override void Update()
        {
            if (isOver || LoadingScreen.Instance.IsSwitching) return;
            isOver = true;
            By.End(World.Scenes.IsLoaded(Core.SceneMain));
            SceneSwitch.Go(Core.SceneMainMenu);
        }
    }

    private void End(bool isMatch)
    {
        Games++;
        if (GivesUp) return;
        if (isMatch)
        {
            (int my, int their) = Result(Games);
            Log.Add($"{my}:{their}");
            Simulator.EndMatch(my, their, shootout: my == their || GoesToPenalties);
        }
        else
        {
            int stars = Stars(Games);
            Log.Add($"{stars} stars");
            LevelResults.Record(stars > 0, stars > 0 ? BaseChallengeDefinition.GetBaseReward(stars - 1) : 0);
        }
    }
}
