using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>Makes the players of a level and dresses them as the user's team, and as its opponents.</summary>
public sealed partial class PratciseGame
{
    private const int DefaultTeamId = 3;

    private TeamDefinition? selectedTeam;
    private TeamJersey? jersey, enemyJersey;
    private int goalieJersey;

    private void ChooseClothes()
    {
        int id = World.Preferences.GetInt(Core.SelectedCareerTeamIDKey, 0);
        selectedTeam = Database.Teams?.GetTeamById(id > 0 ? id : DefaultTeamId) ?? Database.Teams?.Clubs.FirstOrDefault();
        (jersey, enemyJersey) = (selectedTeam?.Jersey(KitType.Home), selectedTeam?.Jersey(KitType.Away));
        Database.Teams?.GetRandomGoalieJersey(out goalieJersey, -1, PlayerGeneration.Second);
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
        TeamJersey? worn = isPlayerTeam ? jersey : enemyJersey;
        bool keeper = player.Type == FieldObjectType.Goalkeeper;
        Texture kit = keeper ? TeamDatabase.GoalieJersey(goalieJersey) : worn?.Texture ?? new Texture("Kits/3-home");
        new Outfit(kit, Outfit.SkinOf(null, selectedTeam, player.TeamSide), "", player.PlayerNumber, worn?.NameColor ?? Colour.White).PutOn(player);
    }
}
