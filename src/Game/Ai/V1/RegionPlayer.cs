using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai.V1;

/// <summary>
/// A player of the first generation. His <see cref="AIController"/> finds the best cell of his own grid, and this class does what that cell is good
/// for: shoot, pass, tackle or run there.
/// </summary>
public sealed class RegionPlayer : SoccerPlayer
{
    // How straight ahead a target must lie, as a cosine.
    private const float ShotAhead = 0.15f;
    private const float ShortPassAhead = 0.4f;
    private const float DirectPassAhead = 0.1f;
    private const float InTheWay = 0.25f; // an opponent this straight ahead is in his way
    private const float UsualShot = 0.7f; // power
    private const float ChasePace = 12; // units a second
    private const int TackleChance = 50; // percent
    private const int GivenUp = -10; // what a cell loses when he found nothing to do there
    private const int GivenUpFor = 2; // updates until it has its old worth again

    public static event Action<RegionPlayer>? RegionsChanged;

    private readonly Region?[] wayToGoal = new Region?[4];
    private FormationPosition? place;
    private bool gotNextRegion;

    public Regions? Regions { get; private set; }
    public PlayerRole Role => place?.Role ?? PlayerRole.Squad[0];
    public Region DefenseRegion { get; private set; } = Region.Invalid;
    public new Region AttackRegion { get; private set; } = Region.Invalid;
    /// <summary>Corners of his own area.</summary>
    public Region MoveAreaStart { get; private set; } = Region.Invalid;
    public Region MoveAreaEnd { get; private set; } = Region.Invalid;
    /// <summary>The last cell to which he was sent.</summary>
    public Region? NextRegion { get; private set; }
    public ReadOnlySpan<Region?> BestRegions => Get<AIController>() is { } mind ? mind.BestRegions : [];

    /// <summary>He is the player of his team closest to a loose ball.</summary>
    public bool FetchesBall { get; set; }

    private FieldSide Side => ParentTeam!.FieldSide;
    private GameSettings May => ParentTeam!.Game!.GameSettings;

    // ---------------------------------------------------------------- his place

    public void SetupFormation(RegionFactory grid, FormationPosition position)
    {
        place = position;
        Regions = Get<Regions>() ?? Object.Add<Regions>();
        Regions.Setup(grid);
        ResetRegions();
    }

    /// <summary>Works out his cells for the half that his team defends now.</summary>
    public void ResetRegions()
    {
        if (place is not { } p || Regions is not { } grid) return;
        (DefenseRegion, AttackRegion) = (Cell(p.DefenseRegionIndex), Cell(p.AttackRegionIndex));
        (MoveAreaStart, MoveAreaEnd) = (Cell(p.MoveStartIndex), Cell(p.MoveEndIndex));

        Region Cell(int index) => grid.IndexToRegion(index, Side);
    }

    public override Region RegionByPosition(Vector3 pos) => Regions?.WorldPosToRegion(pos) ?? Region.Invalid;

    public void WeightsRecalculated() => RegionsChanged?.Invoke(this);

    // ---------------------------------------------------------------- what he is told

    public void GiveNextRegion(Region cell)
    {
        if (IsPlayerControlled || IsLocked || IsPasee || Pitch.Ball.Instance is not { } ball) return;
        bool isThere = cell.Equals(NextRegion) && cell.Equals(RegionByPos);
        if (isThere && (ball.HasOwner ? ParentTeam!.HasBall : ball.PositionToIndex != cell.Index))
        {
            if (!Controller.IsMoving && !HasBall) Controller.LookAt(ball.Position);
            return;
        }
        (gotNextRegion, NextRegion) = (true, cell);
    }

    public override void Tick(float dt)
    {
        base.Tick(dt);
        if (IsPlayerControlled || IsLocked || FocusTarget != null || ParentTeam?.Game is { IsPlaying: false }) return;
        if (FetchesBall && Pitch.Ball.Instance is { } ball) MoveAndChangeState(ball.Movement.WhereToMeet(Position, ChasePace), true);
        else AIv1();
    }

    // ---------------------------------------------------------------- what he does

