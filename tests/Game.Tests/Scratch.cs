using System.Numerics;
using Corvane.Dravolin.Pitch;
using Xunit.Abstractions;
namespace Corvane.Dravolin.Tests;
public class Scratch(ITestOutputHelper output)
{
    [Fact]
    public void Passes()
    {
        var pitch = TrainingPitch.Create(5, playersASide: 2);
        foreach (var p in pitch.Home.Players.Concat(pitch.Away.Players)) p!.SetPosition(new Vector3(0, 0, 60), true);
        foreach (float d in new[] { 8f, 12, 18, 25, 35, 45, 60 })
        foreach (float power in new[] { 0.2f, 0.35f, 0.5f, 0.65f, 0.8f, 1f })
        {
            pitch.PlaceBall(new Vector3(-60, 0, 0));
            pitch.Ball.PassTo(new Vector3(-60 + d, 0.25f, 0), power, false, false, false);
            float t = 0, top = 0; Vector3 last = default; float vel=0, y=0;
            pitch.RunUntil(() => { top = Math.Max(top, pitch.Ball.Position.Y); vel = (pitch.Ball.Position - last).Length() * 60; last = pitch.Ball.Position; y = last.Y; return last.X > -60 + d - 1; }, 4, () => t += 1 / 60f);
            pitch.Run(3);
            output.WriteLine($"d {d} p {power} t {t:0.00} v {vel:0} y {y:0.0} top {top:0.0} rest {pitch.Ball.Position.X + 60:0}");
        }
    }
}
