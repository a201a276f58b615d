/*
 * Makes sure that nationalities, teams and squads fit together before a match uses them.
 * CheckNationalities, CheckTeams and CheckPlayers are separate entries that read the loaded
 * databases and add problems through Entries. CheckTeams gathers the faults of single teams from
 * Faults, and then CheckKits compares each team with the others. CheckPlayers works on the table
 * that places players in teams, and turns positions within a squad back into positions in that
 * table so that problems point at the right entry.
 */
using System.Text.Json;
using static Corvane.Dravolin.Checks.ContentCheck;

namespace Corvane.Dravolin.Checks;

/// <summary>Checks that every club and nation is ready to play.</summary>
internal sealed class TeamsCheck(ContentCheck check) : CheckPart(check)
{
    /// <summary>Clubs that the code refers to.</summary>
    private static readonly int[] NeededClubs = [Core.RealCareerDefaultTeamID, 4, 5, 7, 9, 19, 32, 62, 63, 65, 76, 84, 96, 97, 117, 133];

    public void CheckNationalities()
    {
        if (Data.Nationalities is not { } nationalities) return;
        Entries list = In("Databases/nationalities", "nationalities");
        UniqueIds(list, "nationality", nationalities.Nationalities, n => n.ID);
        JsonElement? flags = Recipes("Emblems/flags.json");
        NameDictionary? names = Files.Read("Databases/nameDictionary", GameJson.Default.NameDictionary);
        for (int i = 0; i < nationalities.Nationalities.Length; i++)
        {
            NationalityDefinition nation = nationalities.Nationalities[i];
            string code = nation.FlagCode;
            // The flag file is an object with the codes as property names, so a lookup by code is
            // enough. If the file is missing, the test is skipped.
            if (flags is { } known && !known.TryGetProperty(code, out _))
                list.Wrong(i, nation.Name, $"there is no flag '{code}' in Emblems/flags.json{Instead(code, NamesIn(known))}");
            if (names != null && names.GetDictionaryById(nation.NameDictionaryId) == null)
                list.Wrong(i, nation.Name, $"there is no name dictionary {nation.NameDictionaryId}: choose one of nameDictionary.json");
        }
    }

    public static string Who(TeamDefinition team) => $"team {team.ID} {team.RawName}";

    public void CheckTeams()
    {
        if (Data.Teams is not { } teams) return;
        Entries list = In("Databases/teams_v3", "teams");
        UniqueIds(list, "team", teams.Teams, t => t.ID);
        Unique(teams.Teams, t => t.ShortestName, (i, name) => list.Wrong(i, Who(teams.Teams[i]), $"the letters {name} are taken: choose others"));
        JsonElement? emblems = Recipes(CosmeticsCheck.Emblems);
        for (int i = 0; i < teams.Teams.Length; i++)
        {
            TeamDefinition team = teams.Teams[i];
            foreach (string fault in Faults(team)) list.Wrong(i, Who(team), fault);
            if (team.Crest is { } crest && CosmeticsCheck.FaultOf(crest, emblems) is { } ofCrest) list.Wrong(i, Who(team), ofCrest);
        }
        // Asks for each number up to Size, so a hole shows up: with a Size of 3 and the ids 1, 2
        // and 4, team 3 is reported.
        for (int id = 1; id <= teams.Size; id++)
            if (teams.GetTeamById(id) == null) list.Wrong(0, "teams", $"there is no team {id}: number the teams from 1 without gaps");
        // The pattern fails both for a missing team and for a nation, so one message covers the
        // two cases.
        foreach (int id in NeededClubs)
            if (teams.GetTeamById(id) is not { Type: TeamType.Club }) list.Wrong(0, "teams", $"team {id} must be a club: the game plays with it");
        CheckKits(teams.Teams, list);
        if (teams.GoalieRecipes.Length < 2)
            In("Databases/teams_v3", "goalieJerseys").Wrong(0, "goalieJerseys", "the two keepers of a match need two kits: add one");
    }

