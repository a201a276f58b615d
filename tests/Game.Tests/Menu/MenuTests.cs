using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Screens.Cups;
using Corvane.Dravolin.Screens.Events;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Animation;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>Paths through the menu, as a player takes them.</summary>
public class MenuTests : OpenedMenu
{
    /// <summary>
    /// Only with mouse, keys or gamepad: from the title to a match between two teams in less than twenty seconds, and afterwards back to the same
    /// choices.
    /// </summary>
    [Theory]
    [InlineData("mouse"), InlineData("keys"), InlineData("pad")]
    public void A_new_player_gets_into_a_match_quickly_and_back_to_the_same_screen(string hand)
    {
        GameScenes.Register(world);
        Get<CareerProgress>().CompleteNode(1);
        GameScenes.Start(world);
        Run(1);
        (Key go, Key back) = hand == "pad" ? (Key.PadA, Key.PadB) : (Key.Enter, Key.Escape);
        if (hand == "mouse")
        {
            world.Input.SetFinger(0, world.Input.ScreenSize / 2, true);
            Run(0.05f);
            world.Input.SetFinger(0, world.Input.ScreenSize / 2, false);
        }
        else Press(go);
        Until("the menu", () => MainMenu.Instance is { IsReady: true } && Menu.Current is { CanLeave: true }, 6);
        Run(0.5f);
        if (hand == "mouse") Click("home");
        else for (int i = 0; i < 3 && Menu.Current != null; i++) Press(back);
        Until("the hub", () => Menu.Current == null, 1);
        Assert.Equal("career", world.Ui.Focus?.Name); // the next step for a beginner; the quick match is next to it
        if (hand == "mouse") Click("quick-match");
        else
        {
            Press(hand == "pad" ? Key.PadRight : Key.Right);
            Press(go);
        }
        Until("the choice of teams", () => Menu.Here.Mode == GameModeType.QuickMatch, 1);
        Run(0.5f);
        if (hand == "mouse") Click("play"); else Press(go);
        Until("the match", () => Game.Instance is { IsReady: true }, 6);
        Assert.InRange(world.Time.UnscaledNow, 0, 20);

        GameInfo info = GameInfo.Instance;
        (int, int, int, int) chosen = (info.HomeTeamId, info.StadiumID, info.WeatherID, info.MatchLength);
        int opponent = info.AwayTeamId;
        Run(1);
        if (hand == "keys") PlayToTheEnd(go);
        else LeaveInPause(hand == "pad");
        Until("the menu again", () => MainMenu.Instance is { IsReady: true }, 6);
        Assert.Equal(GameModeType.QuickMatch, Menu.Here.Mode);
        Run(0.7f);
        Click("play");
        Until("the same match again", () => Game.Instance is { IsReady: true }, 6);
        Assert.Equal(chosen, (info.HomeTeamId, info.StadiumID, info.WeatherID, info.MatchLength));
        if (hand != "keys") Assert.Equal(opponent, info.AwayTeamId); // after a win he meets a stronger team
    }

    private void PlayToTheEnd(Key go)
    {
        for (int i = 0; i < 600 && MainMenu.Instance == null; i++) world.Strike(i % 2 == 0 ? go : Key.L, after: 1); // continues, and kicks
    }

    /// <summary>Escape and the arrow in the bar go back step by step, the house goes home at once. There, Escape asks whether to quit.</summary>
    [Theory]
    [InlineData("Escape"), InlineData("back"), InlineData("home")]
    public void Escape_and_the_back_button_lead_home_from_every_screen(string way)
    {
        OpenMenu();
        foreach (ScreenEntry screen in GameScenes.Screens.ToArray())
        {
            if (screen.Name is "hub" or "quit" or "club-coins") continue; // the coins window only has its own button
            screen.Open(Menu, 0);
            Run(1);
            for (int i = 0; i < 20 && Menu.Current != null; i++) // earlier popups cover it
            {
                Until($"{screen.Name} can be left", () => Menu.Current is not { CanLeave: false } && !Menu.BlockButtons, 5);
                Assert.True(world.Ui.Focus != null, $"{screen.Name}: the keys have nothing to press, make a button IsMain");
                if (way == "Escape" || !world.Ui.Press(way)) Press(Key.Escape); // a popup covers the bar
                Run(0.4f);
            }
            Assert.True(Menu.Current == null, $"{screen.Name} leads to {Menu.Here}");
        }
        world.Strike(Key.Escape);
        Press(Key.Escape); // struck twice to get out: the question stays
        Assert.True(Menu.ConfirmWindow.IsUp);
        Press(Key.Escape);
        Assert.False(Menu.ConfirmWindow.IsUp || world.QuitAsked);
        Press(Key.Escape);
        Press(Key.Left);
        Press(Key.Enter);
        Assert.True(world.QuitAsked);
    }

