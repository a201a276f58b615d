using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>
/// A duel: two teams face to face, between them where, how long and by which rules they meet. The quick match lets the
/// player choose everything; before a match of any other mode the same screen shows what is to come (`Preview`).
/// </summary>
public sealed partial class QuickMatchNew : GameMode
{
    /// <summary>What lies over the mode's own screen, as the menu remembers it.</summary>
    private const int RosterLayer = 1, TeamsLayer = 3;
    private const int UsualHome = 4, UsualAway = 7;

    private readonly TeamGround ground = new();
    private readonly Group choices = new() { Fill = 0 };
    private readonly Row typeTabs = new(12) { Height = 72 };
    private readonly Plate rulePlate = new(Theme.Plate(Theme.Ink.Fade(0.7f), 12));
    private readonly Text rule = new("", Theme.Body(22), Theme.White) { Left = 24, Right = 24, Top = 8, Bottom = 8, MaxWidth = 440 };

    /// <summary>At a rule that is still to be won: the way there.</summary>
    private readonly PlateButton toChallenges = new("challenges", Loc.Get("gamemode_locked"), Theme.AzureButton, 24, Icons.Right)
    {
        Width = 440, Height = 54, Visible = false,
    };

    private QuickMatchCustomization options = null!;
    private OptionStepper[] steppers = null!;
    private MatchSide home = null!, away = null!;
    private Tab clubs = null!, nations = null!;
    private PlateButton play = null!, done = null!;
    private bool picksTeams;
    private GameType gameType = GameType.QuickMatch;


