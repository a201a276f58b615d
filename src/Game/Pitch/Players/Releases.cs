namespace Corvane.Dravolin.Pitch.Players;

/// <summary>The moment when foot or hand meets the ball. Called by the animation: unlocks player and ball and sends the ball on its way.</summary>
internal sealed class Releases(SoccerPlayer player) : PlayerPart(player)
{
    private const int BaseHitChance = 75, PratciseShootoutHitChance = 65;
    /// <summary>Degrees sideways and up at which a penalty goes just inside the post and just under the bar, at any power.</summary>
    public const float WidestPenalty = 24, HighestPenalty = 20;
    /// <summary>A throw reaches a third of the way across the pitch, not the far touch line.</summary>
    private const float ArmPower = 0.2f;
    public const float PenaltyShootPowerMult = 0.2f;
    private const float LeastComputerPower = 0.4f;
    /// <summary>After a weaker shot the user keeps the shooter, because the ball is only a touch ahead.</summary>
    private const float ShotThatHandsOver = 0.25f;

    private void UnlockWithBall()
    {
        Player.Lock(false);
        GameBall?.Unlock(Player);
    }

    /// <summary>Takes the ball for a set piece from its owner and makes the taker the last to touch it.</summary>
    private Ball? FreeSetPieceBall()
    {
        if (GameBall is not { } ball) return null;
        ball.Unlock(Player);
        ball.Owner?.GiveBall(null);
        if (ball.PreviousOwner == Player) return ball;
        ball.CountTouchOf(Player);
        return ball;
    }

    private bool IsUsersSide => ParentTeam is { IsPlayerControlled: true };

    public void FinishMoving() => Player.ChangeState(PlayerState.Idle);
    public void SetIsTackled() => Controller.SetIsTackled();

    // ---------------------------------------------------------------- pass and throw

    public void FinishPassing()
    {
        Player.Lock(false);
        if (Ball is { } ball)
        {
            ball.Unlock(Player);
            Player.GiveBall(null);
            if (Game?.Interceptors(ParentTeam!) != null) ball.PlayTo(Player.PassPosition, Player.LiftsPass);
            else ball.PassTo(Player.PassPosition, IsPlayerControlled ? Player.ShotPower : 1);
            HandleSwitchTarget();
        }
        Player.ChangeState(PlayerState.Idle);
    }

    /// <summary>Passes with his last touch while an opponent takes the ball off him: there is no time for a swing.</summary>
    public void Poke(SoccerPlayer receiver)
    {
        if (GameBall is not { HasOwner: false } ball) return;
        ball.CountTouchOf(Player);
        Controller.KnocksBall(receiver.Position - ball.Position);
        ball.PlayTo(receiver.Position, lifted: false);
        ball.SetIsPassed(true);
        receiver.SetIsPasee();
        Player.SwitchTarget = receiver;
        HandleSwitchTarget();
    }

    /// <summary>Gives the user control of the receiver, who runs to meet the ball.</summary>
    private bool HandleSwitchTarget()
    {
        SoccerPlayer? target = Player.SwitchTarget;
        Player.SwitchTarget = null;
        if (target is null || Game is not { } game || GameBall is not { } ball) return false;
        game.HandOver(target, isPassed: true);
        target.Releases.RunToBall(ball.HriskoHit ? ball.Position : ball.Target, Player.AllowSprint);
        return true;
    }

    /// <summary>Runs on his own until he has the ball or it has passed him.</summary>
    public void RunToBall(Vector3 point, bool allowSprint)
    {
        Controller.MovePlayerTo(Player.OnGround(point), allowSprint, isDirection: false);
        Controller.LockOnBall(true);
    }

    /// <summary>Gives the user control of the player closest to where the ball comes down.</summary>
    public SoccerPlayer? HandOverAt(Vector3 point, SoccerPlayer? except)
    {
        SoccerPlayer? next = ParentTeam?.GetClosestPlayer(point, except);
        if (next is not null) Game?.HandOver(next);
        return next;
    }