    [Theory]
    [InlineData(GameModeType.RealCareer, "statistics", "tab1", "match 1"), InlineData(GameModeType.RealCareer, "squad", "tab1", "team name")]
    [InlineData(GameModeType.Unknown, "trophies", "tab0", "trophy8"), InlineData(GameModeType.Unknown, "trophies", "tab1", "trophy15")]
    [InlineData(GameModeType.Unknown, "achievements", "categoryCopa", "claim36")]
    public void After_the_settings_the_same_page_is_open(GameModeType mode, string door, string page, string thing)
    {
        OpenMenu("everything");
        if (mode == GameModeType.Unknown) Menu.ResetWindows();
        else Menu.GoTo(new Spot(mode));
        Run(2);
        Click(door);
        Run(1);
        Click(page);
        Assert.NotNull(world.Ui.Find(thing));
        Menu.SettingsClicked();
        Run(1);
        Assert.Null(world.Ui.Find(thing));
        Press(Key.Escape);
        Run(1);
        Assert.NotNull(world.Ui.Find(thing));
    }

    /// <summary>On the hub, among the events and in the help.</summary>
    [Fact]
    public void Every_button_leads_to_its_screen()
    {
        OpenMenu("everything");
        foreach ((string door, Spot place) in (ReadOnlySpan<(string, Spot)>)
        [
            ("quick-match", new(GameModeType.QuickMatch)), ("events", new(MenuContext.Events)), ("career", new(GameModeType.Career_Basics)),
            ("club", new(GameModeType.RealCareer)), ("achievements", new(MenuContext.Achievements)), ("quests", new(MenuContext.DailyQuests)),
            ("shop", new(MenuContext.Shop)), ("trophies", new(MenuContext.Trophies)),
            ("teams", new(MenuContext.Customization)), ("settings", new(MenuContext.Settings)),
        ])
        {
            Home();
            Click(door);
            Arrives(door, place);
        }
        Click("help");
        Arrives("help", new Spot(MenuContext.Help));
        Click("practice");
        Arrives("practice", new Spot(MenuContext.Pratcise));
        foreach (GameModeType mode in ModeInfo.Events.Select(e => e.Mode))
        {
            Menu.GoTo(new Spot(MenuContext.Events, mode));
            Run(1);
            Press(Key.Enter);
            bool isLeague = mode is GameModeType.Season or GameModeType.Tournament; // the standings come first
            Arrives($"{mode}", new Spot(mode) with { TeamSelection = isLeague });
        }

        void Home()
        {
            Until("home", () => Menu.Current is not { CanLeave: false } && !Menu.BlockButtons, 5);
            Menu.ResetWindows();
            Run(1);
        }

        void Arrives(string by, Spot place)
        {
            Run(1);
            Assert.True((Menu.Here with { Id = 0, Layer = 0 }) == place, $"{by} leads to {Menu.Here}");
        }
    }

    /// <summary>Back from a match, or after a restart, the list of events starts with it.</summary>
    [Theory]
    [InlineData(GameModeType.Copa), InlineData(GameModeType.Qatar)]
    public void The_competition_played_last_comes_first(GameModeType mode)
    {
        OpenMenu("cup-running");
        Menu.GoTo(new Spot(MenuContext.Events, mode));
        Run(1);
        Press(Key.Enter);
        Until("its map", () => Menu.Here.Mode == mode && Menu.Current is { CanLeave: true } && !Menu.BlockButtons, 6);
        Menu.ResetWindows();
        Run(0.5f);
        world.Scenes.Load(Core.SceneMainMenu);
        GameInfo.Instance.ResetGame();
        Run(2);
        Menu.ResetWindows();
        Run(1);
        Click("events");
        Assert.Equal(ScreenEntry.NameOf(mode), world.Ui.Focus?.Name);
    }