    /// <summary>
    /// Yields its faults one by one, so a team can have several and the caller adds the team's name
    /// and place to each. Tests that need another database are skipped if it is not loaded.
    /// </summary>
    private IEnumerable<string> Faults(TeamDefinition team)
    {
        const TeamTypeFlag regions = TeamTypeFlag.Europe | TeamTypeFlag.America | TeamTypeFlag.Other;
        if (team.ShortestName.Length != 3 || !team.ShortestName.All(char.IsAsciiLetterUpper))
            yield return $"'{team.ShortestName}' must be three capital letters from A to Z";
        if (Data.Nationalities is { } nationalities && nationalities.GetNationalityById(team.Nationality) == null)
            yield return $"there is no nationality {team.Nationality}: choose one of nationalities.json";
        if (team.FaceId > 0 && Data.Faces is { } faces && faces.GetLevelDataById(team.FaceId) == null)
            yield return $"there is no face {team.FaceId}: choose one of faces.json";
        // The mask first takes away flags that are no region. A power of two has exactly one bit
        // set, so a team with no region gives 0 and fails, and so does one with both europe and
        // america.
        if (!System.Numerics.BitOperations.IsPow2((int)(team.TypeFlag & regions)))
            yield return "give it exactly one of the flags europe, america and other";
        if (team.Type == TeamType.Club && (team.RawName.Length == 0 || team.Crest == null)) yield return "a club needs a name and a crest";
        // Stays empty without nationalities, and the length test then keeps nations from being
        // reported for a flag that cannot be looked up.
        string[] flags = [.. Data.Nationalities?.Nationalities.Select(n => n.FlagCode) ?? []];
        if (team.Type == TeamType.Nation && flags.Length > 0 && !flags.Contains(team.FlagCode))
            yield return $"there is no flag '{team.FlagCode}'{Instead(team.FlagCode ?? "", flags)}";
        foreach (int value in (int[])[team.Stats.Attack, team.Stats.Midfield, team.Stats.Defense])
            if (value is < 10 or > 99) yield return $"the strength {value} must lie from 10 to 99";
        if (team.HomeJersey.Type == team.AwayJersey.Type) yield return "one kit must be dark and one light, or opponents look alike";
        // Types are compared again so that two kits of one type give one message, not two.
        // Lightness 0.6 against 0.4 differs by 0.2 and is reported.
        if (team.HomeJersey.Type != team.AwayJersey.Type && MathF.Abs(team.HomeJersey.Kit.Lightness - team.AwayJersey.Kit.Lightness) < 0.25f)
            yield return "the two kits are too close in lightness: make one darker or lighter";
        if (team.HomeJersey.Kit.LooksBare || team.AwayJersey.Kit.LooksBare)
            yield return "a shirt has the colour of skin: a fuller yellow or brown looks like cloth from afar";
    }

    /// <summary>
    /// Any two opponents must have kits that are easy to tell from each other and from the grass. If both teams are of the same type, the user may
    /// choose either of his kits, so the opponent needs a matching one for each.
    /// </summary>
    private static void CheckKits(TeamDefinition[] teams, Entries list)
    {
        const int even = 4;
        // AreAlike is asked both ways because it depends on who chooses the kit. This makes the
        // lists mutual: if one team is in the list of another, the reverse holds too, which the
        // comparison of lengths below relies on.
        TeamDefinition[][] alike =
            [.. teams.Select(team => teams.Where(other => other != team && (AreAlike(team, other) || AreAlike(other, team))).ToArray())];
        for (int i = 0; i < teams.Length; i++)
        {
            // If two kits are too similar, blame the one that more teams are confused with. A new green team is the problem, not the hundred teams
            // that it plays against.
            if (alike[i].Length == 0 || alike[i].Any(other => alike[Array.IndexOf(teams, other)].Length > alike[i].Length)) continue;
            string others = alike[i][0].RawName + (alike[i].Length > 1 ? $" and {alike[i].Length - 1} more" : "");
            list.Wrong(i, Who(teams[i]),
                $"its kits look like those of {others}: make the light one lighter or the dark one darker; a green one vanishes on the grass");
        }

        static bool AreAlike(TeamDefinition team, TeamDefinition other)
        {
            // Teams of one type whose overall strengths differ by 4 or less, such as 80 and 84,
            // need an answer to both kits of the team. With 80 and 85, or a club against a nation,
            // one kit that can be answered is enough.
            bool anyKit = other.Type == team.Type && Math.Abs(other.Stats.Overall - team.Stats.Overall) <= even;
            return !(anyKit ? KitsOf(team).All(Suits) : KitsOf(team).Any(Suits));

            // A worn kit suits if at least one of the opponent's two kits reaches a distance of 1
            // from it.
            bool Suits(KitRecipe worn) => KitsOf(other).Any(kit => kit.ApartFrom(worn) >= 1);
        }

        static KitRecipe[] KitsOf(TeamDefinition team) => [team.HomeJersey.Kit, team.AwayJersey.Kit];
    }

