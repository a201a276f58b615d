using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>Who meets whom, and in what.</summary>
public sealed partial class QuickMatchNew
{
    /// <summary>The player has chosen what his opponent wears; a kit that only follows his own is no choice.</summary>
    private bool awayKitIsChosen, followsByItself;

    /// <summary>The player has not chosen his opponent.</summary>
    private bool awayIsOffered;

    /// <summary>Who meets before anybody has chosen: the player's own club, if he has one, and another that he can beat.</summary>
    private static (int Home, int Away, (KitType Type, int Id) Kit) FirstPair() =>
        Database.Teams!.GetTeamById(MainMenu.SelectedTeamID(GameModeType.Career_Basics)) is { } own
            ? (own.ID, OpponentFor(own), default) : (UsualHome, UsualAway, default);

    /// <summary>
    /// At first a slightly weaker one: nobody's first match shall end without a goal of his. With every win they become stronger.
    /// </summary>
    /// <param name="beaten">He is not offered again at once.</param>
    private static int OpponentFor(TeamDefinition own, int beaten = 0)
    {
        const int even = 9, weakest = 12; // whose opponents lack so many points is a match for a team like his
        int strength = own.Stats.Overall - Math.Min(Form.OpponentsEase - even, weakest);
        return Database.Teams!.Teams.Where(t => t != own && t.ID != beaten && t.Type == own.Type)
            .MinBy(t => Math.Abs(t.Stats.Overall - strength))!.ID;
    }

    /// <summary>Who will meet when the screen is opened, and in what the player's team comes.</summary>
    public static (int Home, int Away, (KitType Type, int Id) Kit) Upcoming =>
        QuickMatchChoice.Last is { } last ? (last.Home, OpponentAfter(last), last.HomeKit) : FirstPair();

    /// <summary>Whoever has beaten the one that he was offered meets a stronger one; who has lost may take his revenge.</summary>
    private static int OpponentAfter(QuickMatchChoice last) =>
        last.OfferedAt > Form.OpponentsEase && Database.Teams!.GetTeamById(last.Home) is { } own ? OpponentFor(own, last.Away) : last.Away;

    private void Remember() => new QuickMatchChoice(
        home.Team!.ID, away.Team!.ID, KitOf(home), KitOf(away), options.Chosen, awayIsOffered ? Form.OpponentsEase : QuickMatchChoice.ByHand).Keep();

    /// <summary>Who meets whom; 0: nobody yet.</summary>
    public (int Home, int Away) Teams => (home.Team?.ID ?? 0, away.Team?.ID ?? 0);

    /// <summary>Also one that is only for sale: perhaps he comes back from the shop with it.</summary>
    private static (KitType, int) KitOf(TeamHalf side) => (side.Model.CurrentKitType, side.Model.Kits.Worn.Id);

    /// <param name="awayKit">Null: whatever is told best from the other side.</param>
    private void SetTeamsByID(int homeId, int awayId, (KitType Type, int Id) homeKit, (KitType Type, int Id)? awayKit)
    {
        TeamDefinition left = Database.Teams!.GetTeamById(homeId) ?? Database.Teams.Clubs[0];
        TeamDefinition right = Database.Teams.GetTeamById(awayId) ?? Database.Teams.Clubs[1];
        awayKitIsChosen = true; // nothing follows by itself until both stand
        home.Model.SetKits();
        away.Model.SetKits();
        home.Picker.SetupTeamList(left.Type, TeamPicker.RegionOf(left), left.ID);
        away.Picker.SetupTeamList(right.Type, TeamPicker.RegionOf(right), right.ID);
        home.Model.SetCurrentKit(homeKit.Type, homeKit.Id);
        // One that goes with the player's is no choice: it follows him to his next kit, also after a match or a visit elsewhere.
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
        // Another team is seen in its own colours; the same one keeps what was chosen for it.
        if (isAnother && side == home) home.Model.SetCurrentKit(KitType.Home);
        awayKitIsChosen &= side != away || !isAnother;
        if (!awayKitIsChosen) MatchAwayKit();
        Recolour();
    }

    /// <summary>The player's kit is his choice; the opponent comes in what is told best from it, until that is changed by hand.</summary>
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
            other.Model.GoBy(worn); // a kit that he owns hangs on both sides, but only one team can wear it
        Recolour();
        CheckPlay();
    }

    private void Recolour()
    {
        if (home.Model.Jersey is not { } left || away.Model.Jersey is not { } right) return;
        (Colour host, Colour guest) = TeamColours.Grounds(left.Kit, right.Kit, awayIsMine: TeamsAreGiven && GameInfo.Instance.AwayTeamIsPc);
        ground.Set(host, guest);
    }

    /// <summary>Two other teams; from the line-ups also of the other kind.</summary>
    private void Randomize()
    {
        int before = home.Team!.ID, opponentBefore = away.Team!.ID;
        TeamType type = picksTeams ? home.Picker.Type : Random.Pick([TeamType.Nation, TeamType.Club]);
        home.Picker.SetupTeamList(type, Random.Pick(TeamPicker.Regions));
        away.Picker.SetupTeamList(type, Random.Pick(TeamPicker.Regions));
        home.Picker.RandomTeamFromGroup(Random, before, before);
        away.Picker.RandomTeamFromGroup(Random, opponentBefore, home.Team!.ID);
        awayIsOffered = false;
        options.LeaveLockedMode(); // what the dice choose can be played
        UpdateStates();
        ShowPage(picksTeams);
        IRewards.Current.AchievementUpdate(Core.AchievementQuickMatchUseRandomId);
    }
}