    /// <summary>The league is locked until the basics are finished. Then its lock opens visibly, and only once.</summary>
    [Fact]
    public void A_locked_mode_opens_in_front_of_the_player()
    {
        OpenMenu();
        CareerMode League()
        {
            Menu.ResetWindows();
            Menu.GoTo(new Spot(MenuContext.Events));
            return (CareerMode)world.Ui.Find(ScreenEntry.NameOf(GameModeType.Season))!;
        }
        Assert.True(League().News.IsLocked);
        DevTools.ProfileMaker.Prepare(world, "basics-done");
        Assert.True(League() is { News.IsLocked: true, Enabled: false });
        Run(1.5f);
        Assert.True(League() is { News.IsLocked: false, Enabled: true });
        Assert.False(League().News.IsLocked);
    }

    /// <summary>
    /// A new cup's first node opens with an animation, once. Later the map marks levels with missing stars, and finally how to start again.
    /// </summary>
    [Fact]
    public void A_cups_map_marks_what_to_do()
    {
        OpenMenu();
        MapNode Node(int level)
        {
            Menu.GoTo(new Spot(GameModeType.Copa));
            Until("its map", () => Menu.Current is CopaUI { IsHidden: false }, 2);
            return (MapNode)world.Ui.Find("node" + level)!;
        }
        Assert.Equal(NodeState.Locked, Node(1).State);
        Run(1.5f);
        Assert.True(Node(1) is { State: NodeState.Open, IsNext: true, IsCalling: false });
        foreach ((string profile, int level, bool isCalling) in ((string, int, bool)[])[("cup-ladder", 7, false), ("cup-won", 1, true)])
        {
            DevTools.ProfileMaker.Prepare(world, profile);
            world.Scenes.Load(Core.SceneMainMenu);
            Run(1);
            MapNode node = Node(level);
            Assert.True(node.State != NodeState.Locked && node.IsCalling == isCalling && node.IsRepeatable, profile);
        }
    }

    /// <summary>A cup begins with the choice of a team, and that step has no name of its own.</summary>
    [Theory]
    [InlineData(GameModeType.Copa, 7), InlineData(GameModeType.Euro, 2), InlineData(GameModeType.LOC, 2), InlineData(GameModeType.Qatar, 2)]
    public void The_first_level_of_a_cup_says_what_opens_it(GameModeType cup, int level)
    {
        OpenMenu("basics-done");
        Menu.GoTo(new Spot(cup));
        Until("its map", () => world.Ui.Find("node" + level) != null && !Menu.BlockButtons, 5);
        Run(2);
        Click("node" + level);
        Run(1);
        Assert.Contains(string.Format(Loc.Get("level_unlock"), Loc.Get("label_pickteam")), world.Words());
    }

    /// <summary>With Escape, B on the gamepad and the arrow in the bar.</summary>
    [Theory]
    [InlineData("Escape"), InlineData("PadB"), InlineData("back")]
    public void One_step_back_returns_to_the_previous_screen(string way)
    {
        OpenMenu();
        Until("a beginner's map", () => Menu.Here.Mode == GameModeType.Career_Basics && !Menu.BlockButtons, 5);
        Click("settings");
        Back("settings of a beginner", new Spot(GameModeType.Career_Basics));
        DevTools.ProfileMaker.Prepare(world, "everything");
        Spot hub = default;
        foreach (MenuContext place in (MenuContext[])[MenuContext.Settings, MenuContext.Help, MenuContext.Events, MenuContext.Customization])
        {
            Menu.GoTo(new Spot(place));
            Back($"{place}", hub);
        }
        foreach (GameModeType mode in (GameModeType[])[GameModeType.QuickMatch, GameModeType.Career_Basics, GameModeType.RealCareer])
        {
            Menu.GoTo(new Spot(mode));
            Back($"{mode}", hub);
            if (mode == GameModeType.QuickMatch) continue;
            Menu.EventClicked(mode);
            Back($"{mode}, by its poster", new Spot(MenuContext.Events, mode));
            Menu.ResetWindows();
        }
        GameModeType[] events =
            [GameModeType.Copa, GameModeType.Euro, GameModeType.LOC, GameModeType.Qatar, GameModeType.DailyChallenges];
        foreach (GameModeType mode in events)
        {
            Menu.GoTo(new Spot(mode));
            Back($"{mode}", new Spot(MenuContext.Events, mode));
            Assert.Equal(ScreenEntry.NameOf(mode), world.Ui.Focus?.Name);
        }
        foreach (GameModeType mode in (GameModeType[])[GameModeType.Season, GameModeType.Tournament])
        {
            Menu.GoTo(new Spot(mode));
            Run(1);
            Click("play");
            Assert.Equal(1, Menu.Here.Layer);
            Back($"preview of {mode}", new Spot(mode));
            Back($"{mode}", new Spot(mode) with { TeamSelection = true });
            Back($"how {mode} stands", new Spot(MenuContext.Events, mode));
        }

        void Back(string from, Spot to)
        {
            Until($"{from} can be left", () => Menu.Current is { CanLeave: true } && !Menu.BlockButtons, 5);
            Run(0.6f);
            if (way == "back") Click("back"); else Press(Enum.Parse<Key>(way));
            Run(0.6f);
            Assert.True(Menu.Here with { Id = 0 } == to, $"{from}: {way} leads to {Menu.Here}");
        }
    }

