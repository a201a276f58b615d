/*
 * Offers the levels as rows of buttons and starts the chosen one. Open registers this window as
 * the content of the main menu scene, so each load of that scene makes a new one. Clicked passes a
 * level to Select first and to Play when it is already selected. Because the window is new after
 * each level, the static field last carries the choice over, and Awake selects it again.
 */
using System.Text.Json.Nodes;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>
/// A list of all levels, whether unlocked or not. The first click shows a level's instructions, the second plays it. After the level, the list comes
/// back.
/// </summary>
public sealed class LevelsDebugUI : GameWindow, IObserver
{
    private const int Columns = 5;
    private static string last = "";

    private readonly Text title = new("", Theme.Display(44)) { Wraps = true, Width = 420 },
        asks = new("", Theme.Body(26)) { Wraps = true, Width = 420 };
    private string selected = "";

    public bool IsOver => false;
    public void WriteInto(JsonObject report) => report["levels"] = LevelEntry.Names(World.Current.Content).Count;

    public static IObserver Open(World world)
    {
        // Leaving a level for the menu leads back to this list.
        world.Scenes.Register(Core.SceneMainMenu, "levels", _ => world.Create<LevelsDebugUI>("levels"));
        world.Scenes.Load(Core.SceneMainMenu);
        // The window is made by the function registered for the scene, so the world takes one
        // step, with no time passing, before First looks for it.
        world.Step(0);
        return world.First<LevelsDebugUI>()!;
    }

    protected override Canvas Build()
    {
        var rows = new Column(12) { Align = Align.Start };
        // The last row may be shorter: 12 levels give rows of 5, 5 and 2.
        foreach (string[] some in LevelEntry.Names(World.Content).Chunk(Columns))
        {
            var row = new Row(12);
            foreach (string level in some)
                row.Children.Add(new PlateButton(level, level, Theme.DarkButton, 22) { Width = 256, Height = 64, Clicked = () => Clicked(level) });
            rows.Children.Add(row);
        }
        // 268 is a button's width of 256 plus the gap of 12, so five columns take 1340.
        var scroll = new ScrollView { Left = 40, Top = 40, Bottom = 40, Width = Columns * 268 };
        scroll.Children.Add(rows);
        return new Canvas(WindowLayers.Screen)
        {
            TakesKeys = true,
            Children =
            {
                new Plate(new Face(Theme.Royal)) { Fill = 0 }, scroll,
                new Column(30)
                {
                    Right = 40, Width = 440, Align = Align.Start,
                    Children = { title, asks, new PlateButton("play", Icons.Play) { Clicked = () => Play(selected) } },
                },
            },
        };
    }

    protected override void Awake()
    {
        base.Awake();
        Show();
        if (last.Length > 0) Select(last);
    }

    private void Clicked(string level)
    {
        if (level == selected) Play(level);
        else Select(level);
    }

    private void Select(string level)
    {
        selected = level;
        PratciseDefinition? known = Database.Pratcises!.GetPratcises().FirstOrDefault(p => p.Data == level);
        DailyChallengeDefinition? daily = Database.DailyChallenges!.GetChallengeByPratcise(known?.Id ?? 0);
        // The daily challenge's title comes before the practice's own, and a level found in
        // neither shows its bare name.
        title.Value = daily?.LocalizedTitle ?? known?.Title ?? level;
        asks.Value = daily == null ? known?.DescriptionLong ?? "" : string.Join('\n', daily.Ranks.Select(daily.WordsOf));
    }

    private void Play(string level)
    {
        // The play button passes an empty name as long as nothing is selected.
        if (level.Length == 0) return;
        last = level;
        LevelEntry.Start(World, level);
    }
}
