namespace Corvane.Dravolin.Progress.Club;

/// <summary>
/// A later release may no longer have a club that plays in this career. Another club, from no league, then takes over its place, results and fixtures
/// and, for the player's own club, the names he gave to club and players.
/// </summary>
public sealed partial class RealCareerProgress
{
    protected override void OnSaveFileLoadSuccess()
    {
        TeamDatabase known = Database.Teams!;
        int mine = ChosenTeam.By(Core.SelectedRealCareerTeamIDKey);
        int[] here = [.. save!.AllTeams.Select(t => t.ClubId)];
        // The player's club comes first, in case there are too few replacements.
        int[] gone = [.. here.Where(id => known.GetTeamById(id) == null).OrderBy(id => id != mine)];
        if (gone.Length == 0) return;

        IEnumerable<int> others = Database.RealCareerGroups!.Groups.SelectMany(g => g.Teams).Concat(known.Clubs.Select(c => c.ID)).Except(here);
        foreach ((int club, int heir) in gone.Zip([.. others.Where(id => known.GetTeamById(id) != null)]))
        {
            (int Man, int Heir)[] men = save.HandOver(club, heir);
            if (club != mine) continue;
            GameData.SetInt(Core.SelectedRealCareerTeamIDKey, heir);
            TeamCustomizationProgress.Instance.HandOver(club, heir, men);
        }
        SaveProgress();
    }
}
