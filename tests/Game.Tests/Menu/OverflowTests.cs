using System.Numerics;
using System.Reflection;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Screens.Club;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>Every screen of the menu, and every level, in every language: no word is missing, none leaves its plate or the window.</summary>
public class OverflowTests
{
    private const float Tolerance = 6;

    [Theory]
    [InlineData("en"), InlineData("de"), InlineData("es"), InlineData("fr"), InlineData("it"), InlineData("pt"), InlineData("ru")]
    public void Every_word_has_its_room(string language)
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "everything");
        Loc.ChangeLanguage(LocalizationManager.GetManager()!.GetLocalizationByLabel(language)!.SystemLanguage, save: true);
        var found = new SortedSet<string>();
        foreach (Vector2 size in (ReadOnlySpan<Vector2>)[new(1280, 720), new(1024, 768), new(2560, 1080)])
        {
            world.Input.ScreenSize = size;
            world.Scenes.Load(Core.SceneMainMenu);
            Run(world, 2);
            foreach (ScreenEntry screen in GameScenes.Screens.Where(s => s.Name != "widgets").ToArray())
            {
                // The club's hub has screens of its own behind it.
                foreach (int id in screen.Name == "real-career" ? Enum.GetValues<RealCareerSubscenes>().Cast<int>() : [0])
                {
                    screen.Open(MainMenu.Instance!, id);
                    Run(world, 2);
                    foreach (Canvas canvas in world.Ui.Canvases.Where(c => c.IsOpen))
                        Look(canvas, canvas, null, $"{screen.Name}:{id} {size.X}x{size.Y}", found);
                    if (MainMenu.Instance!.ConfirmWindow.IsUp) world.Ui.GoBack();
                }
            }
            Run(world, 1);
            foreach (ConfirmWindowContext question in Enum.GetValues<ConfirmWindowContext>())
            {
                MainMenu.Instance!.Run(Asked(question));
                Run(world, 0.5f);
                Assert.True(MainMenu.Instance.ConfirmWindow.IsUp);
                foreach (Canvas canvas in world.Ui.Canvases.Where(c => c.IsOpen && c.Order == WindowLayers.Question))
                    Look(canvas, canvas, null, $"{question} {size.X}x{size.Y}", found);
                world.Ui.GoBack();
                Run(world, 0.5f);
            }
        }
        Assert.True(found.Count == 0, string.Join('\n', found));
    }

    /// <summary>Every stage of every achievement, in its row and on the strip that announces it.</summary>
    [Theory]
    [InlineData("en"), InlineData("de"), InlineData("es"), InlineData("fr"), InlineData("it"), InlineData("pt"), InlineData("ru")]
    public void Every_achievement_has_its_room(string language)
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "basics-done");
        Loc.ChangeLanguage(LocalizationManager.GetManager()!.GetLocalizationByLabel(language)!.SystemLanguage, save: true);
        world.Scenes.Load(Core.SceneMainMenu);
        Run(world, 2);
        var found = new SortedSet<string>();
        AchievementProgress progress = Get<AchievementProgress>();
        MainMenu.Instance!.ResetWindows();
        foreach (AchievementDefinition achievement in Database.Achievements!.AllAchievements)
        {
            progress.News.Enqueue(new(achievement, achievement.Stages.Length - 1));
            Run(world, 0.5f);
            Assert.False(AchievementPopup.Instance.IsHidden);
            foreach (Canvas canvas in world.Ui.Canvases.Where(c => c.IsOpen && c.Order == WindowLayers.Banner))
                Look(canvas, canvas, null, $"banner {achievement.Id}", found);
            AchievementPopup.Instance.Hide();
            Run(world, 0.4f);
        }
        MainMenu.Instance.GoTo(new Spot(MenuContext.Achievements));
        Run(world, 1);
        foreach (AchievementCategoryDefinition category in Database.Achievements.Categories)
        {
            world.Strike(Engine.Input.Key.E); // on to the next one
            for (int page = 0; page < 4; page++)
            {
                Run(world, 0.5f);
                foreach (Canvas canvas in world.Ui.Canvases.Where(c => c.IsOpen)) Look(canvas, canvas, null, $"{category.Type}", found);
                world.Input.AddWheel(-5);
            }
        }
        Assert.True(found.Count == 0, string.Join('\n', found));
    }

    /// <summary>Instructions for both kinds of hands, the pause, and whatever can have gone wrong.</summary>
    [Theory]
    [InlineData("en"), InlineData("de"), InlineData("es"), InlineData("fr"), InlineData("it"), InlineData("pt"), InlineData("ru")]
    public void Every_word_of_a_level_has_its_room(string language)
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        Loc.ChangeLanguage(LocalizationManager.GetManager()!.GetLocalizationByLabel(language)!.SystemLanguage, save: true);
        var found = new SortedSet<string>();
        foreach (bool touches in (ReadOnlySpan<bool>)[false, true])
        {
            if (touches) world.Input.SetFinger(0, default, true);
            if (touches) world.Input.SetFinger(0, default, false);
            foreach (string level in LevelEntry.Names(world.Content))
            {
                LevelEntry.Start(world, level);
                Run(world, 0.8f);
                LookAtAll(level);
                if (touches) continue;
                PratciseGame.Instance!.PauseClicked();
                Run(world, 0.2f);
                LookAtAll(level + ", paused");
            }
        }
        PratciseGame.Instance!.Data!.Play();
        foreach (PropertyInfo why in typeof(Why).GetProperties())
        {
            PratciseGame.Instance.Screens.FailBlock.Show((string)why.GetValue(null)!);
            Run(world, 0.5f);
            LookAtAll(why.Name);
        }
        Assert.True(found.Count == 0, string.Join('\n', found));

        void LookAtAll(string where)
        {
            foreach (Canvas canvas in world.Ui.Canvases.Where(c => c.IsOpen)) Look(canvas, canvas, null, where, found);
        }
    }

    /// <summary>Hints, bars and windows over the pitch, in the levels with the longest words and in a match.</summary>
    [Theory]
    [InlineData("en"), InlineData("de"), InlineData("es"), InlineData("fr"), InlineData("it"), InlineData("pt"), InlineData("ru")]
    public void Every_word_has_its_room_on_the_pitch_too(string language)
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        Loc.ChangeLanguage(LocalizationManager.GetManager()!.GetLocalizationByLabel(language)!.SystemLanguage, save: true);
        var found = new SortedSet<string>();
        foreach (string level in Levels.LevelEntry.Names(world.Content))
        {
            Levels.LevelEntry.Start(world, level);
            Run(world, 4);
            LookAtAll(level);
        }
        GameScenes.SetupQuickMatch(world, 3, 137, 1, false);
        world.Scenes.Load(Core.SceneMain);
        for (int i = 0; i < 8; i++)
        {
            Run(world, 2);
            LookAtAll("match");
            world.Strike(i < 6 ? Engine.Input.Key.Enter : Engine.Input.Key.Escape);
        }
        Assert.True(found.Count == 0, string.Join('\n', found));

        void LookAtAll(string where)
        {
            foreach (Canvas canvas in world.Ui.Canvases.Where(c => c.IsOpen)) Look(canvas, canvas, null, where, found);
        }
    }

    private static IEnumerator<Wait> Asked(ConfirmWindowContext question)
    {
        yield return MainMenu.Instance!.ConfirmWindow.Ask(question);
    }

    private static void Run(World world, float seconds)
    {
        for (float t = 0; t < seconds; t += 0.05f) world.Step(0.05f);
    }

    private static void Look(Widget widget, Canvas canvas, Widget? plate, string where, SortedSet<string> found, bool scrolled = false)
    {
        const float Readable = 0.7f;
        if (!widget.Visible || widget.Alpha <= 0.05f) return;
        if (widget.Shrinks && widget.Scale.X < Readable) found.Add($"{where}: too small by {widget.Scale.X:0.00}");
        if (widget is Text { Value.Length: > 0 } text)
        {
            bool leavesWindow = !scrolled && Leaves(text.Seen, canvas.Frame), leavesPlate = plate != null && Leaves(text.Seen, plate.Seen);
            bool coversNeighbours = text.WrittenHeight > text.Frame.Height + Tolerance;
            bool isWord = text.Value != Loc.NotTranslated && !text.Value.Contains('_'); // as keys have them
            if (leavesWindow || leavesPlate || coversNeighbours || !isWord) found.Add($"{where}: {text.Value}");
        }
        if (widget is Plate or PlateButton or Tab) plate = widget; // the names of round nodes stand outside
        if (widget is ScrollView) (plate, scrolled) = (null, true); // what is scrolled may lie outside
        foreach (Widget child in widget.Children) Look(child, canvas, plate, where, found, scrolled);
    }

    private static bool Leaves(Rect inner, Rect outer) =>
        inner.X < outer.X - Tolerance || inner.Right > outer.Right + Tolerance
        || inner.Y < outer.Y - Tolerance || inner.Bottom > outer.Bottom + Tolerance;
}
