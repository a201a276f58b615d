/*
 * Walks through menus, maps, levels, a match and loading screens in several languages and fails if
 * a text is missing, too small, cut off or written over another. Each test builds a Reader, which
 * owns a World, sets the profile and the language, and fills a list of complaints. The test then
 * opens something, lets time pass with Run and calls LookAt, which walks through the open
 * canvases. Complaints don't stop a test: HasNothingToSay reports them together at the end, so it
 * has to be the last call. The menu, the level and the progress are reached through static
 * instances, so the Reader must exist before they are used.
 */
using System.Numerics;
using System.Reflection;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>Checks every menu screen and level in every language: all texts exist and stay inside their background and the window.</summary>
public class OverflowTests
{
    /// <summary>
    /// Each label is looked up by the Reader's constructor, which uses the result without a check
    /// for null, so a new label needs a localization first.
    /// </summary>
    public static TheoryData<string> Languages => ["en", "de", "es", "fr", "it", "pt", "ru"];

    [Theory, MemberData(nameof(Languages))]
    public void Every_menu_text_has_enough_room(string language)
    {
        var reader = new Reader(language, "everything");
        World world = reader.World;
        // One usual shape, one narrow (4:3) and one very wide (about 21:9), because texts run out
        // of room in different places.
        foreach (Vector2 size in (ReadOnlySpan<Vector2>)[new(1280, 720), new(800, 600), new(2560, 1080)])
        {
            // The size is set before the scene loads, so whatever the load builds already finds
            // it.
            world.Input.ScreenSize = size;
            world.Scenes.Load(Core.SceneMainMenu);
            reader.Run(2);
            // Places without a first word give null here, and OfType drops those before the keys
            // are reset.
            IEnumerable<string?> wordsSeen = MainMenu.Instance!.Places.Select(place => place.FirstWord?.SeenKey).Append(Core.MainMenuTutorialQuickMatch);
            foreach (string key in wordsSeen.OfType<string>()) GameData.SetInt(key, 0); // the coach says his word in each size
            foreach (ScreenEntry screen in GameScenes.Screens.Where(s => s.Name != "widgets").ToArray())
            {
                // The club's hub leads to several screens, and the trophy room has two shelves.
                foreach (int id in screen.Name switch
                {
                    "real-career" => Enum.GetValues<RealCareerSubscenes>().Cast<int>(), "trophies" => [1, 2], _ => [0],
                })
                {
                    screen.Open(MainMenu.Instance!, id);
                    reader.Run(2);
                    reader.LookAt($"{screen.Name}:{id} {size.X}x{size.Y}");
                    // A question that a screen asks on opening would otherwise stay up over the
                    // next screen.
                    if (MainMenu.Instance!.ConfirmWindow.IsUp) world.Ui.GoBack();
                }
            }
            reader.Run(1);
            foreach (ConfirmWindowContext question in Enum.GetValues<ConfirmWindowContext>())
            {
                MainMenu.Instance!.Run(Asked(question));
                reader.Run(0.5f);
                // LookAt finds nothing to complain about if no canvas is open in the layer, so a
                // question that failed to appear would pass unnoticed.
                Assert.True(MainMenu.Instance.ConfirmWindow.IsUp);
                reader.LookAt($"{question} {size.X}x{size.Y}", WindowLayers.Question);
                world.Ui.GoBack();
                reader.Run(0.5f);
            }
        }
        reader.HasNothingToSay();
    }

    /// <summary>For each node of every map, locked or not, and for the bar that appears when the panel is closed.</summary>
    [Theory, MemberData(nameof(Languages))]
    public void Every_map_panel_has_room_for_its_texts(string language)
    {
        foreach (string profile in (ReadOnlySpan<string>)["career-half", "everything"])
        {
            // A new Reader for each profile starts with a new world and no complaints. As the
            // verdict falls inside this loop, complaints about the first profile end the test
            // before the second.
            var reader = new Reader(language, profile);
            foreach (Vector2 size in (ReadOnlySpan<Vector2>)[new(1280, 720), new(800, 600)])
            {
                reader.World.Input.ScreenSize = size;
                reader.World.Scenes.Load(Core.SceneMainMenu);
                reader.Run(2);
                MainMenu menu = MainMenu.Instance!;
                foreach (Spot step in Steps())
                {
                    menu.GoTo(step);
                    reader.Run(0.5f);
                    if (menu.Here.Mode != step.Mode) reader.Run(2); // an announcement comes first
                    string where = $"{profile} {step.Mode} {step.Id} {size.X}x{size.Y}";
                    reader.LookAtPanel(where);
                    // Only a step with ID 1 goes on to the top bar. The others end after their
                    // panel.
                    if (step.Id != 1) continue;
                    for (int press = 0; press < 2; press++) // selected, and then deselected
                    {
                        reader.World.Ui.Press("node1");
                        reader.Run(1);
                    }
                    reader.LookAt(where, WindowLayers.TopBar);
                }
            }
            reader.HasNothingToSay();
        }
    }

