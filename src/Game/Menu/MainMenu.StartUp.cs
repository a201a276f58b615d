using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Menu;

/// <summary>Runs each time the menu opens: saves what is still unsaved, and takes the player to the right screen.</summary>
public sealed partial class MainMenu
{
    /// <summary>The menu is visible, with the right screen open.</summary>
    public bool IsReady { get; private set; }

    private IEnumerator<Wait> StartUp()
    {
        Competitions.OpenAll();
        yield return Wait.For(SaveDirtyGameSaves());
        yield return Wait.For(LookForNewer());
        yield return Wait.For(TellLoss());
        yield return Wait.For(RestartOutdatedCups());
        yield return Wait.For(AskAboutFirstCareer());
        RememberVersion();
        _ = Notifications.Instance;
        TopLeftMenu.Show();
        GameModeType mode = Arrival();
        if (GameInfo.Instance.DrillId is > 0 and var drill)
        {
            GameInfo.Instance.ResetGame();
            GoTo(new Spot(MenuContext.Pratcise, Id: drill));
        }
        else if (WrapperOf(mode) is { } wrapper)
        {
            yield return Wait.For(LoadGameMode(wrapper));
            Enter(new Spot(mode), wrapper.Mode!, ModeInfo.Of(mode).Title);
        }
        else ResetWindows();
        IsReady = true;
    }

    /// <summary>Teams and levels of cups change over the years. Tells the player before an outdated run is reset.</summary>
    private IEnumerator<Wait> RestartOutdatedCups()
    {
        foreach (CupLook look in CupLook.All)
        {
            CupProgress cup = look.Rules.Progress;
            if (!cup.WasUpdated) continue;
            string news = string.Format(Loc.Get(look.UpdateText), 2022, 2023);
            IsReady = true; // the question must be visible
            yield return ConfirmWindow.Ask(
                Loc.Get(ModeInfo.Of(look.Mode).Title),
                $"{news}. {Loc.Get("gamemode_progress_reset")}", Loc.Get("label_continue"));
            cup.Restart();
        }
    }

    /// <summary>Stores the installed version, in case a later release needs it.</summary>
    private static void RememberVersion()
    {
        if (!Utils.CoinsHash(Core.LastInstalledVersionKey, out string key)) return;
        GameData.GetInt(key, out int last);
        if (last < Core.AppVersion) GameData.SetInt(key, Core.AppVersion);
    }

    // ---------------------------------------------------------------- which screen to open

    /// <summary>The mode whose screen celebrates a win or an end, or else the place where the player was. Unknown for the main menu.</summary>
    private GameModeType Arrival()
    {
        if (Leveling.Instance.HasNewLevel) return GameModeType.Career_Basics;
        foreach (string key in (ReadOnlySpan<string>)[HandOff.RewardKey, HandOff.FinishedKey])
        {
            GameModeType ended = ModeInfo.EndedWith(World.Preferences.GetInt(key));
            if (ended != GameModeType.Unknown && HasBegun(ended)) return ended;
        }
        GameModeType last = ModeInfo.PlayedAs(GameInfo.Instance.GameType);
        bool isBeginner = !ProgressManager.Instance.Get<CareerProgress>().LastTrophyIsClaimed;
        bool matchWaits = EventNews.OfBegunMatch != GameModeType.Unknown; // the main menu leads to it
        return last == GameModeType.Unknown && isBeginner && !matchWaits ? GameModeType.Career_Basics : last;
    }

    private static bool HasBegun(GameModeType mode) => mode == GameModeType.Career_Basics || SelectedTeamID(mode) > 0;
}
