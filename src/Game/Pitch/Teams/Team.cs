namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>One team on the pitch: its squad, the half it defends, its kit and its AI.</summary>
public sealed partial class Team : Component
{
    private SoccerPlayer?[] players = [];

    public TeamGeneration Generation { get; init; } = TeamGeneration.Second;
    /// <summary>The match or level being played.</summary>
    public ITeamGame? Game { get; set; }
    public AITeamFormation? AiFormation { get; set; }
    /// <summary>The user plays this team.</summary>
    public bool IsPlayerControlled { get; private set; }
    public void SetIsPlayerControlled(bool pc) => IsPlayerControlled = pc;

    public int ID { get; private set; }
    public TeamSide TeamSide { get; set; }
    public FieldSide FieldSide { get; set; }
    public TeamAIBase? TeamAI { get; private set; }
    /// <summary>The goal this team defends.</summary>
    public Branka? Branka { get; private set; }
    public void SetBranka(Branka? b) => Branka = b;

    public bool IsPlaying { get; private set; }

    /// <summary>The goalkeeper first, then the positions of the formation in order. Entries may be null.</summary>
    public SoccerPlayer?[] Players
    {
        get => players;
        set
        {
            players = value;
            if (value.Length > 0) TeamAI?.OnPlayerSetup();
        }
    }

    public int PlayerCount => players.Length;
    public SoccerPlayer? Brankar => players.Length > 0 ? players[0] : null;
    public void SetBrankar(SoccerPlayer? b) => players[0] = b;

    protected override void Awake()
    {
        TeamAI = Get<TeamAIBase>();
        TeamAI?.Setup(this);
    }

    public void Setup(int teamId, TeamSide side, FieldSide fieldSide)
    {
        (ID, TeamSide, FieldSide) = (teamId, side, fieldSide);
        TeamAI?.SetupRegions();
    }

    /// <summary>Called whenever play starts. Players and AI only start once.</summary>
    public void StartPlaying()
    {
        Game?.ShowPlayerSelector();
        if (IsPlaying) return;
        IsPlaying = true;
        foreach (SoccerPlayer? p in players) p?.StartPlaying();
        TeamAI?.InitAI();
    }

    // ---------------------------------------------------------------- questions

    /// <summary>Also true while the ball is free, if this team touched it last.</summary>
    public bool HasBall => Ball.Instance is { } ball && (ball.Owner ?? ball.PreviousOwner)?.ParentTeam is { } team && team == this;

    public SoccerPlayer? GetPlayer(int index) => (uint)index < (uint)players.Length ? players[index] : null;
    public SoccerPlayer? GetPlayerByID(int id) => Array.Find(players, p => p?.ID == id);

    /// <summary>Of two equally close players, the one listed first.</summary>
    public SoccerPlayer? GetClosestPlayer(Vector3 refPosition, SoccerPlayer? skipPlayer = null, bool includeGoalkeeper = false)
    {
        SoccerPlayer? closest = null;
        float least = float.MaxValue;
        foreach (SoccerPlayer? p in players)
        {
            if (p == null || p == skipPlayer || (!includeGoalkeeper && p.Type == FieldObjectType.Goalkeeper)) continue;
            float distance = Vector3.DistanceSquared(p.Position, refPosition);
            if (distance < least) (closest, least) = (p, distance);
        }
        return closest;
    }

    /// <summary>Simply the first player who fits.</summary>
    public SoccerPlayer? GetRandomPlayer(SoccerPlayer? skipPlayer = null, bool includeGoalkeeper = false) =>
        Array.Find(players, p => p != null && p != skipPlayer && (includeGoalkeeper || p.Type != FieldObjectType.Goalkeeper));

    // ---------------------------------------------------------------- who takes what

    private int previousShooterIndex = -1;

    public SoccerPlayer? GetKickoffPlayer() => GetPlayer(players.Length - 1);
    public SoccerPlayer? GetCornerKickShooter() => GetPlayer(players.Length - 1);

    public void ResetPenaltyShooters() => previousShooterIndex = -1;

    /// <summary>From the last player down to the goalkeeper, and then again. A dummy cannot kick.</summary>
    public SoccerPlayer? GetPenaltyShooter()
    {
        int last = Brankar is { IsDummy: true } ? 1 : 0;
        previousShooterIndex = previousShooterIndex <= last ? players.Length - 1 : previousShooterIndex - 1;
        return GetPlayer(previousShooterIndex);
    }

    // ---------------------------------------------------------------- equality: by side, so that any two objects for the home team are equal

    public static bool operator ==(Team? a, Team? b) => ReferenceEquals(a, b) || (a is not null && b is not null && a.TeamSide == b.TeamSide);
    public static bool operator !=(Team? a, Team? b) => !(a == b);
    public bool Equals(Team? other) => other is not null && this == other;
    public override bool Equals(object? other) => Equals(other as Team);
    public override int GetHashCode() => 391 + (int)TeamSide;
}
