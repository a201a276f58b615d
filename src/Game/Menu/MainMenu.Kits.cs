using Corvane.Dravolin.Menu.Teams;

namespace Corvane.Dravolin.Menu;

/// <summary>What the player's team wears in each mode.</summary>
public sealed partial class MainMenu
{
    public static void GetCurrentModeKit(GameModeType mode, out int teamId, out KitType type, out int kitId)
    {
        (teamId, type, kitId) = (0, KitType.Home, 0);
        if (Competitions.KitKeeper(ModeInfo.Of(mode).Game) is not { } progress) return;
        teamId = SelectedTeamID(mode);
        progress.GetCurrentKit(out type, out kitId);
        if (mode == GameModeType.RealCareer && Competitions.Next(GameType.RealCareer) is { } next)
            type = TeamLooks.For(GameType.RealCareer).ForPlaceOf(next);
    }

    private ChooseKitWindow? chooseKitWindow;

    /// <summary>Opens the kit panel over the mode's screen. Does nothing without a team.</summary>
    /// <param name="chosen">Called when the panel has closed, because the team may wear another kit now.</param>
    public void ChooseKitWindowClicked(GameModeType mode, Action? chosen = null)
    {
        GetCurrentModeKit(mode, out int teamId, out KitType type, out int kitId);
        if (BlockButtons || Database.Teams!.GetTeamById(teamId) is not { } team) return;
        (chooseKitWindow ??= Make<ChooseKitWindow>()).Show(mode, team, (type, kitId), chosen);
    }

    /// <summary>Stores the kit. The club career has its own wardrobe.</summary>
    public static void ChooseKitWindowSetKit(GameModeType mode, KitType type, int kitId)
    {
        if (mode != GameModeType.RealCareer) Competitions.KitKeeper(ModeInfo.Of(mode).Game)?.SetCurrentKit(type, kitId, doSave: true);
    }
}
