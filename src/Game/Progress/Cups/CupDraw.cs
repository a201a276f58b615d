namespace Corvane.Dravolin.Progress.Cups;

/// <summary>
/// Determines the first knock-out ties from the group tables, with the home team first. The winners of two neighbouring ties meet in the next round.
/// Groups are counted from 0, places in a group from 1.
/// </summary>
internal static class CupDraw
{
    private const int A = 0, B = 1, C = 2, D = 3, E = 4, F = 5, G = 6, H = 7;

    private static int Place(SeasonProgressTeam[][] tables, int place, int group) => tables[group][place - 1].ClubId;

    public static (int, int)[] Copa(SeasonProgressTeam[][] t) =>
    [
        (Place(t, 1, A), Place(t, 4, B)), (Place(t, 2, B), Place(t, 3, A)),
        (Place(t, 2, A), Place(t, 3, B)), (Place(t, 1, B), Place(t, 4, A)),
    ];

    public static (int, int)[] Qatar(SeasonProgressTeam[][] t)
    {
        (int Winner, int Second)[] ties = [(A, B), (C, D), (D, C), (B, A), (E, F), (G, H), (F, E), (H, G)];
        return [.. ties.Select(tie => (Place(t, 1, tie.Winner), Place(t, 2, tie.Second)))];
    }

    /// <summary>The groups of the four best third-placed teams, and whose third then plays the winners of groups B, C, E and F.</summary>
    private static readonly Dictionary<string, string> Thirds = new()
    {
        ["ABCD"] = "ADBC", ["ABCE"] = "AEBC", ["ABCF"] = "AFBC", ["ABDE"] = "DEAB", ["ABDF"] = "DFAB",
        ["ABEF"] = "EFBA", ["ACDE"] = "EDCA", ["ACDF"] = "FDCA", ["ACEF"] = "EFCA", ["ADEF"] = "EFDA",
        ["BCDE"] = "EDBC", ["BCDF"] = "FDCB", ["BCEF"] = "FECB", ["BDEF"] = "FEDB", ["CDEF"] = "FEDC",
    };

    public static (int, int)[] Euro(SeasonProgressTeam[][] t)
    {
        int[] best = [.. Enumerable.Range(0, t.Length).OrderBy(g => t[g][2], SeasonProgressComparer.Default).Take(4).Order()];
        string rivals = Thirds[string.Concat(best.Select(g => SeasonProgressGroup.GroupNumToName(g + 1)))];
        int Third(int tie) => Place(t, 3, rivals[tie] - 'A');
        return
        [
            (Place(t, 1, B), Third(0)), (Place(t, 1, A), Place(t, 2, C)),
            (Place(t, 1, F), Third(3)), (Place(t, 2, D), Place(t, 2, E)),
            (Place(t, 1, E), Third(2)), (Place(t, 1, D), Place(t, 2, F)),
            (Place(t, 1, C), Third(1)), (Place(t, 2, A), Place(t, 2, B)),
        ];
    }

    /// <summary>Draws a runner-up for each group winner, from another group and another association if possible.</summary>
    public static (int, int)[] LoC(SeasonProgressTeam[][] t)
    {
        SeasonProgressTeam[] seeded = [.. t.Select(group => group[0])], others = [.. t.Select(group => group[1])];
        Utils.Reshuffle(seeded);
        Utils.Reshuffle(others);
        List<SeasonProgressTeam> unseeded = [.. others];
        return [.. seeded.Select(team => (team.ClubId, GetEnemy(team.GroupNum, AssociationOf(team), unseeded)!.ClubId))];
    }

    /// <summary>Removes an opponent from the list and returns it.</summary>
    internal static SeasonProgressTeam? GetEnemy(int groupNum, UEFAAssociation association, List<SeasonProgressTeam> unseededTeams)
    {
        if (unseededTeams.Count == 0) return null;
        int at = Math.Max(0, unseededTeams.FindIndex(t => t.GroupNum != groupNum && AssociationOf(t) != association));
        SeasonProgressTeam enemy = unseededTeams[at];
        unseededTeams.RemoveAt(at);
        return enemy;
    }

    private static UEFAAssociation AssociationOf(SeasonProgressTeam team) =>
        Database.Teams?.GetTeamById(team.ClubId)?.Association ?? UEFAAssociation.Unknown;
}