    /// <summary>He is on the ground. If a team-mate can reach the ball before he is up, the user gets control of that one.</summary>
    public void HandOverWhileDown(Vector3 point)
    {
        const float untilHeIsUp = 24;
        if (ParentTeam?.GetClosestPlayer(point, Player) is { } next && Vector3.Distance(next.Position, point) < untilHeIsUp) Game?.HandOver(next);
    }

    public void FinishThrowing()
    {
        // A throw that was interrupted doesn't count: he keeps the ball and may throw again.
        if (IsLocked && GameBall is { } ball)
        {
            UnlockWithBall();
            ball.WasAut();
            Player.GiveBall(null);
            if (Player.ThrowsWhereArrowPoints && Game is { } aimed)
                ball.PenaltyShoot(IntoThePitch(ball, aimed.ShootingAngle), Player.ShotPower * ArmPower, left: true);
            else ball.PassTo(Player.PassPosition, 1, isThrow: true);
            Player.IsThrowIn = Player.ThrowsWhereArrowPoints = false;
            if (Game is { IsMatch: true } match)
            {
                if (IsPlayerControlled) Tackling.Count(GameStatType.Aut);
                if (Player.SwitchTarget is not null) match.SwitchControlledPlayer(Player.SwitchTarget, false, false);
                match.ThrowStart();
            }
            // The receiver he threw to gets the ball, even if another player is closer to where it comes down.
            if (IsUsersSide && (Player.SwitchTarget ?? HandOverAt(ball.Target, Player)) is { } receiver)
                receiver.Releases.RunToBall(ball.Target, allowSprint: true);
            Player.SwitchTarget = null;
        }
        Player.ChangeState(PlayerState.Idle);
    }

    private static Vector2 IntoThePitch(Ball ball, Vector2 angle) => angle with { X = angle.X + (ball.Position.Z < 0 ? 90 : 270) };

    /// <summary>Where the ball would come down if he threw it now.</summary>
    public static Vector3 WouldThrow(Ball ball, Vector2 angle, float power) =>
        ball.WouldLand(IntoThePitch(ball, angle), power * ArmPower, left: true);

    // ---------------------------------------------------------------- shots

    public void FinishShooting()
    {
        Player.Lock(false);
        if (Game is { IsMatch: true } match)
        {
            if (match.State is GameState.PenaltyAttacking or GameState.PenaltyDefending or GameState.BrankarKickIn) ShootPenalty(match);
            else if (match.State == GameState.Corner) ShootCorner(match);
            else ShootInPlay();
        }
        else if (Game is { State: GameState.Corner or GameState.PenaltyAttacking or GameState.PenaltyDefending or GameState.FreeKick } level)
            ShootSetPieceOfLevel(level);
        else ShootInPlay();
        Player.Swipe = null;
        Player.ChangeState(PlayerState.Idle);
    }

    private void ShootPenalty(IPitchGame match)
    {
        match.PenaltyShotStart(match.State == GameState.PenaltyAttacking);
        bool left = match.StandardSide == FieldSide.Left;
        if (IsUsersSide) FreeSetPieceBall()?.PenaltyShoot(match.ShootingAngle, PenaltyPower, left);
        else
        {
            int roll = match.IsPratciseShootoutTutorialDefend ? 0 : Random.Range(0, 100);
            ShootRandomPenalty(miss: roll > (match.IsPenaltyShootout ? PratciseShootoutHitChance : BaseHitChance), left, hitsGoal: true);
        }
    }

    /// <summary>Swipes give more power than charging a button.</summary>
    private float PenaltyPower => Player.Swipe != null ? Player.ShotPower * PenaltyShootPowerMult : Player.ShotPower;

