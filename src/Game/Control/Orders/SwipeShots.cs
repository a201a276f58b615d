using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Turns a swipe into a shot. Its speed is the power, its direction on the screen chooses the goal, and the ball goes where the drawn line crosses
/// that goal on the screen.
/// </summary>
internal sealed class SwipeShots(PlayerInputManager hands) : HandsPart(hands)
{
    private const float UsualLeastPower = 0.5f, InstantPower = 0.75f;
    private const float MouseSpeedFactor = 1.7f; // a hand moves a mouse faster than a thumb crosses a screen
    private const float FrameMargin = 0.8f; // units: a shot at the frame goes this far inside it

    // At a free kick, a swipe into the goal also has to get over the wall. With full power the ball would fly too flat for that.
    private const float OverTheWallPower = 0.25f;

    private const float ClearedTo = 50; // units: a cleared ball is still a little above the grass there

    // Cosines.
    private const float ClearlyTowards = 0.707f; // a swipe on the screen that points at one goal for sure
    private const float AlongThePitch = 0.7f; // the camera looks from goal to goal

    public void SwipeShootImpl()
    {
        if (CurrentController == null || Eyes == null || Stadium.Instance is not { } stadium) return;
        Vector3 from = Ball!.Position with { Y = CurrentController.DefaultY };
        Vector2 start = Pointing.PixelOf(from), drawn = Gestures.SwipeEndPos - Gestures.SwipeStartPos;
        Vector2 way = PointsAtGoal ? End - start : drawn; // from the ball, wherever the swipe began
        Vector2 direction = way.Length() < 1e-5f ? Vector2.Zero : Vector2.Normalize(way);

        float basePower = Game?.LeastSwipePower ?? UsualLeastPower;
        float haste = Gestures.IsMouseTouch ? MouseSpeedFactor : 1;
        float power = Gestures.IsSwiping ? SwipePower(drawn.Length() / haste, Gestures.Held, basePower) : InstantPower;
        float strength = Kicks.ShootMaxPower > basePower ? Mathx.Clamp01((power - basePower) / (Kicks.ShootMaxPower - basePower)) : 0;

        if (IsLevelFreeKick && SteersOutfield && TakeFreeKick(strength)) return;
        Branka goal = pointed?.Goal ?? Attacked ?? ChooseGoal(stadium, start, direction, strength, from);
        float reference = 1;
        if (Game == null || !Game.HasLocalRefDistance(from, out reference)) reference = (goal.BrankarSpot - from).Flat().LengthSquared();
        Vector3 aim = FindRefPoint(goal, start, direction, strength);
        if (!SteersOutfield) power *= Player!.BallInHands ? 0.5f : 0.8f;
        // Levels with their own shot heights only take the direction of a swipe that ends outside the goal. Kicks out of the hands do so always.
        Vector3? exact = SteersOutfield && OpenPlay && pointed is var (_, seen) ? InsideTheFrame(seen) : null;
        if (exact == null && SteersOutfield && OpenPlay && Ball.Movement.ShotHeightsAreUsual)
        {
            Vector3 ahead = AlongTheGrass(start, way);
            if (Player!.ParentTeam is { } team && Kicks.IsBeforeHisGoal(Player, team)) ahead = Aiming.OutOfTheGoal(ahead, team);
            exact = CornerMeant(goal, from, start, direction) ?? OnTheWay(goal, aim, from, ahead);
            // The swipe passes every goal: a clearance.
            exact ??= aim = from + ahead * ClearedTo + Vector3.UnitY * (1 + 3 * strength);
        }
        Vector3 flight = (aim - from).Flat().Normalized();
        if (!SteersOutfield && Game is { IsMatch: true } && Player!.ParentTeam is { } keepers) flight = Aiming.OutOfTheGoal(flight, keepers);
        Kicks.ShootBall(new Shot(power, IsSwipe: true, flight, reference, exact));
    }

    /// <returns>False if the swipe ended neither at a target nor in the goal.</returns>
    private bool TakeFreeKick(float strength)
    {
        if (MeantTarget() is { } target) KickThrough(target, strength);
        else if (pointed is var (_, place)) KickThrough(place, AtLeastToTheGoal(place, strength * OverTheWallPower));
        else return false;
        return true;
    }

    private Vector3 AlongTheGrass(Vector2 start, Vector2 way)
    {
        const float step = 20; // pixels: a longer step might end above the horizon
        Vector3 seen = way.Length() < 1 || Pointing.PitchUnder(start) is not { } a
            || Pointing.PitchUnder(start + Vector2.Normalize(way) * step) is not { } b
            ? default : (b - a).Flat().Normalized();
        return seen == default ? CurrentController!.LookDirection.Flat().Normalized() : seen;
    }

