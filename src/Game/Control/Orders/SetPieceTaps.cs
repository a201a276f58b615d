using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Throw-ins, corners, penalties and goal kicks by tap and swipe. The touched point sets the aiming arrow.</summary>
internal sealed class SetPieceTaps(PlayerInputManager hands) : HandsPart(hands)
{
    // Units.
    private const float ShortestThrow = 10, LongestThrow = 67, ShortestCorner = 20, LongestCorner = 120, LongestKeeperPass = 80;
    private const float BesideKeeper = 12; // at a goal kick, a click this little ahead means the next player on that side
    private const float ForgivenInLessons = 5; // between the touched point and the shot

    /// <summary>The goalkeeper dives to the touched point.</summary>
    public void DiveToTap()
    {
        if (!MayPress(Can.Jump) || CurrentController is not IBrankarController) return;
        if (Pointing.OnPlane(Gestures.SwipeEndPos, Vector3.UnitX, CurrentController.Transform.Position) is { } point)
            Dives.Choose(keeper => keeper.SetFocusPoint(MeansTheBall(keeper, point) ? keeper.FocusPointRaw : point, 0, true, true, false), point);
    }

    /// <summary>In a lesson a touch near the ball is good enough, just as a key only says the side.</summary>
    private bool MeansTheBall(IBrankarController keeper, Vector3 tapped) =>
        Game is { IsMatch: false } && Vector3.Distance(tapped, keeper.FocusPointRaw) < ForgivenInLessons;

    /// <summary>Every touch throws, because the match waits for it. A touch that hits nobody gives the direction.</summary>
    public void ThrowToTap()
    {
        if (!CanPressShootButton || !CurrentController!.CanShoot || Ball?.Owner is not SoccerPlayer thrower) return;
        Vector3 hit = PlaceMeant(Gestures.SwipeEndPos), way = hit - thrower.Position;
        SoccerPlayer? mate = thrower.ParentTeam?.GetClosestPlayer(hit, thrower, false);
        bool meansHim = mate != null && Vector3.Distance(mate.Position, hit) < TapsInPlay.TapReach && way.Length() < LongestThrow;
        if (mate != null && (meansHim || way.Length() < ShortestThrow)) // a tap on the thrower himself passes to the nearest player
        {
            AimArrow(mate.Position, 25, noClamp: false);
            mate.SetIsPasee();
            thrower.ThrowBall(mate);
            return;
        }
        AimArrow(hit, 25, noClamp: true);
        thrower.ThrowBall(thrower.Position + way.Normalized() * MathF.Min(way.Length(), LongestThrow));
    }

    /// <summary>The point on the pitch under a finger. For boards, stands and sky, the nearest grass.</summary>
    private Vector3 PlaceMeant(Vector2 pixel)
    {
        const float inside = 4, horizon = 500; // units
        Vector3 hit = Pointing.PlaceUnder(pixel) ?? Eyes!.Object.Position + Eyes.ScreenRay(pixel).Direction.Flat().Normalized() * horizon;
        const float length = PitchMeasures.HalfLength - inside, width = PitchMeasures.HalfWidth - inside;
        return new Vector3(Math.Clamp(hit.X, -length, length), 0, Math.Clamp(hit.Z, -width, width));
    }

    public void CornerToTap()
    {
        if (!CanPressShootButton || !CurrentController!.CanShoot) return;
        Vector3 corner = Ball!.Owner!.Position.Flat(), way = PlaceMeant(Gestures.SwipeEndPos) - corner;
        Vector3 hit = corner + way.Normalized() * Math.Clamp(way.Length(), ShortestCorner, LongestCorner);
        float far = Vector3.Distance(hit, ArrowPlace);
        (float elevation, float power) = Lob(far);
        Vector3 local = AimArrow(hit, elevation, noClamp: false);
        Kicks.ShootBall(new Shot(power, IsSwipe: true, local.Flat()));
    }

    /// <summary>
    /// Angle and power for a ball that comes down this far away. It is high if possible, and flatter if even the weakest high one goes too far.
    /// </summary>
    private (float Elevation, float Power) Lob(float far)
    {
        const float flattest = 5, steepest = 40; // degrees
        float elevation = Math.Clamp(far * 0.5f, flattest, steepest), power = 0;
        while (elevation > flattest && Reach() > far) elevation--;
        while (power < 1 && Reach() < far) power += 0.02f;
        return (elevation, MathF.Min(power, 1));

        float Reach() => PhysicsBallMovement.AngleKickReach(elevation, power, Ball!.Movement.DragKoef);
    }

    /// <summary>Share of its way that a kicked ball flies; then it rolls.</summary>
    private const float FlyingShare = 0.7f;

