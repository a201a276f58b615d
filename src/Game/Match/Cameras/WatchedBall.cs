using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>The ball as television follows it: where it goes, where play goes on with it, and whether it is a shot.</summary>
/// <param name="group">In its middle one looks where there is no ball.</param>
internal sealed class WatchedBall(TargetGroup group)
{
    /// <summary>Seconds between two touches of a runner.</summary>
    private const float Dribbles = 0.4f;
    /// <summary>Nobody shoots from farther away.</summary>
    private const float LongShot = 65;
    /// <summary>Seconds before the goal line from which a ball that would pass near the goal is a shot.</summary>
    private const float ShotFrom = 1.7f;

    private Vector3 speed;

    public Vector3 Place { get; private set; }

    /// <param name="begins">Nobody has watched it in the last frame.</param>
    public void Follow(bool begins, float dt)
    {
        Vector3 before = Place;
        Place = Ball.Instance?.Position ?? group.Middle(default);
        Vector3 now = begins || dt <= 0 || Ball.WasMoved(before, Place) ? default : (Place - before) / dt;
        // Each touch of a runner sends it off, and he runs as before.
        bool isCarried = !begins && Ball.Instance is { HasOwner: true };
        speed = isCarried ? Vector3.Lerp(speed, now, MathF.Min(1, dt / Dribbles)) : now;
    }

    // ---------------------------------------------------------------- its way

    /// <summary>Where it will be. A pass does not fly on beyond whom it is for.</summary>
    public Vector3 PlaceIn(float time)
    {
        Vector3 way = speed * time;
        if (Ball.Instance is not { HasOwner: false, IsMoving: true, IsPassed: true } free) return Place + way;
        return Place + way * MathF.Min(1, (free.Target - Place).Flat().Length() / MathF.Max(0.1f, way.Flat().Length()));
    }

    /// <summary>If nobody stops it.</summary>
    public Vector3 PlaceAsItGoes(float time) => Place + speed * time;

    /// <summary>One looks there as soon as the foot is on its way: whoever gets the ball is seen when it leaves.</summary>
    public Vector3? GoesTo => Ball.Instance?.Owner is SoccerPlayer { State: PlayerState.Passing } kicker
        ? BeforeStand(kicker.PassPosition.Flat()) : ComesDown;

    /// <summary>Of a ball on its way, on the lawn: there play goes on, and there they run.</summary>
    public Vector3? ComesDown => Ball.Instance is { HasOwner: false, IsMoving: true } free && Vector3.Dot((free.Target - Place).Flat(), speed) > 0
        ? BeforeStand(free.Target.Flat()) : null;

    /// <summary>Of its way from here.</summary>
    /// <param name="least">Seconds: one that comes down somewhere has flown at least so far by then.</param>
    public Vector3 Highest(float least)
    {
        float rises = MathF.Max(ComesDown == null ? 0 : least, speed.Y / -FootballMath.BallGravity.Y);
        return Place + speed * rises + FootballMath.BallGravity * (rises * rises / 2);
    }

    /// <summary>
    /// A ball beside the lawn does not draw the picture into the stand. Over the lawn it is seen however high it flies.
    /// </summary>
    public static Vector3 BeforeStand(Vector3 place)
    {
        var over = new Vector3(
            Math.Clamp(place.X, -PitchMeasures.HalfLength - PitchMeasures.GoalDepth, PitchMeasures.HalfLength + PitchMeasures.GoalDepth),
            0, Math.Clamp(place.Z, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth));
        return over with { Y = over == place.Flat() ? place.Y : MathF.Min(place.Y, PitchMeasures.GoalHeight) };
    }

    // ---------------------------------------------------------------- the goals

    /// <summary>Along the pitch: -1, 1, or 0 as long as nobody has played it.</summary>
    public static float AttackedEnd => (Ball.Instance?.Owner ?? Ball.Instance?.PreviousOwner)?.ParentTeam?.FieldSide.Attack() ?? 0;

    /// <summary>From the goal that is attacked.</summary>
    public static float ToAttackedGoal(Vector3 place) => PitchMeasures.HalfLength - AttackedEnd * place.X;

    /// <summary>Along the pitch: that of the nearer one. A ball that is on its way out of a goal area belongs to where it comes down.</summary>
    public float NearerEnd => MathF.Sign((ComesDown ?? Place).X);
    public float ToNearerGoal => PitchMeasures.HalfLength - MathF.Abs((ComesDown ?? Place).X);

    public bool IsInTheNet => MathF.Abs(Place.X) > PitchMeasures.HalfLength
        && MathF.Abs(Place.Z) < PitchMeasures.GoalHalfWidth && Place.Y < PitchMeasures.GoalHeight;

    public bool IsShot => IsInTheNet || FliesAtGoal || IsAboutToBeShot;

    /// <summary>The foot is on its way: when the ball leaves it, one sees where to.</summary>
    private bool IsAboutToBeShot =>
        Ball.Instance?.Owner is SoccerPlayer { State: PlayerState.Shooting } && AttackedEnd * Place.X > PitchMeasures.HalfLength - LongShot;

    private bool FliesAtGoal
    {
        get
        {
            if (Ball.Instance is not { HasOwner: false, IsPassed: false }) return false;
            // A clearance comes down before the goal, however fast it is.
            if (ComesDown is { } there && MathF.Abs(there.X) < PitchMeasures.HalfLength - PitchMeasures.GoalDepth) return false;
            float time = speed.X == 0 ? -1 : (MathF.Sign(speed.X) * PitchMeasures.HalfLength - Place.X) / speed.X;
            return time > 0 && time < ShotFrom && MathF.Abs(Place.Z + speed.Z * time) < 2 * PitchMeasures.GoalHalfWidth;
        }
    }
}
