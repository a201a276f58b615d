/*
 * Plays the menu through named presses, keys and typed text, and checks which match, teams and
 * kits come out of it. Most tests start with Open, which prepares a profile and opens a screen, go
 * on with Press or Strike, and then read the result from GameInfo.Instance, from the screen or
 * from the focus. The game's state lives in static instances, while the menu is built anew when
 * its scene loads, so the tests fetch MainMenu.Instance again after a load. Actions need time to
 * take effect, so the world has to run between an action and its check.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.QuickMatch;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>From the menu to a match of the user's choice and back, with the same presses as a player.</summary>
public sealed class QuickMatchTests
{
    /// <summary>
    /// xUnit creates the class anew for each test case, so each gets its own world.
    /// </summary>
    private readonly World world = Worlds.New(3);

    /// <summary>
    /// The profile has to be in place before the screen opens, because the screen shows what it
    /// contains. OpenScreen returns null if all went well, and anything else fails the test here.
    /// </summary>
    private void Open(string screen, string profile = "everything")
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, profile);
        Assert.Null(GameScenes.OpenScreen(world, screen));
        Run(2);
    }

    private void Run(float seconds) => world.Run(seconds);

    /// <summary>
    /// Fails at once if a name can't be pressed, so a renamed button doesn't lead to a puzzling
    /// failure later. Tests that expect a refusal call world.Ui.Press themselves and check that it
    /// returns false.
    /// </summary>
    private void Press(params ReadOnlySpan<string> names)
    {
        foreach (string name in names)
        {
            Assert.True(world.Ui.Press(name), $"nothing called '{name}' can be pressed");
            Run(0.5f);
        }
    }

    private void Strike(Key key) => world.Strike(key, after: 0.3f);

    [Fact]
    public void A_match_uses_the_chosen_settings_and_the_screen_remembers_them()
    {
        Open("quick-match");
        Press("nations", "Home list America", "Away list Other", "teams done", "Home kit 2");
        // The length starts at 1, so two presses make it 3. One press takes the stadium from 0 to
        // 1.
        Press("option Location on", "option MatchLength on", "option MatchLength on");
        // Kept to show further down that the menu has a new screen after the match, so the
        // settings must have been remembered outside it.
        QuickMatchNew screen = MainMenu.Instance!.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!;
        Press("play");
        GameInfo info = GameInfo.Instance;
        // Copies the values into a tuple. The later matches change the same GameInfo, but not this
        // copy.
        var chosen = Chosen();
        Assert.Equal((GameType.QuickMatch, TeamTypeFlag.America, TeamTypeFlag.Other, KitType.Away, 1, 3),
            (info.GameType, RegionOf(info.HomeTeamId), RegionOf(info.AwayTeamId), info.HomeTeamKitType, info.StadiumID, info.MatchLength));
        Run(3);
        Assert.NotNull(world.First<Match.Game>());

        world.Scenes.Load(Core.SceneMainMenu);
        Run(2);
        Assert.NotSame(screen, MainMenu.Instance!.Current);
        Press("Home kit 1", "Home kit 2"); // the opponent's kit changes too, and back again
        Press("play");
        Assert.Equal(chosen, Chosen());

        // Overwrites the GameInfo that the quick match had filled, so the screen has to bring its
        // settings back from elsewhere.
        info.SetPratciseGame(1); // something else was played in the meantime
        Assert.Null(GameScenes.OpenScreen(world, "quick-match"));
        Run(2);
        Press("play");
        Assert.Equal(chosen, Chosen());

        (int, int, KitType, KitType, int, int, int) Chosen() =>
            (info.HomeTeamId, info.AwayTeamId, info.HomeTeamKitType, info.AwayTeamKitType, info.StadiumID, info.WeatherID, info.MatchLength);
        static TeamTypeFlag RegionOf(int team) => TeamPicker.RegionOf(Database.Teams!.GetTeamById(team)!);
    }

    [Fact]
    public void After_a_match_the_opponents_kit_still_adapts()
    {
        Open("quick-match");
        Press("play");
        Run(3);
        // The menu after the match is a new one, and the opponent has to react to presses in this
        // one as well.
        world.Scenes.Load(Core.SceneMainMenu);
        Run(2);
        GameInfo info = GameInfo.Instance;
        foreach (string kit in (string[])["Home kit 2", "Home kit 1"])
        {
            Press(kit, "play");
            TeamDefinition mine = Database.Teams!.GetTeamById(info.HomeTeamId)!, theirs = Database.Teams.GetTeamById(info.AwayTeamId)!;
            // Compares the kits that the match really gets. The lower limit of 1 is the one that
            // any two teams must reach in the test for all pairs.
            Assert.InRange(mine.Own(info.HomeTeamKitType).Kit.ApartFrom(theirs.Own(info.AwayTeamKitType).Kit), 1, 100);
            Run(3);
            world.Scenes.Load(Core.SceneMainMenu);
            Run(2);
        }
    }

    /// <summary>On green grass in daylight, it is easiest to see who is who.</summary>
    [Fact]
    public void A_first_match_is_played_in_sunshine()
    {
        Open("quick-match");
        // Each match is left after three seconds, so the next one still counts as the first and
        // must be sunny again.
        for (int i = 0; i < 4; i++)
        {
            Press("play");
            Assert.Equal(Weather.InTheSun, GameInfo.Instance.Forecast);
            Run(3);
            world.Scenes.Load(Core.SceneMainMenu); // left before the end
            Run(2);
        }
    }

    /// <summary>If a bought kit stayed on, all teams of the list would look the same.</summary>
    [Fact]
    public void A_new_team_wears_its_own_colours_and_the_same_team_keeps_its_kit()
    {
        Open("quick-match");
        QuickMatchNew screen = MainMenu.Instance!.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!;
        (int mine, int theirs) = screen.Teams;
        // Opens the list and picks the team that is already selected, which must not take off the
        // away kit.
        Press("Home kit 2", "Home team", $"team {mine}", "teams done", "play");
        Assert.Equal((mine, KitType.Away), (GameInfo.Instance.HomeTeamId, GameInfo.Instance.HomeTeamKitType));
        Run(3);
        world.Scenes.Load(Core.SceneMainMenu);
        Run(2);
        // The away kit is still remembered from the last match. Choosing a region brings in
        // another team, so the home kit in the check below shows that the change reset it, while
        // the opponent stayed.
        Press("Home team", "Home list America", "teams done", "play");
        Assert.NotEqual(mine, GameInfo.Instance.HomeTeamId);
        Assert.Equal((theirs, KitType.Home), (GameInfo.Instance.AwayTeamId, GameInfo.Instance.HomeTeamKitType));
    }

    [Fact]
    public void By_default_the_users_club_plays_against_an_equal_one()
    {
        Open("quick-match");
        (int mine, int theirs) = MainMenu.Instance!.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!.Teams;
        Assert.Equal(MainMenu.SelectedTeamID(GameModeType.Career_Basics), mine);
        // Equal means at most three points apart: a club with 75 meets a team with 72 to 78.
        Assert.InRange(Overall(theirs) - Overall(mine), -3, 3);

        static int Overall(int team) => Database.Teams!.GetTeamById(team)!.Stats.Overall;
    }

    /// <summary>
    /// After a win he meets another team that isn't weaker. After a defeat he can take revenge. An opponent that he chose himself stays.
    /// </summary>
    [Theory, InlineData(4, false, true), InlineData(-1, false, false), InlineData(4, true, false)]
    public void The_next_opponent_follows_the_last_match(int difference, bool choosesHim, bool isAnother)
    {
        Open("quick-match");
        // The cases are a win against an opponent that the game picked, who is replaced, a defeat,
        // after which he stays, and a win against one that the user chose, who stays too.
        if (choosesHim) Press("Away team", "Away list America", "teams done");
        int before = MainMenu.Instance!.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!.Teams.Away;
        Press("play");
        Run(1);
        // The match has only run for a second. Its result is reported directly instead of being
        // played out.
        Form.Learn(difference);
        world.Scenes.Load(Core.SceneMainMenu);
        Run(2);
        int next = MainMenu.Instance!.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!.Teams.Away;
        Assert.Equal(isAnother, next != before);
        // Also holds if the opponent stayed, so it only matters in the case with another one.
        Assert.True(Database.Teams!.GetTeamById(next)!.Stats.Overall >= Database.Teams.GetTeamById(before)!.Stats.Overall);
        // What the screen shows and what is announced as the next match must agree.
        Assert.Equal(next, QuickMatchNew.Upcoming.Away);
    }

    [Fact]
    public void A_random_opponent_is_neither_the_team_itself_nor_the_last_one()
    {
        Open("quick-match");
        QuickMatchNew screen = MainMenu.Instance!.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!;
        (int, int) before = default;
        // No time passes between the draws, so sixty of them are quick. Only the same side is
        // compared with the last draw: after (3, 7), the draw (7, 3) is allowed. A press that did
        // nothing would repeat the pair and fail.
        for (int i = 0; i < 60; i++)
        {
            world.Ui.Press("random");
            (int home, int away) = screen.Teams;
            Assert.True(home != away && home != before.Item1 && away != before.Item2, $"{before} then {home}, {away}");
            before = (home, away);
        }
    }

    /// <summary>
    /// Here the user is the visitor, so it is the host who has to change for him.
    /// </summary>
    [Fact]
    public void Opponents_in_other_modes_wear_a_different_kit()
    {
        Open("quick-match");
        GameInfo info = GameInfo.Instance;
        info.ResetGame();
        // The match is described in GameInfo first, and the preview then shows it on the screen of
        // the quick match.
        info.SetSeasonGame(4);
        info.SetTeams(12, 3, mine: 3);
        MainMenu.Instance!.ShowMatchPreview(GameType.Season, 12, 3, "Match 4", 1);
        Run(1);
        Assert.False(world.Ui.Press("option GameMode on")); // this setting is fixed
        Press("option Weather on", "play");
        Assert.Equal((GameType.Season, 4, 1), (info.GameType, info.Round, info.WeatherID));
        // IsPc is true for the user's own side. He plays with team 3, the visitors, so it is true
        // for the away team.
        Assert.Equal((12, false, 3, true), (info.HomeTeamId, info.HomeTeamIsPc, info.AwayTeamId, info.AwayTeamIsPc));
        KitRecipe worn = Database.Teams!.GetTeamById(3)!.Own(info.AwayTeamKitType).Kit;
        TeamDefinition host = Database.Teams.GetTeamById(12)!;
        // Against picks the host's kit for the one the user wears, and the match must get the same
        // kit.
        Assert.Equal(Kits.Against(Database.Teams.GetTeamById(3)!.Own(info.AwayTeamKitType), host), info.HomeTeamKitType);
        Assert.NotEqual(worn, host.Own(info.HomeTeamKitType).Kit);
    }

    /// <summary>The hosts wear their own colours, and only change if the visitors have no kit that differs enough.</summary>
    [Fact]
    public void Any_two_teams_are_easy_to_tell_apart()
    {
        // The lowest contrast that is accepted between the two kits of a match.
        const float seenAtOnce = 1.6f;
        // Both orders of a pair are tested, because the hosts have the first choice of kit. Twenty
        // teams of one type make 20 x 19 = 380 pairs. Teams of different types are never paired.
        var pairs = (from home in Database.Teams!.Teams from away in Database.Teams.Teams
                     where home != away && home.Type == away.Type
                     let kits = Kits.Distinct(home, away)
                     select (home, away, kits, Hosts: home.Own(kits.Home), Visitors: away.Own(kits.Away))).ToArray();
        // Each pair that is too similar becomes a line with both names and the contrast, so a
        // failure tells which kits to look at.
        Assert.Empty(from pair in pairs
                     let contrast = pair.Hosts.Kit.Contrast(pair.Visitors.Kit)
                     where contrast < seenAtOnce || pair.Hosts.Kit.ApartFrom(pair.Visitors.Kit) < 1
                     select $"{pair.home.RawName} and {pair.away.RawName}: {contrast:0.00}");
        // These three limits allow a few exceptions among all pairs. For 380 pairs, at most 19 may
        // be unclear, 38 may have hosts in another kit and 3 may mirror each other. At least one
        // host must change, or the choice between kits would not be tested at all.
        Assert.InRange(pairs.Count(pair => !Kits.AreClear(pair.Hosts, pair.Visitors)), 0, pairs.Length / 20);
        Assert.InRange(pairs.Count(pair => pair.kits.Home != KitType.Home), 1, pairs.Length / 10);
        Assert.InRange(pairs.Count(pair => pair.Hosts.Kit.Mirrors(pair.Visitors.Kit)), 0, pairs.Length / 100);
        // Players are also easy to see: one team wears a light kit.
        Assert.DoesNotContain(pairs, pair => MathF.Max(pair.Hosts.Kit.Lightness, pair.Visitors.Kit.Lightness) < 0.45f);
    }

    /// <summary>In between, the same screen showed a match with another rule and other teams.</summary>
    [Fact]
    public void A_look_at_another_match_changes_nothing_in_the_quick_match()
    {
        Open("quick-match");
        Press("option MatchLength on", "option Weather on");
        MainMenu menu = MainMenu.Instance!;
        // No scene is loaded in this test, so the screen fetched here stays the current one to the
        // end.
        QuickMatchNew screen = menu.GetModeByType<QuickMatchNew>(GameModeType.QuickMatch)!;
        (int, int) teams = screen.Teams;
        menu.GoTo(new Spot(GameModeType.Season));
        Run(1);
        GameInfo info = GameInfo.Instance;
        // Puts another rule into the shared GameInfo, which must be gone when the quick match is
        // played.
        info.SetChallengeGame(1, SpecialMode.BouncyBall);
        menu.ShowMatchPreview(GameType.DailyChallenge, 12, 3, "Bouncy ball", 1);
        Run(1);
        screen.BackClicked();
        Run(1);
        menu.GoTo(new Spot(GameModeType.QuickMatch));
        Run(1);
        Assert.Equal(teams, screen.Teams);
        Press("play");
        // One press each took the length from 1 to 2 and the weather from 0 to 1. Both must have
        // survived the other match, and its rule must not.
        Assert.Equal((2, 1, SpecialMode.None), (info.MatchLength, info.WeatherID, info.SpecialMode));
    }

    /// <summary>A second leg as long as the first, without choosing again.</summary>
    [Fact]
    public void The_next_match_of_a_competition_is_as_long_as_the_last()
    {
        Open("season", "season-running");
        // The first press opens the preview of the league match, and the length goes from 1 to 2.
        Press("play", "option MatchLength on");
        MainMenu.Instance!.Current!.BackClicked();
        Run(1);
        // The first press opens the preview again, the second starts the match. The length isn't
        // touched in between, so the 2 must have been remembered.
        Press("play", "play");
        Assert.Equal(2, GameInfo.Instance.MatchLength);
    }

    /// <summary>Only the rule is fixed.</summary>
    [Fact]
    public void The_rule_of_the_day_can_be_played_with_any_teams()
    {
        Open("quick-match");
        GameInfo info = GameInfo.Instance;
        info.ResetGame();
        info.SetChallengeGame(1, SpecialMode.BouncyBall);
        info.SetTeams(12, 3, mine: 12);
        MainMenu.Instance!.GoTo(new Spot(GameModeType.DailyChallenges));
        Run(1);
        MainMenu.Instance.ShowMatchPreview(GameType.DailyChallenge, 12, 3, "Bouncy ball", 1);
        Run(1);
        // Nothing called this can be pressed, while the presses for the teams below have to work.
        Assert.False(world.Ui.Press("option GameMode on"));
        Press("nations", "Home list America", "Away list Other", "teams done", "play");
        // The user plays at home here, so IsPc is true for the home team.
        Assert.Equal((GameType.DailyChallenge, SpecialMode.BouncyBall, true, false),
            (info.GameType, info.SpecialMode, info.HomeTeamIsPc, info.AwayTeamIsPc));
        (TeamDefinition mine, TeamDefinition theirs) = (Database.Teams!.GetTeamById(info.HomeTeamId)!, Database.Teams.GetTeamById(info.AwayTeamId)!);
        Assert.Equal((TeamTypeFlag.America, TeamTypeFlag.Other), (TeamPicker.RegionOf(mine), TeamPicker.RegionOf(theirs)));
        Assert.InRange(mine.Own(info.HomeTeamKitType).Kit.ApartFrom(theirs.Own(info.AwayTeamKitType).Kit), 1, 100);
    }

    /// <summary>In a friendly and in a league match.</summary>
    [Theory, InlineData("quick-match", "basics-done"), InlineData("season", "season-running")]
    public void Only_one_team_wears_a_bought_kit(string screen, string profile)
    {
        // Bought before the screen opens, so that the kit is in the row from the start, as number
        // 3.
        Assert.True(CosmeticsProgress.Instance.SetCosmetic(Database.Shop!.AllCosmetics.First().ID));
        Open(screen, profile);
        // In the season, the row of kits only appears in the preview of the match.
        if (screen != "quick-match") Press("play");
        // The bought kit has to move from one side to the other and back, so each press must also
        // take it off the other team.
        foreach (string kits in (string[])["Home kit 3", "Away kit 3", "Home kit 3"])
        {
            Press(kits);
            // Models without a team are left out, as they show nobody.
            QuickMatchPlayerModel[] models =
                [.. world.All<QuickMatchPlayerModel>().Where(m => m is { Team: not null, CurrentKitType: KitType.Alternative })];
            Assert.Single(models);
            // The name of the button starts with the side, so this tells whether the right team
            // wears the kit.
            Assert.StartsWith($"{models[0].Side}", kits);
        }
    }

    [Fact]
    public void A_kit_that_is_only_for_sale_can_be_tried_on_but_not_played_in()
    {
        CosmeticDefinition bought = Database.Shop!.AllCosmetics.First();
        Assert.True(CosmeticsProgress.Instance.SetCosmetic(bought.ID));
        Open("quick-match");
        Press("Home kit 5", "Home kit 5"); // after all bought kits, the row continues with his current kit
        // The kit is shown on the player, but the match can't start as long as he doesn't own it.
        Assert.False(world.Ui.Find<Button>("play")!.Enabled);
        // The row has moved on by now, so number 2 is the bought kit here and not the away kit.
        Press("Home kit 2", "play");
        Assert.Equal((KitType.Alternative, bought.ID), (GameInfo.Instance.HomeTeamKitType, GameInfo.Instance.HomeTeamKitId));
        world.Scenes.Load(Core.SceneMain);
        Run(3);
        // Compares the texture object itself, for the whole team but its first player.
        Assert.All(Match.Game.Instance!.TeamA.Players.Skip(1), man => Assert.Same(bought.Kit.Texture, man!.Get<FigureRenderer>()!.Cloth.Texture));
    }

    /// <summary>
    /// Follows a name, a number and the captain from the input fields through saving and loading to
    /// the figure on the pitch.
    /// </summary>
    [Fact]
    public void With_the_keys_a_player_gets_another_name_and_the_team_another_captain()
    {
        Open("customization");
        // The field with number 11 belongs to the player at index 10, who is fetched below.
        Press("edit", "surname 11");
        int team = MainMenu.Instance!.Here.Id;
        TeamPlayerDefinition last = Database.Players!.GetPlayersByTeamId(team).ElementAt(10);
        // Enough to empty the field for a surname of up to 20 letters. More presses than letters
        // do no harm.
        for (int i = 0; i < 20; i++) Strike(Key.Backspace);
        // The field only takes what fits a name: the hyphen at the start and the space and digit
        // at the end are dropped, and O'Ha-ra remains.
        world.Input.AddTyped("-O'Ha-ra 9");
        Run(0.1f);
        // Leads from the surname to the shirt number, where two presses remove the old digits.
        Strike(Key.Tab);
        Strike(Key.Backspace);
        Strike(Key.Backspace);
        world.Input.AddTyped("77");
        Strike(Key.Enter);
        world.Ui.Focus = world.Ui.Find("captain");
        // The arrows change the captain, and eleven presses must arrive at the same last player.
        for (int i = 0; i < 11; i++) Strike(Key.Down);
        Strike(Key.Escape);

        Assert.Equal((77, last.FirstName, "O'Ha-ra"), TeamCustomizationProgress.Instance.NameOf(last));
        Assert.Equal(last.PlayerId, Database.Players.GetTeamCaptainId(team));
        // Has to come before the load below, which replaces what is in memory with what was saved.
        Assert.True(ProgressManager.Instance.SaveDirty());
        Assert.True(TeamCustomizationProgress.Instance.LoadProgress(force: true)); // simulates a restart
        Assert.Equal((77, last.FirstName, "O'Ha-ra"), TeamCustomizationProgress.Instance.NameOf(last));
        Assert.Equal(last.PlayerId, Database.Players.GetTeamCaptainId(team));

        GameScenes.SetupQuickMatch(world, team, 12);
        world.Scenes.Load(Core.SceneMain);
        Run(3);
        FigureRenderer man = Match.Game.Instance!.GetPlayerByID(last.PlayerId)!.Get<FigureRenderer>()!;
        // The print on the back is identified by its path, which depends on the name in capitals
        // and the number.
        Assert.Equal(new FigurePrint("O'HA-RA", "77", default).Path, man.Cloth.Textures["_Detail"].Path);
        Assert.Contains("armband", man.Parts);
    }

    [Theory, InlineData("statistics"), InlineData("goals"), InlineData("squad")]
    public void Up_from_every_card_of_the_club_lies_its_match(string card)
    {
        Open("real-career");
        // Each case starts directly at its card, so the way there from the first focus plays no
        // part.
        world.Ui.Focus = world.Ui.Find(card);
        Strike(Key.Up);
        Assert.Equal("play", world.Ui.Focus?.Name);
    }

    [Fact]
    public void The_arrows_select_a_team_and_Enter_continues()
    {
        Open("pick-team");
        Strike(Key.Right);
        Strike(Key.Down);
        // Takes whatever team the two arrows have reached, so the test doesn't depend on the order
        // of the list. The cast fails if the focus isn't on a team.
        var wanted = (QuickMatchTeam)world.Ui.Focus!;
        Run(0.2f);
        Assert.True(wanted.IsChosen);
        // The first Enter accepts the team and moves the focus to the button, which the second one
        // presses.
        Strike(Key.Enter);
        Strike(Key.Enter); // on the button that selects
        Run(1);
        Assert.Equal(wanted.Team.ID, MainMenu.SelectedTeamID(GameModeType.Season));
    }

    /// <summary>With the shoulder buttons, or by pressing the tabs.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_look_at_another_region_keeps_the_selected_team(bool byPad)
    {
        Open("pick-team");
        Strike(Key.PadDown);
        Strike(Key.PadRight);
        // Only the ID is kept, since the check at the end asks for the team and not for its
        // widget.
        int wanted = ((QuickMatchTeam)world.Ui.Focus!).Team.ID;
        if (byPad) Strike(Key.PadRightShoulder);
        else Press("teams America");
        Assert.True(world.Ui.Find<Tab>("teams America")!.IsActive);
        // Comes back to the region where it started, and accepts without touching a team again.
        if (byPad) Strike(Key.PadLeftShoulder);
        else Press("teams Europe");
        Press("accept");
        Assert.Equal(wanted, MainMenu.SelectedTeamID(GameModeType.Season));
    }

    /// <summary>So he needn't search for it again in each competition.</summary>
    [Theory]
    [InlineData(Core.SelectedTournamentTeamIDKey, TeamTypeFlag.Euro, GameModeType.Euro)]
    [InlineData(Core.SelectedRealCareerTeamIDKey, TeamTypeFlag.LoC, GameModeType.LOC)]
    public void The_team_of_one_competition_is_offered_in_the_next(string key, TeamTypeFlag region, GameModeType next)
    {
        Open("events", profile: "basics-done");
        // The last team of the region, because the first might have the focus without being
        // remembered.
        TeamDefinition team = Database.Teams!.AllTeams.Last(t => t.HasType(region));
        // Writes the choice as if it had been made in another competition, without going through
        // that one.
        GameData.SetInt(key, team.ID);
        // Nothing is chosen, so the callback does nothing. The focus is checked without letting
        // time pass, so it must be set during the call.
        MainMenu.Instance!.ChooseTeam(next, static _ => { });
        Assert.Equal(team.ID, ((QuickMatchTeam)world.Ui.Focus!).Team.ID);
    }

    [Fact]
    public void The_arrows_follow_the_path_on_a_map()
    {
        Open("copa");
        world.Ui.Focus = world.Ui.Find("node1");
        // Leaves out both ends of the ladder: the walk starts at the first node, and the step onto
        // the gate is checked after the loop.
        foreach (int next in CupRules.Copa.Ladder[1..^1])
        {
            Strike(Key.Right);
            Assert.Equal($"node{next}", world.Ui.Focus!.Name);
        }
        Strike(Key.Right);
        Assert.Equal(("gate", 0), (world.Ui.Focus!.Name, MainMenu.Instance!.Here.Id)); // there is nothing to show, so the panel has closed
        // Opens the panel again, and the focus must return to the node that it shows.
        Strike(Key.Q);
        Assert.Equal($"node{MainMenu.Instance.Here.Id}", world.Ui.Focus!.Name);
    }

    /// <summary>If no path leads in that direction, the closest node is selected. The panel shows the selected node.</summary>
    [Fact]
    public void On_a_map_the_panel_follows_the_arrows()
    {
        Open("career-basics");
        world.Ui.Focus = world.Ui.Find("node9");
        Strike(Key.Up);
        Assert.Equal(("node27", 27), (world.Ui.Focus!.Name, MainMenu.Instance!.Here.Id));
        Strike(Key.Enter);
        Assert.Equal(27, GameInfo.Instance.PratciseId); // one press plays it
    }

    /// <summary>The focus starts at the yellow button beside the map. From there, the arrows lead along the path too.</summary>
    [Theory, InlineData("career-basics", "new", "node8"), InlineData("copa", "cup-ladder", "node22")]
    public void On_a_map_every_arrow_does_something_at_once(string screen, string profile, string right)
    {
        Open(screen, profile);
        Assert.Equal("play", world.Ui.Focus!.Name);
        Strike(Key.Right);
        Assert.Equal(right, world.Ui.Focus!.Name);
        foreach (Key way in (ReadOnlySpan<Key>)[Key.Left, Key.Up, Key.Down])
        {
            // Each arrow starts from the button again, or the second one would be pressed
            // somewhere on the map.
            world.Ui.Focus = world.Ui.Find("play");
            Strike(way);
            Assert.NotEqual("play", world.Ui.Focus!.Name);
        }
    }

    /// <summary>Also in a mode where the user can't choose the opponent's kit. Whatever he wears, the teams are easy to tell apart.</summary>
    [Fact]
    public void An_opponent_of_the_club_changes_for_any_kit()
    {
        // The Visitor brings his own world, so this test presses in player.World and not in the
        // field of the class.
        var player = new Visitor(profile: "club-running");
        for (int match = 0; match < 6; match++)
        {
            player.Open(GameModeType.RealCareer);
            Assert.True(player.Press("play"), string.Join(", ", player.Log));
            GameInfo info = GameInfo.Instance;
            // The club may play at home or away, and IsPc tells which side is the user's.
            string side = info.AwayTeamIsPc ? "Away" : "Home";
            player.World.Ui.Press($"{side} kit 1");
            // Over the six matches, this gives the kits 1, 1, 2, 2, 1, 1. Kit 1 is always pressed
            // first, so a 2 is a real change that the opponent has to answer.
            player.World.Ui.Press($"{side} kit {1 + match / 2 % 2}");
            Assert.True(player.Press("play"), string.Join(", ", player.Log));
            TeamDefinition home = Database.Teams!.GetTeamById(info.HomeTeamId)!, away = Database.Teams.GetTeamById(info.AwayTeamId)!;
            // Gets the kits as they are worn in this mode, where the other tests ask the team
            // itself.
            TeamLooks looks = TeamLooks.For(GameType.RealCareer);
            Assert.InRange(looks.Kit(home, info.HomeTeamKitType).Kit.ApartFrom(looks.Kit(away, info.AwayTeamKitType).Kit), 1, 100);
            player.GoOn();
        }
    }

    [Fact]
    public void An_icon_explains_itself_when_it_is_selected()
    {
        Open("season");
        Widget sign = world.Ui.Find("help")!;
        // The mouse needs window pixels, while the widget knows its place in units of the
        // interface. The button isn't pressed, so this only points.
        world.Input.SetMouse(world.Ui.ToPixel(sign.Seen.Center), false);
        Run(0.1f);
        Assert.True(Explains());
        // The mouse still lies on the icon, but after a key only the focus counts.
        Strike(Key.Down);
        Assert.False(Explains());
        world.Ui.Focus = sign;
        Run(0.1f);
        Assert.True(Explains());

        // Expects exactly one plate below the icon and throws if there are none or several.
        bool Explains() => sign.Children.OfType<Plate>().Single().IsShown;
    }

    /// <summary>Only with arrow keys, from where the focus starts.</summary>
    [Theory]
    [InlineData("quick-match", "play", "Home team", "Away team", "Home kit 2", "Away kit 1", "option Location", "option GameMode",
        "clubs", "nations", "random", "back", "home")]
    [InlineData("customization", "edit", "teams America", "clubs", "nations", "back", "home")]
    [InlineData("pick-team", "accept", "Home kit 2", "teams Other", "back")]
    [InlineData("league-info", "continue", "restart", "back")]
    [InlineData("career-basics", "play", "node1", "node5", "kit", "back", "home")]
    [InlineData("copa", "play", "node1", "gate", "node25", "groups", "kit", "back", "home")]
    [InlineData("settings", "sounds", "full screen", "back", "home")]
    [InlineData("events", "play", "back", "home")]
    [InlineData("season", "play", "expand", "help", "squad", "back", "home")]
    [InlineData("squad", "play", "by Squad", "by Goals", "by Points", "table", "start new", "rules", "back", "home")]
    [InlineData("tournament", "play", "page right", "squad", "back", "home")]
    [InlineData("daily-challenges", "special", "new round", "kit", "back", "home")]
    [InlineData("help", "practice", "link", "back", "home")]
    public void Every_choice_can_be_reached_with_the_arrows(string screen, string first, params string[] wanted)
    {
        Open(screen);
        Strike(Key.Up); // the focus becomes visible after a key press
        // A search from widget to widget: found holds all that were reached, and open those whose
        // four arrows haven't been tried yet.
        var found = new HashSet<Widget> { world.Ui.Find(first)! };
        var open = new Queue<Widget>(found);
        while (open.TryDequeue(out Widget? from))
            foreach (Key way in (ReadOnlySpan<Key>)[Key.Left, Key.Right, Key.Up, Key.Down])
            {
                // The arrow before may have moved the focus, so it is put back for each direction.
                world.Ui.Focus = from;
                world.Input.SetKey(way, true);
                world.Step(1 / 60f);
                // The key is released in a step of its own, so the next press counts as a new one.
                // Two short steps also take far less time than Strike, which matters with four
                // keys for each widget.
                world.Input.SetKey(way, false);
                world.Step(1 / 60f);
                // Add returns false for a widget that was reached before, so the search ends even
                // though the arrows lead in circles.
                if (world.Ui.Focus is { } next && found.Add(next)) open.Enqueue(next);
            }
        // Only missing names fail the test. Other widgets may be reached as well, and the message
        // lists all that were.
        Assert.True(!wanted.Except(found.Select(w => w.Name)).Any(), $"found only {string.Join(", ", found.Select(w => w.Name))}");
    }
}
