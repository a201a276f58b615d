using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

public class PersonalSpaceTests
{
    [Theory]
    [InlineData(0, false), InlineData(90, false), InlineData(200, false), InlineData(90, true)]
    public void Men_who_run_at_each_other_pass_without_touching_and_arrive(float yaw, bool mates)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer one = pitch.Home.Players[2]!, other = (mates ? pitch.Home : pitch.Away).Players[3]!;
        Vector3 way = Mathx.Direction(yaw) * 12;
        one.SetPosition(-way, true);
        other.SetPosition(way, true);
        one.Controller.MovePlayerTo(way, false, isDirection: false);
        other.Controller.MovePlayerTo(-way, false, isDirection: false);
        float nearest = float.MaxValue;
        pitch.Run(4, () => nearest = MathF.Min(nearest, Vector3.Distance(one.Position, other.Position)));
        Assert.InRange(nearest, 1.8f, 7);
        Assert.True(Vector3.Distance(one.Position, way) < 2.5f, $"he stands at {one.Position}");
        Assert.True(Vector3.Distance(other.Position, -way) < 2.5f, $"the other stands at {other.Position}");
    }
}
