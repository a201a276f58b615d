using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>Makes a player out of a body: adds all components to the object and returns the player among them.</summary>
public delegate SoccerPlayer PlayerTemplate(SceneObject body);

/// <summary>Who comes onto the pitch, and in which kit.</summary>
public sealed record SquadOrder(TeamDefinition Team, Vector3 StartPosition)
{
    public PlayerTemplate? Player { get; init; }
    public PlayerTemplate? Goalkeeper { get; init; }
    public TeamJersey? GoalieJersey { get; init; }
    /// <summary>By default the team's home kit.</summary>
    public TeamJersey? Jersey { get; init; }
    public int CaptainId { get; init; }
}

/// <summary>Builds the squad one player per frame, so that the loading screen can move.</summary>
public sealed partial class Team
{
    public bool IsCreatingPlayers { get; private set; }
    public TeamDefinition? TeamDefinition { get; private set; }
    public TeamJersey? Jersey { get; private set; }
    private TeamJersey? goalieJersey;

    /// <summary>The colour of a player's shirt. Marks and labels that stand for him use it, too.</summary>
    public Colour? ShirtOf(BallOwner man) => WornBy(man)?.Kit.First;

    private TeamJersey? WornBy(BallOwner man) => man.Type == FieldObjectType.Goalkeeper && goalieJersey != null ? goalieJersey : Jersey;

    /// <summary>Does nothing while a squad is being built.</summary>
    public void CreatePlayers(SquadOrder order, Action<Team>? finished = null)
    {
        if (IsCreatingPlayers) return;
        IsCreatingPlayers = true;
        AiFormation ??= AITeamFormation.Of(order.Team.ID);
        players = new SoccerPlayer?[AiFormation.NumPositions];
        TeamDefinition = order.Team;
        (Jersey, goalieJersey) = (order.Jersey ?? order.Team.HomeJersey, order.GoalieJersey);
        Run(BuildSquad(order, AiFormation, finished));
    }

    private IEnumerator<Wait> BuildSquad(SquadOrder order, AITeamFormation formation, Action<Team>? finished)
    {
        TeamPlayerDefinition[] squad = [.. Database.Players?.GetPlayersByTeamId(order.Team.ID) ?? []];
        int number = 1;
        if (order.Goalkeeper is { } goalkeeper)
        {
            yield return Wait.Frame;
            Create(goalkeeper, number, formation.FindPosition(TeamPositionType.Goalkeeper, TeamPositionSide.Unknown), squad, order);
            SetupBrankarByFieldSide();
        }
        foreach (TeamFormationPosition position in formation.Positions)
        {
            if (position.Type == TeamPositionType.Goalkeeper || order.Player is not { } template) continue;
            yield return Wait.Frame;
            SoccerPlayer player = Create(template, ++number, position, squad, order);
            player.SetAngle(0);
            player.SetPosition(order.StartPosition, useDefaultY: true);
        }
        ResetAnimSpeed();
        TeamAI?.SetupPlayers();
        IsCreatingPlayers = false;
        finished?.Invoke(this);
    }

    private SoccerPlayer Create(PlayerTemplate template, int number, TeamFormationPosition? position, TeamPlayerDefinition[] squad, SquadOrder order)
    {
        TeamPlayerDefinition? entry = squad.ElementAtOrDefault(number - 1);
        SoccerPlayer player = template(Object.AddChild(entry?.LastName ?? $"Player {number}"));
        players[number - 1] = player;
        player.SetupData(this, number, entry);
        Game?.SetupPlayer(player, ID, entry);
        if (position != null) player.SetupFormation(position, false);
        Dress(player, entry, order);
        return player;
    }

    /// <summary>Names and numbers that the user has changed override those of the squad list.</summary>
    private void Dress(SoccerPlayer player, TeamPlayerDefinition? entry, SquadOrder order)
    {
        if (player.Get<FigureRenderer>() == null) return;
        string name = "";
        int number = player.PlayerNumber;
        if (entry != null) (number, _, name) = TeamCustomizationProgress.Instance.NameOf(entry);
        bool captain = entry != null && entry.PlayerId == order.CaptainId;
        new Outfit(WornBy(player)!, Outfit.SkinOf(entry, order.Team, TeamSide), name, number, captain).PutOn(player);
    }
}
