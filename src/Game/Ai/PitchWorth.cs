using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>What each cell of the pitch is worth to the team: where to shoot, whom to pass to, where the loose ball is.</summary>
internal sealed class PitchWorth(AiTestTeam team) : TeamThought(team)
{
    // The opponents' goal, for the carrier.
    private const int EnemyGoalDistance = 9; // columns from which it is worth anything; it is worth more the closer he is
    private const int GoalWeight = 75;
    private const int GoalWeightDecrease = 5; // from one of its cells to the next
    private const int BlockedShot = -20;
    private const int WingRows = 3; // a carrier more rows beside the goal than this counts as farther away
    private const int GoalkeeperWeight = -25;
    private const int BallWeight = 50;
    private const int CarrierWeight = -15;
    private const int EnemyOnTeammateWeight = -15; // for a team-mate with an opponent close by
    private const int NeighbouringRegionsTeam = 2; // rings of cells around a team-mate that he changes
    private const int NeighbouringRegionsEnemy = 2; // the same for an opponent
    /// <summary>A pass into the run of a team-mate counts if he is at least this many cells away.</summary>
    private const int DistanceFromBallOwner = 12;
    private const float TeammateTooCloseDistance = 35;
    // Moves play forward.
    private const float DistRegionMult = 0.5f;
    private const int NeighbouringRegionFree = 10;

    private const RegionFlags Occupied = RegionFlags.TEAMON_FLAG | RegionFlags.TEAMNEIGHBOUR_FLAG;
    private const RegionFlags NearEnemy = RegionFlags.ENEMYGOALKEEPER_FLAG | RegionFlags.ENEMYON_FLAG | RegionFlags.ENEMYNEIGHBOUR_FLAG;

    public Regions Grid { get; set; } = null!;
    /// <summary>The cells in which the left goal and the right one stand.</summary>
    private Region homeSortRefRegion = Region.Invalid, awaySortRefRegion = Region.Invalid;
    /// <summary>Reused by every search for the cells between two others.</summary>
    private readonly Region?[] neighbouringRegions = new Region?[256];
    private Region?[] bestRegions = [];

    public Region OwnGoal => Side == FieldSide.Left ? homeSortRefRegion : awaySortRefRegion;
    private Region AttackedGoal => Side == FieldSide.Left ? awaySortRefRegion : homeSortRefRegion;

    public Region? BestRegion { get; private set; }

    /// <summary>Divides the pitch into cells, as the stadium defines them.</summary>
    public void InitRegions(RegionFactory factory)
    {
        Grid.Setup(factory);
        homeSortRefRegion = Grid.IndexToRegion(factory.HomeGoalRefPoint, FieldSide.Left);
        awaySortRefRegion = Grid.IndexToRegion(factory.AwayGoalRefPoint, FieldSide.Left);
    }

    private static int GetPlayerWeight(bool isTeammate, TeamPositionType posType) => posType switch
    {
        TeamPositionType.Attacker => isTeammate ? 35 : -25,
        TeamPositionType.Midfielder => isTeammate ? 25 : -30,
        TeamPositionType.Defender => isTeammate ? 15 : -35,
        _ => isTeammate ? 25 : -25,
    };

    /// <summary>Columns between a cell and the goal line that the team attacks.</summary>
    public int Ahead(int x) => Side == FieldSide.Left ? Grid.NumRegionsX - 1 - x : x;

    /// <summary>A weight that fades in n steps over the rings around its cell.</summary>
    private static int Graded(int weight, int n, int ring) => weight - weight / n * ring;

    private static int Ring(int dx, int dy) => Math.Max(Math.Abs(dx), Math.Abs(dy));

    public void DoWeights()
    {
        if (Grid.Count == 0) return;
        Grid.ClearAll();
        BallOwner? owner = Ball!.Owner;
        Vector3 carrierAt = owner?.Position ?? default;
        Region carrier = HasBall && owner != null ? Grid.WorldPosToRegion(carrierAt) : Region.Invalid;

        bool goalInReach = carrier.IsValid && WeighGoal(carrier);
        if (carrier.IsValid) WeighGoalkeeper();
        WeighOpponents();
        foreach (AiTestPlayer player in Men)
            if (player.Type != FieldObjectType.Goalkeeper) WeighTeammate(player, carrier, carrierAt);
        if (goalInReach) WeighShotLines(carrier);
        if (owner == null) WeighLooseBall(Ball);

        if (HasBall) Grid.DistRegionWeights(AttackedGoal.X, DistRegionMult, Side, NeighbouringRegionFree);
        Team.OnRegionsChanged(Team);
    }

