/*
 * Scores grid cells for one player: each Weigh method hands the weights and flags of one concern,
 * such as team-mates or the goal, to Add or AddMine. WeighOwnRoom has to run before WeighTeammates
 * and WeighOpponents, because they test MY_FOV and MOVESUBRANGE_FLAG, which it sets. Grid queries
 * share the buffer cells and return how many entries they filled, so these must be used up before
 * the next query. Column differences are multiplied by Ahead, so that one test serves both
 * directions of play.
 */
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai.V1;

/// <summary>What a cell is worth to him, and why.</summary>
public sealed partial class AIController
{
    private const int ViewDistance = 10; // cells
    private const int TargetRange = 3; // cells around his target that are worth more
    private const int OwnThird = 8; // columns
    private const int ReachWithBall = 4; // columns in which he looks for a place while he has the ball

    /// <summary>Weighs the cells of his own area that the team's lines leave to him, the way ahead in it, and his place.</summary>
    private void WeighOwnRoom()
    {
        int n = grid.GetRegionsInDirection(here,
            Regions.AngleToHeading(Mathx.Repeat(ParentPlayer.Object.Yaw, 360)), cells, ViewDistance, ViewDistance);
        foreach (Region? seen in cells.AsSpan(0, n)) grid.SetFlag(seen!.Index, RegionFlags.MY_FOV);

        // A negative limit means there is none. The limiting columns themselves are excluded: with
        // Ahead 1, lower 4 and upper 12, columns 5 to 11 remain.
        int upper = Team.GetFormationUpperY(ParentPlayer, !isAttacking), lower = Team.GetFormationLowerY(ParentPlayer, !isAttacking);
        // Only an attacker without the ball is held back by offside; -1 switches the test off.
        // Unlike the limits above, the offside column itself stays allowed.
        int offside = isAttacking && !ParentPlayer.HasBall ? Team.OffsideLineX() : -1;
        n = grid.GetRegionArea(ParentPlayer.MoveAreaStart, ParentPlayer.MoveAreaEnd, cells);
        foreach (Region? cell in cells.AsSpan(0, n))
        {
            int x = cell!.X;
            if (ParentPlayer.HasBall && Math.Abs(x - here.X) > ReachWithBall) continue;
            if ((upper >= 0 && Ahead * (x - upper) >= 0) || (lower >= 0 && Ahead * (x - lower) <= 0)) continue;
            if (offside >= 0 && Ahead * (x - offside) > 0) continue;
            grid.SetFlag(cell.Index, RegionFlags.MOVERANGE_FLAG);
            if (settings.UseMovementBoundaryRegions) Add(cell, WayWeight(x));
        }

        Region target = isAttacking ? ParentPlayer.AttackRegion : ParentPlayer.DefenseRegion;
        n = grid.GetNeighbouringRegions(target, cells, TargetRange);
        foreach (Region? cell in cells.AsSpan(0, n))
            if (IsMine(cell!)) Add(cell!, 25, RegionFlags.MOVESUBRANGE_FLAG);
    }

    /// <summary>Forward in attack, back in defence.</summary>
    private int WayWeight(int x)
    {
        // His present column counts as on the way. In attack, columns ahead give 50, or 75 in the
        // own third, and columns behind give 25, or 0 there. In defence, the way back gives 25, or
        // 50 in the own third.
        bool ownThird = FromOwnGoal(x) < OwnThird, onTheWay = (isAttacking ? Ahead : -Ahead) * (x - here.X) >= 0;
        if (!onTheWay) return ownThird ? 0 : 25;
        return (isAttacking ? 50 : 25) + (ownThird ? 25 : 0);
    }