    /// <summary>If there is a window on top of a screen, one press only closes that window.</summary>
    [Theory]
    [InlineData("Escape"), InlineData("PadB")]
    public void A_press_closes_one_layer(string way)
    {
        OpenMenu("everything");
        foreach ((GameModeType mode, string opener, string inside) in (ReadOnlySpan<(GameModeType, string, string)>)
        [
            (GameModeType.Season, "expand", ""), (GameModeType.Season, "help", "answer0"), (GameModeType.Season, "squad", ""),
            (GameModeType.RealCareer, "statistics", ""), (GameModeType.RealCareer, "goals", ""), (GameModeType.RealCareer, "squad", ""),
            (GameModeType.Copa, "kit", "next kit"), (GameModeType.Copa, "groups", ""), (GameModeType.Euro, "groups", ""),
            (GameModeType.Career_Basics, "kit", "next kit"), (GameModeType.QuickMatch, "Home team", "teams done"),
            (GameModeType.QuickMatch, "nations", "teams done"),
        ])
        {
            Menu.GoTo(new Spot(mode));
            Run(1.5f);
            Assert.True(world.Ui.Press(opener), $"{mode}: no {opener}");
            Run(0.6f);
            if (inside != "") Assert.True(world.Ui.Find(inside) is { IsShown: true }, $"{mode}: {opener} opens nothing");
            Press(Enum.Parse<Key>(way));
            Run(0.6f);
            Assert.True(Menu.Here.Mode == mode && Menu.Current != null, $"{mode}: {way} after {opener} leads to {Menu.Here}");
            Assert.True(world.Ui.Find(opener) is { IsShown: true }, $"{mode}: {opener} is still covered");
            if (inside != "") Assert.False(world.Ui.Find(inside) is { IsShown: true }, $"{mode}: {opener} stays open");
        }
    }

    [Fact]
    public void The_focus_starts_at_waiting_coins()
    {
        OpenMenu("quests");
        DailyQuestProgressItem[] today = [.. Get<DailyQuestsProgress>().AvailableQuests];
        (today[0].Completed, today[1].Completed) = (false, true); // not the quests of the first card
        Press(Key.Right); // he uses keys
        Menu.GoTo(new Spot(MenuContext.DailyQuests));
        Run(1);
        Assert.StartsWith("claim", world.Ui.Focus?.Name);
        Press(Key.Left);
        Assert.False(world.Ui.Focus?.Name.StartsWith("claim"));
        Press(Key.Right);
        Assert.StartsWith("claim", world.Ui.Focus?.Name);
    }

