using System.Runtime.InteropServices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films a throw from the far touch line until it is thrown. All who might get it are there: they fill the picture, and the lawn before them is
/// left out.
/// </summary>
public sealed class ThrowInCamera : VirtualCamera
{
    private const float Lens = 15, Down = 8.5f;
    /// <summary>So many men beside the thrower, if he could reach them.</summary>
    private const int Company = 7;
    private const float Reach = 36;
    /// <summary>Where they stand in the picture; its edges are at -1 and 1. Over them there is the crowd, with score and hints on it.</summary>
    private static readonly Vector2 Low = new(-0.86f, -0.8f), High = new(0.86f, 0.25f);
    /// <summary>Seconds. They run free while he aims, and the picture does not follow each step.</summary>
    private const float Calm = 0.7f;

    private readonly List<Vector3> men = [], points = [];
    private Vector3 velocity;
    private long lastFrame = -2;

    public Team[] Teams { get; set; } = [];

    public override View Film(float dt)
    {
        WhoBelongs(Ball.Instance?.Position.Flat() ?? default);
        Quaternion turn = CameraFollowTarget.Turned(new Vector3(Down, MainStand.Turn(points[0].X), 0));
        Vector3 place = WhereAllAreSeen(turn);
        bool begins = Time.Frame > lastFrame + 1;
        lastFrame = Time.Frame;
        if (begins) (Object.Position, velocity) = (place, default);
        else Object.Position = Mathx.SmoothDamp(Object.Position, place, ref velocity, Calm, dt);
        Object.Rotation = turn;
        return new View(Object.Position, turn, Lens) { Distance = Vector3.Distance(place, points[0]) };
    }

    private void WhoBelongs(Vector3 ball)
    {
        men.Clear();
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man is { Type: FieldObjectType.FieldPlayer } && Vector3.Distance(man.Position.Flat(), ball) < Reach) men.Add(man.Position.Flat());
        men.Sort((one, other) => Vector3.DistanceSquared(one, ball).CompareTo(Vector3.DistanceSquared(other, ball)));
        points.Clear();
        points.Add(ball);
        foreach (Vector3 feet in CollectionsMarshal.AsSpan(men)[..Math.Min(Company + 1, men.Count)])
        {
            points.Add(feet);
            points.Add(feet with { Y = PitchMeasures.SeenHeight });
        }
    }

    private Vector3 WhereAllAreSeen(Quaternion turn)
    {
        float high = MathF.Tan(Lens / 2 * Mathx.Deg2Rad);
        var corner = new Vector2(high * Input.ScreenSize.X / Input.ScreenSize.Y, high);
        Fit fit = Fit.Of(CollectionsMarshal.AsSpan(points), turn, Low * corner, High * corner);
        Vector2 middle = (fit.Low + fit.High + (Low + High) * corner * fit.Far) / 2;
        return Vector3.Transform(new Vector3(middle, fit.Far), turn);
    }
}
