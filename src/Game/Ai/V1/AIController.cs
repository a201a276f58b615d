using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai.V1;

/// <summary>
/// The AI of one player of the first generation. In his turn he weighs every cell of his own grid by ball, team-mates and opponents, and chooses one.
/// <see cref="RegionPlayer"/> then acts on it. What counts how much is in the Weights file.
/// </summary>
public sealed partial class AIController : Component
{
    // While the ball is between these columns, a player attacks if his team has it.
    private const int HomeFieldDefenseBoundary = 14;
    private const int AwayFieldDefenseBoundary = 28;

    private readonly Region?[] cells = new Region?[1200];
    private Region?[] bestRegions = [];
    private AISettings settings = new();
    private RegionMarks<AIController>? marks;

    // Values of the current turn.
    private Regions grid = null!;
    private Ball ball = null!;
    private Region ballCell = Region.Invalid, here = Region.Invalid;
    private bool isAttacking;

    public RegionPlayer ParentPlayer { get; private set; } = null!;
    public ReadOnlySpan<Region?> BestRegions => bestRegions;
    public Region? BestRegion { get; private set; }
    /// <summary>In frames.</summary>
    public long NextUpdate { get; private set; } = -1;
    public long LastUpdate { get; private set; } = -1;
    public void SetUpdated(long now, long next) => (LastUpdate, NextUpdate) = (now, next);

    private Team Team => ParentPlayer.ParentTeam!;
    private Team? Opponents => Team.Game?.OtherTeam(Team);
    private FieldSide Side => Team.FieldSide;
    /// <summary>The direction of the attacked goal along x.</summary>
    private int Ahead => Side.Attack();
    private int FromOwnGoal(int x) => Side == FieldSide.Left ? x : grid.NumRegionsX - 1 - x;

    protected override void Awake() => ParentPlayer = Get<RegionPlayer>()!;

    public void Setup(AI ai)
    {
        settings = ai.GetSettingsForPosition(ParentPlayer.Role);
        bestRegions = new Region?[Math.Max(3, ai.NumBestRegions)];
        (NextUpdate, LastUpdate) = (-1, -1);
    }

    /// <summary>In cells.</summary>
    public int DistanceToBall => ParentPlayer.HasBall ? 0
        : ParentPlayer.Regions is { } own && Ball.Instance is { } b && own.WorldPosToRegion(b.Position) is { IsValid: true } there
            && ParentPlayer.RegionByPos is { IsValid: true } me ? Region.Manhattan(there, me) : int.MaxValue;

    public void DoUsingWeights()
    {
        if (BestRegion is { } chosen) ParentPlayer.GiveNextRegion(chosen);
    }

    /// <param name="taken">Cells that are locked there belong to somebody else.</param>
    public void DoWeights(RegionMarks<AIController>? taken)
    {
        BestRegion = null;
        if (ParentPlayer is not { Type: FieldObjectType.FieldPlayer, Regions: { } own } || Team.Game is not { IsPlaying: true }) return;
        if (Ball.Instance is not { } b || ParentPlayer.RegionByPos is not { IsValid: true } at) return;
        (grid, ball, here, marks) = (own, b, at, taken);
        ballCell = grid.WorldPosToRegion(ball.Position);
        isAttacking = Attacks();
        grid.ClearAll();
        WeighOwnRoom();
        WeighTeammates();
        WeighOpponents();
        WeighGoal();
        if (ballCell.IsValid && !ball.HasOwner) WeighLooseBall();
        Choose();
    }

    private bool Attacks()
    {
        if (ParentPlayer.HasBall) return true;
        if (!ballCell.IsValid) return false;
        if (ball.Owner is { Type: FieldObjectType.Goalkeeper } keeper) return keeper.BallInHands == Team.HasBall;
        int x = ballCell.X;
        return Side == FieldSide.Left
            ? x > AwayFieldDefenseBoundary || (x >= HomeFieldDefenseBoundary && Team.HasBall)
            : x < HomeFieldDefenseBoundary || (x <= AwayFieldDefenseBoundary && Team.HasBall);
    }

    private void Choose()
    {
        RegionFactory factory = grid.RegionFactory!;
        bool high = isAttacking == (Side == FieldSide.Left);
        int refX = (high ? factory.AwayGoalRefPoint : factory.HomeGoalRefPoint) % grid.NumRegionsX;
        if (!grid.GetBestRegions(refX, here.Y, ParentPlayer.HasBall, isAttacking, Side, bestRegions)) return;
        int equal = 1;
        while (equal < 3 && bestRegions[equal] is { } next && next.Weight == bestRegions[0]!.Weight) equal++;
        BestRegion = bestRegions[equal == 1 ? 0 : Random.Range(0, equal)];
    }

    // ---------------------------------------------------------------- how cells are marked

    private bool IsFree(Region cell) => marks == null || !marks.RegionIsLocked(cell.Index);
    private bool Has(Region cell, RegionFlags flag) => grid.CheckFlag(cell.Index, flag);
    private bool IsMine(Region cell) => Has(cell, RegionFlags.MOVERANGE_FLAG);

    private void Add(Region cell, int weight, RegionFlags flag = RegionFlags.None)
    {
        cell.Weight += weight;
        grid.SetFlag(cell.Index, flag);
    }

    /// <summary>Adds to cells where he may go and nobody else is going.</summary>
    private void AddMine(int count, int weight, RegionFlags flag)
    {
        foreach (Region? cell in cells.AsSpan(0, count))
            if (cell != null && IsMine(cell) && IsFree(cell)) Add(cell, weight, flag);
    }

    private static Heading HeadingBetween(Vector3 from, Vector3 to) => Regions.AngleToHeading(Mathx.Repeat(Mathx.YawOf(to - from), 360));
}
