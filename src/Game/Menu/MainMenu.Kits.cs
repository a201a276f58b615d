using Corvane.Dravolin.Menu.Teams;

namespace Corvane.Dravolin.Menu;

/// <summary>What the player's team wears in each mode.</summary>
public sealed partial class MainMenu
{
    /// <summary>The mode's progress, as far as it keeps a kit.</summary>
    private static IGameModeProgress? KitKeeper(GameModeType mode) => mode switch
    {
        GameModeType.Career_Basics or GameModeType.DailyChallenges => ProgressManager.Instance.Get<CareerProgress>(),
        GameModeType.Copa => ProgressManager.Instance.Get<CopaProgress>(),
        GameModeType.LOC => ProgressManager.Instance.Get<LoCProgress>(),
        GameModeType.Euro => ProgressManager.Instance.Get<EuroProgress>(),
        GameModeType.Qatar => ProgressManager.Instance.Get<QatarProgress>(),
        GameModeType.Season => ProgressManager.Instance.Get<SeasonProgress>(),
        GameModeType.Tournament => ProgressManager.Instance.Get<TournamentProgress>(),
        _ => null,
    };

    public static void GetCurrentModeKit(GameModeType mode, out int teamId, out KitType type, out int kitId)
    {
        (teamId, type, kitId) = (0, KitType.Home, 0);
        if (KitKeeper(mode) is not { } progress) return;
        teamId = SelectedTeamID(mode);
        progress.GetCurrentKit(out type, out kitId);
    }

    private ChooseKitWindow? chooseKitWindow;

    /// <summary>The panel over the mode's screen; nothing without a team.</summary>
    public void ChooseKitWindowClicked(GameModeType mode)
    {
        GetCurrentModeKit(mode, out int teamId, out KitType type, out int kitId);
        if (BlockButtons || Database.Teams!.GetTeamById(teamId) is not { } team) return;
        (chooseKitWindow ??= Make<ChooseKitWindow>()).Show(mode, team, type, kitId);
    }

    public static void ChooseKitWindowSetKit(GameModeType mode, KitType type, int kitId) => KitKeeper(mode)?.SetCurrentKit(type, kitId, doSave: true);
}
