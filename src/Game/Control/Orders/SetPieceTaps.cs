using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Throw-ins, corners, penalties and goal kicks by tap and swipe: the touched point turns the aiming arrow.</summary>
internal sealed class SetPieceTaps(PlayerInputManager hands) : HandsPart(hands)
{
    private const float ShortestThrow = 10, LongestThrow = 67, ShortestCorner = 20, LongestCorner = 120, LongestKeeperPass = 80;
    /// <summary>Nobody waits there for a goal kick: who clicks so little ahead means the next man on that side.</summary>
    private const float BesideKeeper = 12;
    /// <summary>Hands reach so far beside the place that a finger touched.</summary>
    private const float HandsBesideBall = 5;

    /// <summary>A goalkeeper takes the touched point as the shot to save.</summary>
    public void DiveToTap()
    {
        if (!MayPress(Can.Jump) || CurrentController is not IBrankarController) return;
        if (Pointing.OnPlane(Gestures.SwipeEndPos, Vector3.UnitX, CurrentController.Transform.Position) is { } point)
            Dives.Choose(keeper => keeper.SetFocusPoint(MeansTheBall(keeper, point) ? keeper.FocusPointRaw : point, 0, true, true, false));
    }

    /// <summary>In a lesson a finger need not hit the ball to the inch, as a key only says the side.</summary>
    private bool MeansTheBall(IBrankarController keeper, Vector3 tapped) =>
        Game is { IsMatch: false } && Vector3.Distance(tapped, keeper.FocusPointRaw) < HandsBesideBall;

    /// <summary>The match waits for him, so every touch must do something: one that meets nobody means the direction.</summary>
    public void ThrowToTap()
    {
        if (!CanPressShootButton || !CurrentController!.CanShoot || Ball?.Owner is not SoccerPlayer thrower) return;
        Vector3 hit = PlaceMeant(Gestures.SwipeEndPos), way = hit - thrower.Position;
        SoccerPlayer? mate = thrower.ParentTeam?.GetClosestPlayer(hit, thrower, false);
        bool meansHim = mate != null && Vector3.Distance(mate.Position, hit) < TapsInPlay.TapReach && way.Length() < LongestThrow;
        if (mate != null && (meansHim || way.Length() < ShortestThrow)) // a tap on the thrower himself: to the next man
        {
            AimArrow(mate.Position, 25, noClamp: false);
            mate.SetIsPasee();
            thrower.ThrowBall(mate);
            return;
        }
        AimArrow(hit, 25, noClamp: true);
        thrower.ThrowBall(thrower.Position + way.Normalized() * MathF.Min(way.Length(), LongestThrow));
    }

    /// <summary>Where the finger points; for boards, stands and sky the grass before them.</summary>
    private Vector3 PlaceMeant(Vector2 pixel)
    {
        const float inside = 4, horizon = 500;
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

    /// <summary>What makes the ball come down that far away: a high one, or a flatter one where even the softest flies too far.</summary>
    private (float Elevation, float Power) Lob(float far)
    {
        const float flattest = 5, steepest = 40;
        float elevation = Math.Clamp(far * 0.5f, flattest, steepest), power = 0;
        while (elevation > flattest && Reach() > far) elevation--;
        while (power < 1 && Reach() < far) power += 0.02f;
        return (elevation, MathF.Min(power, 1));

        float Reach() => PhysicsBallMovement.AngleKickReach(elevation, power, Ball!.Movement.DragKoef);
    }

    /// <summary>Part of its way that a kicked-in ball flies.</summary>
    private const float RollsOn = 0.7f;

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
        if (IsLevelFreeKick) pass *= RollsOn; // the field is where it must come to rest
        if (pass.Length() > LongestKeeperPass) pass = Vector3.Normalize(pass) * LongestKeeperPass;
        Player.SetShotPower(power);
        Player.BrankarKickinShootBall(true, (from + pass) with { Y = CurrentController.DefaultY });
    }

    /// <summary>A goal kick to somebody near.</summary>
    /// <param name="way">To where he has clicked; none: as the stick or the arrow points.</param>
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

    /// <summary>As far as he has drawn, also when the stroke ends in the sky: who flicks it there wants it far away.</summary>
    private void KickOutTowards(Vector3 place)
    {
        (float elevation, float power) = Lob(Vector3.Distance(place, ArrowPlace));
        AimArrow(place, elevation, noClamp: false);
        Player!.SetShotPower(power);
        Player.BrankarKickinShootBall();
    }

    /// <summary>So that the ball passes the goal line where the finger ended.</summary>
    private float PenaltyElevation(Vector3 aim, float power)
    {
        PhysicsBallMovement flight = Ball!.Movement;
        float speed = PhysicsBallMovement.KickSpeed(power * Releases.PenaltyShootPowerMult);
        Vector3 way = FootballMath.VelocityThrough(Ball.Position, aim, speed, flight.DragKoef);
        return MathF.Asin(way.Normalized().Y) * Mathx.Rad2Deg;
    }

    /// <summary>The goal he shoots at stands in front of the pitch behind it.</summary>
    private Vector3? GoalOrPitchUnder(Vector2 pixel)
    {
        float side = MathF.Sign(Eyes?.Object.Forward.X ?? 1);
        Vector3? inGoal = Pointing.OnPlane(pixel, Vector3.UnitX, new Vector3(side * PitchMeasures.HalfLength, 0, 0));
        return inGoal is { Y: >= 0 and < 20, Z: > -40 and < 40 } ? inGoal : Pointing.PitchUnder(pixel);
    }

    // ---------------------------------------------------------------- the arrow

    /// <summary>In every frame: once nobody turns it, the arrow of a throw-in leads to the man who gets the ball, and goes with him.</summary>
    public void Watch()
    {
        const float turns = 120; // degrees a second
        if (!CanThrowIn || Arrow == null || Aiming.HasJustPointed || Receivers.LikelyReceiver is not { } mate) return;
        Vector2 angle = Game!.ShootingAngle;
        float off = Mathx.DeltaAngle(angle.X, ArrowYaw(ToArrow((mate.Position - Player!.Position).Flat()))), most = turns * Time.DeltaTime;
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
