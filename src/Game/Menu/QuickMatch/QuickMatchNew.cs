/*
 * Runs the screen where two teams, their kits and the match options are set before a match. Open
 * restores the last quick match, unless another mode has already called SetupMatchPreview, in
 * which case it only shows what was prepared. ShowPage switches between the line-ups with options
 * and the two team lists, while UpdateStates brings steppers, rule text and play button in line
 * with the options. PlayClicked copies teams, kits and options into the shared GameInfo and hands
 * over to the menu. IsPreview decides most branches, so it must be set before teams or options are
 * filled in.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>
/// Two teams face to face, with stadium, length and rules between them. In a quick match the player chooses everything. Before a match of any other
/// mode, the same screen shows what is coming (see `Preview`).
/// </summary>
public sealed partial class QuickMatchNew : GameMode
{
    /// <summary>What is open on top of the mode's own screen, as the menu remembers it.</summary>
    private const int RosterLayer = 1, TeamsLayer = 3;
    /// <summary>
    /// Team ids for the first match if the player has no club of his own.
    /// </summary>
    private const int UsualHome = 4, UsualAway = 7;

    private readonly TeamGround ground = new();
    private readonly Group choices = new() { Fill = 0, Comes = From.Below.OneByOne };
    private readonly Row typeTabs = new(12) { Height = 72 };
    private readonly Plate rulePlate = new(Theme.Plate(Theme.Ink, 12)); // over the white line
    private readonly Text rule = new("", Theme.Body(22), Theme.White) { Left = 24, Right = 24, Top = 8, Bottom = 8, MaxWidth = 540 };

    /// <summary>Shown instead of the yellow button if the rule is locked: leads to where it can be won.</summary>
    private readonly PlateButton toChallenges = new("challenges", Theme.AzureButton)
    {
        Width = 400, Height = 124, Visible = false, IsMain = true,
        Children =
        {
            new Column(12)
            {
                Children =
                {
                    new Text(Loc.Get("gamemode_locked"), Theme.Name(23)) { MaxWidth = 340 },
                    new Text(Loc.Get("gamemode_challenges"), Theme.Display(42)) { MaxWidth = 340 },
                },
            },
        },
    };

    /// <summary>
    /// The null! fields down to the buttons are filled by Build, so nothing that touches them may
    /// run earlier.
    /// </summary>
    private QuickMatchCustomization options = null!;
    private OptionStepper[] steppers = null!;
    private TeamHalf home = null!, away = null!;
    private Tab clubs = null!, nations = null!;
    private PlateButton play = null!, done = null!;
    /// <summary>
    /// True while the team lists are open. ShowRule and BackClicked read it, so change it through
    /// ShowPage, which also updates what is visible.
    /// </summary>
    private bool picksTeams;
    private GameType gameType = GameType.QuickMatch;

    protected override Canvas Build()
    {
        // Must exist before BuildChoices, because each stepper keeps a reference to it.
        options = new QuickMatchCustomization(ProgressManager.Instance.Get<CareerProgress>());
        (home, away) = (new TeamHalf(World, TeamSide.Home), new TeamHalf(World, TeamSide.Away));
        home.Model.KitChanged = () => KitChanged(home);
        away.Model.KitChanged = () => KitChanged(away);
        home.Picker.TeamChosen = team => SetupTeamID(home, team);
        away.Picker.TeamChosen = team =>
        {
            // Compared before SetupTeamID replaces away.Team. Choosing another opponent ends the
            // suggestion, so Remember stores it as ByHand; confirming the same one keeps it.
            awayIsOffered &= team == away.Team;
            SetupTeamID(away, team);
        };
        home.Picker.Confirmed = away.Picker.Confirmed = ShowRoster;
        BuildChoices();
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                ground,
                new Room(this) { Children = { home, away, choices } },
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
        choices.Children.Add(rulePlate, toChallenges);
        toChallenges.Clicked = () => Menu.Detour(new Spot(GameModeType.DailyChallenges));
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
        typeTabs.Children.Add(new PlateButton("random", Icons.Dice, "button_random") { Width = 88, Height = 72, Clicked = Randomize });

        OptionStepper Stepper(MatchOption option, string label) => new(options, option, label) { Changed = () => Stepped(option) };
    }

    /// <summary>In a taller window, players and rows grow by up to a quarter, and the team lists show more.</summary>
    private sealed class Room : Widget
    {
        private readonly QuickMatchNew screen;

        public Room(QuickMatchNew screen) => (this.screen, Fill, MaxWidth) = (screen, 0, Theme.WidestHud);

        protected override void ArrangeContent()
        {
            // Spreads the spare height evenly: the reference layout times growth is centred, and
            // shift is the gap above it. At growth 1 in a window of the reference height, shift is
            // 0.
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
        // At growth 1 and shift 0 the rows start at 372, 484, 596 and 708. Each is 100 high, so
        // the last ends at 808, just above the rule plate at 814.
        for (int i = 0; i < steppers.Length; i++)
            (steppers[i].Top, steppers[i].Height) = (shift + (372 + i * 112) * growth, OptionStepper.StepperHeight * growth);
        title.Top = steppers[0].Top - 10 - title.Height;
        rulePlate.Top = shift + 814 * growth;
        // Both share one place, as ShowRule never shows them together.
        play.Top = toChallenges.Top = shift + 896 * growth;
        done.Top = shift + 904 * growth;
    }

    protected internal override bool HasOwnGround => true;
    /// <summary>
    /// Without the tabs, given teams can't be swapped by type or at random.
    /// </summary>
    protected internal override Widget? BarExtras => TeamsAreGiven ? null : typeTabs;

    // ---------------------------------------------------------------- opening and closing

    public override void Open(Spot spot)
    {
        if (!IsPreview) SetupQuickMatch();
        // Applied after SetupQuickMatch, which would otherwise put the remembered kit back on.
        // Clearing the id in Menu.Here keeps a return to this spot from forcing the kit again.
        if (!IsPreview && spot.Id > 0) // the player wants a match in this kit; afterwards he may choose another one
        {
            home.Model.SetCurrentKit(KitType.Alternative, spot.Id);
            Menu.Here = spot with { Id = 0 };
        }
        // Also after the setup, which resets the place. The steppers were refreshed before this
        // change, so UpdateStates has to run again.
        if (!IsPreview && spot.Match is var (stadium, weather))
        {
            options.SetPlace(stadium, weather);
            UpdateStates();
            Menu.Here = spot with { Match = null };
        }
        Show();
        foreach (TeamHalf side in (ReadOnlySpan<TeamHalf>)[home, away]) side.Model.DefaultAnimation();
        if (spot.Layer == TeamsLayer && !IsPreview) SetupType(home.Picker.Type);
        else ShowRoster();
    }

    /// <summary>Restores the teams and options of the last quick match, or of the last visit.</summary>
    private void SetupQuickMatch()
    {
        (gameType, IsPreview, title.Visible) = (GameType.QuickMatch, false, false);
        // Locks left by a preview would make Step ignore the player, and a fixed game mode counts
        // as unlocked.
        options.Unlock();
        (options.GameType, options.Hosts) = (GameType.QuickMatch, null);
        // A preview with given teams has set both ChangeTeam actions to null.
        LetChangeTeams();
        options.SetDefault(); // a match of another mode may have used this screen
        if (QuickMatchChoice.Last is { } last) // but not the kits actually worn: white ones are replaced on snow
        {
            options.Chosen = last.Options;
            // May differ from last.Away: if the opponent was offered at ease 10 and the ease is
            // now 9, a new one is picked. The remembered away kit belongs to the old opponent, so
            // null is passed and the kit adapts instead.
            int opponent = OpponentAfter(last);
            SetTeamsByID(last.Home, opponent, last.HomeKit, opponent == last.Away ? last.AwayKit : null);
            // Set after the teams, because a new opponent arriving through TeamChosen clears the
            // flag.
            awayIsOffered = last.OfferedAt != QuickMatchChoice.ByHand;
        }
        else
        {
            (int first, int second, var kit) = FirstPair();
            SetTeamsByID(first, second, kit, null);
            awayIsOffered = true;
        }
        // Restoring the options only clamps them to their ranges, so a locked rule may have come
        // back with them.
        options.LeaveLockedMode();
        UpdateStates();
    }

    public override void Hide()
    {
        // Needed because IsPreview is reset below: a second call after a preview would store its
        // teams as the last quick match.
        if (IsHidden) return;
        if (!IsPreview) Remember();
        IsPreview = false;
        base.Hide();
    }

    public override void BackClicked()
    {
        // Back closes the team lists first and leaves the screen only from the line-ups.
        if (picksTeams) ShowRoster();
        else if (!IsPreview) base.BackClicked();
        else
        {
            Hide();
            Menu.CancelMatchPreview();
        }
    }

    private void LetChangeTeams()
    {
        home.ChangeTeam = () => SetupType(home.Picker.Type);
        // SetupType gives the focus to the home list, so the away list must take it afterwards.
        away.ChangeTeam = () =>
        {
            SetupType(home.Picker.Type);
            away.Picker.TakeFocus();
        };
    }

    /// <summary>Fills both lists with clubs or nations.</summary>
    private void SetupType(TeamType type)
    {
        // Lists that already show this type are left alone. Otherwise both are refilled, so that
        // the two sides offer the same type.
        if (type != home.Picker.Type || type != away.Picker.Type)
        {
            home.Picker.SetupTeamList(type, home.Picker.Region);
            away.Picker.SetupTeamList(type, away.Picker.Region);
        }
        ShowPage(picks: true);
        home.Picker.TakeFocus();
    }

    private void ShowRoster() => ShowPage(picks: false);

    private void ShowPage(bool picks)
    {
        picksTeams = picks;
        // Open reads this layer to bring the lists back in a quick match. A preview keeps
        // RosterLayer even while they are open.
        Menu.Here = Menu.Here with { Layer = IsPreview ? RosterLayer : picks ? TeamsLayer : 0 };
        home.ShowPicker(picks);
        away.ShowPicker(picks);
        foreach (OptionStepper stepper in steppers) stepper.Visible = !picks;
        (done.Visible, title.Visible) = (picks, IsPreview && !picks);
        // Needs picksTeams to be set already, since it hides play button and rule while teams are
        // picked.
        ShowRule();
        (clubs.IsActive, nations.IsActive) = (picks && home.Picker.Type == TeamType.Club, picks && home.Picker.Type == TeamType.Nation);
        CheckPlay();
    }

    // ---------------------------------------------------------------- starting the match

    private void Stepped(MatchOption option)
    {
        if (option == MatchOption.MatchLength)
        {
            IRewards.Current.AchievementUpdate(Core.AchievementGeneralModifyMatchLengthId);
            // Kept apart from the quick match, whose length is stored by Remember.
            // SetupMatchPreview starts the next preview with this value.
            if (IsPreview) World.Preferences.SetInt(LengthKey, options.MatchLengthID);
        }
        // The stepper has refreshed itself already, but only a change of rule affects the rule
        // text and whether the match can be played.
        if (option == MatchOption.GameMode) UpdateStates();
    }

    private void UpdateStates()
    {
        foreach (OptionStepper stepper in steppers) stepper.Refresh();
        ShowRule();
        CheckPlay();
    }

    private void ShowRule()
    {
        (play.Visible, toChallenges.Visible) = (!picksTeams && options.IsModeUnlocked, !picksTeams && !options.IsModeUnlocked);
        rule.Value = IsPreview ? RuleOfCompetition() : options.GameModeID == 0 ? Loc.Get("rule_needs_winner") : options.GameModeDescription;
        rulePlate.Visible = !picksTeams;
    }

    /// <summary>
    /// The first case that applies wins: a match in progress, a special rule, the state of the tie,
    /// the club career's length, then the competition's own demands.
    /// </summary>
    private string RuleOfCompetition()
    {
        GameInfo info = GameInfo.Instance;
        if (UnfinishedMatch.Of(info) is { } before) return string.Format(Loc.Get("match_goes_on"), before.Minute, before.Result);
        if (options.GameModeID != 0) return options.GameModeDescription;
        // If the player is home now and the first leg is (1, 3), he is 3 - 1 = 2 behind and the
        // text gets 3, the goals that turn the tie. Three ahead gives 2, the margin he may still
        // lose by. A level tie gives null and falls through.
        if (WhatTieNeeds(BehindInTie) is { } needed) return needed;
        if (gameType == GameType.RealCareer) return string.Format(Loc.Get("rule_club_length"), options.Text(MatchOption.MatchLength));
        ICompetition match = Competitions.Of(info);
        if (match.MustBeWon) return Loc.Get("cup_group_desc");
        // Asks whether a goalless draw would need a winner.
        bool mayGoOn = match.FirstLeg != null || match.NeedsWinner(0, 0); // into extra time
        return mayGoOn ? Loc.Get("rule_needs_winner") : options.GameModeDescription;
    }

    /// <summary>How many goals the player is behind after the first leg.</summary>
    private static int BehindInTie =>
        Competitions.Of(GameInfo.Instance).FirstLeg is var (home, away) ? GameInfo.Instance.HomeTeamIsPc ? away - home : home - away : 0;

    /// <returns>Null if the tie is level.</returns>
    public static string? WhatTieNeeds(int behind) => behind switch
    {
        > 0 => string.Format(Loc.Get("tie_behind"), behind + 1),
        < -1 => string.Format(Loc.Get("tie_far_ahead"), -behind - 1),
        < 0 => Loc.Get("tie_ahead"),
        _ => null,
    };

    /// <summary>Enables the play button unless a kit or rule is still locked.</summary>
    private void CheckPlay()
    {
        bool isDressed = !home.Model.IsOnLockedKit && !away.Model.IsOnLockedKit;
        // TryPlay relies on this flag, so whatever changes a kit or the rule must end up here;
        // KitChanged and UpdateStates both do.
        play.Enabled = isDressed && options.IsModeUnlocked;
    }

    /// <summary>Starts the match without being shown. False if something must still be chosen.</summary>
    public bool TryPlay()
    {
        if (!play.Enabled) return false;
        PlayClicked();
        return true;
    }

    private void PlayClicked()
    {
        if (home.Team is not { } left || away.Team is not { } right || Menu.BlockButtons) return;
        // A true IsPc marks the user's side, as TakeTeams shows. A quick match therefore passes
        // (true, false), with the user at home, while a preview keeps the sides its mode has set.
        GameInfo info = GameInfo.Instance;
        (bool homeIsPc, bool awayIsPc) = IsPreview ? (info.HomeTeamIsPc, info.AwayTeamIsPc) : (true, false);
        if (!IsPreview)
        {
            // Saved here too, so that the choice is kept as soon as the match starts.
            Remember();
            // Must come before the setters below, which fill the game anew. A preview skips it,
            // because its mode has already prepared GameInfo.
            info.ResetGame();
        }
        info.SetHomeTeamId(left.ID, homeIsPc, home.Model.CurrentKitType, home.Model.AlternativeKitId);
        info.SetAwayTeamId(right.ID, awayIsPc, away.Model.CurrentKitType, away.Model.AlternativeKitId);
        if (!IsPreview) info.SetQuickMatchGame(left.Type == TeamType.Club);
        options.SetGameCustomization(info);
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.PlayClick);
        // Comes last, when GameInfo holds teams, kits and options.
        Menu.PlayClicked();
    }
}
