using System.Numerics;
using Corvane.Dravolin.Levels.Daily;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>The targets and the roulette of the daily levels.</summary>
public class TargetTests
{
    private sealed class Listener : PratciseData
    {
        public int Fallen;
        public override void UpdateCounter(Vector3 position) => Fallen++;
    }

    private readonly World world = Worlds.New();
    private readonly Listener level;

    public TargetTests()
    {
        PitchBuilder.Build(world);
        level = world.Create<Listener>("level");
    }

    private void Wait(float seconds) => world.Run(seconds);

    [Theory]
    [InlineData(0.9f, 0, 0)]
    [InlineData(1.1f, 0, 1)]
    [InlineData(0, 90, 1)]
    public void A_target_counts_once_when_shoved_or_tipped_far_enough(float shoved, float tipped, int counted)
    {
        Target box = Target.Put(level, "box", new Vector3(20, 0, 5));
        Wait(0.5f);
        box.Object.Position += new Vector3(shoved, tipped > 0 ? 1 : 0, 0);
        box.Object.Rotation = Mathx.Turn(Vector3.UnitX, tipped);
        Wait(2);
        Assert.Equal(counted, level.Fallen);
    }

    [Fact]
    public void A_target_stood_up_again_stays_and_counts_again()
    {
        Target pin = Target.Put(level, "pin", new Vector3(20, 0, 5));
        for (int i = 1; i <= 3; i++)
        {
            pin.SetDefaultPos(new Vector3(20 + i * 3, 0, 5), 0);
            Wait(1);
            Assert.Equal(i - 1, level.Fallen);
            Assert.True(pin.Object.Up.Y > 0.99f && !pin.IsMoving);
            pin.Body.Push(new Vector3(20 * pin.Body.Mass, 0, 0), pin.Object.Position + new Vector3(0, 3, 0));
            Wait(5); // as long as a level waits for it
            Assert.Equal(i, level.Fallen);
            Assert.False(pin.IsMoving,
                $"{pin.Object.Position}, up {pin.Object.Up}, still moves with {pin.Body.Velocity} and turns with {pin.Body.AngularVelocity}");
        }
    }

    [Fact]
    public void The_roulette_races_and_always_stops()
    {
        var random = new RandomSource(4);
        for (int run = 0; run < 200; run++)
        {
            var roulette = new Roulette();
            roulette.StartBallPlacing(random);
            int hops = 0;
            float time = 0;
            for (; !roulette.IsOver; time += 1 / 60f)
                if (roulette.Hops(1 / 60f, random)) hops++;
            Assert.InRange(hops, 12, 30);
            Assert.InRange(time, 1, 4);
        }
    }
}