    /// <summary>Returns false if the carrier is too far away to think of a shot.</summary>
    private bool WeighGoal(Region carrier)
    {
        // From the wing the goal is farther away than it looks.
        int distance = Ahead(carrier.X) + Math.Max(0, Math.Abs(carrier.Y - AttackedGoal.Y) - WingRows);
        if (distance > EnemyGoalDistance || (Ball!.Owner is AiTestPlayer shooter && !shooter.Shots.TriesFrom(distance))) return false;
        float near = 1 - (float)distance / EnemyGoalDistance;
        int weight = GoalWeight + (int)MathF.Round(6 * EnemyGoalDistance * MathF.Sin(near * MathF.PI / 2));
        int[] goal = Grid.GoalIndexes(Side);
        for (int i = 0; i < goal.Length; i++)
        {
            if (i % 2 == 1) weight -= GoalWeightDecrease;
            Grid.Weights[goal[i]] += weight;
            Grid.Flags[goal[i]] |= RegionFlags.GOAL_FLAG;
        }
        return true;
    }

    private void WeighGoalkeeper()
    {
        if (Opponents!.GoalKeeper is not { } keeper || Grid.WorldPosToRegion(keeper.Spot) is not { IsValid: true } at) return;
        Grid.Flags[at.Index] |= RegionFlags.ENEMYON_FLAG | RegionFlags.ENEMYGOALKEEPER_FLAG;
        Grid.Weights[at.Index] += GoalkeeperWeight;
        foreach (int i in Around(at, NeighbouringRegionsEnemy))
        {
            Grid.Flags[i] |= RegionFlags.ENEMYGOALKEEPER_FLAG;
            Grid.Weights[i] += Graded(GoalkeeperWeight, NeighbouringRegionsEnemy + 1, RingOf(i, at));
        }
    }

    private void WeighOpponents()
    {
        Span<int> weights = Grid.Weights;
        Span<RegionFlags> flags = Grid.Flags;
        foreach (AiTestPlayer enemy in Opponents!.Men)
        {
            if (enemy.Type == FieldObjectType.Goalkeeper || Grid.WorldPosToRegion(enemy.Spot) is not { IsValid: true } at) continue;
            if (enemy.HasBall)
            {
                flags[at.Index] |= RegionFlags.ENEMYWITHBALL_FLAG;
                weights[at.Index] += BallWeight;
                continue;
            }
            int weight = GetPlayerWeight(false, enemy.PositionType);
            flags[at.Index] |= RegionFlags.ENEMYON_FLAG;
            weights[at.Index] += weight;
            foreach (int i in Around(at, NeighbouringRegionsEnemy))
            {
                if ((flags[i] & NearEnemy) != 0) continue; // a cell only counts the first opponent who covers it
                flags[i] |= RegionFlags.ENEMYNEIGHBOUR_FLAG;
                weights[i] += Graded(weight, NeighbouringRegionsEnemy + 1, RingOf(i, at));
            }
        }
    }

    private void WeighTeammate(AiTestPlayer player, Region carrier, Vector3 carrierAt)
    {
        if (Grid.WorldPosToRegion(player.Spot) is not { IsValid: true } at) return;
        // A pass to him only counts as an attack from his place in attack onwards. For defenders it never does.
        int attackLine = player.PositionType != TeamPositionType.Defender && player.AttackRegion is { IsValid: true } attack
            ? Ahead(attack.X) : -1;
        if (player.HasBall) WeighAroundCarrier(at, WeighOwnCell(player, at, CarrierWeight, RegionFlags.TEAMWITHBALLON_FLAG, attackLine), attackLine);
        else
        {
            int weight = WeighOwnCell(player, at, GetPlayerWeight(true, player.PositionType), RegionFlags.TEAMON_FLAG, attackLine);
            bool isClose = carrier.IsValid && Vector3.Distance(carrierAt, player.Spot) <= TeammateTooCloseDistance;
            WeighAroundMate(at, weight, isClose ? NeighbouringRegionsTeam - 1 : NeighbouringRegionsTeam, carrier, attackLine);
        }
    }