    public void KickIn()
    {
        if (!CanPressShootButton || !CurrentController!.CanShoot) return;
        float power = Mathx.Clamp01(Gestures.SwipeTravelDist);
        if (Gestures.IsSwiping)
        {
            if (State == GameState.BrankarKickIn) KickOutTowards(PlaceMeant(Gestures.SwipeEndPos));
            else if (State == GameState.PenaltyAttacking && GoalOrPitchUnder(Gestures.SwipeEndPos) is { } aim)
                ShootPenalty(aim, Kicks.PowerByRule(power));
            return;
        }
        if (State == GameState.PenaltyAttacking) return;
        Vector3 target;
        if (State == GameState.BrankarKickIn)
        {
            target = PlaceMeant(Gestures.SwipeEndPos);
            if (MathF.Abs(target.X - Ball!.Position.X) < BesideKeeper)
            {
                KickShort(target - Ball.Position.Flat());
                return;
            }
        }
        else if (Pointing.PlaceUnder(Gestures.SwipeEndPos) is { X: > -85 and < 85 } place) target = place;
        else return;
        Vector3 from = Player!.Position, pass = target - from;
        if (IsLevelFreeKick) pass *= FlyingShare; // the ball has to come to rest on the touched field
        if (pass.Length() > LongestKeeperPass) pass = Vector3.Normalize(pass) * LongestKeeperPass;
        Player.SetShotPower(power);
        Player.BrankarKickinShootBall(true, (from + pass) with { Y = CurrentController.DefaultY });
    }

    /// <summary>Plays a goal kick to a player nearby.</summary>
    /// <param name="way">The direction of a click. Null: where the stick or the arrow points.</param>
    public void KickShort(Vector3? way = null)
    {
        if (!CanPressShootButton || !CurrentController!.CanShoot || SetPieceReceivers.OfShortGoalKick(way) is not { } mate) return;
        Player!.BrankarKickinShootBall(true, Player.ToHisFeet(mate.Position));
    }

    private void ShootPenalty(Vector3 aim, float power)
    {
        Vector3 local = ToArrow(aim - ArrowPlace);
        Game?.SetShootingArrow(ArrowYaw(local), PenaltyElevation(aim, power), noClamp: false);
        Kicks.ShootBall(new Shot(power, IsSwipe: true, local.Flat()));
    }

    /// <summary>Kicks the ball out as far as the swipe was drawn, even if that ended in the sky.</summary>
    private void KickOutTowards(Vector3 place)
    {
        (float elevation, float power) = Lob(Vector3.Distance(place, ArrowPlace));
        AimArrow(place, elevation, noClamp: false);
        Player!.SetShotPower(power);
        Player.BrankarKickinShootBall();
    }

    /// <summary>The angle at which the ball crosses the goal line where the finger ended.</summary>
    private float PenaltyElevation(Vector3 aim, float power)
    {
        PhysicsBallMovement flight = Ball!.Movement;
        float speed = PhysicsBallMovement.KickSpeed(power * Releases.PenaltyShootPowerMult);
        Vector3 way = FootballMath.VelocityThrough(Ball.Position, aim, speed, flight.DragKoef);
        return MathF.Asin(way.Normalized().Y) * Mathx.Rad2Deg;
    }

    /// <summary>The point under a finger: in the goal ahead if the finger is there, otherwise on the pitch.</summary>
    private Vector3? GoalOrPitchUnder(Vector2 pixel)
    {
        float side = MathF.Sign(Eyes?.Object.Forward.X ?? 1);
        Vector3? inGoal = Pointing.OnPlane(pixel, Vector3.UnitX, new Vector3(side * PitchMeasures.HalfLength, 0, 0));
        return inGoal is { Y: >= 0 and < 20, Z: > -40 and < 40 } ? inGoal : Pointing.PitchUnder(pixel);
    }

    // ---------------------------------------------------------------- the arrow

    /// <summary>Called every frame. While nobody turns it, the arrow of a throw-in follows the player who gets the ball.</summary>
    public void Watch()
    {
        const float turnRate = 120; // degrees a second
        if (!CanThrowIn || Arrow == null || Aiming.HasJustPointed || Receivers.LikelyReceiver is not { } mate) return;
        Vector2 angle = Game!.ShootingAngle;
        float off = Mathx.DeltaAngle(angle.X, ArrowYaw(ToArrow((mate.Position - Player!.Position).Flat()))), most = turnRate * Time.DeltaTime;
        Game.SetShootingArrow(angle.X + Math.Clamp(off, -most, most), angle.Y, noClamp: true);
    }

    public SceneObject? Arrow => Game?.ShootingArrow;
    private Vector3 ArrowPlace => Arrow?.Position ?? Ball!.Position;
    public Vector3 ToArrow(Vector3 way) =>
        Arrow is { } arrow ? Vector3.Transform(way.Normalized(), Quaternion.Inverse(arrow.Rotation)) : way.Normalized();
    public static float ArrowYaw(Vector3 local) => MathF.Atan2(-local.Z, local.X) * Mathx.Rad2Deg;

    private Vector3 AimArrow(Vector3 at, float elevation, bool noClamp)
    {
        Vector3 local = ToArrow(at - ArrowPlace);
        Game?.SetShootingArrow(ArrowYaw(local), elevation, noClamp);
        return local;
    }
}
