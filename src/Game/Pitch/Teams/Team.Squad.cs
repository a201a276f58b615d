using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>Makes a body into a player: adds all components to the object and gives back the player among them.</summary>
public delegate SoccerPlayer PlayerTemplate(SceneObject body);

/// <summary>Who is to come onto the pitch, and in what.</summary>
public sealed record SquadOrder(TeamDefinition Team, Vector3 StartPosition)
{
    public PlayerTemplate? Player { get; init; }
    public PlayerTemplate? Goalkeeper { get; init; }
    public TeamJersey? GoalieJersey { get; init; }
    /// <summary>The team's home kit when nobody says otherwise.</summary>
    public TeamJersey? Jersey { get; init; }
    public int CaptainId { get; init; }
}

/// <summary>Builds the squad, one player a frame, so that a loading picture can move.</summary>
public sealed partial class Team
{
    public bool IsCreatingPlayers { get; private set; }
    public TeamDefinition? TeamDefinition { get; private set; }
    public TeamJersey? Jersey { get; private set; }
    private TeamJersey? goalieJersey;

    /// <summary>What one of its men wears; the marks and plates that stand for him have it, too.</summary>
    public Colour? ShirtOf(BallOwner man) => WornBy(man)?.Kit.First;

    private TeamJersey? WornBy(BallOwner man) => man.Type == FieldObjectType.Goalkeeper && goalieJersey != null ? goalieJersey : Jersey;

    /// <summary>Ignored while a squad is being built.</summary>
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

    /// <summary>The user's own names and numbers come before the squad list's.</summary>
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
