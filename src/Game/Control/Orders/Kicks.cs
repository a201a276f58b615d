using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Plays the user's passes and shots, whichever device they come from.</summary>
internal sealed class Kicks(PlayerInputManager hands) : HandsPart(hands)
{
    public const float MinPassDistance = 4, MaxPassDistance = 100, MaxPassDistanceGk = 65; // units

    public const float BallHeight = PitchMeasures.BallRadius;
    private const float OnPlayer = 5; // units: a place this near to a team-mate means him

    // Swipes.
    private const float SwipeFaultFactor = 0.6f; // the user has to hit the corner himself, so the shot misses less than one by key
    private const float SwipesHitFrom = 52; // units to the middle of the goal, the corners of the box included: a swipe into the goal hits it

    private const float ThunderKicksShotPower = 0.8f;
    /// <summary>In some kinds of matches the rules decide the power, not the gauge.</summary>
    public static bool HasGauge => GameInfo.Instance.SpecialMode is not (SpecialMode.MaxPower or SpecialMode.RandomPower);

    /// <summary>Shows the gauge as soon as the player can kick.</summary>
    /// <param name="filled">Its share at the start, for the time that the key has been down.</param>
    public void ShowGauge(bool canKick, float filled)
    {
        if (!canKick || PowerBooster is not { IsHidden: true } bar) return;
        if (State == GameState.BrankarKickIn) bar.SetTarget(Ball!.Position); else bar.SetTarget(Player);
        bar.ResetShotPower(filled);
    }

    /// <param name="wanted">The power in matches without such a rule.</param>
    public float PowerByRule(float wanted) => GameInfo.Instance.SpecialMode switch
    {
        SpecialMode.MaxPower => ThunderKicksShotPower,
        SpecialMode.RandomPower => Random.Value,
        _ => wanted,
    };

    /// <summary>How much a swiped shot misses: see <see cref="Straying"/>.</summary>
    public float FaultOfStrokes => Player!.AimFault * SwipeFaultFactor;

    /// <summary>Shoots, or remembers the shot until the player can.</summary>
    public void ShootBall(Shot shot, bool isOneTouch = false)
    {
        if (CurrentController == null || Ball == null || !CanPressShootButton || !HasBall) return;
        if (!CurrentController.CanShoot)
        {
            if (IsPassing) FirstTime.WantShot(shot.IsSwipe); else queuedShot = shot;
            Switching.FlashRing();
            return;
        }
        queuedPass = null;
        SoccerPlayer player = Player!;
        if (isOneTouch) player.SetShotPower(PowerByRule(shot.Power));
        float power = Math.Clamp(shot.Power, 0, ShootMaxPower);
        if (OpenPlay && Game?.SmallGoal(shot.IsSwipe ? shot.Direction : Aiming.Aim) is { } mouth)
            player.ShootAtGoal(mouth, PhysicsBallMovement.KickSpeed(power), power);
        else if (shot.Aim is { } point) ShootBySwipe(player, point, power, shot.ReferenceDistance);
        else if (shot.IsSwipe) player.SwipeShootBall(shot.Direction, 0, power, shot.ReferenceDistance);
        else ShootByKey(player, isOneTouch);
    }

    private void ShootBySwipe(SoccerPlayer player, Vector3 point, float power, float referenceDistance)
    {
        // In a match a swipe isn't faster than a press: a hard and exact shot would leave goalkeepers no chance.
        float speed = Game is { IsMatch: true } ? PhysicsBallMovement.KickSpeed(PowerByRule(power))
            : Ball!.Movement.SwipeSpeed(power, referenceDistance);
        Vector3 goes = Straying.Of(point, 0, FaultOfStrokes);
        // A swipe that ends in the goal hits it, on the side where it ended. A poor shot is one that the goalkeeper saves.
        bool isDrawnIn = MathF.Abs(point.Z) < PitchMeasures.GoalHalfWidth && ToGoal < SwipesHitFrom;
        if (isDrawnIn)
            goes = SwipeShots.InsideTheFrame(goes with { Z = point.Z > 0 ? MathF.Max(goes.Z, 0) : MathF.Min(goes.Z, 0) });
        else if (OpenPlay) goes = Straying.PassesNear(goes, point);
        player.ShootAtGoal(Straying.Hurried(goes, point, player, isDrawnIn), speed, power);
    }

