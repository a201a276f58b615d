using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>Chooses the teams and their kits.</summary>
public sealed partial class QuickMatchNew
{
    /// <summary>The player has chosen the opponent's kit. False if it just adapts to his own.</summary>
    private bool awayKitIsChosen, followsByItself;

    /// <summary>The game has suggested the opponent.</summary>
    private bool awayIsOffered;

    /// <summary>The first match: the player's own club, if he has one, against an opponent he can beat.</summary>
    private static (int Home, int Away, (KitType Type, int Id) Kit) FirstPair() =>
        Database.Teams!.GetTeamById(MainMenu.SelectedTeamID(GameModeType.Career_Basics)) is { } own
            ? (own.ID, OpponentFor(own), default) : (UsualHome, UsualAway, default);

    /// <summary>
    /// Suggests an opponent: slightly weaker at first, so that nobody ends his first match without a goal, and stronger with every win.
    /// </summary>
    /// <param name="beaten">An opponent not to suggest again right away.</param>
    private static int OpponentFor(TeamDefinition own, int beaten = 0)
    {
        const int even = 9, weakest = 12; // with this much help, a match against an equal team is balanced
        int strength = own.Stats.Overall - Math.Min(Form.OpponentsEase - even, weakest);
        return Database.Teams!.Teams.Where(t => t != own && t.ID != beaten && t.Type == own.Type)
            .MinBy(t => Math.Abs(t.Stats.Overall - strength))!.ID;
    }

    /// <summary>The teams that will be shown when the screen opens, and the kit of the player's team.</summary>
    public static (int Home, int Away, (KitType Type, int Id) Kit) Upcoming =>
        QuickMatchChoice.Last is { } last ? (last.Home, OpponentAfter(last), last.HomeKit) : FirstPair();

    /// <summary>After beating a suggested opponent, the player gets a stronger one. After a defeat, he can try again.</summary>
    private static int OpponentAfter(QuickMatchChoice last) =>
        last.OfferedAt > Form.OpponentsEase && Database.Teams!.GetTeamById(last.Home) is { } own ? OpponentFor(own, last.Away) : last.Away;

    private void Remember() => new QuickMatchChoice(
        home.Team!.ID, away.Team!.ID, KitOf(home), KitOf(away), options.Chosen, awayIsOffered ? Form.OpponentsEase : QuickMatchChoice.ByHand).Keep();

    /// <summary>The current teams. 0 if there is none yet.</summary>
    public (int Home, int Away) Teams => (home.Team?.ID ?? 0, away.Team?.ID ?? 0);

    /// <summary>Also a kit that is only for sale, because the player may return from the shop with it.</summary>
    private static (KitType, int) KitOf(TeamHalf side) => (side.Model.CurrentKitType, side.Model.Kits.Worn.Id);

    /// <param name="awayKit">Null to pick whatever differs most from the home kit.</param>
    private void SetTeamsByID(int homeId, int awayId, (KitType Type, int Id) homeKit, (KitType Type, int Id)? awayKit)
    {
        TeamDefinition left = Database.Teams!.GetTeamById(homeId) ?? Database.Teams.Clubs[0];
        TeamDefinition right = Database.Teams.GetTeamById(awayId) ?? Database.Teams.Clubs[1];
        awayKitIsChosen = true; // no automatic changes until both teams are set
        home.Picker.SetupTeamList(left.Type, TeamPicker.RegionOf(left), left.ID);
        away.Picker.SetupTeamList(right.Type, TeamPicker.RegionOf(right), right.ID);
        home.Model.SetKits(); // after the teams: the preview of a club match has left only the two kits of the club here
        away.Model.SetKits();
        home.Model.SetCurrentKit(homeKit.Type, homeKit.Id);
        // A kit that only adapts to the player's kit isn't a choice, so it keeps adapting, even after a match or a visit elsewhere.
        awayKitIsChosen = awayKit is { } last && home.Model.Jersey is { } worn && last != (Kits.Against(worn, right), 0);
        if (awayKitIsChosen) away.Model.SetCurrentKit(awayKit!.Value.Type, awayKit.Value.Id);
        else MatchAwayKit();
    }

    private void SetupTeamID(TeamHalf side, TeamDefinition team)
    {
        bool isUser = side == home ? !IsPreview || GameInfo.Instance.HomeTeamIsPc : IsPreview && GameInfo.Instance.AwayTeamIsPc;
        bool isAnother = side.Team != team;
        side.SetTeam(team, isUser, gameType);
        if (TeamsAreGiven) return;
        if (home.Team is { } own && away.Team != null) away.TellOdds(own.Stats.Overall);
        // Another team starts in its own colours. The same team keeps what was chosen for it.
        if (isAnother && side == home) home.Model.SetCurrentKit(KitType.Home);
        awayKitIsChosen &= side != away || !isAnother;
        if (!awayKitIsChosen) MatchAwayKit();
        Recolour();
    }

    /// <summary>The opponent's kit adapts to the player's, until it is changed by hand.</summary>
    private void MatchAwayKit()
    {
        if (home.Model.Jersey is not { } worn || away.Team is not { } opponent) return;
        followsByItself = true;
        away.Model.SetCurrentKit(Kits.Against(worn, opponent));
        followsByItself = false;
    }

    private void KitChanged(TeamHalf side)
    {
        side.Kits.Refresh();
        if (side == away && !followsByItself) awayKitIsChosen = true;
        if (TeamsAreGiven && !followsByItself) GiveWay(side);
        else if (side == home && !awayKitIsChosen && !TeamsAreGiven) MatchAwayKit();
        TeamHalf other = side == home ? away : home;
        if (!followsByItself && side.Model.Jersey is { } worn && worn == other.Model.Jersey)
            other.Model.GoBy(worn); // both sides offer the player's bought kits, but only one team can wear each
        Recolour();
        CheckPlay();
    }

    private void Recolour()
    {
        if (home.Model.Jersey is not { } left || away.Model.Jersey is not { } right) return;
        (Colour host, Colour guest) = TeamColours.Grounds(left.Kit, right.Kit, awayIsMine: TeamsAreGiven && GameInfo.Instance.AwayTeamIsPc);
        ground.Set(host, guest);
    }

    /// <summary>Picks two random teams, in the line-ups also of the other type.</summary>
    private void Randomize()
    {
        int before = home.Team!.ID, opponentBefore = away.Team!.ID;
        TeamType type = picksTeams ? home.Picker.Type : Random.Pick([TeamType.Nation, TeamType.Club]);
        home.Picker.SetupTeamList(type, Random.Pick(TeamPicker.Regions));
        away.Picker.SetupTeamList(type, Random.Pick(TeamPicker.Regions));
        home.Picker.RandomTeamFromGroup(Random, before, before);
        away.Picker.RandomTeamFromGroup(Random, opponentBefore, home.Team!.ID);
        awayIsOffered = false;
        options.LeaveLockedMode(); // random choices must be playable
        UpdateStates();
        ShowPage(picksTeams);
        IRewards.Current.AchievementUpdate(Core.AchievementQuickMatchUseRandomId);
    }
}
