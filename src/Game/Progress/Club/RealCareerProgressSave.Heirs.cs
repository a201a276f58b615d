using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Club;

public sealed partial class RealCareerProgressSave
{
    /// <summary>Who plays in the place of clubs that are no more. The fixtures, which are kept elsewhere, ask here.</summary>
    [JsonInclude] internal Dictionary<int, int> Heirs { get; private set; } = [];

    /// <returns>Its men, as far as they were counted, and who follows them.</returns>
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
