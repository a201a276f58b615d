using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>Makes the players of a level: the user's team in its own kit, or in blue before he has chosen one; opponents in red.</summary>
public sealed partial class PratciseGame
{
    private const int Listed = 11;
    /// <summary>Teams that wear plain blue and plain red: nobody gets lost on the grass, and nobody looks twice.</summary>
    private const int BlueTeamId = 102, RedTeamId = 149;

    private TeamDefinition? selectedTeam;
    private TeamJersey? jersey, enemyJersey;
    private TeamJersey? goalieJersey;
    private int captainId, nextOutfield = 1;
    /// <summary>The goalkeeper, the captain, then the others from the last one up: stars come early.</summary>
    private TeamPlayerDefinition[] people = [];

    private void ChooseClothes()
    {
        if (Database.Teams is not { } teams) return;
        bool hasChosen = Competitions.KitKeeper(GameType) is not CareerProgress { HasChosenClub: false };
        TeamDefinition? chosen = hasChosen ? teams.GetTeamById(Competitions.MyTeam(GameType)) : null;
        selectedTeam = chosen ?? teams.GetTeamById(Core.RealCareerDefaultTeamID);
        if (selectedTeam is not { } team) return;
        jersey = (chosen == null ? null : TeamLooks.For(GameType).Worn(chosen)) ?? teams.GetTeamById(BlueTeamId)?.HomeJersey ?? team.HomeJersey;
        TeamJersey? red = teams.GetTeamById(RedTeamId)?.HomeJersey;
        bool looksLikeRed = chosen != null && red?.Kit.ApartFrom(jersey.Kit) < 1;
        enemyJersey = red == null || looksLikeRed ? team.Own(Kits.Against(jersey, team)) : red;
        goalieJersey = teams.DistinctGoalieJersey(teams.GetRandomGoalieJersey(out _, -1, PlayerGeneration.Second), null, jersey.Kit, enemyJersey.Kit);
        ListPeople(team);
    }

    private void ListPeople(TeamDefinition team)
    {
        TeamPlayerDefinition[] squad = [.. (Database.Players?.GetPlayersByTeamId(team.ID) ?? []).Take(Listed)];
        captainId = Database.Players?.GetTeamCaptainId(team.ID) ?? 0;
        var outfield = squad.Skip(1).Reverse().ToLookup(p => p.PlayerId == captainId);
        people = [.. squad.Take(1), .. outfield[true], .. outfield[false]];
    }

    /// <summary>A dressed player at his place, numbered in the order of making.</summary>
    public SoccerPlayer CreatePlayer(Team team, LevelPlace place, bool keeper = false)
    {
        int number = team.Object.Children.Count + 1;
        SceneObject body = team.Object.AddChild($"{team.TeamSide} {number}");
        SoccerPlayer player = keeper ? Footballers.Goalkeeper(body) : Footballers.Outfield(body);
        player.SetupDataPratcise(team, number);
        player.Setup();
        SetPlayerTexture(player, team.IsPlayerControlled);
        player.SetPosition(place.At, useDefaultY: true);
        player.SetAngle(place.Yaw);
        return player;
    }

    public void SetPlayerTexture(SoccerPlayer player, bool isPlayerTeam)
    {
        bool keeper = player.Type == FieldObjectType.Goalkeeper;
        if ((keeper ? goalieJersey : isPlayerTeam ? jersey : enemyJersey) is not { } worn) return;
        TeamPlayerDefinition? person = people.ElementAtOrDefault(keeper ? 0 : nextOutfield);
        if (!keeper) nextOutfield = nextOutfield + 1 < people.Length ? nextOutfield + 1 : 1;
        (int number, _, string name) = person == null ? (player.PlayerNumber, "", "")
            : TeamCustomizationProgress.Instance.NameOf(person);
        bool captain = person?.PlayerId == captainId;
        Texture skin = Outfit.SkinOf(person, selectedTeam, player.TeamSide);
        new Outfit(worn.Texture, skin, name, number, worn.NameColor, captain).PutOn(player);
    }
}
