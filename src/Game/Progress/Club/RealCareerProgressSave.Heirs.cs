using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Club;

public sealed partial class RealCareerProgressSave
{
    /// <summary>Clubs that no longer exist, and the clubs that replace them. The fixtures are stored separately and read this too.</summary>
    [JsonInclude] internal Dictionary<int, int> Heirs { get; private set; } = [];

    /// <returns>The old club's players with statistics, and their replacements.</returns>
    internal (int Man, int Heir)[] HandOver(int club, int heir)
    {
        Heirs[club] = heir;
        foreach (RealCareerProgressTeam team in AllTeams)
        {
            if (team.ClubId == club) team.ClubId = heir;
            foreach ((int number, RealCareerProgressTeamMatch match) in team.Matches)
                if (match.TeamId == club) team.Matches[number] = match with { TeamId = heir };
        }
        return GetStatsForTeam(club)?.HandOver(heir) ?? [];
    }
}
