namespace Corvane.Dravolin.Pitch.Players;

/// <summary>What a player does in every frame of play.</summary>
public partial class SoccerPlayer
{
    /// <summary>Seconds after receiving the ball in which a player can't be tackled.</summary>
    public const float TackleTimeout = 0.3f;
    private const float FirstTimeShotPower = 0.8f;

    /// <summary>Seconds since he got the ball. At first nobody may take it off him.</summary>
    private float cannotTackleTime;
    /// <summary>Called every frame while he shields the ball with his body: he can't be tackled in this frame and the next.</summary>
    public void HoldsThemOff() => cannotTackleTime = MathF.Min(cannotTackleTime, TackleTimeout - 0.05f);
    private Vector3 lastPosWithBall;
    /// <summary>He has received a pass that never touched the grass.</summary>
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

    /// <summary>How far he gets in this time if he keeps running, and where he is then.</summary>
    internal Vector3 WayIn(float seconds) => Object.Forward * (Controller.RealAvgSpeed * seconds);
    internal Vector3 PlaceIn(float seconds) => Position + WayIn(seconds);

    /// <summary>A player who jogs back stops for the user's pass: the user aimed at where he was, and nobody wants the ball behind him.</summary>
    /// <param name="way">How far he would run on.</param>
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

    /// <summary>Otherwise he takes the ball down first.</summary>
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
