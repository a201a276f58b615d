using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match;

/// <summary>Which teams play, their captains, and what they wear.</summary>
internal sealed class TeamSheets(Game game) : MatchPart(game)
{
    private (TeamJersey Home, TeamJersey Away) keeperKits;

    /// <summary>Numbers of the kits drawn for the goalkeepers. A match that goes on after a break brings them along.</summary>
    public (int Home, int Away)? DrawnKeeperKits { get; set; }

    public TeamDefinition Home { get; private set; } = null!;
    public TeamDefinition Away { get; private set; } = null!;
    public (Colour Home, Colour Away) KeeperColours => (keeperKits.Home.Kit.First, keeperKits.Away.Kit.First);

    public TeamDefinition Of(Team team) => team == Game.TeamA ? Home : Away;
    public static Texture LogoOf(TeamDefinition team) => TeamLooks.Here.Crest(team);
    public static int Captain(Team team) => Database.Players?.GetTeamCaptainId(team.ID) ?? 0;

    public void Read(GameInfo info)
    {
        (Home, Away) = (Find(info.HomeTeamId), Find(info.AwayTeamId));
        Screens.Score.SetHomeTeam(Home);
        Screens.Score.SetAwayTeam(Away);
        Screens.Score.SetTeamRectWidth();
        Screens.Result.SetTeams(Home, Away, LogoOf(Home), LogoOf(Away));
        Screens.Pause.SetTeams(Home, Away);
        Game.Scoreboards.PaintOverPitch();

        TeamDefinition Find(int id) => Competitions.Team(info.GameType, id) ?? throw new InvalidOperationException($"there is no team {id}");
    }

    /// <summary>
    /// Each goalkeeper wears the kit that his club has bought, or a random one, but never one that resembles another kit on the pitch.
    /// </summary>
    private void ChooseKeeperKits()
    {
        TeamDatabase teams = Database.Teams!;
        (KitRecipe home, KitRecipe away) = (Home.Worn(TeamSide.Home), Away.Worn(TeamSide.Away));
        (int one, int other) = DrawnKeeperKits ??= Draw();
        TeamJersey[] all = teams.GoalieJerseys;
        (TeamJersey first, TeamJersey second) = (all[one % all.Length], all[other % all.Length]);
        TeamJersey? guest = TeamLooks.Here.KeeperKit(Away);
        first = teams.DistinctGoalieJersey(TeamLooks.Here.KeeperKit(Home) ?? first, guest, home, away);
        keeperKits = (first, teams.DistinctGoalieJersey(guest ?? second, first, home, away));

        (int, int) Draw()
        {
            teams.GetRandomGoalieJersey(out int home, -1, PlayerGeneration.Second);
            teams.GetRandomGoalieJersey(out int away, home, PlayerGeneration.Second);
            return (home, away);
        }
    }

    /// <param name="created">Called once for each team.</param>
    public void CreateTeams(GameInfo info, Action created)
    {
        Game.TeamA.SetIsPlayerControlled(info.HomeTeamIsPc); // set both first, because each team asks who controls its opponent
        Game.TeamB.SetIsPlayerControlled(info.AwayTeamIsPc);
        ChooseKeeperKits();
        foreach (Team team in BothTeams) Create(team, info, created);
    }

    private void Create(Team team, GameInfo info, Action created)
    {
        bool home = team == Game.TeamA;
        TeamDefinition definition = Of(team);
        FieldSide half = home == Game.EndsAreChanged ? FieldSide.Right : FieldSide.Left;
        team.Setup(definition.ID, home ? TeamSide.Home : TeamSide.Away, half);
        team.SetBranka(Stad?.Branka((int)half));
        team.CreatePlayers(new SquadOrder(definition, Stad?.StadiumEntryPosition((int)half) ?? default)
        {
            Player = Game.PlayerTemplate,
            Goalkeeper = info.SpecialMode == SpecialMode.NoGoalies ? Game.DummyBrankarTemplate : Game.BrankarTemplate,
            GoalieJersey = home ? keeperKits.Home : keeperKits.Away,
            Jersey = TeamLooks.Here.Kit(definition, team.TeamSide),
            CaptainId = Captain(team),
        }, _ => created());
    }
}
