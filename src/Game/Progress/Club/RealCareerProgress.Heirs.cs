namespace Corvane.Dravolin.Progress.Club;

/// <summary>
/// A later release may lack a club that plays here. One that has been in no league takes over its place, its results and its
/// fixtures; from the player's own club also what he has called it and its men.
/// </summary>
public sealed partial class RealCareerProgress
{
    protected override void OnSaveFileLoadSuccess()
    {
        TeamDatabase known = Database.Teams!;
        int mine = ChosenTeam.By(Core.SelectedRealCareerTeamIDKey);
        int[] here = [.. save!.AllTeams.Select(t => t.ClubId)];
        int[] gone = [.. here.Where(id => known.GetTeamById(id) == null).OrderBy(id => id != mine)]; // his first, if heirs are few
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
