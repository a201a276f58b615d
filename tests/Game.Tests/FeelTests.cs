using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Xunit.Abstractions;

namespace Corvane.Dravolin.Tests;

public class FeelTests(ITestOutputHelper o)
{
    [Fact]
    public void Trace()
    {
        var w = new World(1);
        SoccerPlayer p = Footballers.Outfield(w.Create("p"));
        var input = Controls.Create(w);
        input.SetCurrentController(p.Controller, true);
        p.SetIsPlayerControlled(true);
        p.SetPosition(Vector3.Zero, true);
        Vector3 dir = default; bool sprint = false;
        void Run(int n, string what)
        {
            for (int i = 0; i < n; i++)
            {
                if (dir != default) p.Controller.InputMovePlayerTo(dir, true, true);
                p.Controller.UpdateSprint(sprint);
                w.Step(1 / 60f);
                if (i < 12 || i % 10 == 0)
                    o.WriteLine($"{what} {i,3} pos {p.Position.X,6:0.00} {p.Position.Z,6:0.00} yaw {p.Object.Yaw,6:0} speed {p.Controller.Speed:0.00} v {p.Controller.RealAvgSpeed:0.0} sprint {p.Controller.IsSprinting}");
            }
        }
        Run(3, "stand");
        dir = new(1, 0, 0); Run(60, "right");
        dir = new(-1, 0, 0); Run(60, "left");
        sprint = true; Run(90, "sprint");
        dir = new(1, 0, 0); Run(60, "back");
        dir = new(0, 1, 0); Run(60, "up");
        dir = default; sprint = false; Run(60, "stop");
        dir = new(1, 0, 0); Run(5, "tap"); dir = default; Run(30, "tapped");
    }
}
