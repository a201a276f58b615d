/*
 * Follows the ways a player can take through cups, career, daily challenges and seasons, and
 * reports where one is broken. CheckProgress runs the parts one after another, and a part whose
 * database is not loaded ends at once. Cup levels and daily levels share CheckChallenge, and the
 * small lookups for practice, match and stadium serve several parts. Nothing is kept between the
 * parts, but some rules rely on each other: career nodes must stay below the number from which
 * trophies and special modes take their ids.
 */
using static Corvane.Dravolin.Checks.ContentCheck;

namespace Corvane.Dravolin.Checks;

/// <summary>
/// Finds what would block a player forever: a level that nothing opens, a match without an opponent, a trophy that can't be claimed.
/// </summary>
internal sealed class ProgressCheck(ContentCheck check) : CheckPart(check)
{
    /// <summary>
    /// A daily or cup level has three ranks, and each rank is worth a star, so this number also
    /// limits how many stars a cup can give.
    /// </summary>
    private const int RanksOfALevel = 3, LevelsOfAllCycles = 15;
    private const int FirstReservedNode = 1000;

    public void CheckProgress()
    {
        CheckCupLevels("Databases/copaLevels2020", Data.Copa, CupRules.Copa);
        CheckCupLevels("Databases/euroLevels", Data.Euro, CupRules.Euro);
        CheckCupLevels("Databases/LocLevels", Data.LoC, CupRules.LoC);
        CheckCupLevels("Databases/qatarLevels", Data.Qatar, CupRules.Qatar);
        CheckCareer();
        CheckDaily();
        CheckRegions();
    }

    // ---------------------------------------------------------------- cups

    private void CheckCupLevels(string path, CupDatabase? cup, CupRules rules)
    {
        if (cup == null) return;
        Entries list = In(path, "levels");
        UniqueIds(list, "level", cup.Levels, l => l.Id);

        // The last id of the ladder is the gate to the group matches and has its own check. A
        // ladder of 1, 2, 3, 4 would need 1 as interactive, 2 and 3 as normal levels, and 4 as the
        // gate.
        Chain(rules.Ladder[..^1], i => i == 0 ? CupNodeType.Interactive : CupNodeType.NormalMode);
        CheckGate();
        Chain(rules.GroupMatches, _ => CupNodeType.GroupMatch);
        // The trophy is put behind the playoff matches, so its index equals their number, which is
        // how the type is chosen.
        Chain([.. rules.PlayoffMatches, rules.Trophy], i => i == rules.PlayoffMatches.Length ? CupNodeType.Trophy : CupNodeType.PlayoffMatch);

        // With enough stars, players pass the gate before they have seen all levels.
        void CheckGate()
        {
            // Both id and type must fit, so a level with the right id but another type is also
            // reported as missing. The slice leaves out the first level and the gate itself, so
            // neither can open the gate.
            int at = Array.FindIndex(cup.Levels, l => l.LevelType == CupNodeType.QualifyFinal && l.Id == rules.Ladder[^1]);
            if (at < 0) list.Wrong(0, "levels", $"level {rules.Ladder[^1]} is missing: add it, with the levelType qualifyFinal");
            else if (!rules.Ladder[1..^1].Contains(cup.Levels[at].PreviousNode))
                list.Wrong(at, $"level {rules.Ladder[^1]}", "nothing opens it: set previousNode to one of the levels that earn stars");
        }

        // Each node must be opened by the one before it, and the first by the cup itself.
        void Chain(int[] ids, Func<int, CupNodeType> typeOf)
        {
            for (int i = 0; i < ids.Length; i++)
            {
                // Each chain begins anew with 0 as the node before its first. For ids 5, 6, 7 the
                // expected previousNode values are 0, 5 and 6.
                int at = Array.FindIndex(cup.Levels, l => l.Id == ids[i]), before = i == 0 ? 0 : ids[i - 1];
                // The order matters: a missing level has no entry to read, so the type and the
                // previous node are looked at only when the level was found. At most one problem
                // is reported for each id.
                if (at < 0) list.Wrong(0, "levels", $"level {ids[i]} is missing: add it, opened by {before}");
                else if (cup.Levels[at].LevelType != typeOf(i)) Complain($"the cup needs levelType {typeOf(i)} here");
                else if (cup.Levels[at].PreviousNode != before) Complain($"nothing opens it: set previousNode to {before}");

                void Complain(string text) => list.Wrong(at, $"level {ids[i]}", text);
            }
        }

        // Collects the ids that the cup's rules mention, so that entries nobody can reach are
        // found too.
        int[] used = [.. rules.Ladder, .. rules.GroupMatches, .. rules.PlayoffMatches, rules.Trophy];
        for (int i = 0; i < cup.Levels.Length; i++)
        {
            CupDefinition level = cup.Levels[i];
            string who = $"level {level.Id}";
            if (!used.Contains(level.Id)) list.Wrong(i, who, "this cup has no place for it: take it out");
            if (level.LevelType == CupNodeType.NormalMode) CheckChallenge(list, i, who, level);
            // Only levels that are matches have a match and a stadium to look up here; normal
            // levels have had their stadium checked in CheckChallenge.
            if (level.LevelType is not (CupNodeType.GroupMatch or CupNodeType.PlayoffMatch)) continue;
            CheckMatch(list, i, who, level.MatchId);
            CheckStadium(list, i, who, level.StadiumId);
        }
        // Five normal levels give at most 15 stars, so a cup that asks for 16 could never be
        // passed.
        if (rules.StarsToQualify > RanksOfALevel * cup.Levels.Count(l => l.LevelType == CupNodeType.NormalMode))
            list.Wrong(0, "levels", $"nobody can collect {rules.StarsToQualify} stars here: add levels of type normalMode");
    }

