using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Shop;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;
using Type = Corvane.Dravolin.Data.RealCareerCosmeticDefinitionType;

namespace Corvane.Dravolin.Tests;

/// <summary>Everything that is bought, won and worn.</summary>
public class WardrobeTests
{
    private static RealCareerProgress Career => Get<RealCareerProgress>();
    private static RealCareerCosmeticDefinition[] All(Type type) => Database.RealCareerCosmetics!.AllCosmeticsByType(type);

    /// <summary>On the players, the goalkeeper, the ball and wherever its crest appears, but not in other competitions.</summary>
    [Theory]
    [InlineData(GameType.RealCareer), InlineData(GameType.Season)]
    public void The_clubs_chosen_items_appear_in_its_matches(GameType competition)
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        Assert.True(ProfileMaker.Prepare(world, "club-running"));
        Currency.Instance.UpdateByValue(50_000);
        Career.Save!.MyLeagueId = 1;
        RealCareerCosmeticDefinition kit = All(Type.PlayerKits)[5],
            gloves = All(Type.GoalieKits)[1], ball = All(Type.Balls)[3], logo = All(Type.Logos)[4];
        foreach (RealCareerCosmeticDefinition item in (RealCareerCosmeticDefinition[])[kit, gloves, ball, logo])
        {
            Career.Use(item, home: true); // he doesn't own it yet
            Assert.False(Career.Used(item.Type) == item);
            Assert.True(Career.BuyCosmetic(item));
            Assert.False(Career.BuyCosmetic(item));
            Career.Use(item, home: true);
        }