    /// <summary>
    /// A second press right after the claim was probably meant for more coins, so it opens nothing. Like every press without effect, it is answered.
    /// </summary>
    [Fact]
    public void After_a_claim_the_keys_continue_at_the_next_quest()
    {
        OpenMenu("quests");
        DailyQuestProgressItem[] today = [.. Get<DailyQuestsProgress>().AvailableQuests];
        (today[0].Completed, today[1].Completed, today[2].Completed) = (false, true, false);
        int refused = 0;
        world.Ui.PressRefused = () => refused++;
        Press(Key.Right); // he uses keys
        Menu.GoTo(new Spot(MenuContext.DailyQuests));
        Run(1);
        Press(Key.Enter);
        Press(Key.Enter);
        Assert.Equal((MenuContext.DailyQuests, 1), (Menu.Here.Context, refused));
        for (int i = 0; i < 5 && Menu.BlockButtons; i++) Press(Key.Space); // a gift
        Run(1);
        Press(Key.Enter);
        Assert.NotEqual(MenuContext.DailyQuests, Menu.Here.Context);
    }

    /// <summary>Only for keys, the list scrolls to the selected item.</summary>
    [Fact]
    public void With_touch_the_list_does_not_move_to_waiting_coins()
    {
        OpenMenu();
        foreach (int id in (int[])[74, 75, 76, 77, 78, 79, 80]) Get<AchievementProgress>().AchievementReached(id, 10);
        Menu.GoTo(new Spot(MenuContext.Achievements));
        Run(1);
        float before = world.Ui.Find("claim79")!.Seen.Y;
        foreach (int id in (int[])[74, 75, 76]) Click($"claim{id}");
        Run(1);
        Assert.Equal(before, world.Ui.Find("claim79")!.Seen.Y, 1f);
    }

    /// <summary>The first selects the button, the second presses it. A press that was meant for an earlier screen does neither.</summary>
    [Fact]
    public void Two_presses_choose_the_selected_team()
    {
        OpenMenu("basics-done");
        Menu.GoTo(new Spot(GameModeType.Season));
        Until("the teams", () => world.Ui.Find("accept") is { IsShown: true }, 3);
        world.Strike(Key.Enter, after: 0.1f);
        Run(1);
        Press(Key.Right);
        int marked = ((QuickMatchTeam)world.Ui.Focus!).Team.ID;
        Press(Key.Enter); // before he can have seen it
        Run(1);
        Assert.True(world.Ui.Find("accept") is { IsShown: true }, "it has chosen");
        Press(Key.Enter);
        Run(1);
        Assert.Equal(marked, MainMenu.SelectedTeamID(GameModeType.Season));
    }

    /// <summary>In the ranking, everybody has played the same number of challenges, although the rivals are already one ahead.</summary>
    [Fact]
    public void The_ranking_shows_the_place_from_the_last_result()
    {
        OpenMenu("daily-running");
        var daily = Get<DailyChallengeProgress>();
        int level = daily.Save!.Cycle!.Items.First(i => i is { Open: true, Completed: false }).LevelId;
        Assert.True(daily.Book(level, win: true, 80));
        int place = daily.Place;
        Assert.Single(daily.Standing.Select(rival => rival.RoundNum).Distinct());
        Assert.False(daily.Book(level, win: true, 320)); // again, with a better result
        Assert.True(daily.Place < place);
        Menu.GoTo(new Spot(GameModeType.DailyChallenges));
        Run(2);
        place = daily.Place;
        Assert.True(ProgressManager.Instance.SaveDirty());
        world = Worlds.New(folder: world.Platform.DataFolder); // the next evening
        Assert.Equal(place, Get<DailyChallengeProgress>().Place);
    }

    [Theory, InlineData(Key.PadA), InlineData(Key.Enter)]
    public void A_player_can_skip_the_question_for_his_name(Key answer)
    {
        OpenMenu("basics-done");
        Menu.GoTo(new Spot(GameModeType.DailyChallenges));
        Run(1);
        for (int i = 0; i < 3; i++)
        {
            Press(answer); // the first answer shows what he has
            Run(0.5f);
        }
        Assert.True(Get<DailyChallengeProgress>().HasName);
    }

    [Fact]
    public void A_name_can_be_entered_with_only_a_mouse()
    {
        OpenMenu("basics-done");
        Menu.GoTo(new Spot(GameModeType.DailyChallenges));
        Run(1);
        Click("name");
        foreach (string letter in (string[])["A", "D", "A", "space", "L", "M"]) Click($"letter {letter}");
        Click("delete letter");
        Click("start");
        Assert.Equal("Ada L", Get<DailyChallengeProgress>().Save!.PlayerName);
        Assert.Equal(1, Get<DailyChallengeProgress>().Place); // nobody has started yet
    }

