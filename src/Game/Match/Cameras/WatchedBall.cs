using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>The ball as the television camera follows it: where it goes, where play continues, and whether it is a shot.</summary>
/// <param name="group">The camera looks at its centre if there is no ball.</param>
internal sealed class WatchedBall(TargetGroup group)
{
    /// <summary>Seconds between two touches of a dribbling player.</summary>
    private const float DribbleTime = 0.4f;
    /// <summary>Nobody shoots from farther away.</summary>
    private const float LongShot = 65;
    /// <summary>A ball that will pass near the goal counts as a shot if it reaches the goal line within so many seconds.</summary>
    private const float ShotFrom = 1.7f;

    private Vector3 speed;

    public Vector3 Place { get; private set; }

    /// <param name="begins">The ball wasn't followed in the last frame.</param>
    public void Follow(bool begins, float dt)
    {
        Vector3 before = Place;
        Place = Ball.Instance?.Position ?? group.Middle(default);
        Vector3 now = begins || dt <= 0 || Ball.WasMoved(before, Place) ? SpeedOfFlight : (Place - before) / dt;
        // A dribbling player kicks the ball ahead with each touch, but his own speed stays the same.
        bool isCarried = !begins && Ball.Instance is { HasOwner: true };
        speed = isCarried ? Vector3.Lerp(speed, now, MathF.Min(1, dt / DribbleTime)) : now;
    }

    /// <summary>A picture that begins during a flight, for example after a goal kick, has to show where the ball goes.</summary>
    private static Vector3 SpeedOfFlight => Ball.Instance is { HasOwner: false, IsMoving: true } free ? free.Movement.Body.Velocity : default;

    // ---------------------------------------------------------------- its path

    /// <summary>Where the ball will be. A pass doesn't go beyond its receiver.</summary>
    public Vector3 PlaceIn(float time)
    {
        Vector3 way = speed * time;
        if (Ball.Instance is not { HasOwner: false, IsMoving: true, IsPassed: true } free) return Place + way;
        return Place + way * MathF.Min(1, (free.Target - Place).Flat().Length() / MathF.Max(0.1f, way.Flat().Length()));
    }

    /// <summary>Where the ball will be if nobody stops it.</summary>
    public Vector3 PlaceAsItGoes(float time) => Place + speed * time;

    /// <summary>Where the ball goes. Known as soon as a player starts to kick it, so that the receiver is visible when the ball leaves.</summary>
    public Vector3? GoesTo => Ball.Instance?.Owner is SoccerPlayer { State: PlayerState.Passing } kicker
        ? BeforeStand(kicker.PassPosition.Flat()) : ComesDown;

    /// <summary>Where a moving ball will land, limited to the lawn. That is where players run.</summary>
    public Vector3? ComesDown => Ball.Instance is { HasOwner: false, IsMoving: true } free && Vector3.Dot((free.Target - Place).Flat(), speed) > 0
        ? BeforeStand(free.Target.Flat()) : null;

    /// <summary>The highest point of its path from here.</summary>
    /// <param name="least">Minimum seconds to look ahead for a ball that will land somewhere.</param>
    public Vector3 Highest(float least)
    {
        float rises = MathF.Max(ComesDown == null ? 0 : least, speed.Y / -FootballMath.BallGravity.Y);
        return Place + speed * rises + FootballMath.BallGravity * (rises * rises / 2);
    }

    /// <summary>
    /// Limits a place beside the lawn, so that the ball doesn't pull the picture into the stand. Over the lawn it may be at any height.
    /// </summary>
    public static Vector3 BeforeStand(Vector3 place)
    {
        var over = new Vector3(
            Math.Clamp(place.X, -PitchMeasures.HalfLength - PitchMeasures.GoalDepth, PitchMeasures.HalfLength + PitchMeasures.GoalDepth),
            0, Math.Clamp(place.Z, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth));
        return over with { Y = over == place.Flat() ? place.Y : MathF.Min(place.Y, PitchMeasures.GoalHeight) };
    }

    // ---------------------------------------------------------------- the goals

    /// <summary>The end of the pitch being attacked: -1, 1, or 0 before anybody has touched the ball.</summary>
    public static float AttackedEnd => (Ball.Instance?.Owner ?? Ball.Instance?.PreviousOwner)?.ParentTeam?.FieldSide.Attack() ?? 0;

    /// <summary>Distance from the attacked goal.</summary>
    public static float ToAttackedGoal(Vector3 place) => PitchMeasures.HalfLength - AttackedEnd * place.X;

    /// <summary>The nearer end of the pitch: -1 or 1. For a ball in the air, its landing point counts.</summary>
    public float NearerEnd => MathF.Sign((ComesDown ?? Place).X);
    public float ToNearerGoal => PitchMeasures.HalfLength - MathF.Abs((ComesDown ?? Place).X);

    public bool IsInTheNet => MathF.Abs(Place.X) > PitchMeasures.HalfLength
        && MathF.Abs(Place.Z) < PitchMeasures.GoalHalfWidth && Place.Y < PitchMeasures.GoalHeight;

    public bool IsShot => IsInTheNet || FliesAtGoal || IsAboutToBeShot;

    /// <summary>A player is about to shoot, so the direction will be visible when the ball leaves his foot.</summary>
    private bool IsAboutToBeShot =>
        Ball.Instance?.Owner is SoccerPlayer { State: PlayerState.Shooting } && AttackedEnd * Place.X > PitchMeasures.HalfLength - LongShot;

    private bool FliesAtGoal
    {
        get
        {
            if (Ball.Instance is not { HasOwner: false, IsPassed: false }) return false;
            // A clearance lands in front of the goal, however fast it is.
            if (ComesDown is { } there && MathF.Abs(there.X) < PitchMeasures.HalfLength - PitchMeasures.GoalDepth) return false;
            float time = speed.X == 0 ? -1 : (MathF.Sign(speed.X) * PitchMeasures.HalfLength - Place.X) / speed.X;
            return time > 0 && time < ShotFrom && MathF.Abs(Place.Z + speed.Z * time) < 2 * PitchMeasures.GoalHalfWidth;
        }
    }
}