    public void CheckPlayers()
    {
        if (Data.Players is not { } players || Data.Teams is not { } teams) return;
        Entries people = In("Databases/players_v2", "players"), places = In("Databases/players_v2", "playersToTeams");
        UniqueIds(people, "player", players.Persons, p => p.ID);
        for (int i = 0; i < players.Persons.Length; i++)
        {
            PlayerDefinition p = players.Persons[i];
            string who = $"player {p.ID} {p.FirstName} {p.LastName}";
            if (p.LastName.Length == 0) people.Wrong(i, who, "he needs a last name for his shirt");
            if (Data.Nationalities is { } nationalities && nationalities.GetNationalityById(p.Nationality) == null)
                people.Wrong(i, who, $"there is no nationality {p.Nationality}: choose one of nationalities.json");
            if (p.FaceId > 0 && Data.Faces is { } faces && faces.GetLevelDataById(p.FaceId) == null)
                people.Wrong(i, who, $"there is no face {p.FaceId}: choose one of faces.json");
        }

        // Remembers the first team found for each player and type of team. A club and a nation
        // have different keys and may stand side by side, while a second club fails in TryAdd and
        // the message names the first one.
        Dictionary<(int, TeamType), int> teamOf = [];
        for (int i = 0; i < players.PlayersToTeams.Length; i++)
        {
            TeamPlayerDefinition place = players.PlayersToTeams[i];
            string who = $"player {place.PlayerId} in team {place.TeamId}";
            if (players.GetPlayerById(place.PlayerId) == null) places.Wrong(i, who, "there is no such player: correct the playerId");
            if (place.JerseyNumber is < 1 or > 99) places.Wrong(i, who, $"the shirt number {place.JerseyNumber} must lie from 1 to 99");
            // An unknown team is not entered in the dictionary, as its type cannot be known.
            if (teams.GetTeamById(place.TeamId) is not { } team) places.Wrong(i, who, "there is no such team: correct the teamId");
            else if (!teamOf.TryAdd((place.PlayerId, team.Type), team.ID))
                places.Wrong(i, who, $"he also plays for team {teamOf[(place.PlayerId, team.Type)]}: a player has one club and one nation");
        }

        // Groups positions in the table, not the entries themselves, because problems need the
        // position. A team without players gives an empty group, and the order of the file is kept
        // within each group.
        ILookup<int, int> squads = Enumerable.Range(0, players.PlayersToTeams.Length).ToLookup(i => players.PlayersToTeams[i].TeamId);
        foreach (TeamDefinition team in teams.Teams)
        {
            int[] squad = [.. squads[team.ID]];
            string who = Who(team);
            // For an empty squad this is 0, so the problem about the number of players is shown at
            // the first entry of the table.
            int first = squad.FirstOrDefault();
            if (squad.Length != 11) places.Wrong(first, who, $"it has {squad.Length} players: make them 11");
            // The first entry of a squad is its goalkeeper, so the order in the file has a
            // meaning. The length is tested first, since for an empty squad the entry at 0 would
            // belong to another team.
            if (squad.Length > 0 && (players.PlayersToTeams[first].IsCaptain || squad.Count(i => players.PlayersToTeams[i].IsCaptain) != 1))
                places.Wrong(first, who, "it needs one captain, and not the goalkeeper: set isCaptain for one other player");
            // Here k counts within the squad, and squad[k] gives the position in the table.
            // Numbers are compared inside one team, so two teams may use the same ones.
            Unique(squad, i => players.PlayersToTeams[i].JerseyNumber,
                (k, number) => places.Wrong(squad[k], who, $"two players wear the number {number}: change one"));
        }
    }
}