    [Fact]
    public void The_last_match_of_a_season_is_visible_from_the_start()
    {
        OpenMenu("season-end");
        Menu.GoTo(new Spot(GameModeType.Season));
        Run(1);
        Assert.InRange(world.Ui.Find("match 9")!.Seen.Bottom, 0, world.Ui.Size.Y);
    }

    /// <summary>Nothing can be saved. The player can continue or quit, and everything is saved as soon as the disk works again.</summary>
    [Fact]
    public void A_disk_error_locks_nobody_out()
    {
        GameScenes.Register(world);
        GameData.SetInt("anything", 7);
        string[] inTheWay = [.. new[] { "preferences.json", "preferences-1.json" }.Select(name => Path.Combine(world.Platform.DataFolder, name))];
        foreach (string path in inTheWay) Directory.CreateDirectory(path);
        world.Scenes.Load(Core.SceneMainMenu);
        Until("the question", () => MainMenu.Instance is { ConfirmWindow.IsUp: true }, 5);
        Run(0.5f);
        Press(Key.Left); // try again
        Press(Key.Enter);
        Assert.True(Menu.ConfirmWindow.IsUp, "it still refuses");
        Press(Key.Escape);
        Until("the menu", () => Menu.Current != null && !Menu.ConfirmWindow.IsUp, 5);
        Assert.True(world.Ui.Find("unsaved") is { IsShown: true });
        world.Scenes.Load(Core.SceneMainMenu);
        Until("the menu after a match, without a question", () => MainMenu.Instance is { Current: not null }, 5);

        foreach (string path in inTheWay) Directory.Delete(path);
        Until("all is kept", () => !ProgressManager.Instance.HasDirtyGameSaves && world.Ui.Find("unsaved") is not { IsShown: true }, 15);
        Assert.True(File.Exists(inTheWay[0]));
    }

    /// <summary>The window must work even if a finger touches it before the model is ready.</summary>
    [Fact]
    public void A_model_wears_the_kit_in_the_purchase_window()
    {
        OpenMenu("everything");
        Menu.GoTo(new Spot(MenuContext.Shop));
        Run(0.6f);
        string kit = $"kit{Database.Shop!.AllCosmetics.First(kit => !CosmeticsProgress.Instance.IsPurchased(kit.ID)).ID}";
        Vector2 pixel = world.Ui.ToPixel(world.Ui.Find(kit)!.Seen.Center);
        for (int frame = 0; frame < 40; frame++)
        {
            world.Input.SetFinger(0, pixel, frame < 3);
            Run(1 / 60f);
            foreach (QuickMatchPlayerModel wearer in world.All<QuickMatchPlayerModel>().Where(m => m.PreviewKit != null))
                Assert.True(float.IsFinite(wearer.Object.Get<Animator>()!.Body.Joint(Bone.Lids).X), $"nobody is seen {frame} frames later");
        }
        Assert.Contains(world.All<QuickMatchPlayerModel>(), m => m.PreviewKit != null);
    }

    [Fact]
    public void A_kit_that_can_only_be_won_leads_to_where_it_is_won()
    {
        OpenMenu();
        Menu.GoTo(new Spot(MenuContext.Shop, Id: Database.Shop!.AllExclusives.First().ID));
        Run(0.6f);
        Press(Key.Right);
        string? kit = world.Ui.Focus?.Name;
        Press(Key.Enter);
        Assert.Equal(MenuContext.DailyQuests, Menu.Here.Context);
        Press(Key.Escape);
        Assert.Equal((MenuContext.Shop, kit), (Menu.Here.Context, world.Ui.Focus?.Name));
    }

    [Theory, InlineData(null, MenuContext.Events), InlineData("basics-done", MenuContext.GameMode)]
    public void No_achievement_bypasses_the_lock_of_the_season(string? profile, MenuContext to)
    {
        OpenMenu(profile);
        Menu.GoTo(new Spot(MenuContext.Achievements));
        Run(0.6f);
        Menu.Detour(new Spot(GameModeType.Season));
        Run(0.6f);
        Assert.Equal((to, GameModeType.Season), (Menu.Here.Context, Menu.Here.Mode));
    }