    /// <summary>The point under the end of the swipe, at the depth of the nearest target.</summary>
    private Vector3? MeantTarget()
    {
        (Vector3? nearest, float least) = (null, float.MaxValue);
        foreach (Vector3 target in Game!.Targets)
        {
            float off = Vector2.DistanceSquared(Pointing.PixelOf(target), Gestures.SwipeEndPos);
            if (off < least) (nearest, least) = (target, off);
        }
        return nearest is { } place && Pointing.OnPlane(Gestures.SwipeEndPos, Vector3.UnitX, place) is { } point
            ? point with { Y = MathF.Max(point.Y, Kicks.BallHeight) } : null;
    }

    /// <summary>
    /// Raises the power until the ball reaches the goal in a sensible curve. From far away a slow swipe would only lift it into the sky.
    /// </summary>
    private float AtLeastToTheGoal(Vector3 place, float power)
    {
        const float steepest = 0.4f; // sine of the angle to the ground
        const float step = 0.05f;
        while (power < 1 && Ball!.Movement.FreeKickThrough(place, power).Normalized().Y > steepest) power += step;
        return power;
    }

    /// <summary>Sets the arrow and the power as keys would, and kicks.</summary>
    private void KickThrough(Vector3 point, float power)
    {
        if (!CanPressShootButton || !CurrentController!.CanShoot) return;
        power = Math.Clamp(power, 0, Kicks.ShootMaxPower);
        Vector3 way = Ball!.Movement.FreeKickThrough(point, power);
        Game!.SetShootingArrow(SetPieceTaps.ArrowYaw(SetPieceTaps.ToArrow(way.Flat())), MathF.Asin(way.Normalized().Y) * Mathx.Rad2Deg,
            noClamp: true);
        Player!.SetShotPower(power);
        Kicks.ShootBall(new Shot(power, IsSwipe: false, way.Flat().Normalized()));
    }

    /// <summary>Moves an aim at or beside the frame just inside it.</summary>
    public static Vector3 InsideTheFrame(Vector3 place) => place with
    {
        Y = Math.Clamp(place.Y, Kicks.BallHeight, PitchMeasures.GoalHeight - FrameMargin),
        Z = Math.Clamp(place.Z, FrameMargin - PitchMeasures.GoalHalfWidth, PitchMeasures.GoalHalfWidth - FrameMargin),
    };

    /// <summary>The point where the drawn line crosses the goal. The nearer the goal, the less exact a swipe has to be.</summary>
    /// <returns>
    /// Null for a swipe that passes every goal and clears the ball: its line would cross the plane of the goal in the clouds or behind the player.
    /// </returns>
    private static Vector3? OnTheWay(Branka goal, Vector3 onLine, Vector3 from, Vector3 ahead)
    {
        const float halfWidth = PitchMeasures.GoalHalfWidth, bar = PitchMeasures.GoalHeight;
        float beside = Mathx.Lerp(12, 0.5f, MathF.Abs(goal.BrankarSpot.X - from.X) / Aiming.BeforeTheGoal);
        Vector3 place = MathF.Abs(onLine.Z) < halfWidth + beside && onLine.Y < bar + beside ? InsideTheFrame(onLine)
            : onLine with { Y = MathF.Max(onLine.Y, Kicks.BallHeight) };
        bool isNearGoal = MathF.Abs(place.Z) < 2 * halfWidth && place.Y < 2 * bar
            && Vector3.Dot((place - from).Flat().Normalized(), ahead) > ClearlyTowards;
        return isNearGoal ? place : null;
    }

