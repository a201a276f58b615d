using System.Runtime.InteropServices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films a kick-off until it is taken: close to the taker, from the side of the main stand, with the far stand behind him. While nobody plays, it
/// slowly moves back and forth around him.
/// </summary>
public sealed class KickOffCamera : VirtualCamera
{
    // Degrees. The camera hardly turns away from straight across the pitch, because play starts while the picture still widens.
    private const float Aside = 10; // towards the attacked goal
    private const float Down = 4.5f;
    private const float Lens = 24;
    private const float GlideAngle = 7; // how far it moves around the taker

    private const float GlideTime = 14; // seconds there and back

    // The area of the picture for the players, whose edges are at -1 and 1: above the prompt, below the score, and with more room in the
    // direction of the attack.
    private const float Behind = 0.45f, Ahead = 0.82f, Low = -0.52f, High = 0.27f;

    // The approach, relative to its end: where it starts, how much farther ahead it looks, and how much wider its lens is.
    private static readonly Vector3 FlightFrom = new(0, 8, -9);
    private const float FlightLooks = 3;
    private const float FlightLens = 5;
    private const float FlightTime = 2.2f; // seconds

    private readonly List<Vector3> points = [];
    private float time, attack;
    private long lastFrame = -2;
    private double filmed = double.NegativeInfinity;

    public bool HasJustFilmed => Time.Now - filmed < 2; // seconds: longer than any transition between cameras

    public Team[] Teams { get; set; } = [];

    /// <summary>The flight from above the centre circle, where the taker is already the largest player, down to the first picture.</summary>
    public CameraFlight Approach
    {
        get
        {
            View last = At(0);
            Vector3 ahead = Vector3.Transform(Vector3.UnitZ, last.Rotation), at = last.Position + ahead * last.Distance;
            return new CameraFlight(
                new FlightKey(0, last.Position + FlightFrom, at + ahead * FlightLooks, last.FieldOfView + FlightLens),
                new FlightKey(FlightTime, last.Position, at, last.FieldOfView));
        }
    }

    public override View Film(float dt)
    {
        time = Time.Frame > lastFrame + 1 ? 0 : time + dt;
        (lastFrame, filmed) = (Time.Frame, Time.Now);
        View view = At(time);
        (Object.Position, Object.Rotation) = (view.Position, view.Rotation);
        return view;
    }

    private View At(float seconds)
    {
        CollectPoints();
        float way = GlideAngle * (1 - MathF.Cos(seconds / GlideTime * MathF.Tau)) / 2;
        Quaternion turn = CameraFollowTarget.Turned(new Vector3(Down, attack * (Aside + way), 0));
        Vector3 place = PlaceToSeeAll(turn, MathF.Tan(Lens / 2 * Mathx.Deg2Rad));
        return new View(place, turn, Lens) { Distance = Vector3.Distance(place, points[0]) };
    }

    /// <summary>Adds the taker, the player who gets the ball from him, and an opponent: the user's player, or the nearest one.</summary>
    private void CollectPoints()
    {
        points.Clear();
        attack = 1;
        SoccerPlayer? taker = Ball.Instance?.Owner as SoccerPlayer;
        Add(taker?.Position ?? default);
        foreach (Team team in Teams)
        {
            if (team == taker?.ParentTeam)
            {
                attack = team.FieldSide.Attack();
                if (team.GetClosestPlayer(taker.Position, taker) is { } mate) Add(mate.Position);
            }
            else if ((team.IsPlayerControlled ? team.GetKickoffPlayer() : team.GetClosestPlayer(default)) is { } opponent) Add(opponent.Position);
        }

        void Add(Vector3 place)
        {
            Vector3 feet = place.Flat();
            points.Add(feet);
            points.Add(feet with { Y = PitchMeasures.SeenHeight });
        }
    }

    /// <param name="high">Half the height of the picture, one unit in front of the camera.</param>
    private Vector3 PlaceToSeeAll(Quaternion turn, float high)
    {
        float wide = high * Input.ScreenSize.X / Input.ScreenSize.Y;
        bool right = attack > 0;
        var low = new Vector2(-wide * (right ? Behind : Ahead), high * Low);
        var up = new Vector2(wide * (right ? Ahead : Behind), high * High);
        Fit fit = Fit.Of(CollectionsMarshal.AsSpan(points), turn, low, up);
        Vector2 place = fit.Low + low * fit.Far;
        if (!right) place.X = fit.High.X + up.X * fit.Far;
        return Vector3.Transform(new Vector3(place, fit.Far), turn);
    }
}
