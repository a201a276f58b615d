using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Passes and shots of the user, whichever way he asked for them.</summary>
internal sealed class Kicks(PlayerInputManager hands) : HandsPart(hands)
{
    public const float MinPassDistance = 4, MaxPassDistance = 100, MaxPassDistanceGk = 65;

    public const float BallHeight = PitchMeasures.BallRadius;
    /// <summary>So near a point means the man who stands there.</summary>
    private const float OnHisShirt = 5;
    /// <summary>Who swipes has to hit the corner himself: less of what makes shots by key stray counts for his.</summary>
    private const float SwipesAstray = 0.6f;
    /// <summary>Units to the middle of the goal, also from the corners of the box: so far a stroke that ends in the goal goes in.</summary>
    private const float FromTheBox = 52;
    /// <summary>A flick is over before a press: in a match the usual one strikes the ball as hard as the usual press does.</summary>
    private const float FlickStrikes = 0.8f;

    private const float ThunderKicksShotPower = 0.8f;
    /// <summary>Else the kind of match decides how hard he shoots.</summary>
    public static bool HasGauge => GameInfo.Instance.SpecialMode is not (SpecialMode.MaxPower or SpecialMode.RandomPower);

    /// <summary>As soon as he can kick, and as full as the press has been long.</summary>
    public void ShowGauge(bool canKick, float filled)
    {
        if (!canKick || PowerBooster is not { IsHidden: true } bar) return;
        if (State == GameState.BrankarKickIn) bar.SetTarget(Ball!.Position); else bar.SetTarget(Player);
        bar.ResetShotPower(filled);
    }

    /// <param name="wanted">What counts in all other kinds of matches.</param>
    public float PowerByRule(float wanted) => GameInfo.Instance.SpecialMode switch
    {
        SpecialMode.MaxPower => ThunderKicksShotPower,
        SpecialMode.RandomPower => Random.Value,
        _ => wanted,
    };

    /// <summary>How poor he is at where a finger or mouse has drawn it: surer than by a key.</summary>
    public float FaultOfStrokes => Player!.AimFault * SwipesAstray;