    /// <summary>
    /// The list is built when the method is called, so the Reader must have prepared the profile
    /// before: the daily levels come from its save. Without a save or a cycle, that part is simply
    /// empty.
    /// </summary>
    private static IEnumerable<Spot> Steps() =>
    [
        .. Database.Career!.AllLevels.Select(level => new Spot(GameModeType.Career_Basics, level.Id)),
        .. CupRules.All.SelectMany(cup => cup.Levels.Select(level => new Spot(ModeInfo.PlayedAs(cup.Type), level.Id))),
        .. (Get<DailyChallengeProgress>().Save?.Cycle?.Items ?? []).Select(level => new Spot(GameModeType.DailyChallenges, level.LevelId)),
    ];

    /// <summary>Every stage of every achievement, in its row and in the banner that announces it.</summary>
    [Theory, MemberData(nameof(Languages))]
    public void Every_achievement_has_room_for_its_texts(string language)
    {
        var reader = new Reader(language, "basics-done");
        World world = reader.World;
        world.Scenes.Load(Core.SceneMainMenu);
        reader.Run(2);
        AchievementProgress progress = Get<AchievementProgress>();
        MainMenu.Instance!.ResetWindows();
        foreach (AchievementDefinition achievement in Database.Achievements!.AllAchievements)
        {
            // The second value is the index of the last stage, so 2 for an achievement with three
            // stages.
            progress.News.Enqueue(new(achievement, achievement.Stages.Length - 1));
            reader.Run(0.5f);
            // Without a visible banner, the look at its layer would read nothing and pass.
            Assert.False(AchievementPopup.Instance.IsHidden);
            reader.LookAt($"banner {achievement.Id}", WindowLayers.Banner);
            AchievementPopup.Instance.Hide();
            // The banner gets time to go away before the next one is queued, so each look reads
            // one achievement.
            reader.Run(0.4f);
        }
        MainMenu.Instance.GoTo(new Spot(MenuContext.Achievements));
        reader.Run(1);
        foreach (AchievementCategoryDefinition category in Database.Achievements.Categories)
        {
            world.Strike(Engine.Input.Key.E); // to the next one
            // Look clips scrolled texts to the visible part of their list before it compares them,
            // so rows further down have to be scrolled into view. Each page is read first and
            // scrolled afterwards.
            for (int page = 0; page < 4; page++)
            {
                reader.Run(0.5f);
                reader.LookAt($"{category.CategoryType}");
                world.Input.AddWheel(-5);
            }
        }
        reader.HasNothingToSay();
    }