    /// <summary>
    /// With the ball, team-mates are chances to pass. Without it, their cells and the ring around
    /// them lose worth, which keeps players apart.
    /// </summary>
    private void WeighTeammates()
    {
        foreach (SoccerPlayer? p in Team.Players)
        {
            if (p is not RegionPlayer { Type: FieldObjectType.FieldPlayer } mate || ReferenceEquals(mate, ParentPlayer)) continue;
            if (grid.WorldPosToRegion(mate.Position) is not { IsValid: true } at) continue;
            grid.SetFlag(at.Index, RegionFlags.TEAMON_FLAG);
            if (ParentPlayer.HasBall) WeighPass(mate, at);
            else
            {
                if (IsMine(at)) Add(at, -15);
                int n = grid.GetNeighbouringRegionsRing(at, cells, 1);
                foreach (Region? cell in cells.AsSpan(0, n)) Add(cell!, IsMine(cell!) ? -10 : 0, RegionFlags.TEAMNEIGHBOUR_FLAG);
            }
        }
    }

    /// <summary>A pass to his feet, or into his run if he is ahead.</summary>
    private void WeighPass(RegionPlayer mate, Region at)
    {
        // Passing within the own third costs 25, so a pass to feet gives 25 there instead of 50,
        // and one into a run 60 or 50 instead of 85 or 75.
        int back = FromOwnGoal(here.X) < OwnThird && FromOwnGoal(at.X) < OwnThird ? -25 : 0;
        Add(at, 50 + back);
        // Runs are weighed towards the opponents' goalkeeper, so without one, or with the mate out
        // of view, only the pass to his feet counts.
        if (!Has(at, RegionFlags.MY_FOV) || Opponents?.Brankar is not { } keeper) return;
        int away = Region.Manhattan(here, at), n = grid.GetRegionsInDirection(at, HeadingBetween(mate.Position, keeper.Position), cells, 5, 1);
        Region from = mate.MoveAreaStart, to = mate.MoveAreaEnd;
        foreach (Region? cell in cells.AsSpan(0, n))
        {
            if (cell!.X < Math.Min(from.X, to.X) || cell.X > Math.Max(from.X, to.X)
                || cell.Y < Math.Min(from.Y, to.Y) || cell.Y > Math.Max(from.Y, to.Y)) continue;
            int lead = Math.Abs(at.X - cell.X);
            // The longer the pass, the farther ahead it should land. For a mate 5 cells away, a
            // cell 3 columns from him gives 85 and one 2 columns from him 75.
            bool right = away < 4 ? lead < 3 : away <= 7 ? lead == 3 : lead >= 4;
            Add(cell, (right ? 85 : 75) + back, RegionFlags.TEAMFOV_FLAG);
        }
    }

    private void WeighOpponents()
    {
        foreach (SoccerPlayer? enemy in Opponents?.Players ?? [])
        {
            // A goalkeeper only counts here while he has the ball outside his hands.
            if (enemy is null || (enemy.Type == FieldObjectType.Goalkeeper && !(enemy.HasBall && !enemy.BallInHands))) continue;
            // The carrier weighs opponents wherever they are, the others only those on cells of
            // their own.
            if (grid.WorldPosToRegion(enemy.Position) is not { IsValid: true } at || !(ParentPlayer.HasBall || IsMine(at))) continue;
            grid.SetFlag(at.Index, RegionFlags.ENEMYON_FLAG);
            if (Team.HasBall && isAttacking) AvoidOpponent(at);
            else if (enemy.HasBall) AttackCarrier(enemy, at);
            else if (ballCell.IsValid) CutOff(at);
        }
    }

    private void AvoidOpponent(Region at)
    {
        Add(at, -15);
        for (int ring = 1; ring <= 2; ring++)
        {
            int n = grid.GetNeighbouringRegionsRing(at, cells, ring);
            foreach (Region? cell in cells.AsSpan(0, n))
                Add(cell!, ParentPlayer.HasBall || IsMine(cell!) ? ring == 1 ? -10 : -5 : 0, RegionFlags.ENEMYNEIGHBOUR_FLAG);
        }
    }