    // ---------------------------------------------------------------- what all levels need

    private void CheckChallenge(Entries list, int i, string who, BaseChallengeDefinition level)
    {
        CheckPractice(list, i, who, level.PratciseId);
        CheckStadium(list, i, who, level.StadiumId);
        // Levels may be scored as their own files say, so this check needs those files.
        if (Data.Pratcises == null || !Directory.Exists(Files.Folder.FullPath("Levels"))) return;
        if (level.Type == LevelChallengeType.Unknown) list.Wrong(i, who, "nothing is counted: set type to time, score or attempts");
        // The rest reads three ranks, so a level with another number of them stops here.
        if (level.NumRanks != RanksOfALevel)
        {
            list.Wrong(i, who, $"it has {level.NumRanks} ranks: make them {RanksOfALevel}, the easiest first");
            return;
        }
        // Stars are recognised by the reward, so the three scores must differ.
        int[] rewards = [.. Enumerable.Range(0, RanksOfALevel).Select(r => BaseChallengeDefinition.GetRankScore(level, r))];
        if (rewards.Distinct().Count() != rewards.Length)
            list.Wrong(i, who, "two ranks give the same reward, so stars cannot be told apart: change one");
        int[] thresholds = [.. level.Ranks.Select(r => r.ButtonsThreshold)];
        // Taking out duplicates before sorting makes the order strict. The thresholds 10, 20, 30
        // and 30, 20, 10 pass, while 10, 10, 20 fails because the distinct list is shorter, and
        // 10, 30, 20 fails in both directions.
        if (!thresholds.SequenceEqual(thresholds.Distinct().Order()) && !thresholds.SequenceEqual(thresholds.Distinct().OrderDescending()))
            list.Wrong(i, who, $"the thresholds {string.Join(", ", thresholds)} do not grow or fall from rank to rank: put them in order");
    }

    private void CheckPractice(Entries list, int i, string who, int id)
    {
        // Without the practice database there is nothing to look the id up in, so no problem is
        // reported. The match and stadium lookups below do the same.
        if (Data.Pratcises is { } levels && levels.GetPratciseById(id) == null)
            list.Wrong(i, who, $"there is no practice level {id} in careerPratcises.json: correct pratciseId");
    }