    private void AIv1()
    {
        if (IsPasee || !gotNextRegion || NextRegion is not { } next || Regions is not { } grid || Pitch.Ball.Instance is not { } ball) return;
        gotNextRegion = false;
        Vector3 target = grid.RegionToWorldPos(next) with { Y = Controller.DefaultY };
        bool blocked = IsBlocked(grid);
        if (HasBall)
        {
            if (Shoots(grid, next, target, blocked)) return;
            if (PassesShort(grid, next, target)) return;
        }
        else if (Tackles(grid, next, ball)) return;

        if (HasBall && !blocked && May.AllowDirectPass && Controller.CanPass && grid.CheckFlag(next.Index, RegionFlags.TEAMFOV_FLAG))
        {
            if (LooksAt(target) >= DirectPassAhead) PassBall(target);
            else MoveAndChangeState(target, true);
            return;
        }
        if (May.AllowMovement && grid.CheckFlag(next.Index, RegionFlags.MOVERANGE_FLAG))
        {
            MoveAndChangeState(target, !HasBall);
            return;
        }
        next.AddOffset(GivenUp, GivenUpFor); // there is nothing to do there
        if (HasBall && MoveAndChangeState(target, false)) return; // but he turns that way, because soon there may be
        if (Controller.IsMoving) Controller.StopCharacter(true);
    }

    private float LooksAt(Vector3 point) => Vector3.Dot((point - Position).Normalized(), Object.Forward);

    /// <summary>An opponent is so close that the ball would hit him.</summary>
    private bool IsBlocked(Regions grid)
    {
        if (RegionByPos is not { IsValid: true } here || !grid.CheckFlag(here.Index, RegionFlags.ENEMYON_FLAG)) return false;
        if (!HasBall) return true;
        foreach (SoccerPlayer? enemy in ParentTeam!.Game?.OtherTeam(ParentTeam)?.Players ?? [])
            if (enemy is { Type: FieldObjectType.FieldPlayer } && here.Equals(RegionByPosition(enemy.Position)))
                return LooksAt(enemy.Position) >= InTheWay;
        return true;
    }

    private bool Shoots(Regions grid, Region next, Vector3 target, bool blocked)
    {
        if (blocked || !May.AllowShooting || !Controller.CanShoot || !IsInGoalRange(next, Side) || !grid.IsAwayGoal(Side, next)) return false;
        int n = grid.Trajectory(RegionByPos, next, wayToGoal);
        if (n > 0 && grid.CheckFlag(wayToGoal[0]!.Index, RegionFlags.ENEMYON_FLAG)) return false;
        target.X += Side.Attack() * (grid.RegionFactory?.RegionWidth ?? 0);
        if (LooksAt(target) >= ShotAhead)
        {
            SetShotPower(UsualShot);
            ShootBall(target);
            return true;
        }
        return MoveAndChangeState(target, true); // he turns towards the goal first
    }

    private bool PassesShort(Regions grid, Region next, Vector3 target)
    {
        Region here = RegionByPos;
        if (!May.AllowShortPass || !Controller.CanPass || !grid.CheckFlag(next.Index, RegionFlags.TEAMON_FLAG)) return false;
        if (LooksAt(target) < ShortPassAhead || !InReach(next.X - here.X) || !InReach(next.Y - here.Y)) return false;
        foreach (SoccerPlayer? mate in ParentTeam!.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer, Controller.IsMoving: false } || mate == this) continue;
            if (!next.Equals(RegionByPosition(mate.Position))) continue;
            PassBall(mate, false, default);
            return true;
        }
        return false;

        bool InReach(int cells) => !May.UseShortPassMaxRange
            || Math.Abs(cells) > May.ShortPassMinRange && Math.Abs(cells) < May.ShortPassMaxRange;
    }

    private bool Tackles(Regions grid, Region next, Ball ball)
    {
        if (!May.AllowTackle || !Controller.CanTackle || !grid.CheckFlag(next.Index, RegionFlags.ENEMYWITHBALL_FLAG)) return false;
        if (ball.Owner is not SoccerPlayer carrier || carrier.ParentTeam == ParentTeam || !carrier.CanBeTackled) return false;
        if (carrier is { Type: FieldObjectType.Goalkeeper, BallInHands: true } || Random.Range(0, 100) <= TackleChance) return false;
        if ((ball.Position - Position).Flat().Length() >= (grid.RegionFactory?.TackleSafeDistance ?? 0)) return false;
        SetTackleTarget(carrier);
        TacklePlayer(false);
        return true;
    }
}
