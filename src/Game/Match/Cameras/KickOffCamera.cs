using System.Runtime.InteropServices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films a kick-off until it is taken: from the grass on the main stand's side, so near that the taker is a person, with the far stand
/// over him. While nobody plays it glides round him, to and fro.
/// </summary>
public sealed class KickOffCamera : VirtualCamera
{
    /// <summary>
    /// Degrees from straight across the pitch towards the attacked goal, and down. Little, for play begins while the picture still
    /// widens: it must not turn as well.
    /// </summary>
    private const float Aside = 10, Down = 4.5f, Lens = 24;
    /// <summary>So many degrees it glides, and in so many seconds there and back.</summary>
    private const float Glides = 7, GlideTime = 14;
    /// <summary>
    /// Where they stand in the picture; its edges are at -1 and 1. The call to play is below them, the score above; and more room is left on
    /// the side they attack.
    /// </summary>
    private const float Behind = 0.45f, Ahead = 0.82f, Low = -0.52f, High = 0.27f;
    private const float FlightTime = 2.2f;
    /// <summary>From the end of the flight to where it begins, how much farther it looks from there, and how much wider.</summary>
    private static readonly Vector3 FlightFrom = new(0, 8, -9);
    private const float FlightLooks = 3, FlightLens = 5;

    private readonly List<Vector3> points = [];
    private float time, attack;
    private long lastFrame = -2;
    private double filmed = double.NegativeInfinity;

    public bool HasJustFilmed => Time.Now - filmed < 2; // seconds: longer than any camera glides

    public Team[] Teams { get; set; } = [];

    /// <summary>From over the centre circle, where the taker is already the largest, down to what it shows first.</summary>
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
        WhoBelongs();
        float way = Glides * (1 - MathF.Cos(seconds / GlideTime * MathF.Tau)) / 2;
        Quaternion turn = CameraFollowTarget.Turned(new Vector3(Down, attack * (Aside + way), 0));
        Vector3 place = WhereAllAreSeen(turn, MathF.Tan(Lens / 2 * Mathx.Deg2Rad));
        return new View(place, turn, Lens) { Distance = Vector3.Distance(place, points[0]) };
    }

    /// <summary>The taker, who gets the ball from him, and the user's man.</summary>
    private void WhoBelongs()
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
            else if (team.IsPlayerControlled && team.GetKickoffPlayer() is { } mine) Add(mine.Position);
        }

        void Add(Vector3 place)
        {
            Vector3 feet = place.Flat();
            points.Add(feet);
            points.Add(feet with { Y = PitchMeasures.SeenHeight });
        }
    }

    /// <param name="high">Half as high as the picture is one unit away.</param>
    private Vector3 WhereAllAreSeen(Quaternion turn, float high)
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
