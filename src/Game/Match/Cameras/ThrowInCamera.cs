using System.Runtime.InteropServices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films a throw-in at the far touch line until it is taken. The players who might get the ball fill the picture, without the lawn in front of them.
/// </summary>
public sealed class ThrowInCamera : VirtualCamera
{
    private const float Lens = 15, Down = 8.5f; // degrees
    private const int Company = 7; // players shown besides the thrower
    private const float Reach = 36; // how far he can throw
    /// <summary>The area of the picture for the players; its edges are at -1 and 1. Above them is the crowd, with score and hints.</summary>
    private static readonly Vector2 Low = new(-0.86f, -0.8f), High = new(0.86f, 0.25f);
    private const float FollowTime = 0.7f; // seconds: the picture doesn't follow every step while the players run free

    private readonly List<Vector3> men = [], points = [];
    private Vector3 velocity;
    private long lastFrame = -2;

    public Team[] Teams { get; set; } = [];

    public override View Film(float dt)
    {
        CollectPoints(Ball.Instance?.Position.Flat() ?? default);
        Quaternion turn = CameraFollowTarget.Turned(new Vector3(Down, MainStand.Turn(points[0].X), 0));
        Vector3 place = PlaceToSeeAll(turn);
        bool begins = Time.Frame > lastFrame + 1;
        lastFrame = Time.Frame;
        if (begins) (Object.Position, velocity) = (place, default);
        else Object.Position = Mathx.SmoothDamp(Object.Position, place, ref velocity, FollowTime, dt);
        Object.Rotation = turn;
        return new View(Object.Position, turn, Lens) { Distance = Vector3.Distance(place, points[0]) };
    }

    private void CollectPoints(Vector3 ball)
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

    private Vector3 PlaceToSeeAll(Quaternion turn)
    {
        float high = MathF.Tan(Lens / 2 * Mathx.Deg2Rad);
        var corner = new Vector2(high * Input.ScreenSize.X / Input.ScreenSize.Y, high);
        Fit fit = Fit.Of(CollectionsMarshal.AsSpan(points), turn, Low * corner, High * corner);
        Vector2 middle = (fit.Low + fit.High + (Low + High) * corner * fit.Far) / 2;
        return Vector3.Transform(new Vector3(middle, fit.Far), turn);
    }
}
