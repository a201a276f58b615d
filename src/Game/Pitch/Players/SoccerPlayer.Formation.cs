namespace Corvane.Dravolin.Pitch.Players;

/// <summary>A player's identity, role and places on the pitch.</summary>
public partial class SoccerPlayer
{
    private TeamPlayerDefinition? playerDef;
    private TeamFormationPosition? aiFormationPosition;

    /// <summary>His entry in the squad list; null for the extras of a level.</summary>
    public TeamPlayerDefinition? Definition => playerDef;
    public override int ID => playerDef?.PlayerId ?? 0;

    public TeamPositionType PositionType { get; private set; }
    public TeamPositionSide SideType { get; private set; }
    public Vector3 DefaultFormationPosition { get; private set; }
    public Vector3 DefenseFormationPosition { get; private set; }
    public Vector3 OffenseFormationPosition { get; private set; }
    /// <summary>The grid cell of his place in attack.</summary>
    public Region? AttackRegion { get; private set; }

    public void SetupData(Team team, int playerNumber, TeamPlayerDefinition? definition)
    {
        ParentTeam = team;
        playerDef = definition;
        PlayerNumber = definition?.JerseyNumber ?? playerNumber;
    }

    public void SetupFormation(TeamFormationPosition position, bool resetPosition)
    {
        aiFormationPosition = position;
        ResetRegions3rdGen(resetPosition);
    }

    /// <summary>Works out his places for the half that his team defends now.</summary>
    public void ResetRegions3rdGen(bool resetPosition)
    {
        if (aiFormationPosition is not { } place) return;
        (PositionType, SideType) = (place.Type, place.Side);
        DefaultFormationPosition = OnOurSide(place.DefaultPosition);
        DefenseFormationPosition = OnOurSide(place.DefendingPosition);
        OffenseFormationPosition = OnOurSide(place.AttackingPosition);
        AttackRegion = ParentTeam!.TeamAI?.Regions?.WorldPosToRegion(OffenseFormationPosition);
        if (resetPosition) ResetPosition(false, 0);
    }

    private Vector3 OnOurSide(Vector3 place)
    {
        Vector3 world = ParentTeam!.Object.ToWorld(place);
        return ParentTeam.FieldSide == FieldSide.Left ? new Vector3(-world.X, world.Y, -world.Z) : world;
    }

    public virtual Vector3 GetPositionByLerp(float teamLerp) => DefaultFormationPosition;

    /// <summary>Puts him in his place.</summary>
    public virtual void ResetPosition(bool useLerp = false, float lerp = 0)
    {
        Controller.StopCharacter(stopNav: true);
        SetPosition(useLerp ? GetPositionByLerp(lerp) : DefaultFormationPosition, useDefaultY: true);
        cannotTackleTime = 0;
        IsPasee = false;
    }

    public virtual Region RegionByPosition(Vector3 pos) => ParentTeam?.TeamAI?.Regions?.WorldPosToRegion(pos) ?? Region.Invalid;
    public Region RegionByPos => RegionByPosition(Position);

    /// <summary>Close enough to the opponents' goal to consider a shot.</summary>
    public static bool IsInGoalRange(Region r, FieldSide side) =>
        r.Y is >= 4 and <= 20 && (side == FieldSide.Right ? r.X < 8 : r.X > 34);
}