    /// <returns>What he is worth there, to be used for the cells around him.</returns>
    private int WeighOwnCell(AiTestPlayer player, Region at, int weight, RegionFlags who, int attackLine)
    {
        ref RegionFlags flags = ref Grid.Flags[at.Index];
        flags |= who;
        if ((flags & RegionFlags.GOAL_FLAG) != 0) return weight;
        if ((flags & RegionFlags.ENEMYON_FLAG) != 0)
            weight += EnemyOnTeammateWeight * (player.PositionType == TeamPositionType.Defender ? 2 : 1);
        Grid.Weights[at.Index] += weight;
        if (attackLine >= Ahead(at.X)) flags |= RegionFlags.TEAMONOFFENSEPOSITION;
        return weight;
    }

    private void WeighAroundCarrier(Region at, int weight, int attackLine)
    {
        foreach (int i in Around(at, 1))
        {
            if (!MayGetBall(ref Grid.Flags[i], i % Grid.NumRegionsX, attackLine)) continue;
            Grid.Flags[i] |= RegionFlags.TEAMNEIGHBOURWITHBALL_FLAG;
            Grid.Weights[i] = Graded(weight, NeighbouringRegionsTeam, RingOf(i, at));
        }
    }

    /// <summary>
    /// The cells around a team-mate are worth a pass: fully if they are closer to the carrier, or in front of a distant team-mate who can run there;
    /// otherwise less, the farther they are from him.
    /// </summary>
    private void WeighAroundMate(Region at, int weight, int radius, Region carrier, int attackLine)
    {
        Span<int> weights = Grid.Weights;
        Span<RegionFlags> flags = Grid.Flags;
        Region goal = Opponents!.PitchWorth.OwnGoal;
        bool inPenaltyArea = carrier.IsValid && Grid.IsInPenaltyArea(at, Side.Other());
        int toCarrier = carrier.IsValid ? Region.Manhattan(at, carrier) : 0, toGoal = Region.Manhattan(at, goal) - 1;
        foreach (int i in Around(at, radius))
        {
            int x = i % Grid.NumRegionsX, y = i / Grid.NumRegionsX, ring = Ring(x - at.X, y - at.Y);
            if (!MayGetBall(ref flags[i], x, attackLine)) continue;
            bool closer = carrier.IsValid && (inPenaltyArea
                ? Math.Abs(x - goal.X) + Math.Abs(y - goal.Y) < toGoal
                : Math.Abs(x - carrier.X) + Math.Abs(y - carrier.Y) < toCarrier);
            int graded = Graded(weight, NeighbouringRegionsTeam + 1, ring);
            if ((flags[i] & Occupied) != 0 && weights[i] >= (closer ? weight : graded)) continue;
            flags[i] |= RegionFlags.TEAMNEIGHBOUR_FLAG;

            bool inner = y >= 3 && y <= Grid.NumRegionsY - 4 && x >= 1 && x <= Grid.NumRegionsX - 2;
            bool intoTheRun = !inPenaltyArea && carrier.IsValid && toCarrier >= DistanceFromBallOwner && Ahead(x) < Ahead(at.X);
            if (inner && (intoTheRun || closer)) weights[i] = weight;
            else weights[i] = ring == 2 && inPenaltyArea && toCarrier < 7 ? graded / 2 : graded;
        }
    }

    /// <summary>Nobody passes into a goal. A pass beyond the attack line counts as an attack.</summary>
    private bool MayGetBall(ref RegionFlags cell, int x, int attackLine)
    {
        if ((cell & RegionFlags.GOAL_FLAG) != 0) return false;
        if (attackLine >= Ahead(x)) cell |= RegionFlags.TEAMONOFFENSEPOSITION;
        return true;
    }

    /// <summary>An opponent in the way makes a cell of the goal worth less.</summary>
    private void WeighShotLines(Region carrier)
    {
        foreach (int goal in Grid.GoalIndexes(Side))
        {
            if (Grid.CheckFlag(goal, RegionFlags.ENEMYNEIGHBOUR_FLAG)) continue;
            int n = Grid.Trajectory(carrier, Grid.IndexToRegion(goal, FieldSide.Left), neighbouringRegions);
            for (int i = 0; i < n; i++)
            {
                if (!Grid.CheckFlag(neighbouringRegions[i]!.Index, RegionFlags.ENEMYON_FLAG)) continue;
                Grid.Flags[goal] |= RegionFlags.ENEMYFOV_FLAG;
                Grid.Weights[goal] += BlockedShot;
                break;
            }
        }
    }

