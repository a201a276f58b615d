namespace Corvane.Dravolin.Pitch.Players;

/// <summary>His step in every frame of play.</summary>
public partial class SoccerPlayer
{
    /// <summary>Whoever has just received the ball cannot be tackled for this long.</summary>
    public const float TackleTimeout = 0.3f;
    private const float FirstTimeShotPower = 0.8f;

    /// <summary>Seconds since he got the ball: for the first ones nobody may take it off him.</summary>
    private float cannotTackleTime;
    /// <summary>In this frame and the next his body is between the ball and whoever wants it.</summary>
    public void HoldsThemOff() => cannotTackleTime = MathF.Min(cannotTackleTime, TackleTimeout - 0.05f);
    private Vector3 lastPosWithBall;
    /// <summary>A pass has reached him that has not touched the grass.</summary>
    private bool canDoOneTimeShot;

    public virtual void Tick(float dt)
    {
        ITeamGame? game = ParentTeam?.Game;
        if (game is { IsPlaying: false }) return;
        if (cannotTackleTime < TackleTimeout) cannotTackleTime += dt;
        if (IsPasee && Pitch.Ball.Instance is { IsMoving: false } ball && ball.CanCatch(this)) IsPasee = false;
        if (FocusTarget != null && !RunAtTarget(dt, game?.GameSettings.AllowSprint ?? false)) return;
        if (IsPlayerControlled) CountDistance(game);
        else if (canDoOneTimeShot && HasBall && Controller.CanShoot) ShootFirstTime(game?.GameSettings.AllowShooting ?? true);
    }

    /// <summary>How far he comes in so many seconds if he runs on, and where he is then.</summary>
    internal Vector3 WayIn(float seconds) => Object.Forward * (Controller.RealAvgSpeed * seconds);
    internal Vector3 PlaceIn(float seconds) => Position + WayIn(seconds);

    /// <summary>Who jogs back stops for the user's pass: he had him in mind where he was, and behind him nobody wants the ball.</summary>
    /// <param name="way">On which he would run on.</param>
    internal Vector3 StopsForPass(Vector3 way) =>
        ParentTeam is { IsPlayerControlled: true } team && way.X * team.FieldSide.Attack() < 0 ? way with { X = 0 } : way;

    private void ShootFirstTime(bool allowed)
    {
        canDoOneTimeShot = false;
        if (!allowed || !LikesToShootFirstTime || Stadium.Instance is not { } stadium) return;
        FieldSide side = ParentTeam!.FieldSide;
        Vector3 goal = stadium.Branka((int)side.Other()).BrankarSpot with { Y = Controller.DefaultY };
        if (RegionByPos is not { IsValid: true } here || !IsInGoalRange(here, side) || Vector3.Dot(goal - Position, Object.Forward) <= 0) return;
        ShootFirstTime(goal);
    }

    /// <summary>Else he takes the ball down.</summary>
    protected virtual bool LikesToShootFirstTime => true;

    protected virtual void ShootFirstTime(Vector3 goal)
    {
        SetShotPower(FirstTimeShotPower);
        ShootBall(goal);
    }

    private void CountDistance(ITeamGame? game)
    {
        if (!HasBall) return;
        Vector3 at = Position;
        game?.RanWithBall(Vector3.Distance(at, lastPosWithBall));
        lastPosWithBall = at;
    }
}