        int club = Core.RealCareerDefaultTeamID;
        GameInfo info = GameInfo.Instance;
        if (competition == GameType.RealCareer) info.SetCareerGame(12);
        else info.SetSeasonGame(1);
        info.SetTeams(club, 12, mine: club);
        world.Scenes.Load(Core.SceneMain);
        world.RunUntil(() => Game.Instance is { IsReady: true }, 30);
        TeamDefinition team = Database.Teams!.GetTeamById(club)!;
        bool isDressed = competition == GameType.RealCareer;
        FigureRenderer[] men = [.. Game.Instance!.TeamA.Players.Select(p => p!.Get<FigureRenderer>()!)];
        Assert.All(men.Skip(1), man => Assert.Same(isDressed ? kit.Kit!.Texture : team.HomeJersey.Texture, man.Cloth.Texture));
        Assert.Equal(isDressed, men[0].Cloth.Texture == gloves.Kit!.Texture);
        Assert.Equal(isDressed ? ball.Texture : null, TeamLooks.Here.Ball);
        Assert.Equal(isDressed ? logo.Texture : team.Flag, TeamLooks.Here.Crest(team));
    }

    /// <summary>Also tests too few coins, a cancelled purchase, and the next day.</summary>
    [Fact]
    public void A_player_with_enough_coins_buys_a_kit_once()
    {
        var player = new Visitor();
        Currency.Instance.UpdateByValue(600 - Currency.Instance.Coins);
        CosmeticDefinition[] kits = [.. Database.Shop!.AllCosmetics.Take(2)];
        player.Open(GameModeType.Career_Basics);
        player.Menu.ShopClicked(kits[1].ID);
        player.Calm();
        Assert.True(player.Press($"kit{kits[1].ID}"));
        Assert.Null(player.World.Ui.Find("buy")); // 150 coins are missing, and he is told
        Assert.True(player.Press("answer1"));
        Assert.True(player.Press($"kit{kits[0].ID}") && player.Press("not now"));
        Assert.Equal((600, false), (Currency.Instance.Coins, CosmeticsProgress.Instance.IsPurchased(kits[0].ID)));
        Assert.True(player.Press($"kit{kits[0].ID}") && player.Press("buy"));
        Assert.Equal((100, true), (Currency.Instance.Coins, CosmeticsProgress.Instance.IsPurchased(kits[0].ID)));
        player.Press($"kit{kits[0].ID}");
        Assert.Null(player.World.Ui.Find("buy"));
        player.World.Ui.GoBack();
        player.Calm();
        Assert.Equal(GameModeType.Career_Basics, player.Menu.Here.Mode); // back to where he came from
        MainMenu.GetCurrentModeKit(GameModeType.Career_Basics, out _, out KitType type, out int worn);
        Assert.Equal((KitType.Alternative, kits[0].ID), (type, worn));
        player.Start();
        Assert.Equal((100, true), (Currency.Instance.Coins, CosmeticsProgress.Instance.IsPurchased(kits[0].ID)));
    }

    /// <summary>A beginner's first coins aren't enough for the shop, so he is led to something that he can buy.</summary>
    [Fact]
    public void Too_few_coins_for_a_kit_are_enough_for_a_crest()
    {
        var player = new Visitor();
        AchievementProgress awards = Get<AchievementProgress>();
        foreach (AchievementDefinition award in Database.Achievements!.AllAchievements)
            while (awards.ClaimProgress(award) > 0) { }
        foreach (PratciseRewardDefinition row in DrillBook.Waiting.ToArray()) DrillBook.Claim(row);
        Currency.Instance.UpdateByValue(200 - Currency.Instance.Coins);
        CosmeticDefinition kit = Database.Shop!.AllCosmetics.First();
        player.Menu.ShopClicked(kit.ID);
        player.Calm();
        Assert.True(player.Press($"kit{kit.ID}"));
        Assert.Contains(player.World.Words(), words => words.Contains($"{All(Type.Logos).First(i => !i.UseDefault).Price}", StringComparison.Ordinal));
        Assert.True(player.Press("answer0"));
        Assert.Equal(GameModeType.RealCareer, player.Menu.Here.Mode);
        Assert.False(player.Menu.SomethingWaitsElsewhere); // a cup that he hasn't looked at is no reason to go home
        player.Press("back");
        Assert.Equal(MenuContext.None, player.Menu.Here.Context); // the screen above, not the shop again
    }

    /// <summary>The hub's button shows it once, and again when they are enough for a more expensive kit.</summary>
    [Fact]
    public void The_shop_announces_when_the_coins_are_enough()
    {
        var player = new Visitor();
        CosmeticDefinition[] kits = [.. Database.Shop!.AllCosmetics.Take(2)];
        foreach ((int coins, int before) in ((int, int)[])[(kits[0].Price - 1, 0), (kits[0].Price, 1), (kits[1].Price - 1, 0), (kits[1].Price, 1)])
        {
            Currency.Instance.UpdateByValue(coins - Currency.Instance.Coins);
            Assert.Equal(before, ShopUI.Waiting);
            player.Menu.ShopClicked();
            player.Calm();
            player.World.Ui.GoBack();
            player.Calm();
            Assert.Equal(0, ShopUI.Waiting);
        }
    }

    private static Visitor AtTheFirstKit(out int kit)
    {
        var player = new Visitor();
        player.Menu.ShopClicked(kit = Database.Shop!.AllCosmetics.First().ID);
        player.Calm();
        return player;
    }

    [Fact]
    public void A_bought_kit_can_be_worn_at_once()
    {
        Visitor player = AtTheFirstKit(out int kit);
        Assert.True(player.Press($"kit{kit}") && player.Press("buy"));
        for (int i = 0; i < 90; i++) player.World.Step(1 / 60f); // he looks at it
        Assert.True(player.Press("take"));
        for (int i = 0; i < 90 && !player.Press("play"); i++) player.World.Step(1 / 60f);
        GameInfo info = GameInfo.Instance;
        Assert.Equal((GameType.QuickMatch, KitType.Alternative, kit), (info.GameType, info.HomeTeamKitType, info.HomeTeamKitId));
    }

    /// <summary>The preview uses the same screen as a quick match, but offers only the club's own two kits.</summary>
    [Fact]
    public void A_kit_bought_after_the_preview_of_a_club_match_is_worn_at_once()
    {
        var player = new Visitor(profile: "club-running");
        int kit = Database.Shop!.AllCosmetics.First().ID;
        Currency.Instance.UpdateByValue(5000);
        player.Open(GameModeType.RealCareer);
        Assert.True(player.Press("play"));
        player.World.Ui.GoBack();
        player.Calm();
        player.Menu.ShopClicked(kit);
        player.Calm();
        Assert.True(player.Press($"kit{kit}") && player.Press("buy"));
        for (int i = 0; i < 90; i++) player.World.Step(1 / 60f); // he looks at it
        Assert.True(player.Press("take") && player.Press("play"));
        GameInfo info = GameInfo.Instance;
        Assert.Equal((GameType.QuickMatch, KitType.Alternative, kit), (info.GameType, info.HomeTeamKitType, info.HomeTeamKitId));
    }

    /// <summary>The first window is still closing when he selects the second kit.</summary>
    [Theory]
    [InlineData("not now", false), InlineData("buy", true)]
    public void Each_answer_counts_for_one_kit(string answer, bool buys)
    {
        var player = new Visitor();
        Currency.Instance.UpdateByValue(5000);
        int[] kits = [.. Database.Shop!.AllCosmetics.Take(2).Select(kit => kit.ID)];
        player.Menu.ShopClicked(kits[0]);
        player.Calm();
        Assert.True(player.Press($"kit{kits[0]}") && player.World.Ui.Press(answer));
        for (int i = 0; i < 3; i++) player.World.Step(1 / 60f);
        Assert.True(player.World.Ui.Press($"kit{kits[1]}") && player.Press("buy"));
        Assert.Equal([buys, true], kits.Select(CosmeticsProgress.Instance.IsPurchased));
    }

    /// <summary>The first press opens the question.</summary>
    [Theory]
    [InlineData(4, false), InlineData(40, true)]
    public void Quick_presses_on_Enter_buy_nothing_unread(int framesBetween, bool buys)
    {
        Visitor player = AtTheFirstKit(out int kit);
        for (int press = 0; press < 2; press++)
            for (int i = 0; i < framesBetween; i++)
            {
                player.World.Input.SetKey(Key.Enter, i == 0);
                player.World.Step(1 / 60f);
            }
        Assert.Equal(buys, CosmeticsProgress.Instance.IsPurchased(kit));
    }

    [Fact]
    public void After_a_purchase_no_other_screen_asks_about_it()
    {
        Visitor player = AtTheFirstKit(out int kit);
        Assert.True(player.Press($"kit{kit}") && player.Press("buy"));
        player.Menu.BackClicked();
        for (int i = 0; i < 90; i++) player.World.Step(1 / 60f);
        Assert.False(player.World.Ui.IsBlocked);
    }

    /// <summary>He goes from the choice of a team to the shop and back. Cups and leagues return in different ways.</summary>
    [Theory]
    [InlineData(GameModeType.Season)]
    [InlineData(GameModeType.Copa)]
    public void Going_to_the_shop_keeps_the_selected_team_and_kit(GameModeType mode)
    {
        var player = new Visitor();
        CosmeticDefinition kit = CosmeticsProgress.Instance.GetLockedExpensiveKit()!;
        Currency.Instance.UpdateByValue(kit.Price);
        player.Open(mode);
        if (player.Menu.Current is not TeamSelection) player.Menu.ChooseTeam(mode, _ => { }); // a league opens the choice by itself
        player.Calm();
        ModeInfo info = ModeInfo.Of(mode);
        int[] listed = [.. Database.Teams!.GetTeamsByType(info.Teams, info.Region).Order(SelectTeamItemComparer.Instance).Select(t => t.ID)];
        // Next to his own team, where the list starts.
        int team = listed[Math.Max(0, Array.IndexOf(listed, MainMenu.SelectedTeamID(GameModeType.Career_Basics))) + 1];
        Assert.True(player.Press($"team {team}"));
        Assert.True(player.Press($"Home kit {CosmeticsProgress.Instance.GetUnlockedKits().Count() + 3}")); // the last kit isn't his yet
        Assert.False(player.World.Ui.Find<Button>("accept")!.Enabled);
        Assert.True(player.Press("to shop") && player.Press($"kit{Database.Shop!.AllExclusives.First().ID}")); // that one is won with quests
        Assert.Equal(MenuContext.DailyQuests, player.Menu.Here.Context);
        player.World.Ui.GoBack();
        player.Calm();
        Assert.True(player.Press($"kit{kit.ID}") && player.Press("buy"));
        player.World.Ui.GoBack();
        player.Calm();
        Assert.True(player.Press("accept"));
        MainMenu.GetCurrentModeKit(mode, out int chosen, out KitType type, out int worn);
        Assert.Equal((team, KitType.Alternative, kit.ID), (chosen, type, worn));
    }

    /// <summary>One press leads to them, even from deep inside the club, and one back.</summary>
    [Fact]
    public void A_player_with_too_few_coins_is_led_to_unclaimed_ones()
    {
        var player = new Visitor(profile: "club-running");
        Currency.Instance.UpdateByValue(-Currency.Instance.Coins);
        player.Open(GameModeType.RealCareer, (int)RealCareerSubscenes.TeamManagement);
        Assert.True(player.Press("Logos") && player.Press("Logos2") && player.Press("answer0"));
        player.Calm();
        Assert.Equal(MenuContext.Achievements, player.Menu.Here.Context);
        player.World.Ui.GoBack();
        player.Calm();
        Assert.True(player.World.Ui.Find("Logos2") is { IsShown: true }, $"{player.Menu.Here}");
    }

    /// <summary>Through the club's screens: bought, not worn yet, worn, and the same after a restart.</summary>
    [Fact]
    public void The_club_buys_a_crest_and_changes_its_kits()
    {
        var player = new Visitor(profile: "club-running");
        Currency.Instance.UpdateByValue(350 - Currency.Instance.Coins);
        player.Open(GameModeType.RealCareer, (int)RealCareerSubscenes.TeamManagement);
        Assert.True(player.Press("Logos") && player.Press("Logos2") && player.Press("buy"));
        Assert.Equal((250, 1), (Currency.Instance.Coins, Career.Save!.UsedLogoId));
        Assert.True(player.Press("Logos2"));
        Assert.True(player.Press("Logos4") && player.Press("answer1")); // 50 coins are missing
        Currency.Instance.UpdateByValue(1000);
        Assert.True(player.Press("Logos6"));
        Assert.Null(player.World.Ui.Find("buy")); // only sold from the ninth league on, however many coins he has
        Assert.True(player.Press("not now"));
        Currency.Instance.UpdateByValue(-1000);
        player.World.Ui.GoBack();
        player.Calm();
        Assert.True(player.Press("AwayKits") && player.Press("PlayerKits1"));
        player.Start();
        Assert.Equal((250, 2, 2, 1),
            (Currency.Instance.Coins, Career.Save!.UsedLogoId, Career.Save.UsedPlayerKitHomeId, Career.Save.UsedPlayerKitAwayId));
    }

    /// <summary>Both share one wardrobe.</summary>
    [Fact]
    public void Choosing_the_away_kit_for_home_swaps_the_two()
    {
        Assert.True(ProfileMaker.Prepare(Worlds.New(), "club-running"));
        Career.Use(All(Type.PlayerKits)[1], home: true);
        Assert.Equal((2, 1), (Career.Save!.UsedPlayerKitHomeId, Career.Save.UsedPlayerKitAwayId));
        TeamDefinition team = Database.Teams!.GetTeamById(Core.RealCareerDefaultTeamID)!;
        Assert.Same(team.AwayJersey, TeamLooks.For(GameType.RealCareer).Kit(team, KitType.Home));
        Assert.Same(team.HomeJersey, TeamLooks.For(GameType.Season).Kit(team, KitType.Home));
    }

    /// <summary>Two pale shirts have different colours, but look alike from the stands. Then the away team wears its strong colour.</summary>
    [Theory]
    [InlineData(11, 46)] // sky blue, pale rose
    [InlineData(11, 22)] // sky blue, white
    public void Two_pale_shirts_are_mixed_up(int host, int visitor)
    {
        Worlds.New();
        TeamDefinition pale = Database.Teams!.GetTeamById(host)!, both = Database.Teams.GetTeamById(visitor)!;
        Assert.False(Kits.AreClear(pale.HomeJersey, both.AwayJersey));
        Assert.Equal((KitType.Home, KitType.Home), Kits.Distinct(pale, both));
    }

    /// <summary>That is its purpose. Hosts who look like both of the club's kits change.</summary>
    [Fact]
    public void The_club_travels_in_its_away_kit()
    {
        var player = new Visitor(profile: "club-running");
        Currency.Instance.UpdateByValue(5000);
        Assert.True(Career.BuyCosmetic(All(Type.PlayerKits)[6]));
        Career.Use(All(Type.PlayerKits)[6], home: false);
        int travels = 0;
        for (int i = 0; i < 5; i++)
        {
            player.Open(GameModeType.RealCareer);
            Assert.True(player.Press("play") && player.Press("play"));
            GameInfo info = GameInfo.Instance;
            TeamDefinition home = Database.Teams!.GetTeamById(info.HomeTeamId)!, away = Database.Teams.GetTeamById(info.AwayTeamId)!;
            Assert.InRange(TeamLooks.Here.Kit(home, TeamSide.Home).Kit.ApartFrom(TeamLooks.Here.Kit(away, TeamSide.Away).Kit), 1, 9);
            if (info.HomeTeamIsPc) Assert.Equal(KitType.Home, info.HomeTeamKitType);
            else if (Kits.AreClear(home.HomeJersey, TeamLooks.Here.Kit(away, KitType.Away)))
            {
                Assert.Equal((KitType.Home, KitType.Away), (info.HomeTeamKitType, info.AwayTeamKitType));
                travels++;
            }
        }
        Assert.NotEqual(0, travels);
    }

    /// <summary>Just before the match the player may select his other kit, at home and away, against any opponent.</summary>
    [Fact]
    public void An_opponent_changes_if_he_looks_like_the_clubs_last_choice()
    {
        var player = new Visitor(profile: "club-running");
        for (int i = 0; i < 5; i++)
        {
            player.Open(GameModeType.RealCareer);
            Assert.True(player.Press("play"));
            GameInfo info = GameInfo.Instance;
            string mine = info.HomeTeamIsPc ? "Home" : "Away";
            Assert.True(player.Press($"{mine} kit {i % 2 + 1}"));
            Assert.True(player.Press("play"));
            TeamDefinition home = Database.Teams!.GetTeamById(info.HomeTeamId)!, away = Database.Teams.GetTeamById(info.AwayTeamId)!;
            Assert.InRange(TeamLooks.Here.Kit(home, TeamSide.Home).Kit.ApartFrom(TeamLooks.Here.Kit(away, TeamSide.Away).Kit), 1, 9);
        }
    }

    /// <summary>
    /// With any opponent and any kit that the player has chosen: both goalkeepers stand out, and so do the opponents. The only exceptions are wild
    /// patterns that contain both colours of the opponent.
    /// </summary>
    [Fact]
    public void Every_kit_can_be_told_apart_from_every_opponents()
    {
        Worlds.New();
        TeamDatabase teams = Database.Teams!;
        TeamJersey[] keepers = [.. teams.GoalieJerseys, .. All(Type.GoalieKits).Skip(1).Select(k => k.Kit!)];
        var alike = new List<string>();
        List<string> doubtful = [];
        int pairs = 0;
        foreach (TeamJersey worn in All(Type.PlayerKits).Skip(2).Select(k => k.Kit!))
            foreach (TeamDefinition opponent in teams.AllTeams)
            {
                TeamJersey theirs = opponent.Own(Kits.Against(worn, opponent));
                pairs++;
                if (worn.Kit.ApartFrom(theirs.Kit) < 1 || worn.Kit.Contrast(theirs.Kit) < 1.6f) doubtful.Add(worn.PictureName);
                foreach (TeamJersey wish in keepers)
                {
                    TeamJersey keeper = teams.DistinctGoalieJersey(wish, null, worn.Kit, theirs.Kit);
                    float least = MathF.Min(keeper.Kit.Contrast(worn.Kit), keeper.Kit.Contrast(theirs.Kit));
                    if (least < 1.2f) alike.Add($"keeper {keeper.PictureName}, {worn.PictureName}, {theirs.PictureName}: {least:0.00}");
                }
            }
        Assert.Empty(alike.Distinct());
        IEnumerable<string> worst = doubtful.CountBy(kit => kit).OrderByDescending(kit => kit.Value).Take(3).Select(kit => $"{kit.Key} by {kit.Value}");
        Assert.True(doubtful.Count <= pairs / 60, $"{doubtful.Count} of {pairs} opponents mix them up: {string.Join(", ", worst)}");
    }

    /// <summary>A beginner in slate blue played his first match against navy, and thought that everybody was on his team.</summary>
    [Fact]
    public void No_club_looks_like_its_opponents_in_the_basics()
    {
        const float seenAtOnce = 1.6f;
        _ = Worlds.New();
        GameInfo info = GameInfo.Instance;
        foreach (TeamDefinition mine in Database.Teams!.Clubs)
        {
            GameData.SetInt(Core.SelectedCareerTeamIDKey, mine.ID);
            foreach (ScriptedMatch match in Database.Career!.AllLevels.Select(ScriptedMatch.Of).OfType<ScriptedMatch>())
            {
                match.Prepare();
                float contrast = mine.Own(info.HomeTeamKitType).Kit.Contrast(match.Rival.Own(info.AwayTeamKitType).Kit);
                Assert.True(contrast >= seenAtOnce, $"{mine.RawName} and {match.Rival.RawName}: {contrast:0.00}");
            }
        }
    }

    /// <summary>
    /// For example, white visitors meet white hosts. If the visitors also have a blue kit, they wear that, and nobody else has to change.
    /// </summary>
    [Theory]
    [InlineData(35, 93, KitType.Home), InlineData(93, 3, KitType.Away)]
    public void Away_the_players_club_wears_its_second_kit_unless_the_hosts_would_have_to_change(int mine, int hosts, KitType expected)
    {
        _ = Worlds.New();
        TeamLooks looks = TeamLooks.For(GameType.RealCareer);
        Assert.Equal(expected, looks.ForPlaceOf(new Fixture(hosts, mine, mine, "", static _ => { })));
        Assert.Equal(KitType.Home, looks.ForPlaceOf(new Fixture(mine, hosts, mine, "", static _ => { })));
    }
}