    private void WeighLooseBall(Ball ball)
    {
        if (Grid.WorldPosToRegion(ball.Position) is not { IsValid: true } at) return;
        bool moving = ball.IsMovingAI;
        int weight = BallWeight + (HasBall ? ball.IsPassed ? 50 : 0 : ball.IsPassed ? 0 : 25);
        Region target = Grid.WorldPosToRegion(ball.Target);
        if (!moving || ball.HriskoHit || !target.IsValid || target.Index == at.Index)
        {
            Grid.Flags[at.Index] |= RegionFlags.BALL_CURRENT;
            Grid.Weights[at.Index] += moving ? weight : weight + 25;
            return;
        }
        int n = Grid.Trajectory(at, target, neighbouringRegions);
        for (int i = 0; i < n; i++)
        {
            bool last = i == n - 1;
            Grid.Flags[neighbouringRegions[i]!.Index] |= last ? RegionFlags.BALL_TARGET : RegionFlags.BALL_TRAJECTORY;
            Grid.Weights[neighbouringRegions[i]!.Index] += last ? weight + 25 : weight;
        }
    }

    /// <summary>The cell that the carrier should play to, or null. Shots and attacking passes come before everything else.</summary>
    public Region? GetBestRegion(Region current, AiTestPlayer player)
    {
        DoWeights(); // PERF: only when a carrier asks
        int count = (180 + player.Decisions - 1) / player.Decisions;
        if (bestRegions.Length != count) bestRegions = new Region?[count];
        BestRegion = null;
        int column = (HasBall ? AttackedGoal : OwnGoal).X;
        if (!Grid.GetBestRegions(column, current.Y, Side, current, player.BallHandling, bestRegions)) return null;

        int found = 0;
        while (found < count && bestRegions[found] != null) found++;
        for (int i = 0; i < found && BestRegion == null; i++)
            if ((Grid.FlagsFor(bestRegions[i]!.Index) & (RegionFlags.GOAL_FLAG | RegionFlags.TEAMONOFFENSEPOSITION)) != 0)
                BestRegion = bestRegions[i];
        return BestRegion ??= bestRegions[Random.Range(0, found)];
    }

    /// <summary>A random cell of the attacked goal. The more a cell is worth, the likelier it is. −1 if none is worth anything.</summary>
    public int ChooseGoalCell()
    {
        Team.GoalChoice!.Clear();
        foreach (int i in Grid.GoalIndexes(Side))
            if (Grid.Weights[i] >= 1) Team.GoalChoice.AddItem(i, Grid.Weights[i]);
        Team.GoalChoice.AfterClear();
        return Team.GoalChoice.GetRandomItem();
    }

    // ---------------------------------------------------------------- cells around a cell

    private int RingOf(int index, Region centre) => Ring(index % Grid.NumRegionsX - centre.X, index / Grid.NumRegionsX - centre.Y);

    /// <summary>Indexes of the square block around a cell, without the cell itself.</summary>
    private BlockOfCells Around(Region centre, int radius) => new(centre, radius, Grid.NumRegionsX, Grid.NumRegionsY);

    private ref struct BlockOfCells
    {
        private readonly int centre, columns, lowY, highX, highY;
        private int x, y;

        public BlockOfCells(Region c, int radius, int columns, int rows)
        {
            (centre, this.columns) = (c.Index, columns);
            (x, highX) = (Math.Max(0, c.X - radius), Math.Min(columns - 1, c.X + radius));
            (lowY, highY) = (Math.Max(0, c.Y - radius), Math.Min(rows - 1, c.Y + radius));
            y = lowY - 1;
        }

        public readonly BlockOfCells GetEnumerator() => this;
        public readonly int Current => x + y * columns;

        public bool MoveNext()
        {
            do
            {
                if (++y <= highY) continue;
                y = lowY;
                x++;
            }
            while (x <= highX && Current == centre);
            return x <= highX;
        }
    }
}