    private void ShootByKey(SoccerPlayer player, bool isOneTouch)
    {
        if (OpenPlay && SteersOutfield && Aiming.OverTheKeeper(player) is { } over)
            player.ShootAtGoal(over, PhysicsBallMovement.LobSpeed(over - Ball!.Position), player.ShotPower);
        else if (OpenPlay && SteersOutfield && Aiming.GoalAim(player) is { } aim)
        {
            Vector3 goes = Straying.PassesNear(Straying.Of(aim, player.ShotPower, player.AimFault), aim); // never as far as the corner flag
            player.ShootAtGoal(Straying.Hurried(goes, aim, player), PhysicsBallMovement.KickSpeed(player.ShotPower), player.ShotPower);
        }
        else if (CanThrowIn && SetPieceReceivers.OfThrow(player.ParentTeam!, player, player.ShotPower) is { } mate) player.ThrowBall(mate);
        else if (Receivers.IsKeepersKick && player.ParentTeam is { } team)
        {
            Vector3 place = SetPieceReceivers.OfKickOut(team, player, player.ShotPower) is { } waits
                ? waits.PlaceIn(1) : Delivery.KickOutAt(player, Receivers.PassAim(team), player.ShotPower);
            player.ShootBall(place with { Y = BallHeight });
        }
        else player.ShootBall(ShotTarget(player, isOneTouch) with { Y = BallHeight });
    }

    private Vector3 ShotTarget(SoccerPlayer player, bool isOneTouch)
    {
        SoccerPlayer? keeper = Game is { IsMatch: false, State: GameState.PenaltyAttacking }
            ? Stadium.Instance?.Branka((int)FieldSide.Right).Brankar
            : OtherTeam(player.ParentTeam)?.Brankar;
        // At a set piece the arrow decides. The goalkeeper's position only gives the direction of the run-up.
        if (Situation.IsSetKick && keeper != null) return keeper.Position;

        Vector3? aim = keeper?.Position ?? GoalSpotAgainst(player);
        float distance = Ball!.Movement.ClampMultDistance(aim is { } a ? Vector3.Distance(a, player.Position) : 30);
        Vector3 direction = Aiming.Aim;
        if (!SteersOutfield && player.ParentTeam is { } team) direction = Aiming.OutOfTheGoal(direction, team);
        if (isOneTouch && aim is { } goal)
        {
            Vector3 toGoal = (goal with { Y = BallHeight } - player.Position).Normalized();
            if (Vector3.Dot(toGoal, direction) >= 0) direction = toGoal;
        }
        return player.Position + direction.Flat() * distance;
    }

    public bool IsBeforeHisGoal(SoccerPlayer player, Team team) =>
        Game is { IsMatch: true } && -player.Position.X * team.FieldSide.Attack() > PitchMeasures.HalfLength - Aiming.BeforeTheGoal;

    public Vector3? GoalSpotAgainst(SoccerPlayer player) =>
        OtherTeam(player.ParentTeam) is { } other ? Stadium.Instance?.Branka((int)other.FieldSide).BrankarSpot : null;

    /// <summary>Units from the user's player to the goal that he attacks; 0 outside matches.</summary>
    public float ToGoal =>
        Game is { IsMatch: true } && Player is { } me && GoalSpotAgainst(me) is { } goal ? Vector3.Distance(goal, me.Position) : 0;