    /// <summary>Instructions for keys and for swiping, the pause, and every reason for a failure.</summary>
    [Theory, MemberData(nameof(Languages))]
    public void Every_level_has_room_for_its_texts(string language)
    {
        var reader = new Reader(language);
        World world = reader.World;
        foreach (bool touches in (ReadOnlySpan<bool>)[false, true])
        {
            // A finger that goes down and up once makes the second round the one played by touch.
            // The round for keys has to come first, before any finger was seen.
            if (touches) world.Input.SetFinger(0, default, true);
            if (touches) world.Input.SetFinger(0, default, false);
            foreach (string level in LevelEntry.Names(world.Content))
            {
                LevelEntry.Start(world, level);
                reader.Run(0.8f);
                reader.LookAt(level);
                // The pause is only read in the round for keys.
                if (touches) continue;
                PratciseGame.Instance!.PauseClicked();
                reader.Run(0.2f);
                reader.LookAt(level + ", paused");
            }
        }
        // The failures are shown in the level that the loop above started last.
        PratciseGame.Instance!.Data!.Play();
        // A reason added to Why is tested without a change here, as long as it is a public static
        // property that holds a string.
        foreach (PropertyInfo why in typeof(Why).GetProperties())
        {
            PratciseGame.Instance.Screens.FailBlock.Show((string)why.GetValue(null)!);
            reader.Run(0.5f);
            reader.LookAt(why.Name);
        }
        // Fails first and checks afterwards: a restart only follows a failure that left the level
        // undecided. If the first failure already decides it, Restart isn't called at all, and the
        // last failure is never followed by one, so the result stays on the screen.
        for (PratciseGame.Instance.PratciseFailed(); PratciseGame.Instance.Result == LevelResult.None; PratciseGame.Instance.PratciseFailed())
            PratciseGame.Instance.Restart();
        reader.Run(3);
        Assert.False(PratciseGame.Instance.Screens.ResultUi.IsHidden);
        reader.LookAt("lost");
        // Level 1 starts afresh, and successes are then reported until there is a result: a level
        // that needs three of them gets three calls.
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetPratciseGame(1);
        world.Scenes.Load(Core.ScenePratcise);
        reader.Run(3);
        while (PratciseGame.Instance.Result == LevelResult.None) PratciseGame.Instance.PratciseSuccess();
        reader.Run(3);
        Assert.NotNull(world.Ui.Find("road"));
        reader.LookAt("won");
        reader.HasNothingToSay();
    }

    /// <summary>Hints, bars and windows, in the levels with the longest texts and in a match.</summary>
    [Theory, MemberData(nameof(Languages))]
    public void Every_text_over_the_pitch_has_enough_room(string language)
    {
        var reader = new Reader(language);
        World world = reader.World;
        foreach (string level in Levels.LevelEntry.Names(world.Content))
        {
            Levels.LevelEntry.Start(world, level);
            // Much longer than the 0.8 seconds of the test for levels, so texts that come later
            // are read too.
            reader.Run(4);
            reader.LookAt(level);
        }
        GameScenes.SetupQuickMatch(world, 3, 137, 1, false);
        world.Scenes.Load(Core.SceneMain);
        // Enter follows the first six looks and Escape the seventh, so the eighth look reads what
        // Escape has brought up.
        for (int i = 0; i < 8; i++)
        {
            reader.Run(2);
            reader.LookAt("match");
            world.Strike(i < 6 ? Engine.Input.Key.Enter : Engine.Input.Key.Escape);
        }
        reader.HasNothingToSay();
    }

    /// <summary>On the loading screens of matches and levels.</summary>
    [Theory, MemberData(nameof(Languages))]
    public void Every_announcement_has_enough_room(string language)
    {
        var reader = new Reader(language);
        foreach (Vector2 size in (ReadOnlySpan<Vector2>)[new(1280, 720), new(800, 600)])
        {
            reader.World.Input.ScreenSize = size;
            // Prepare returns the scene, which Read then announces. Levels without a positive
            // PratciseId are left out.
            foreach (CareerDefinition level in Database.Career!.AllLevels.Where(l => l.PratciseId > 0)) Read(level.Prepare(), $"level {level.Id}");
            foreach (TeamDefinition team in Database.Teams!.AllTeams)
            {
                // The team meets itself, so one reading tests its name in both places.
                GameScenes.SetupQuickMatch(reader.World, team.ID, team.ID);
                Read(Core.SceneMain, team.Name);
            }
            GameInfo.Instance.SetCareerGame(1); // there, the team has the name that the player typed
            // NameAtLength has given this club its long name when the Reader was made.
            GameInfo.Instance.SetTeams(Core.RealCareerDefaultTeamID, 1, Core.RealCareerDefaultTeamID);
            Read(Core.SceneMain, "club");
        }
        reader.HasNothingToSay();

        void Read(int scene, string what)
        {
            LoadingScreen.Instance.ShowSoftly(scene);
            reader.Run(0.1f);
            // An empty loading screen would pass the look below, so at least two texts must be
            // there.
            Assert.True(reader.World.Words().Count() >= 2, what);
            reader.LookAt(what, WindowLayers.Cover);
            LoadingScreen.Instance.Hide();
            // Leaves time for the cover to go, so the next announcement isn't read together with
            // this one.
            reader.Run(0.4f);
        }
    }

