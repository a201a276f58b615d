using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>Before a match of another mode: teams are given, kits, place and weather may still be chosen.</summary>
public sealed partial class QuickMatchNew
{
    private readonly Text titleText = new("", Theme.Display(46), Theme.Ink) { Left = 44, Right = 50, Top = 22, Bottom = 22 };
    private readonly Plate title = new(Theme.Plate(Theme.White, 16).Raised(14, 30)) { Top = 250, Visible = false };

    /// <summary>Another mode has opened the screen.</summary>
    public bool IsPreview { get; private set; }

    /// <param name="kit">What the user's team wears in this mode, whichever side it has.</param>
    public void SetupMatchPreview(GameType type, int homeId, int awayId, (KitType Type, int Id) kit, string text, int stadiumId)
    {
        if (!IsPreview && home.Team != null) Hide();
        GameInfo info = GameInfo.Instance;
        (gameType, IsPreview, title.Visible) = (type, true, true);
        home.ChangeTeam = away.ChangeTeam = null;
        titleText.Value = text;
        if (titleText.Parent == null) title.Children.Add(titleText);

        options.Unlock();
        options.SetDefault();
        options.GameType = type;
        options.SetLocation(stadiumId);
        options.LockGameMode(type == GameType.DailyChallenge ? info.SpecialMode : SpecialMode.None);
        if (type == GameType.RealCareer) options.LockMatchLength(info.MatchLength - 1);

        if (Database.Teams!.GetTeamById(homeId) is { } left) SetTeam(home, left);
        if (Database.Teams.GetTeamById(awayId) is { } right) SetTeam(away, right);
        (MatchSide user, MatchSide opponent) = info.AwayTeamIsPc ? (away, home) : (home, away);
        user.Model.SetKits();
        opponent.Model.SetKits();
        user.Model.SetCurrentKit(kit.Type, kit.Id);
        if (user.Model.Jersey is { } worn && opponent.Team is { } rival) opponent.Model.SetCurrentKit(Kits.Against(worn, rival));
        RefreshOptions();
    }
}
