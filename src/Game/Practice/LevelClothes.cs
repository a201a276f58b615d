using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// Who plays in a level and in which kit: the user's team in its own kit, the opponents in the team's other kit, or in plain red if the two look
/// alike.
/// </summary>
internal sealed class LevelClothes
{
    private const int Listed = 11;
    /// <summary>A team whose home shirt is plain red.</summary>
    private const int RedTeamId = 149;

    private readonly TeamDefinition team;
    private readonly TeamJersey mine, theirs, keepers;
    private readonly int captainId;
    /// <summary>The goalkeeper, the captain, then the others from the end of the squad list: stars come early.</summary>
    private readonly TeamPlayerDefinition[] people;
    /// <summary>Index in <see cref="people"/> of the next outfield player.</summary>
    private int defCounter = 1;

    public LevelClothes(GameType competition)
    {
        TeamDatabase teams = Database.Teams!;
        team = teams.GetTeamById(Competitions.MyTeam(competition)) ?? teams.GetTeamById(Core.RealCareerDefaultTeamID)!;
        mine = TeamLooks.For(competition).Worn(team);
        TeamJersey red = teams.GetTeamById(RedTeamId)!.HomeJersey, other = team.Own(Kits.Against(mine, team));
        theirs = Kits.AreClear(other, mine) || !Kits.AreClear(red, mine) ? other : red;
        keepers = teams.DistinctGoalieJersey(teams.GetRandomGoalieJersey(out _, -1, PlayerGeneration.Second), null, mine.Kit, theirs.Kit);

        TeamPlayerDefinition[] squad = [.. Database.Players!.GetPlayersByTeamId(team.ID).Take(Listed)];
        captainId = Database.Players.GetTeamCaptainId(team.ID);
        var outfield = squad.Skip(1).Reverse().ToLookup(p => p.PlayerId == captainId);
        people = [.. squad.Take(1), .. outfield[true], .. outfield[false]];
    }

    public void PutOn(SoccerPlayer player, bool isPlayerTeam)
    {
        bool keeper = player.Type == FieldObjectType.Goalkeeper;
        TeamJersey worn = keeper ? keepers : isPlayerTeam ? mine : theirs;
        TeamPlayerDefinition person = people[keeper ? 0 : defCounter];
        if (!keeper) defCounter = defCounter + 1 < people.Length ? defCounter + 1 : 1;
        (int number, _, string name) = TeamCustomizationProgress.Instance.NameOf(person);
        Texture skin = Outfit.SkinOf(person, team, player.TeamSide);
        new Outfit(worn, skin, name, number, person.PlayerId == captainId) { PlayerId = person.PlayerId }.PutOn(player);
    }
}