    private void CheckMatch(Entries list, int i, string who, int id)
    {
        if (Data.Pratcises is { } levels && levels.GetPratciseMatchById(id) == null)
            list.Wrong(i, who, $"there is no match {id} in careerPratcises.json, so it cannot begin: correct matchId");
    }

    private void CheckStadium(Entries list, int i, string who, int id)
    {
        if (Data.Stadiums is { } stadiums && stadiums.GetLevelDataById(id) == null)
            list.Wrong(i, who, $"there is no stadium {id}: correct stadiumId");
    }

    // ---------------------------------------------------------------- career

    private void CheckCareer()
    {
        if (Data.Career is not { } career) return;
        Entries list = In("Databases/career", "levels");
        UniqueIds(list, "node", career.Levels, l => l.Id);
        // Finds the nodes that can be reached, starting from node 1. The passes repeat until one
        // adds nothing, so the order in the file does not matter: if node 3 follows 2, 2 follows
        // 1, and 3 is listed first, the first pass opens 2, the second opens 3 and the third ends
        // the loop.
        HashSet<int> open = [1];
        for (int before = 0; before != open.Count;)
        {
            before = open.Count;
            // Special nodes are open from the start. For others all previous nodes must be open,
            // not just one, and the length is tested because TrueForAll is true for an empty array
            // and would open a node that names no predecessor.
            foreach (CareerDefinition level in career.Levels)
                if (level.Type == CareerNodeType.Special || level.Previous.Length > 0 && Array.TrueForAll(level.Previous, open.Contains))
                    open.Add(level.Id);
        }
        for (int i = 0; i < career.Levels.Length; i++)
        {
            CareerDefinition level = career.Levels[i];
            string who = $"node {level.Id}";
            if (level.Id >= FirstReservedNode)
                list.Wrong(i, who, $"ids from {FirstReservedNode} on remember trophies and special modes: choose a lower one");
            foreach (int id in level.Previous)
                if (career.GetLevelDataById(id) == null) list.Wrong(i, who, $"there is no node {id}: correct previousNodes");
            if (level.TrophyId > 0 && Data.Trophies is { } trophies && trophies.GetTrophyById(level.TrophyId) == null)
                list.Wrong(i, who, $"there is no trophy {level.TrophyId}: correct trophyId");
            // Nodes in a circle, or behind a missing node, end up here, since none of their
            // predecessors ever opens them.
            if (!open.Contains(level.Id)) list.Wrong(i, who, "no way leads here: mend its previousNodes");
            if (level.Type is CareerNodeType.Pratcise or CareerNodeType.Special) CheckPractice(list, i, who, level.PratciseId);
            if (level.Type == CareerNodeType.Reward && Data.Trophies?.GetTrophyByCareerId(level.Id, GameType.Pratcise) == null)
                list.Wrong(i, who, "trophies.json has no trophy with this careerId: give it one");
        }
        if (career.Levels.Count(l => l.Type == CareerNodeType.Interactive) != 1)
            list.Wrong(0, "levels", "exactly one node of type interactive lets the player choose his club: keep one");
        // The other direction of the reward test above: there a reward node looks for its trophy,
        // here a trophy of the career looks for its reward node.
        foreach (TrophyDefinition trophy in Data.Trophies?.AllTrophies.Where(t => t.Type == GameType.Pratcise) ?? [])
            if (career.GetLevelDataById(trophy.CareerId) is not { Type: CareerNodeType.Reward })
                list.Wrong(0, "levels", $"trophy {trophy.ID} can never be claimed: add a node {trophy.CareerId} of type reward");
        // Comparing null with 0 gives false, so a practice level that is not found counts as no
        // match here; CheckPractice has already reported it if the database is loaded.
        bool beginsWithALevel = career.GetLevelDataById(1) is { Type: CareerNodeType.Pratcise } first
            && !(Data.Pratcises?.GetPratciseById(first.PratciseId)?.MatchId > 0);
        if (!beginsWithALevel)
            list.Wrong(0, "levels", "node 1 is played at the very first start: make it a practice level that is no match");
    }