    /// <summary>
    /// In a match, near the goal, a swipe that ends beside the goal means the nearest corner on the screen, at the height where the finger ended:
    /// nobody swipes as exactly as a key chooses. The camera sees the goal too much from the side to take the place under the finger itself.
    /// </summary>
    private Vector3? CornerMeant(Branka goal, Vector3 from, Vector2 start, Vector2 direction)
    {
        const float atTheGoal = 0.6f; // cosine
        const float coveredCornerFactor = 1.5f; // the finger must end this many times nearer to the corner that the keeper covers
        Vector3 middle = goal.GetCorner(0) with { Z = 0 };
        Vector2 toGoal = Vector2.Normalize(Pointing.PixelOf(middle) - start);
        // Drawn towards the goal, or from somewhere else to a place beside it.
        bool isMeant = Vector2.Dot(direction, toGoal) > atTheGoal
            || Vector2.Dot(Vector2.Normalize(End - start), toGoal) > atTheGoal;
        if (Game is not { IsMatch: true } || Vector3.Distance(middle, from) > Aiming.BeforeTheGoal || !isMeant) return null;
        float keeper = OtherTeam(Player!.ParentTeam)?.Brankar?.Position.Z ?? 0;
        (Vector3? meant, float least) = (null, float.MaxValue);
        foreach (float z in (ReadOnlySpan<float>)[-Aiming.CornerAim, Aiming.CornerAim])
        {
            Vector3 low = middle with { Y = Kicks.BallHeight, Z = z }, high = low with { Y = PitchMeasures.GoalHeight - FrameMargin };
            Vector2 foot = Pointing.PixelOf(low), up = Pointing.PixelOf(high) - foot;
            float part = Mathx.Clamp01(Vector2.Dot(End - foot, up) / up.LengthSquared());
            float off = Beside(foot + up * part, direction) * (z * keeper > 0 ? coveredCornerFactor : 1);
            if (off < least) (meant, least) = (Vector3.Lerp(low, high, part), off);
        }
        return meant is { } corner ? corner with { Z = Aiming.InsideTheNearPost(corner.Z, from, corner.X - from.X) } : null;
    }

    /// <summary>Pixels from a place to the end of the swipe. A swipe that is too short or too long counts half.</summary>
    private float Beside(Vector2 place, Vector2 direction)
    {
        Vector2 off = End - place;
        return (off - direction * (Vector2.Dot(off, direction) / 2)).Length();
    }

    // The place in a goal where the finger was lifted. It is stored, because the camera moves on until the ball is kicked.
    private (Branka Goal, Vector3 Place)? pointed;
    public bool PointsAtGoal => pointed != null;
    public Vector3? PointsAt => pointed?.Place;

    /// <summary>The finger is over the goal now.</summary>
    public bool EndsInGoal => UnderFinger() != null;

    /// <summary>Stores where the swipe ended. Called when the finger is lifted.</summary>
    public void Point()
    {
        pointed = UnderFinger();
        endsBeside = Eyes != null && Attacked is { } goal ? EndAsSeen(AttackedSide!.Value) - Pointing.PixelOf(goal.BrankarSpot) : null;
    }

    // Where the finger was lifted, in pixels from the attacked goal: the goal may be elsewhere on the screen by the time of the shot.
    private Vector2? endsBeside;
    private Vector2 End => endsBeside is { } beside && Attacked is { } goal ? Pointing.PixelOf(goal.BrankarSpot) + beside : Gestures.SwipeEndPos;

    /// <summary>Shows where the ball would go and how exactly, while the finger draws.</summary>
    public void ShowAim()
    {
        if (HasBall && IsMatchPlay && UnderFinger() is var (_, place))
            Straying.ShowAim(InsideTheFrame(place), 0, Kicks.FaultOfStrokes);
    }

    /// <summary>The place under the finger: in the goal, on the grass, or in the sky.</summary>
    public Vector3 Aimed
    {
        get
        {
            const float skyDistance = 200; // units
            if (UnderFinger() is var (_, place)) return IsMatchPlay ? InsideTheFrame(place) : place;
            if (Pointing.PitchUnder(Gestures.SwipeEndPos) is { } grass) return grass;
            (Vector3 eye, Vector3 way) = Eyes!.ScreenRay(Gestures.SwipeEndPos);
            return eye + way.Normalized() * skyDistance;
        }
    }

    private (Branka Goal, Vector3 Place)? UnderFinger()
    {
        if (Stadium.Instance is not { } stadium || Eyes == null) return null;
        (Branka, Vector3)? found = null;
        foreach (FieldSide side in (ReadOnlySpan<FieldSide>)[FieldSide.Left, FieldSide.Right])
            if (stadium.Branka((int)side) is { } goal && (Attacked ?? goal) == goal && PlaceMeant(goal, side) is { } place) found = (goal, place);
        return found;
    }

    /// <summary>Where the swipe ended relative to the goal: for a flick as the screen was when it began, for a slow swipe as it is now.</summary>
    private Vector2 EndAsSeen(FieldSide side) =>
        Pointing.IsFlick ? Pointing.OnGoalAsSeen(Gestures.SwipeEndPos, side) : Gestures.SwipeEndPos;

    /// <summary>The place in the goal where the swipe ended. If it missed the goal as the user should have seen it, the other view may fit.</summary>
    private Vector3? PlaceMeant(Branka goal, FieldSide side)
    {
        Vector2 now = Gestures.SwipeEndPos;
        return PlaceIn(goal, EndAsSeen(side)) ?? PlaceIn(goal, Pointing.IsFlick ? now : Pointing.OnGoalAsSeen(now, side));
    }

