using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// While a kick is aimed, a ring shows where the ball would cross the goal line, pass its target, land or hit a dummy. It is green if the ball would
/// go in or hit a target. From behind the ball, the arrow alone doesn't show how high the kick goes.
/// </summary>
internal sealed class CrossingMark : Component
{
    /// <summary>Power assumed until the power bar is filling.</summary>
    private const float UsualPower = 0.5f;
    /// <summary>The ring is drawn at this share of the distance from the camera, and scaled down to match, so that nothing hides it.</summary>
    private const float BeforeAll = 0.4f;
    private const float Ready = 1.35f; // larger when green, to stand out from a white net
    private const float Size = 3; // units
    private const float Step = 1 / 60f, LongestFlight = 3; // seconds of the calculated flight

    private SpriteRenderer ring = null!;

    /// <summary>Kicked now, the ball would pass all obstacles and go into the goal, unless the goalkeeper saves it.</summary>
    public bool GoesIn { get; private set; }
    /// <summary>Where the ring seems to be: at what the ball would hit, or where it would miss.</summary>
    public Vector3 Place { get; private set; }

    public required GameBase Game { get; init; }
    /// <summary>Somebody is aiming with the arrow.</summary>
    public required Func<bool> IsAiming { get; init; }
    /// <summary>The instructions say to release the key when the ring turns green, so it must not be green before the press.</summary>
    public bool TellsWhen { get; init; }
    public Func<IEnumerable<Vector3>> Targets { get; init; } = static () => [];
    /// <summary>Whether a ball at this place hits one of the targets.</summary>
    public Func<Vector3, bool> Hits { get; init; } = static _ => false;

    protected override void Awake() =>
        ring = Object.Add(new SpriteRenderer(GroundPictures.Ring, new Vector2(Size * BeforeAll))
        {
            FacesCamera = true, Colour = GroundPictures.Sun, Visible = false,
        });

    protected override void LateUpdate()
    {
        // The power of a swipe isn't known before it ends. Levels handle this themselves, and mention the ring before the first press.
        bool draws = Game is IPitchGame { IsMatch: true } && Game.Controls is { IsSwipe: true } && Input.IsByPointer;
        ring.Visible = !draws && IsAiming();
        if (!ring.Visible) return;
        float power = Game.Controls?.PowerBooster?.ShotPower ?? 0;
        Place = Crossing(power > 0 ? power : UsualPower);
        bool isReady = GoesIn && (power > 0 || !TellsWhen);
        ring.Colour = isReady ? Theme.Mint : GroundPictures.Sun;
        Object.LocalScale = new Vector3(isReady ? Ready : 1);
        Object.Position = Vector3.Lerp(Game.Camera.Object.Position, InPicture(Place), BeforeAll);
    }

    /// <summary>Keeps the ring at the edge of the picture if the kick is aimed too high, so that the player finds the way back.</summary>
    private Vector3 InPicture(Vector3 place)
    {
        const float edge = 0.06f;
        Vector3 seen = Game.Camera.WorldToViewport(place);
        Vector2 within = Vector2.Clamp(new(seen.X, seen.Y), new(edge), new(1 - edge));
        if (within.X == seen.X && within.Y == seen.Y) return place;
        (Vector3 eye, Vector3 way) = Game.Camera.ScreenRay(within * Input.ScreenSize);
        return eye + way * Vector3.Distance(eye, place);
    }

    private Vector3 Crossing(float power)
    {
        PenaltyArrow arrow = Game.PenaltyArrow;
        Vector3 at = Game.Ball.Position, before = at;
        Vector3 velocity = Vector3.Transform(PhysicsBallMovement.AngleKick(arrow.Angle.Y, power), Mathx.Turn(arrow.Object.Yaw + arrow.Angle.X));
        (Plane wall, bool isGoal) = Wall(at, velocity.Flat().Normalized());
        bool isStopped = false;
        for (float t = 0; t < LongestFlight && !isStopped && Behind(at) < 0 && (at.Y > Core.BallZeroY || velocity.Y > 0); t += Step)
        {
            before = at;
            Flight.Step(ref at, ref velocity, FootballMath.BallGravity, Game.Ball.Movement.DragKoef, Step);
            isStopped = Game.Ball.WouldMeet(before, at - before, out _) || (!isGoal && Hits(at)); // another target may stand in front
        }
        Vector3 place = Vector3.Lerp(before, at, Mathx.InverseLerp(Behind(before), Behind(at), MathF.Min(Behind(at), 0)));
        GoesIn = isGoal ? !isStopped && Behind(at) >= 0 && PitchMeasures.IsInGoalMouth(place) : Hits(place);
        return place;

        float Behind(Vector3 place) => Plane.DotCoordinate(wall, place);
    }

    /// <summary>The plane where the ring shows a hit or a miss: at the target closest to the ball's path, or else at the goal line.</summary>
    private (Plane, bool IsGoal) Wall(Vector3 ball, Vector3 way)
    {
        Plane wall = new(Vector3.UnitX * MathF.Sign(way.X), -PitchMeasures.HalfLength);
        float least = float.MaxValue;
        foreach (Vector3 target in Targets())
        {
            Vector3 there = (target - ball).Flat();
            float ahead = Vector3.Dot(there, way), off = (there - way * ahead).Length();
            if (ahead <= 0 || off >= least) continue;
            (wall, least) = (new Plane(way, -Vector3.Dot(target, way)), off);
        }
        return (wall, least == float.MaxValue);
    }
}