    /// <summary>Only the chosen tile has a play button. If the first click opened another one, the second would hit something on its screen.</summary>
    [Fact]
    public void A_click_on_a_small_tile_chooses_it_and_the_next_opens_it()
    {
        OpenMenu("everything");
        Menu.GoTo(new Spot(MenuContext.Events, GameModeType.DailyChallenges));
        Run(1);
        Widget tile = world.Ui.Find(ScreenEntry.NameOf(GameModeType.DailyChallenges))!;
        string other = tile.Parent!.Children.OfType<CareerMode>().First(t => t is { IsChosen: false, Enabled: true }).Name;
        Click(other);
        Assert.Equal((MenuContext.Events, true), (Menu.Here.Context, ((CareerMode)world.Ui.Find(other)!).IsChosen));
        Run(0.5f);
        Click(other);
        Run(1);
        Assert.NotEqual(MenuContext.Events, Menu.Here.Context);
    }

    /// <summary>Something waits behind the home button, and a gamepad must get there even from the last card.</summary>
    [Fact]
    public void The_up_arrow_reaches_the_top_bar_from_everywhere()
    {
        OpenMenu("everything");
        Menu.GoTo(new Spot(MenuContext.Events));
        Run(2);
        for (int i = 0; i < 10; i++) Press(Key.PadRight);
        Press(Key.PadUp);
        Assert.Contains(world.Ui.Focus?.Name, (string[])["back", "home"]);
    }

    /// <summary>In these two, the house is the last button of the bar.</summary>
    [Theory, InlineData(MenuContext.Achievements), InlineData(MenuContext.Shop)]
    public void The_right_arrow_leads_from_the_house_into_the_screen(MenuContext place)
    {
        OpenMenu("everything");
        Menu.GoTo(new Spot(place));
        Run(1);
        for (int i = 0; i < 30 && world.Ui.Focus?.Name is not ("back" or "home"); i++) Press(Key.Up);
        if (world.Ui.Focus?.Name == "back") Press(Key.Right);
        Assert.Equal("home", world.Ui.Focus?.Name);
        Press(Key.Right);
        Assert.NotEqual("home", world.Ui.Focus?.Name);
    }

    /// <summary>The tables of a cup's groups are only for reading, so the focus is on the back button.</summary>
    [Fact]
    public void Where_there_is_nothing_to_select_the_keys_lead_back()
    {
        OpenMenu("everything");
        Menu.GoTo(new Spot(GameModeType.LOC));
        Run(2);
        Click("groups");
        Run(1);
        Assert.Equal("back", world.Ui.Focus?.Name);
        Press(Key.PadA);
        Run(1);
        Assert.NotEqual("back", world.Ui.Focus?.Name);
    }

    [Fact]
    public void The_open_item_is_visible_in_its_list()
    {
        OpenMenu();
        int first = Database.Achievements!.GetAchievementsByCategory(AchievementCategoryType.Season).First().Id;
        Menu.GoTo(new Spot(MenuContext.Achievements, Id: first));
        Run(0.6f);
        Assert.InRange(world.Ui.Find("categorySeason")!.Seen.Center.Y, 0, world.Ui.Size.Y);
    }

    /// <summary>The bar below a long row looks as if it could be dragged, so it can be.</summary>
    [Fact]
    public void The_scroll_bar_leads_to_the_end_of_the_shop()
    {
        GameScenes.Register(world);
        Assert.Null(GameScenes.OpenScreen(world, "shop"));
        world.Run(2);
        Button on = world.Ui.Find<Button>("carousel-on")!, back = world.Ui.Find<Button>("carousel-back")!;
        back.Clicked!();
        world.Run(1);
        Assert.True(on.Enabled);
        Vector2 from = At(back.Seen.Right + 40), to = At(on.Seen.X - 26);
        for (int i = 0; i <= 10; i++)
        {
            world.Input.SetFinger(1, Vector2.Lerp(from, to, i / 10f), true);
            world.Run(0.03f);
        }
        world.Input.SetFinger(1, to, false);
        world.Run(1);
        Assert.False(on.Enabled);

        Vector2 At(float x) => new Vector2(x / world.Ui.Size.X, 1 - on.Seen.Center.Y / world.Ui.Size.Y) * world.Input.ScreenSize;
    }
}
