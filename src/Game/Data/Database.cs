using Corvane.Engine.Content;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Data;

/// <summary>The game's fixed data. All of it is read at the first touch and stays.</summary>
public static class Database
{
    private static readonly ContentReader Files = new(World.Current.Content);

    public static readonly PlayerDatabase? Players = Files.Read("Databases/players_v2", GameJson.Default.PlayerDatabase);
    public static readonly TeamDatabase? Teams = Files.Read("Databases/teams_v3", GameJson.Default.TeamDatabase);
    public static readonly NationalityDatabase? Nationalities = Files.Read("Databases/nationalities", GameJson.Default.NationalityDatabase);
    public static readonly TrophyDatabase? Trophies = Files.Read("Databases/trophies", GameJson.Default.TrophyDatabase);
    public static readonly LadderNameDatabase? LadderNames = Files.Read("Databases/ladderNames", GameJson.Default.LadderNameDatabase);
    public static readonly StadiumDatabase? Stadiums = Files.Read("Databases/stadiums", GameJson.Default.StadiumDatabase);
    public static readonly FaceDatabase? Faces = Files.Read("Databases/faces", GameJson.Default.FaceDatabase);

    public static readonly DefaultTeamGroups? CopaGroups = Files.Read("Databases/copaTeams2020", GameJson.Default.DefaultTeamGroups);
    public static readonly DefaultTeamGroups? LoCGroups = Files.Read("Databases/locTeams2022", GameJson.Default.DefaultTeamGroups);
    public static readonly DefaultTeamGroups? EuroGroups = Files.Read("Databases/euroTeams2020", GameJson.Default.DefaultTeamGroups);
    public static readonly DefaultTeamGroups? QatarGroups = Files.Read("Databases/qatarTeams2022", GameJson.Default.DefaultTeamGroups);
    public static readonly DefaultTeamGroups? RealCareerGroups = Files.Read("Databases/realCareerTeams", GameJson.Default.DefaultTeamGroups);
}