    /// <summary>Strikes the ball, or remembers the shot until the player can.</summary>
    public void ShootBall(Shot shot, bool isOneTouch = false)
    {
        if (CurrentController == null || Ball == null || !CanPressShootButton || !HasBall) return;
        if (!CurrentController.CanShoot)
        {
            if (IsPassing) FirstTime.WantShot(shot.IsSwipe); else queuedShot = shot;
            Switching.ShowHim();
            return;
        }
        queuedPass = null;
        SoccerPlayer player = Player!;
        if (isOneTouch) player.SetShotPower(PowerByRule(ButtonShotPower));
        float power = Math.Clamp(shot.Power, 0, ShootMaxPower);
        if (OpenPlay && Game?.SmallGoal(shot.IsSwipe ? shot.Direction : Aiming.Aim) is { } mouth)
            player.ShootAtGoal(mouth, PhysicsBallMovement.KickSpeed(power), power);
        else if (shot.Aim is { } point)
        {
            // Keepers would stand no chance against a hard ball that also goes where the finger points.
            float speed = Game is { IsMatch: true } ? PhysicsBallMovement.KickSpeed(PowerByRule(power * FlickStrikes))
                : Ball.Movement.SwipeSpeed(power, shot.ReferenceDistance);
            Vector3 goes = Straying.Of(point, 0, FaultOfStrokes);
            // Who has drawn it into the goal sees it go there: a poor shot is one that the keeper has, not one at the other post.
            bool isDrawnIn = MathF.Abs(point.Z) < PitchMeasures.GoalHalfWidth && ToGoal < FromTheBox;
            if (isDrawnIn)
                goes = SwipeShots.InsideTheFrame(goes with { Z = point.Z > 0 ? MathF.Max(goes.Z, 0) : MathF.Min(goes.Z, 0) });
            else if (OpenPlay) goes = Straying.PassesNear(goes, point);
            player.ShootAtGoal(Straying.Hurried(goes, point, player, isDrawnIn), speed, power);
        }
        else if (shot.IsSwipe) player.SwipeShootBall(shot.Direction, 0, power, shot.ReferenceDistance);
        else if (OpenPlay && SteersOutfield && Aiming.OverTheKeeper(player) is { } over)
            player.ShootAtGoal(over, PhysicsBallMovement.LobSpeed(over - Ball.Position), player.ShotPower);
        else if (OpenPlay && SteersOutfield && Aiming.GoalAim(player) is { } aim)
        {
            Vector3 goes = Straying.PassesNear(Straying.Of(aim, player.ShotPower, player.AimFault), aim); // nobody has meant the corner flag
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
        // At a set piece the arrow decides; the keeper only gives the direction of the run-up.
        if (Situation.IsSetKick && keeper != null) return keeper.Position;

        Vector3? aim = keeper?.Position ?? GoalSpotAgainst(player);
        float distance = Ball!.Movement.ClampMultDistance(aim is { } a ? Vector3.Distance(a, player.Position) : 30);
        Vector3 direction = Aiming.Aim;
        // Who runs back to defend still pushes towards his own goal when the ball comes: nobody means to shoot there.
        if (player.ParentTeam is { } team && (!SteersOutfield || IsBeforeHisGoal(player, team))) direction = Aiming.OutOfTheGoal(direction, team);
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

    /// <summary>From the user's man to the goal that he attacks; 0 outside of matches.</summary>
    public float ToGoal =>
        Game is { IsMatch: true } && Player is { } me && GoalSpotAgainst(me) is { } goal ? Vector3.Distance(goal, me.Position) : 0;

    /// <summary>In the direction he faces, as far as the power says: to the man who was meant, else into the open.</summary>
    /// <param name="lit">Whom he has seen marked for it until now.</param>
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
        player.SetShotPower(Firmness);
        if (Receivers.PassesToAMan && (lit ?? Receivers.MeantReceiver(team, player, direction, Receivers.MeantLength(power))) is { } receiver)
            Delivery.PassInto(player, receiver, direction, Receivers.MeantLength(power));
        else PassWrapper(IntoTheOpen(player, direction, power), isSwipe: false);
    }

    /// <summary>How far a pass goes is settled by its place: a limp one would end halfway.</summary>
    private const float Firmness = 0.8f;

    private static Vector3 IntoTheOpen(SoccerPlayer player, Vector3 direction, float power) =>
        player.Controller.Transform.Position + direction * Mathx.Lerp(MinPassDistance, Receivers.LongestPassOf(player), power);

    /// <summary>Where a pass to nobody would lie still in the end if the key were let go now; nothing while none is pressed.</summary>
    public Vector3? PassRestsAt => PassPress.PassDown && PowerBooster is { IsHidden: false } bar && Player is { HasBall: true, ParentTeam: { } team } player
        ? Ball!.Movement.WouldRest(IntoTheOpen(player, Receivers.PassAim(team), bar.ShotPower), Firmness) : null;

    /// <summary>Towards a point, to the man nearest to it.</summary>
    private void PassWrapper(Vector3 passPoint, bool isSwipe)
    {
        if (CurrentController == null || Player is not { HasBall: true } player) return;
        bool keeper = CurrentController.Type == FieldObjectType.Goalkeeper;
        SoccerPlayer? receiver = player.ParentTeam?.GetClosestPlayer(passPoint, null, isSwipe && keeper);
        if (isSwipe && Receivers.PassesToAMan && Game is { IsMatch: true } && PassToTapped(player, receiver, passPoint)) return;
        if (receiver != null && receiver != player)
        {
            // Who must not leave his place gets it there: a finger on his shirt points at the grass behind him.
            if (receiver.Controller.LockedMovement && Vector3.Distance(receiver.Position, passPoint) < OnHisShirt) passPoint = receiver.Position;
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
    /// In a match: to the man who was tapped, as he runs; onto the grass, where the nearest of the others meets it; or, beside the passer, in
    /// that direction.
    /// </summary>
    private bool PassToTapped(SoccerPlayer passer, SoccerPlayer? nearest, Vector3 place)
    {
        bool onlyTheWay = Vector3.Distance(passer.Position, place) < TapsInPlay.ReceiverReach && nearest == passer;
        if (onlyTheWay) nearest = Receivers.ReceiverTowards(passer.ParentTeam!, passer, place);
        else if (nearest == passer) nearest = passer.ParentTeam!.GetClosestPlayer(place, passer);
        if (nearest == null) return false;
        if (onlyTheWay || Vector3.Distance(nearest.Position, place) < TapsInPlay.ReceiverReach) Delivery.PassInto(passer, nearest, default, 0);
        else Delivery.PassTo(passer, nearest, Delivery.ComeToMeet(passer, nearest, place));
        return true;
    }

    public double OwnerSince { get; private set; }
    public bool IsFirstTouch => Time.Now - OwnerSince < 0.1f;

    public void OnBallOwnerChanged(BallOwner? o)
    {
        OwnerSince = Time.Now;
        PowerBooster?.Hide();
        if (o != null && o == Player && Chase.HasJustWonIt) Player.CountTackle();
        Hands.ShowFaces(o);
        if (o != null) FirstTime.Play(o);
        bool wantsMore = PassPress.IsMeant || ShootPress.IsMeant || FirstTime.IsMeant;
        if (o is not { ParentTeam.IsPlayerControlled: true } && !wantsMore) Aiming.EndKick();
        if (CurrentController?.Type == FieldObjectType.FieldPlayer) CurrentController.LockOnBall(false);
    }

    public const float ButtonShotPower = 0.75f;
    public float ShootMaxPower { get; private set; } = 1;

    // What came before the player was ready for it.
    private Shot? queuedShot;
    private Pass? queuedPass;

    /// <summary>His foot is on its way to the ball: what is pressed now is for the man who gets it.</summary>
    public bool IsPassing => OpenPlay && Player is { State: PlayerState.Passing };

    public void PassWhenReady(Pass pass)
    {
        if (IsPassing) FirstTime.WantPass(pass); else queuedPass = pass;
        Switching.ShowHim();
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

    /// <summary>Cap on the power of every shot of the user.</summary>
    public void SetShootMaxPower(float p) => ShootMaxPower = Mathx.Clamp01(p);
    public void ResetShootMaxPower() => ShootMaxPower = 1;
}