    protected override Canvas Build()
    {
        options = new QuickMatchCustomization(ProgressManager.Instance.Get<CareerProgress>());
        (home, away) = (new MatchSide(World, TeamSide.Home), new MatchSide(World, TeamSide.Away));
        home.Model.KitChanged = () => KitChanged(home);
        away.Model.KitChanged = () => KitChanged(away);
        home.Picker.TeamChosen = team => SetTeam(home, team);
        away.Picker.TeamChosen = team => SetTeam(away, team);
        home.Picker.Confirmed = away.Picker.Confirmed = ShowRoster;
        BuildChoices();
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                ground,
                new Room(this) { Comes = From.Below, Children = { home, away, choices } },
            },
        };
    }

    private void BuildChoices()
    {
        steppers =
        [
            Stepper(MatchOption.Location, "option_place"), Stepper(MatchOption.Weather, "option_weather"),
            Stepper(MatchOption.MatchLength, "option_length"), Stepper(MatchOption.GameMode, "option_rules"),
        ];
        foreach (OptionStepper stepper in steppers) choices.Children.Add(stepper);
        rulePlate.Children.Add(rule);
        choices.Children.Add(rulePlate);
        choices.Children.Add(toChallenges);
        toChallenges.Clicked = () => Menu.GameModeClicked(GameModeType.DailyChallenges);
        choices.Children.Add(title);
        choices.Children.Add(play = new PlateButton("play", Loc.Get("pratcise_play"), Theme.SunButton, 80, Icons.Play)
        {
            Width = 360, Height = 124, Clicked = PlayClicked,
        });
        choices.Children.Add(done = new PlateButton("teams done", Loc.Get("label_choose"), Theme.SunButton, 46)
        {
            Width = 270, Height = 104, Visible = false, Clicked = ShowRoster,
        });
        typeTabs.Children.Add(clubs = new Tab("clubs", Loc.Get("quickmatch_clubs")) { Clicked = () => SetupType(TeamType.Club) });
        typeTabs.Children.Add(nations = new Tab("nations", Loc.Get("quickmatch_nations")) { Clicked = () => SetupType(TeamType.Nation) });
        typeTabs.Children.Add(new PlateButton("random", Icons.Dice) { Width = 88, Height = 72, Clicked = Randomize });

        OptionStepper Stepper(MatchOption option, string label) => new(options, option, label) { Changed = () => Stepped(option) };
    }

    /// <summary>In a higher window players and rows grow by up to a quarter, and the lists of teams show more.</summary>
    private sealed class Room : Widget
    {
        private readonly QuickMatchNew screen;

        public Room(QuickMatchNew screen) => (this.screen, Fill, MaxWidth) = (screen, 0, Theme.WidestHud);

        protected override void ArrangeContent()
        {
            float growth = Theme.Growth(Frame.Height);
            float shift = (Frame.Height - UiRoot.ReferenceHeight * growth) / 2;
            screen.home.FitTo(growth, shift);
            screen.away.FitTo(growth, shift);
            screen.GrowChoices(growth, shift);
            base.ArrangeContent();
        }
    }

    private void GrowChoices(float growth, float shift)
    {
        for (int i = 0; i < steppers.Length; i++)
            (steppers[i].Top, steppers[i].Height) = (shift + (372 + i * 112) * growth, OptionStepper.StepperHeight * growth);
        title.Top = steppers[0].Top - 10 - title.Height;
        (rulePlate.Top, toChallenges.Top) = (shift + 814 * growth, shift + 822 * growth);
        (play.Top, done.Top) = (shift + 896 * growth, shift + 904 * growth);
    }

    protected internal override bool HasOwnGround => true;
    protected internal override Widget? BarExtras => IsPreview ? null : typeTabs;

    // ---------------------------------------------------------------- coming and going

    public override void Open(Spot spot)
    {
        if (!IsPreview) SetupQuickMatch();
        Show();
        foreach (MatchSide side in (ReadOnlySpan<MatchSide>)[home, away]) side.Model.DefaultAnimation();
        if (spot.Layer == TeamsLayer && !IsPreview) SetupType(home.Picker.Type);
        else ShowRoster();
    }

    /// <summary>The teams and options of the last quick match, or of the last visit.</summary>
    private void SetupQuickMatch()
    {
        (gameType, IsPreview, title.Visible) = (GameType.QuickMatch, false, false);
        options.Unlock();
        options.GameType = GameType.QuickMatch;
        home.ChangeTeam = () => SetupType(home.Picker.Type);
        away.ChangeTeam = () =>
        {
            SetupType(home.Picker.Type);
            away.Picker.TakeFocus();
        };
        options.SetDefault(); // a match of another mode may have been looked at here
        if (chosen == null && GameInfo.Instance is { GameType: GameType.QuickMatch } info)
        {
            options.Take(info);
            SetTeams(info.HomeTeamId, info.AwayTeamId, (info.HomeTeamKitType, info.HomeTeamKitId), (info.AwayTeamKitType, info.AwayTeamKitId));
        }
        else if ((chosen ?? QuickMatchChoice.Last) is { } last)
        {
            options.Chosen = last.Options;
            SetTeams(last.Home, last.Away, last.HomeKit, last.AwayKit);
        }
        else
        {
            (int first, int second, var kit) = FirstPair();
            SetTeams(first, second, kit, null);
        }
        if (CosmeticsProgress.Instance is { Unworn: > 0 } wardrobe)
        {
            home.Model.SetCurrentKit(KitType.Alternative, wardrobe.Unworn);
            wardrobe.Unworn = 0;
        }
        RefreshOptions();
    }

    /// <summary>Since the menu was opened; before that counts what was played.</summary>
    private QuickMatchChoice? chosen;

    public override void Hide()
    {
        if (IsHidden) return;
        if (!IsPreview) Remember();
        IsPreview = false;
        base.Hide();
    }

    /// <summary>Who meets before anybody has chosen: the player's own club, if he has one, and another that is as good.</summary>
    private static (int Home, int Away, (KitType Type, int Id) Kit) FirstPair()
    {
        TeamDatabase teams = Database.Teams!;
        if (teams.GetTeamById(MainMenu.SelectedTeamID(GameModeType.Career_Basics)) is not { } own) return (UsualHome, UsualAway, default);
        return (own.ID, teams.Clubs.Where(t => t != own).MinBy(t => Math.Abs(t.Stats.Overall - own.Stats.Overall))!.ID, default);
    }

    private void Remember()
    {
        chosen = new(home.Team!.ID, away.Team!.ID, KitOf(home), KitOf(away), options.Chosen);
        chosen.Keep();
    }

    /// <summary>Who will meet when the screen is opened, as far as it was loaded before, and in what the player's team comes.</summary>
    public static (int Home, int Away, (KitType Type, int Id) Kit) Upcoming(QuickMatchNew? screen)
    {
        (int home, int away, (KitType, int) kit) = screen?.chosen == null && GameInfo.Instance is { GameType: GameType.QuickMatch } info
            ? (info.HomeTeamId, info.AwayTeamId, (info.HomeTeamKitType, info.HomeTeamKitId))
            : (screen?.chosen ?? QuickMatchChoice.Last) is { } last ? (last.Home, last.Away, last.HomeKit) : FirstPair();
        return (home, away, CosmeticsProgress.Instance.Unworn is > 0 and var bought ? (KitType.Alternative, bought) : kit);
    }

    /// <summary>Who meets whom; 0: nobody yet.</summary>
    public (int Home, int Away) Teams => (home.Team?.ID ?? 0, away.Team?.ID ?? 0);

    /// <summary>Also one that is only for sale: perhaps he comes back from the shop with it.</summary>
    private static (KitType, int) KitOf(MatchSide side) => (side.Model.CurrentKitType, side.Model.Kits.Worn.Id);

    /// <param name="awayKit">Null: whatever is told best from the other side.</param>
    private void SetTeams(int homeId, int awayId, (KitType Type, int Id) homeKit, (KitType Type, int Id)? awayKit)
    {
        TeamDefinition left = Database.Teams!.GetTeamById(homeId) ?? Database.Teams.Clubs[0];
        TeamDefinition right = Database.Teams.GetTeamById(awayId) ?? Database.Teams.Clubs[1];
        awayKitIsChosen = true; // nothing follows by itself until both stand
        home.Model.SetKits();
        away.Model.SetKits();
        home.Picker.Show(left.Type, TeamPicker.RegionOf(left), left.ID);
        away.Picker.Show(right.Type, TeamPicker.RegionOf(right), right.ID);
        home.Model.SetCurrentKit(homeKit.Type, homeKit.Id);
        // One that goes with the player's is no choice: it follows him to his next kit, also after a match or a visit elsewhere.
        awayKitIsChosen = awayKit is { } last && home.Model.Jersey is { } worn && last != (Kits.Against(worn, right), 0);
        if (awayKitIsChosen) away.Model.SetCurrentKit(awayKit!.Value.Type, awayKit.Value.Id);
        else MatchAwayKit();
    }

    public override void BackClicked()
    {
        if (picksTeams) ShowRoster();
        else if (!IsPreview) base.BackClicked();
        else
        {
            Hide();
            Menu.CancelMatchPreview();
        }
    }

    // ---------------------------------------------------------------- teams

    private void SetTeam(MatchSide side, TeamDefinition team)
    {
        bool isUser = side == home ? !IsPreview || GameInfo.Instance.HomeTeamIsPc : IsPreview && GameInfo.Instance.AwayTeamIsPc;
        bool isAnother = side.Team != team;
        side.SetTeam(team, isUser, gameType);
        if (IsPreview) return;
        // Another team is seen in its own colours; the same one keeps what was chosen for it.
        if (isAnother && side == home) home.Model.SetCurrentKit(KitType.Home);
        awayKitIsChosen &= side != away || !isAnother;
        if (!awayKitIsChosen) MatchAwayKit();
        Recolour();
    }

    /// <summary>The player has chosen what his opponent wears; a kit that only follows his own is no choice.</summary>
    private bool awayKitIsChosen, followsByItself;

    /// <summary>The player's kit is his choice; the opponent comes in what is told best from it, until that is changed by hand.</summary>
    private void MatchAwayKit()
    {
        if (home.Model.Jersey is not { } worn || away.Team is not { } opponent) return;
        followsByItself = true;
        away.Model.SetCurrentKit(Kits.Against(worn, opponent));
        followsByItself = false;
    }

    private void KitChanged(MatchSide side)
    {
        side.Kits.Refresh();
        if (side == away && !followsByItself) awayKitIsChosen = true;
        if (side == home && !awayKitIsChosen && !IsPreview) MatchAwayKit();
        Recolour();
        CheckPlay();
    }

    private void Recolour()
    {
        if (home.Model.Jersey is { } left && away.Model.Jersey is { } right) ground.Set(left.Kit.Ground(), right.Kit.GroundBeside(left.Kit));
    }

    /// <summary>Both lists, for clubs or nations.</summary>
    private void SetupType(TeamType type)
    {
        if (type != home.Picker.Type || type != away.Picker.Type)
        {
            home.Picker.Show(type, home.Picker.Region);
            away.Picker.Show(type, away.Picker.Region);
        }
        ShowPage(picks: true);
        home.Picker.TakeFocus();
    }

    private void ShowRoster() => ShowPage(picks: false);

    private void ShowPage(bool picks)
    {
        picksTeams = picks;
        Menu.Here = Menu.Here with { Layer = picks ? TeamsLayer : IsPreview ? RosterLayer : 0 };
        home.ShowPicker(picks);
        away.ShowPicker(picks);
        foreach (OptionStepper stepper in steppers) stepper.Visible = !picks;
        (play.Visible, done.Visible) = (!picks, picks);
        ShowRule();
        (clubs.IsActive, nations.IsActive) = (picks && home.Picker.Type == TeamType.Club, picks && home.Picker.Type == TeamType.Nation);
        CheckPlay();
    }

    /// <summary>Two other teams; from the line-ups also of the other kind.</summary>
    private void Randomize()
    {
        int before = home.Team!.ID, opponentBefore = away.Team!.ID;
        TeamType type = picksTeams ? home.Picker.Type : Random.Pick([TeamType.Nation, TeamType.Club]);
        home.Picker.Show(type, Random.Pick(TeamPicker.Regions));
        away.Picker.Show(type, Random.Pick(TeamPicker.Regions));
        home.Picker.ChooseRandom(Random, before, before);
        away.Picker.ChooseRandom(Random, opponentBefore, home.Team!.ID);
        ShowPage(picksTeams);
        IRewards.Current.Achievement(Core.AchievementQuickMatchUseRandomId);
    }

    // ---------------------------------------------------------------- playing

    private void Stepped(MatchOption option)
    {
        if (option == MatchOption.MatchLength) IRewards.Current.Achievement(Core.AchievementGeneralModifyMatchLengthId);
        if (option == MatchOption.GameMode) RefreshOptions();
    }

    private void RefreshOptions()
    {
        foreach (OptionStepper stepper in steppers) stepper.Refresh();
        ShowRule();
        CheckPlay();
    }

    private void ShowRule()
    {
        toChallenges.Visible = !picksTeams && !options.IsModeUnlocked;
        rulePlate.Visible = !picksTeams && options.GameModeID != 0 && options.IsModeUnlocked;
        rule.Value = options.GameModeDescription;
    }

    /// <summary>Nobody plays in a kit or by a rule that is not his yet.</summary>
    private void CheckPlay()
    {
        bool isDressed = !home.Model.IsOnLockedKit && !away.Model.IsOnLockedKit;
        (done.Enabled, play.Enabled) = (isDressed, isDressed && options.IsModeUnlocked);
    }

    private void PlayClicked()
    {
        if (home.Team is not { } left || away.Team is not { } right || Menu.BlockButtons) return;
        GameInfo info = GameInfo.Instance;
        (bool homeIsPc, bool awayIsPc) = IsPreview ? (info.HomeTeamIsPc, info.AwayTeamIsPc) : (true, false);
        if (!IsPreview)
        {
            Remember();
            info.ResetGame();
        }
        info.SetHomeTeamId(left.ID, homeIsPc, home.Model.CurrentKitType, home.Model.AlternativeKitId);
        info.SetAwayTeamId(right.ID, awayIsPc, away.Model.CurrentKitType, away.Model.AlternativeKitId);
        if (!IsPreview) info.SetQuickMatchGame(left.Type == TeamType.Club);
        options.SetGameCustomization(info);
        if (IsPreview) options.Remember();
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.PlayClick);
        Menu.PlayClicked();
    }
}