    /// <summary>Passes to the player who is meant, or into space, as far as the power says.</summary>
    /// <param name="lit">The receiver who was marked when the key was released.</param>
    public void PassToBest(SoccerPlayer? lit = null)
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        if (!CurrentController.CanPass)
        {
            queuedPass = new Pass(Power: player.ShotPower, To: lit);
            return;
        }
        queuedShot = null;
        Vector3 origin = CurrentController.Transform.Position;
        if (player.ParentTeam is not { } team)
        {
            player.PassBall(origin + Aiming.Aim * 30);
            return;
        }
        Vector3 direction = Receivers.PassAim(team);
        float power = float.IsNaN(player.ShotPower) ? 0 : Mathx.Clamp01(player.ShotPower);
        player.SetShotPower(PassPower);
        if (Receivers.PassesToAMan && (lit ?? Receivers.MeantReceiver(team, player, direction, Receivers.MeantLength(power))) is { } receiver)
            Delivery.PassInto(player, receiver, direction, Receivers.MeantLength(power));
        else PassWrapper(IntoTheOpen(player, direction, power), isSwipe: false);
    }

    // The target decides how far a pass goes, so it must not be played too weakly to get there.
    private const float PassPower = 0.8f;

    private static Vector3 IntoTheOpen(SoccerPlayer player, Vector3 direction, float power) =>
        player.Controller.Transform.Position + direction * Mathx.Lerp(MinPassDistance, Receivers.LongestPassOf(player), power);

    /// <summary>Where a pass into space would come to rest if the key were released now. Null while no pass is pressed.</summary>
    public Vector3? PassRestsAt => PassPress.PassDown && PowerBooster is { IsHidden: false } bar
        && Player is { HasBall: true, ParentTeam: { } team } player
        ? Ball!.Movement.WouldRest(IntoTheOpen(player, Receivers.PassAim(team), bar.ShotPower), PassPower) : null;

    /// <summary>Passes to the player nearest to a place.</summary>
    private void PassWrapper(Vector3 passPoint, bool isSwipe)
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        bool keeper = CurrentController.Type == FieldObjectType.Goalkeeper;
        SoccerPlayer? receiver = player.ParentTeam?.GetClosestPlayer(passPoint, null, isSwipe && keeper);
        if (isSwipe && Receivers.PassesToAMan && Game?.Interceptors(player.ParentTeam!) != null && PassToTapped(player, receiver, passPoint)) return;
        if (receiver != null && receiver != player)
        {
            // A player who can't leave his place gets the ball at his feet: a finger on his shirt points at the grass behind him.
            if (receiver.Controller.LockedMovement && Vector3.Distance(receiver.Position, passPoint) < OnPlayer) passPoint = receiver.Position;
            player.PassBall(receiver, true, passPoint);
            return;
        }
        if (isSwipe && Vector3.DistanceSquared(player.Position, passPoint) < 5)
        {
            Vector3 ahead = !keeper ? CurrentController.LookDirection.Flat()
                : player.ParentTeam?.FieldSide == FieldSide.Right ? -Vector3.UnitX : Vector3.UnitX;
            passPoint = (player.Position + ahead * 50) with { Y = CurrentController.DefaultY };
        }
        player.PassBall(passPoint);
    }

    /// <summary>
    /// Tapped passes past opponents: a tap on a player passes into his run, a tap on the grass to where the nearest player meets the ball, and a tap
    /// beside the passer in that direction.
    /// </summary>
    private bool PassToTapped(SoccerPlayer passer, SoccerPlayer? nearest, Vector3 place)
    {
        bool onlyDirection = Vector3.Distance(passer.Position, place) < TapsInPlay.ReceiverReach && nearest == passer;
        if (onlyDirection) nearest = Receivers.ReceiverTowards(passer.ParentTeam!, passer, place);
        else if (nearest == passer) nearest = passer.ParentTeam!.GetClosestPlayer(place, passer);
        if (nearest == null) return false;
        if (onlyDirection || Vector3.Distance(nearest.Position, place) < TapsInPlay.ReceiverReach) Delivery.PassInto(passer, nearest, default, 0);
        else Delivery.PassTo(passer, nearest, Delivery.ComeToMeet(passer, nearest, place));
        return true;
    }

    public double OwnerSince { get; private set; }
    public bool IsFirstTouch => Time.Now - OwnerSince < 0.1f; // seconds

    public void OnBallOwnerChanged(BallOwner? o)
    {
        OwnerSince = Time.Now;
        PowerBooster?.Hide();
        if (o != null && o == Player && Chase.HasJustWonIt) Player.CountTackle();
        Hands.LabelButtons(o);
        if (o != null) FirstTime.Play(o);
        bool wantsMore = PassPress.IsMeant || ShootPress.IsMeant || FirstTime.IsMeant;
        if (o is not { ParentTeam.IsPlayerControlled: true } && !wantsMore) Aiming.EndKick();
        if (CurrentController?.Type == FieldObjectType.FieldPlayer) CurrentController.LockOnBall(false);
    }

    public const float ButtonShotPower = 0.75f;
    public float ShootMaxPower { get; private set; } = 1;

    // Orders that came before the player was ready for them.
    private Shot? queuedShot;
    private Pass? queuedPass;

    /// <summary>The player is about to kick a pass. A press now is for the receiver.</summary>
    public bool IsPassing => OpenPlay && Player is { State: PlayerState.Passing };

    public void PassWhenReady(Pass pass)
    {
        if (IsPassing) FirstTime.WantPass(pass); else queuedPass = pass;
        Switching.FlashRing();
    }

    public bool PlayPass()
    {
        if (queuedPass is not { } pass) return false;
        if (Player is not { HasBall: true }) queuedPass = null;
        if (queuedPass == null || !CurrentController!.CanPass) return false;
        queuedPass = null;
        Play(pass);
        return true;
    }

    public void Play(Pass pass)
    {
        Player!.SetShotPower(pass.Power);
        if ((pass.To?.Position ?? pass.Point) is { } point) PassWrapper(point, isSwipe: true);
        else PassToBest();
    }

    public void PlayShot()
    {
        if (queuedShot is not { } shot) return;
        if (!HasBall) queuedShot = null;
        else if (CurrentController!.CanShoot)
        {
            queuedShot = null;
            ShootBall(shot);
        }
    }

    public void DropQueues() => (queuedPass, queuedShot) = (null, null);

    /// <summary>Limits the power of all shots by the user.</summary>
    public void SetShootMaxPower(float p) => ShootMaxPower = Mathx.Clamp01(p);
    public void ResetShootMaxPower() => ShootMaxPower = 1;
}