    /// <summary>
    /// The menu runs coroutines, so the question is wrapped in one. Nothing is asked until the menu
    /// takes its first step.
    /// </summary>
    private static IEnumerator<Wait> Asked(ConfirmWindowContext question)
    {
        yield return MainMenu.Instance!.ConfirmWindow.Ask(question);
    }

    /// <summary>Reads all texts on the screen, and lists those that can't be read.</summary>
    private sealed class Reader
    {
        /// <summary>
        /// How far a text may stick out or overlap before it counts, so that rounding and empty
        /// margins cause no complaints.
        /// </summary>
        private const float Tolerance = 6;

        /// <summary>
        /// A set, because several looks can find the same fault under the same name. Sorting keeps
        /// the complaints of one place together in the message.
        /// </summary>
        private readonly SortedSet<string> found = [];
        /// <summary>
        /// Only holds the texts of the current look. It is cleared before each walk, and Look fills
        /// it.
        /// </summary>
        private readonly List<(string Word, Rect Room)> written = [];

        /// <summary>
        /// World is created by its initializer before this body runs. The long names are set after
        /// the profile, so they stand on top of whatever it brings. Without a profile, the world
        /// keeps the progress it starts with.
        /// </summary>
        public Reader(string language, string? profile = null)
        {
            GameScenes.Register(World);
            if (profile != null) ProfileMaker.Prepare(World, profile);
            NameAtLength(Core.RealCareerDefaultTeamID);
            Loc.ChangeLanguage(LocalizationManager.GetManager()!.GetLocalizationByLabel(language)!.SystemLanguage, save: true);
        }

        public World World { get; } = Worlds.New();

        /// <summary>Gives the club the longest names that the player can type.</summary>
        private static void NameAtLength(int club)
        {
            TeamCustomizationProgress own = TeamCustomizationProgress.Instance;
            foreach (TeamPlayerDefinition player in Database.Players!.GetPlayersByTeamId(club))
            {
                // The ID and the shirt number stay, and only the names change.
                own.SetPlayer(new TeamCustomizationPlayer
                {
                    Id = player.PlayerId, TeamId = club, JerseyNumber = player.JerseyNumber,
                    FirstName = "Maximilian-Wilhelm", LastName = "Oberwimmersbergern",
                });
            }
            own.SetTeam(club, 0, "Wanderers of Wimmersberg", "WWW");
        }

        /// <summary>In large time steps, because nothing has to be smooth here.</summary>
        public void Run(float seconds)
        {
            // Time is rounded up to whole steps: Run(0.1f) makes two, and Run(0) none.
            for (float t = 0; t < seconds; t += 0.05f) World.Step(0.05f);
        }

        /// <param name="layer">Only looks at this layer.</param>
        public void LookAt(string where, int? layer = null)
        {
            // The coach's word lies in a layer of its own, so it is compared separately, and only
            // if all layers are read.
            if (layer == null) LookAtWord(where);
            foreach (Canvas canvas in World.Ui.Canvases.Where(c => c.IsOpen && (layer == null || c.Order == layer)))
            {
                // Cleared for each canvas, so texts are only compared within one. A window may
                // well cover the texts of the screen behind it.
                written.Clear();
                Look(canvas, canvas, null, where);
                // Takes each pair once and no text with itself: for three texts these are 1-0, 2-0
                // and 2-1.
                for (int i = 0; i < written.Count; i++)
                    for (int k = 0; k < i; k++)
                        if (Meet(written[i].Room, written[k].Room)) found.Add($"{where}: {written[k].Word} / {written[i].Word}");
            }
        }

        /// <summary>What the coach says on a first visit covers neither the title nor anything else in the top bar.</summary>
        private void LookAtWord(string where)
        {
            // There is nothing to compare if no word is found, or if it lies on a canvas of
            // another layer.
            if (World.Ui.Find(AchievementPopup.FirstWord) is not { Canvas.Order: WindowLayers.Word } word) return;
            foreach (Text text in World.Ui.Canvases.Where(c => c.IsOpen && c.Order == WindowLayers.TopBar).SelectMany(c => c.Texts()))
                if (text.IsShown && text.Value.Length > 0 && Meet(word.Seen, Written(text))) found.Add($"{where}: the coach's word covers {text.Value}");
        }