    /// <param name="hitsGoal">Keep the shot inside the goal unless it is meant to miss. In lessons a good shot may still hit the post.</param>
    private void ShootRandomPenalty(bool miss, bool left, bool hitsGoal = false)
    {
        float power = Random.Range(LeastComputerPower, 1f);
        (float sideways, float up) = Player.MissOverride == false ? Utils.SurePenaltyShootingAngle() : Utils.RandomPenaltyShootingAngle(miss);
        if (hitsGoal && !miss) (sideways, up) = (Math.Clamp(sideways, -WidestPenalty, WidestPenalty), MathF.Min(up, HighestPenalty));
        FreeSetPieceBall()?.PenaltyShoot(new Vector2(sideways, up), power, left);
    }

    private void ShootCorner(IPitchGame match)
    {
        bool left = match.StandardSide == FieldSide.Left, top = match.CornerSide == 1;
        Ball? ball = FreeSetPieceBall();
        if (IsUsersSide)
        {
            Tackling.Count(GameStatType.Corner);
            ball?.CornerShoot(match.ShootingAngle, Player.ShotPower, left, top);
            if (ball != null) Player.SwitchTarget = ParentTeam!.GetClosestPlayer(ball.Target, Player);
            HandleSwitchTarget();
        }
        else if (ball != null) ShootRandomCorner(ball, left, top);
        match.CornerKickStart();
    }

    /// <summary>Tries random kicks until one comes down in front of the goal, or at least not far from it.</summary>
    private void ShootRandomCorner(Ball ball, bool left, bool top)
    {
        bool miss = Random.Range(0, 100) > BaseHitChance;
        Vector2 angle = default;
        float power;
        int tries = 12;
        do
        {
            (angle.X, angle.Y) = Utils.RandomCornerShootingAngle(miss);
            power = Random.Range(LeastComputerPower, 1f);
        }
        while (--tries > 0 && !ComesBeforeGoal(ball.CornerWouldLand(angle, power, left, top), miss));
        ball.CornerShoot(angle, power, left, top);
    }

    private static bool ComesBeforeGoal(Vector3 place, bool miss)
    {
        (float near, float far, float wide) = miss ? (0, PitchMeasures.PenaltyAreaDepth, PitchMeasures.PenaltyAreaHalfWidth) : (6, 24, 18);
        float fromLine = PitchMeasures.HalfLength - MathF.Abs(place.X);
        return fromLine > near && fromLine < far && MathF.Abs(place.Z) < wide;
    }

    private void ShootSetPieceOfLevel(IPitchGame level)
    {
        switch (level.State)
        {
            case GameState.Corner:
                FreeSetPieceBall()?.CornerShoot(level.ShootingAngle, Player.ShotPower, level.StandardSide == FieldSide.Left, level.CornerSide == 1);
                break;
            case GameState.PenaltyAttacking:
                FreeSetPieceBall()?.PenaltyShoot(level.ShootingAngle, PenaltyPower, left: false);
                break;
            case GameState.PenaltyDefending:
                ShootRandomPenalty(Player.MissOverride ?? Random.Range(0, 100) > BaseHitChance, left: false);
                break;
            default:
                if (Player.Swipe is var (way, far)) FreeSetPieceBall()?.SwipeShoot(way, Player.ShotPower, far, gkMode: false);
                else FreeSetPieceBall()?.FreeKickShoot(level.ShootingAngle, Player.ShotPower);
                level.HideShootingArrow();
                break;
        }
        level.NextStage();
    }

    private void ShootInPlay()
    {
        if (Ball is not { } ball) return;
        ball.Unlock(Player);
        Player.GiveBall(null);
        if (Player.GoalAim is var (point, speed)) ball.ShootThrough(point, speed, Player.ShotPower);
        else if (Player.Swipe is var (way, far)) ball.SwipeShoot(way, Player.ShotPower, far, gkMode: false);
        else ShootOrClear(ball);
        if (Game is { IsMatch: false } level) level.NextStage();
        else if (Player.ShotPower >= ShotThatHandsOver && IsUsersSide && !ShootsAtGoal) HandOverAt(ball.Target, Player);
    }

