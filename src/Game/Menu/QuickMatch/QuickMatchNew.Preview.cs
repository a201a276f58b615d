using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>
/// The same screen before a match of another mode. The teams are fixed, but kits, stadium and weather may still be changed. For matches with a
/// special rule, the teams can be chosen too.
/// </summary>
public sealed partial class QuickMatchNew
{
    /// <summary>The match length chosen last in a competition. The next match starts with it.</summary>
    private const string LengthKey = "competitionMatchLength";

    private readonly Text modeText = new("", new TextStyle(22, 800) { Capitals = true, Tracking = 0.06f, LineHeight = 1 }, Theme.Azure);
    private readonly Text titleText = new("", Theme.Display(46), Theme.Ink) { MaxWidth = 360 };
    private readonly Image cup = new() { Height = 168, Width = 168, Top = 0 };
    private readonly Group title = new() { Width = 420, Height = 258, Visible = false };

    /// <summary>Another mode has opened the screen.</summary>
    public bool IsPreview { get; private set; }

    private bool TeamsAreGiven => IsPreview && gameType != GameType.DailyChallenge;

    /// <param name="kit">What the user's team wears in this mode, whichever side it is on.</param>
    public void SetupMatchPreview(GameType type, int homeId, int awayId, (KitType Type, int Id) kit, string mode, string text, int stadiumId)
    {
        if (!IsPreview && home.Team != null) Hide();
        GameInfo info = GameInfo.Instance;
        (gameType, IsPreview, title.Visible) = (type, true, true);
        (modeText.Value, titleText.Value) = (mode, text);
        cup.Texture = Database.Trophies?.GetTrophyByType(type) is { } trophy ? new Texture(trophy.Mesh) : null;
        if (title.Children.Count == 0) FillTitle();

        options.Unlock();
        options.SetDefault();
        options.GameType = type;
        options.SetLocation(stadiumId);
        options.SetMatchLength(World.Preferences.GetInt(LengthKey, 0));
        bool isLeague = type is GameType.RealCareer or GameType.Season; // cups name their cities
        options.Hosts = isLeague && Competitions.Team(type, homeId) is { } hosts ? (stadiumId, TeamNames.For(type).Short(hosts)) : null;
        options.LockGameMode(type == GameType.DailyChallenge ? info.SpecialMode : SpecialMode.None);
        if (type == GameType.RealCareer) options.LockMatchLength(info.MatchLength - 1);
        if (UnfinishedMatch.Of(info) is { Setting: { Length: > 0 } setting }) options.LockAsBegun(setting);

        if (TeamsAreGiven) TakeTeams(homeId, awayId, kit);
        else
        {
            LetChangeTeams();
            SetTeamsByID(homeId, awayId, kit, null);
        }
        UpdateStates();
    }

    private void TakeTeams(int homeId, int awayId, (KitType Type, int Id) kit)
    {
        home.ChangeTeam = away.ChangeTeam = null;
        if (Competitions.Team(gameType, homeId) is { } left) SetupTeamID(home, left);
        if (Competitions.Team(gameType, awayId) is { } right) SetupTeamID(away, right);
        (TeamHalf user, TeamHalf opponent) = GameInfo.Instance.AwayTeamIsPc ? (away, home) : (home, away);
        user.Model.SetKits();
        opponent.Model.SetKits();
        if (user.Team is { } own && opponent.Team != null) opponent.TellOdds(own.Stats.Overall);
        followsByItself = true;
        user.Model.SetCurrentKit(kit.Type, kit.Id);
        home.Model.Receive(away.Model, isMine: user == home);
        followsByItself = false;
    }

    /// <summary>Changes the opponent's kit if it now looks too similar to the player's.</summary>
    private void GiveWay(TeamHalf side)
    {
        (TeamHalf user, TeamHalf opponent) = GameInfo.Instance.AwayTeamIsPc ? (away, home) : (home, away);
        if (side != user || user.Model.Jersey is not { } worn || opponent.Model.Jersey is not { } theirs) return;
        if (!Kits.AreClear(worn, theirs)) opponent.Model.GoBy(worn);
    }

    private void FillTitle()
    {
        title.Children.Add(cup);
        title.Children.Add(new Plate(Theme.Plate(Theme.White, 16).Raised(14, 30))
        {
            Bottom = 0, Height = 104, Children = { new Column(8) { Left = 44, Right = 50, Children = { modeText, titleText } } },
        });
    }
}