        /// <summary>Only the panel next to a map.</summary>
        public void LookAtPanel(string where)
        {
            // Cleared once for all canvases, unlike in LookAt, so texts of panels on different
            // canvases are compared too. Only panels directly below a canvas are found.
            written.Clear();
            foreach (Canvas canvas in World.Ui.Canvases.Where(c => c.IsOpen))
                foreach (SidePanel panel in canvas.Children.OfType<SidePanel>()) Look(panel, canvas, null, where);
            for (int i = 0; i < written.Count; i++)
                for (int k = 0; k < i; k++)
                    if (Meet(written[i].Room, written[k].Room)) found.Add($"{where}: {written[k].Word} / {written[i].Word}");
        }

        /// <summary>
        /// The overlap must exceed the tolerance in both directions: 40 x 5 is no meeting, 40 x 7
        /// is one.
        /// </summary>
        private static bool Meet(Rect a, Rect b) => a.Clip(b) is { Width: > Tolerance, Height: > Tolerance };

        /// <summary>The area covered by the letters.</summary>
        private static Rect Written(Text text)
        {
            Rect seen = text.Seen;
            // The written size is measured before scaling, and the two heights give the scale. A
            // frame 40 high that is seen 20 high has scale 0.5, so letters of 100 x 30 cover 50 x
            // 15.
            Vector2 size = new Vector2(text.WrittenWidth, text.WrittenHeight) * (seen.Height / text.Frame.Height);
            // The share of the free width that lies left of the letters. With 50 wide letters in a
            // frame from 10 to 210, they start at 10, 85 or 160. If the letters are wider than the
            // frame, the free width is negative, and centred text sticks out on both sides.
            float side = text.Align switch { Align.Center => 0.5f, Align.End => 1, _ => 0 };
            return new Rect(seen.X + (seen.Width - size.X) * side, seen.Y + (seen.Height - size.Y) / 2, size.X, size.Y);
        }

        public void HasNothingToSay() => Assert.True(found.Count == 0, string.Join('\n', found));

        /// <summary>
        /// Goes down the tree and hands two things to the children: the plate is the innermost
        /// background that their texts must stay on, and the view is the scrolled area around them,
        /// if there is one.
        /// </summary>
        private void Look(Widget widget, Canvas canvas, Widget? plate, string where, Rect? view = null)
        {
            const float Readable = 0.7f;
            // Leaves out the children too, so texts in a hidden or nearly transparent group are
            // never read.
            if (!widget.Visible || widget.Alpha <= 0.05f) return;
            // The number in the complaint is the scale that was reached: 0.65 is reported, 0.70 is
            // not.
            if (widget.Shrinks && widget.Scale.X < Readable) found.Add($"{where}: too small by {widget.Scale.X:0.00}");
            if (widget is Text { Value.Length: > 0 } text)
            {
                // Letters outside the scrolled view or the window can't be seen, so that part
                // can't collide with anything.
                written.Add((text.Value, Written(text).Clip(view ?? canvas.Frame)));
                // Inside a scrolled list, the window is no limit, but a plate within the list
                // still is.
                bool leavesWindow = view == null && Leaves(text.Seen, canvas.Frame), leavesPlate = plate != null && Leaves(text.Seen, plate.Seen);
                // Text that wraps into too many lines grows beyond its frame: in one 40 high, 46
                // is accepted and 47 is not.
                bool coversNeighbours = text.WrittenHeight > text.Frame.Height + Tolerance;
                bool isWord = !text.Value.Contains(Loc.NotTranslated) && !text.Value.Contains('_'); // underscores only appear in text keys
                if (leavesWindow || leavesPlate || coversNeighbours || !isWord) found.Add($"{where}: {text.Value}");
            }
            // Changed only after the widget itself was checked, so it counts for the children. A
            // plate in a plate replaces the outer one.
            if (widget is Plate or PlateButton or Tab) plate = widget; // round nodes have their names outside
            if (widget is ScrollView) (plate, view) = (null, widget.Seen); // scrolled content may be outside
            foreach (Widget child in widget.Children) Look(child, canvas, plate, where, view);
        }

        /// <summary>
        /// With an outer right edge at 100, an inner one at 106 still counts as inside, and one at
        /// 107 doesn't.
        /// </summary>
        private static bool Leaves(Rect inner, Rect outer) =>
            inner.X < outer.X - Tolerance || inner.Right > outer.Right + Tolerance
            || inner.Y < outer.Y - Tolerance || inner.Bottom > outer.Bottom + Tolerance;
    }
}