    private Vector3? PlaceIn(Branka goal, Vector2 at)
    {
        const float halfWidth = PitchMeasures.GoalHalfWidth + 1, bar = PitchMeasures.GoalHeight + 1;
        Vector3 line = new(MathF.CopySign(PitchMeasures.HalfLength, goal.BrankarSpot.X), 0, 0);
        return Pointing.OnPlane(at, Vector3.UnitX, line) is { Y: > -1 and < bar, Z: > -halfWidth and < halfWidth } place ? place : null;
    }

    /// <summary>Power by the speed of the swipe: lowest at half a screen width a second, full at 3⅓.</summary>
    private float SwipePower(float length, float seconds, float basePower)
    {
        if (seconds <= 0) return InstantPower;
        float slow = Input.ScreenSize.X > 0 ? Input.ScreenSize.X * 0.5f : 960;
        return Mathx.Lerp(basePower, Kicks.ShootMaxPower, Mathx.InverseLerp(slow, slow / 0.15f, length / seconds));
    }

    /// <summary>The goal that the user attacks in a match. Null outside matches, where either goal may be meant.</summary>
    private Branka? Attacked => AttackedSide is { } side ? Stadium.Instance?.Branka((int)side) : null;
    private FieldSide? AttackedSide => Game is { IsMatch: true } ? OtherTeam(Player?.ParentTeam)?.FieldSide : null;

    private Branka ChooseGoal(Stadium stadium, Vector2 start, Vector2 direction, float strength, Vector3 from)
    {
        Branka left = stadium.Branka((int)FieldSide.Left), right = stadium.Branka((int)FieldSide.Right);
        bool freeKick = State is GameState.FreeKick or GameState.BrankarKickIn;
        float facing = Vector3.Dot(Eyes!.Object.Forward.Flat(), right.Forward);
        float towardsRight;
        if (freeKick) towardsRight = facing > 0 ? -1 : 1;
        // The middle of the pitch may be behind the camera.
        else if (MathF.Abs(facing) > AlongThePitch) towardsRight = facing * direction.Y > 0 ? -1 : 1;
        else
        {
            Vector2 wayRight = Pointing.PixelOf(right.BrankarSpot) - Pointing.PixelOf(Vector3.Zero);
            towardsRight = wayRight.Length() < 1e-5f ? 0 : Vector2.Dot(direction, Vector2.Normalize(wayRight));
        }
        if (towardsRight > ClearlyTowards) return right;
        if (towardsRight < -ClearlyTowards) return left;
        // Across the pitch: the right goal, if the drawn line crosses it ahead of the finger.
        float across = FindRefPoint(right, start, direction, strength).Z - from.Z;
        return (direction.Y > 0 ? across >= 0 : across <= 0) ? right : left;
    }

    /// <summary>Where the drawn line crosses the mouth of a goal: at its nearer edge with no power, at the farther one with full power.</summary>
    private Vector3 FindRefPoint(Branka goal, Vector2 start, Vector2 direction, float strength)
    {
        Vector3 lowNear = goal.GetCorner(0), lowFar = goal.GetCorner(1), topNear = goal.GetCorner(2), topFar = goal.GetCorner(3);
        Vector3 top = Met(topNear, topFar), bottom = Met(lowNear, lowFar);
        bool freeKick = State == GameState.FreeKick && (SteersOutfield || !IsLevelFreeKick);
        if (freeKick) return Vector3.Lerp(bottom, top, strength);
        Span<Vector3> crossings = [top, bottom, Met(topFar, lowFar), Met(topNear, lowNear)];
        crossings.Sort(static (a, b) => a.Y.CompareTo(b.Y)); // the middle two are on the frame, the others on its extensions
        return Vector3.Lerp(crossings[1], crossings[2], strength);

        Vector3 Met(Vector3 edgeFrom, Vector3 edgeTo) => WorldSpaceIntersect(edgeFrom, edgeTo, start, direction);
    }

    /// <summary>Where the line on the screen crosses an edge of the frame, as a point in the plane of the goal.</summary>
    private Vector3 WorldSpaceIntersect(Vector3 edgeFrom, Vector3 edgeTo, Vector2 start, Vector2 direction)
    {
        Vector2 a = Pointing.PixelOf(edgeFrom), edge = Pointing.PixelOf(edgeTo) - a;
        float cross = direction.X * edge.Y - direction.Y * edge.X;
        if (MathF.Abs(cross) < 1e-4f) return Vector3.Zero;
        float along = ((a.X - start.X) * edge.Y - (a.Y - start.Y) * edge.X) / cross;
        return Pointing.OnPlane(start + direction * along, Vector3.UnitX, edgeFrom) ?? Vector3.Zero;
    }
}