    // ---------------------------------------------------------------- daily challenges

    private void CheckDaily()
    {
        if (Data.DailyChallenges is not { } daily) return;
        Entries list = In("Databases/dailyChallenges", "levels"), specials = In("Databases/dailyChallenges", "specialModes");
        UniqueIds(list, "level", daily.Levels, l => l.Id);
        // Goes through the ids and not the entries, so each gap gets a problem of its own.
        for (int id = 1; id <= LevelsOfAllCycles; id++)
            if (daily.GetLevelDataById(id) == null)
                list.Wrong(0, "levels", $"level {id} is missing: the cycles need all from 1 to {LevelsOfAllCycles}");
        for (int i = 0; i < daily.Levels.Length; i++) CheckChallenge(list, i, $"level {daily.Levels[i].Id}", daily.Levels[i]);

        Unique(daily.Specials, s => s.UniqueID,
            (i, id) => specials.Wrong(i, $"special mode {daily.Specials[i].Id}", $"the uniqueID {id} is taken: give it its own"));
        for (int i = 0; i < daily.Specials.Length; i++)
        {
            DailyChallengeSpecialDefinition special = daily.Specials[i];
            string who = $"special mode {special.Id}";
            // Levels and special modes share one range of ids: 1 to 15 are levels, so special
            // modes begin at 16.
            if (special.Id <= LevelsOfAllCycles) specials.Wrong(i, who, $"ids up to {LevelsOfAllCycles} belong to levels: choose a higher one");
            // The uniqueID shares its numbers with career nodes and the careerId of trophies, so
            // it has to be 1000 or more and not used by a trophy. If trophies are not loaded, the
            // comparison with true is false and just the lower limit counts.
            if (special.UniqueID < FirstReservedNode || Data.Trophies?.AllTrophies.Any(t => t.CareerId == special.UniqueID) == true)
                specials.Wrong(i, who,
                    $"the uniqueID {special.UniqueID} is a node of the career or a trophy: choose another from {FirstReservedNode} on");
            CheckMatch(specials, i, who, special.MatchId);
        }
        // Divisions count from 0 and the highest is included, so MaxDivision + 1 special modes and
        // as many trophies are looked for.
        for (int division = 0; division <= DailyChallengeProgressLadder.MaxDivision; division++)
        {
            if (daily.SpecialModeByDivision(division) == null) specials.Wrong(0, "specialModes", $"division {division} has no special mode: add one");
            if (Data.Trophies is { } trophies && trophies.GetTrophyByChallengeDivision(division) == null)
                In("Databases/trophies", "trophies").Wrong(0, "trophies",
                    $"division {division} has no trophy: add one with the careerId {TrophyDatabase.DivisionStartId + division}");
        }
    }

    // ---------------------------------------------------------------- season and tournament

    private void CheckRegions()
    {
        if (Data.Teams is not { } teams) return;
        // The third region joins America and Other in one value, so clubs are asked for with both
        // flags together and not for Other alone.
        foreach (TeamTypeFlag region in (TeamTypeFlag[])[TeamTypeFlag.Europe, TeamTypeFlag.America, TeamTypeFlag.America | TeamTypeFlag.Other])
            if (teams.GetTeamsByType(TeamType.Club, region).Count() < NewCompetition.Clubs)
                In("Databases/teams_v3", "teams").Wrong(0, "teams", $"a season needs {NewCompetition.Clubs} clubs with the flag {region}: add some");
        if (teams.NumNations < NewCompetition.Nations)
            In("Databases/teams_v3", "teams").Wrong(0, "teams", $"a tournament needs {NewCompetition.Nations} nations: add some");
    }
}
