namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>One side on the pitch: its squad, the half it defends, its kit and its thinking.</summary>
public sealed partial class Team : Component
{
    private SoccerPlayer?[] players = [];

    public TeamGeneration Generation { get; init; } = TeamGeneration.Second;
    /// <summary>The match or level.</summary>
    public ITeamGame? Game { get; set; }
    public AITeamFormation? AiFormation { get; set; }
    /// <summary>The user's side.</summary>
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

    /// <summary>The goalkeeper first, then the formation's places in their order. Places may be empty.</summary>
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

    /// <summary>At every start of play; players and thinking start only once.</summary>
    public void StartPlaying()
    {
        Game?.ShowPlayerSelector();
        if (IsPlaying) return;
        IsPlaying = true;
        foreach (SoccerPlayer? p in players) p?.StartPlaying();
        TeamAI?.InitAI();
    }

    // ---------------------------------------------------------------- questions

    /// <summary>Also while a ball that this team touched last is free.</summary>
    public bool HasBall => Ball.Instance is { } ball && (ball.Owner ?? ball.PreviousOwner)?.ParentTeam is { } team && team == this;

    public SoccerPlayer? GetPlayer(int index) => (uint)index < (uint)players.Length ? players[index] : null;
    public SoccerPlayer? GetPlayerByID(int id) => Array.Find(players, p => p?.ID == id);

    /// <summary>Of two equally near the one with the lower place.</summary>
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

    /// <summary>Anybody: the first who fits.</summary>
    public SoccerPlayer? GetRandomPlayer(SoccerPlayer? skipPlayer = null, bool includeGoalkeeper = false) =>
        Array.Find(players, p => p != null && p != skipPlayer && (includeGoalkeeper || p.Type != FieldObjectType.Goalkeeper));

    // ---------------------------------------------------------------- who takes what

    private int previousShooterIndex = -1;

    public SoccerPlayer? GetKickoffPlayer() => GetPlayer(players.Length - 1);
    public SoccerPlayer? GetCornerKickShooter() => GetPlayer(players.Length - 1);

    public void ResetPenaltyShooters() => previousShooterIndex = -1;

    /// <summary>From the last place down to the goalkeeper, then anew. A dummy cannot kick.</summary>
    public SoccerPlayer? GetPenaltyShooter()
    {
        int last = Brankar is { IsDummy: true } ? 1 : 0;
        previousShooterIndex = previousShooterIndex <= last ? players.Length - 1 : previousShooterIndex - 1;
        return GetPlayer(previousShooterIndex);
    }

    // ---------------------------------------------------------------- equality: home is home, whichever object speaks for it

    public static bool operator ==(Team? a, Team? b) => ReferenceEquals(a, b) || (a is not null && b is not null && a.TeamSide == b.TeamSide);
    public static bool operator !=(Team? a, Team? b) => !(a == b);
    public bool Equals(Team? other) => other is not null && this == other;
    public override bool Equals(object? other) => Equals(other as Team);
    public override int GetHashCode() => 391 + (int)TeamSide;
}