    /// <summary>The user's goalkeeper kicks over everybody's heads, to where one of his players waits.</summary>
    private void ShootOrClear(Ball ball)
    {
        if (Game is { IsMatch: true } && Player.Type == FieldObjectType.Goalkeeper)
            ball.PlayTo(Player.ShootPosition, lifted: IsPlayerControlled || Player.LiftsPass);
        else ball.ShootTo(Player.ShootPosition, Player.ShotPower);
    }

    /// <summary>
    /// After a shot at goal the user keeps the shooter until somebody has the ball. After a clearance he gets whoever will reach it.
    /// </summary>
    private bool ShootsAtGoal =>
        Player.GoalAim != null && Stadium.Instance?.IsInAttackingPosition(Player.Position, (int)ParentTeam!.FieldSide) == true;

    // ---------------------------------------------------------------- goalkeepers

    /// <param name="fromGround">True for a goal kick, false for a kick or throw from the hands.</param>
    public void ShootFinished(bool fromGround, bool pass)
    {
        UnlockWithBall();
        if (GameBall is not { } ball) return;
        // The ball went out before his foot reached it, and somebody already holds it for the throw-in.
        if (Game is { IsMatch: true } && ball.Owner is SoccerPlayer taker && taker != Player) return;
        if (fromGround) FreeSetPieceBall();
        else Player.GiveBall(null);

        if (!fromGround && IsPlayerControlled)
        {
            Game?.KeeperHasKicked();
            if (pass) ball.PassTo(Player.ShootPosition, Player.ShotPower);
            else if (Player.Swipe is var (way, far)) ball.SwipeShoot(way, Player.ShotPower, far, gkMode: true);
            else ShootOrClear(ball);
        }
        else if (Game is { } game && (game.IsMatch ? game.State == GameState.BrankarKickIn : game.State == GameState.FreeKick)) KickIn(ball, game);
        else if (Game is { IsMatch: true }) ShootOrClear(ball);
        else ball.PassTo(Player.ShootPosition, 1);

        Player.Swipe = null;
        if (pass) HandleSwitchTarget();
        else GiveControlAfterKick(ball);
    }

    private void KickIn(Ball ball, IPitchGame game)
    {
        bool left = ParentTeam?.FieldSide == FieldSide.Left;
        if (Player.KickInIsPass)
        {
            ball.PassTo(Player.PassPosition, 1);
            Player.SwitchTarget = ParentTeam?.GetClosestPlayer(Player.PassPosition);
        }
        else if (game.IsMatch && Player.IsDummy) ball.PassTo(Player.ShootPosition, 1);
        else if (!game.IsMatch && Player.Swipe is var (way, far)) ball.SwipeShoot(way, Player.ShotPower, far, gkMode: false);
        else ball.PenaltyShoot(SoccerPlayer.KickInAngle(game), Player.ShotPower, left);
        if (game.IsMatch) game.BrankarKickinFinish(); else game.NextStage();
    }

    private void GiveControlAfterKick(Ball ball)
    {
        if (Game is not { IsMatch: true } match) return;
        if (IsUsersSide) HandOverAt(ball.Target, null);
        else match.ControlledPlayer?.Releases.HandOverAt(ball.Target, null); // if he is already the closest, he stays the user's player
    }

    public void FinishGoalKeeperKickin()
    {
        if (IsLocked && GameBall is { } ball)
        {
            UnlockWithBall();
            ball.BlockAut(false);
            Player.GiveBall(null);
        }
        if (IsPlayerControlled && Game is { } game && FreeSetPieceBall() is { } free)
        {
            bool left = ParentTeam?.FieldSide == FieldSide.Left;
            free.PenaltyShoot(SoccerPlayer.KickInAngle(game), Player.ShotPower, left);
            game.BrankarKickinFinish();
        }
        HandleSwitchTarget();
    }
}