    /// <summary>Players close to the carrier attack him. The others stand between him and the goal.</summary>
    private void AttackCarrier(SoccerPlayer enemy, Region at)
    {
        grid.SetFlag(at.Index, RegionFlags.ENEMYWITHBALL_FLAG);
        if (Team.Brankar is not { } keeper) return;
        // Far takes both conditions: a carrier inside the target area is near, however many
        // columns away. Near players get 125 for his cell and 75 for those on his goal side; far
        // ones get 50 for either his cell or the path to the goalkeeper.
        bool isFar = !Has(at, RegionFlags.MOVESUBRANGE_FLAG) && Math.Abs(at.X - here.X) > 2;
        if (IsFree(at)) Add(at, isFar ? 50 : 125);
        if (!isFar) AddMine(grid.GetRegionsInDirection(at, HeadingBetween(enemy.Position, keeper.Position), cells, 1, 1),
            75, RegionFlags.ENEMYFOV_FLAG);
        else if (grid.WorldPosToRegion(keeper.Position) is { IsValid: true } goal)
            AddMine(grid.Trajectory(at, goal, cells), 50, RegionFlags.ENEMYTOGOALIE_FLAG);
    }

    /// <summary>Stands between an opponent and the ball, a step closer to the own goal.</summary>
    private void CutOff(Region at) => AddMine(grid.Trajectory(Behind(at), Behind(ballCell), cells), 25, RegionFlags.ENEMYTOBALL_FLAG);

    /// <summary>
    /// The clamp keeps the column on the grid, so a cell at the own end is its own answer. The row
    /// isn't checked, so the cell passed in must be valid.
    /// </summary>
    private Region Behind(Region cell) => grid[Math.Clamp(cell.X - Ahead, 0, grid.NumRegionsX - 1), cell.Y]!;

    private void WeighGoal()
    {
        // This is 0 in the last column. With a GoalWeight of 150 and 4 columns to go, a goal cell
        // gives 130, and the two in front of it 125 and 120.
        int away = grid.NumRegionsX - 1 - FromOwnGoal(here.X);
        if (away > OwnThird || !ParentPlayer.HasBall || !settings.UseGoalRegions) return;
        foreach (int index in grid.GoalIndexes(Side))
        {
            Region goal = grid.IndexToRegion(index, FieldSide.Left);
            for (int step = 0; step < 3; step++)
                if (grid[goal.X - Ahead * step, goal.Y] is { } cell) Add(cell, settings.GoalWeight - 5 * away - 5 * step, RegionFlags.GOAL_FLAG);
        }
        // Lowers the worth around the goalkeeper, so that goal cells away from him come out ahead.
        if (Opponents?.Brankar is not { } keeper || grid.WorldPosToRegion(keeper.Position) is not { IsValid: true } at) return;
        Add(at, -25, RegionFlags.ENEMYGOALKEEPER_FLAG);
        int n = grid.GetNeighbouringRegionsRing(at, cells, 1);
        foreach (Region? cell in cells.AsSpan(0, n)) Add(cell!, -10, RegionFlags.ENEMYGOALKEEPER_FLAG);
    }

    private void WeighLooseBall()
    {
        // A pass matters most to attackers, a ball nobody passed to defenders. The receiver of a
        // pass gets 25 on top.
        int weight = isAttacking && ball.IsPassed ? 50 : !isAttacking && !ball.IsPassed ? 25 : 0;
        if (ParentPlayer.IsPasee) weight += 25;
        Region landing = grid.WorldPosToRegion(ball.Target);
        // Without a path to follow, only the cell where the ball is now counts.
        if (!ball.IsMovingAI || ball.HriskoHit || landing.Equals(ballCell) || !landing.IsValid)
        {
            if (IsFree(ballCell)) Add(ballCell, weight + (ball.IsMovingAI ? 50 : 75), RegionFlags.BALL_CURRENT);
            return;
        }
        int n = grid.Trajectory(ballCell, landing, cells);
        // The last entry is taken for the landing cell, so the path must run from the ball to its
        // target. An attacking receiver gets 125 along it and 150 at its end.
        for (int i = 0; i < n; i++)
            if (cells[i] is { } cell && IsFree(cell))
                Add(cell, weight + (i == n - 1 ? 75 : 50), i == n - 1 ? RegionFlags.BALL_TARGET : RegionFlags.BALL_TRAJECTORY);
    }
}
