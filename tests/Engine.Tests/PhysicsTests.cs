using System.Diagnostics;
using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;
using Xunit.Abstractions;

namespace Corvane.Engine.Tests;

public class PhysicsTests(ITestOutputHelper output)
{
    private const float Step = Clock.DefaultFixedStep;

    private sealed class Log : Component
    {
        public readonly List<string> Lines = [];
        protected override void OnTriggerEnter(Collider other) => Lines.Add($"enter {other.Object.Name}");
        protected override void OnTriggerExit(Collider other) => Lines.Add($"exit {other.Object.Name}");
        protected override void OnCollision(in Collision collision) => Lines.Add($"hit {collision.Other.Object.Name}");
    }

    private static SceneObject Solid(World world, string name, Shape shape, Vector3 at, bool still = true, float bounce = 0.6f)
    {
        SceneObject thing = world.Create(name);
        thing.Position = at;
        thing.Add(new Collider { Shape = shape, IsStatic = still, Material = new PhysicsMaterial(bounce, 0.2f) });
        return thing;
    }

    private static SphereBody Ball(World world, Vector3 at, Vector3 velocity, float bounce = 0.6f)
    {
        SceneObject thing = Solid(world, "ball", new Shape.Sphere(0.25f), at, still: false, bounce);
        return thing.Add(new SphereBody { Velocity = velocity, Drag = 0.3f, GravityScale = 3 });
    }

    private static Vector3 Anywhere(RandomSource random) =>
        Vector3.Normalize(new Vector3(random.Range(-1f, 1f), random.Range(-1f, 1f), random.Range(-1f, 1f)) + new Vector3(1e-3f));

    [Fact]
    public void A_ball_in_a_closed_room_never_gets_out()
    {
        var world = new World();
        foreach (Vector3 axis in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
        foreach (int sign in (ReadOnlySpan<int>)[-1, 1])
            Solid(world, "wall", new Shape.Box(new Vector3(20.2f) - axis * 20.1f), axis * sign * 10);
        Solid(world, "post", new Shape.Capsule(0.16f, 19), new Vector3(2, 0, 3));
        SphereBody ball = Ball(world, Vector3.Zero, Vector3.Zero);
        int meetings = 0;
        ball.Object.Add(new Counter { Met = () => meetings++ });
        var random = new RandomSource(5);
        while (meetings < 5000)
        {
            if (world.Time.Frame % 20 == 0) ball.Velocity = Anywhere(random) * 115;
            world.Step(Step);
            Vector3 p = ball.Object.Position;
            Assert.True(MathF.Max(MathF.Abs(p.X), MathF.Max(MathF.Abs(p.Y), MathF.Abs(p.Z))) < 9.96f, $"out at {p}");
        }
    }

    private sealed class Counter : Component
    {
        public required Action Met { get; init; }
        protected override void OnCollision(in Collision collision) => Met();
    }

    [Fact]
    public void Posts_deflect_every_ball()
    {
        var random = new RandomSource(7);
        for (int i = 0; i < 1000; i++)
        {
            var world = new World();
            Solid(world, "post", new Shape.Capsule(0.16f, 7), new Vector3(0, 3.5f, 0));
            float aside = random.Range(-0.38f, 0.38f);
            SphereBody ball = Ball(world, new Vector3(-10 + random.Range(0, 1.5f), 3, aside), new Vector3(115, 0, 0));
            var log = ball.Object.Add(new Log());
            for (int k = 0; k < 20; k++) world.Step(Step);
            Assert.Contains("hit post", log.Lines);
        }
    }

    [Theory]
    [InlineData(2f)]
    [InlineData(20f)]
    [InlineData(115f)]
    public void A_ball_bounces_as_its_material_says_at_every_speed(float speed)
    {
        var world = new World { Physics = { Gravity = Vector3.Zero } };
        Solid(world, "wall", new Shape.Box(new Vector3(0.1f, 20, 20)), new Vector3(3, 0, 0));
        SphereBody ball = Ball(world, Vector3.Zero, new Vector3(speed, 0, 0));
        ball.Drag = 0;
        for (float way = 0; way < 4; way += speed * Step) world.Step(Step);
        Assert.Equal(-0.6f * speed, ball.Velocity.X, speed * 1e-4f);
    }

    [Fact]
    public void Free_flight_matches_the_formula_exactly()
    {
        var world = new World();
        SphereBody ball = Ball(world, new Vector3(0, 500, 0), new Vector3(30, 9, -4));
        (Vector3 p, Vector3 v) = (ball.Object.Position, ball.Velocity);
        for (int i = 0; i < 300; i++)
        {
            world.Step(Step);
            Flight.Step(ref p, ref v, ball.Gravity, ball.Drag, Step);
            Assert.Equal(v, ball.Velocity);
        }
        Assert.True((p - ball.Object.Position).Length() < v.Length() * Step * 1.01f);
    }

    [Fact]
    public void Thin_volumes_report_a_fast_ball_once_and_in_order()
    {
        var random = new RandomSource(3);
        for (int i = 0; i < 300; i++)
        {
            var world = new World();
            for (int k = 0; k < 3; k++)
            {
                SceneObject gate = world.Create("gate" + k);
                gate.Position = new Vector3(5 + k * 0.8f, 0, 0);
                gate.Add(new Collider { Shape = new Shape.Box(new Vector3(0.05f, 5, 5)), IsTrigger = true, IsStatic = true });
            }
            SphereBody ball = Ball(world, new Vector3(random.Range(-2f, 0), 0, 0), new Vector3(115, 0, 0));
            var log = ball.Object.Add(new Log());
            for (int k = 0; k < 10; k++) world.Step(Step);
            Assert.Equal(["enter gate0", "enter gate1", "enter gate2"], log.Lines.Where(l => l.StartsWith("enter", StringComparison.Ordinal)));
            Assert.Equal(3, log.Lines.Count(l => l.StartsWith("exit", StringComparison.Ordinal)));
        }
    }

    [Fact]
    public void A_volume_attached_to_the_ball_detects_players_it_flies_past()
    {
        var world = new World();
        SphereBody ball = Ball(world, new Vector3(-9.3f, 1, 0.9f), new Vector3(100, 0, 0));
        ball.Object.Add(new Collider { Shape = new Shape.Sphere(0.7f), IsTrigger = true });
        SceneObject player = Solid(world, "player", new Shape.Capsule(0.5f, 3.4f), new Vector3(0, 1.7f, 0), still: false);
        var log = player.Add(new Log());
        for (int i = 0; i < 20; i++) world.Step(Step);
        Assert.Equal(["enter ball", "exit ball"], log.Lines);
    }

    [Fact]
    public void A_caught_ball_reports_no_contacts_beyond_that_point()
    {
        var world = new World();
        SceneObject hands = world.Create("hands"), goal = world.Create("goal");
        hands.Position = new Vector3(5, 0, 0);
        goal.Position = new Vector3(6, 0, 0);
        hands.Add(new Collider { Shape = new Shape.Box(new Vector3(0.2f, 5, 5)), IsTrigger = true });
        goal.Add(new Collider { Shape = new Shape.Box(new Vector3(0.2f, 5, 5)), IsTrigger = true });
        SphereBody ball = Ball(world, new Vector3(3.9f, 0, 0), new Vector3(115, 0, 0));
        hands.Add(new Catcher { Ball = ball });
        var log = goal.Add(new Log());
        for (int i = 0; i < 10; i++) world.Step(Step);
        Assert.Empty(log.Lines);
    }

    private sealed class Catcher : Component
    {
        public required SphereBody Ball { get; init; }
        protected override void OnTriggerEnter(Collider other) => Ball.IsKinematic = true;
    }

    [Fact]
    public void A_rolling_ball_comes_to_rest_and_sleeps()
    {
        var world = new World();
        Solid(world, "ground", new Shape.Box(new Vector3(400, 2, 400)), new Vector3(0, -1, 0));
        SphereBody ball = Ball(world, new Vector3(0, 3, 0), new Vector3(20, 0, 0));
        ball.Rolling = 0.03f;
        for (int i = 0; i < 2000 && !ball.IsSleeping; i++) world.Step(Step);
        Assert.True(ball.IsSleeping);
        Assert.Equal(0.25f, ball.Object.Position.Y, 0.01f);
    }

    private sealed class Runner(int number) : Component
    {
        protected override void FixedUpdate()
        {
            float t = (float)Time.Now * 0.7f + number;
            Object.Position = new Vector3(MathF.Sin(t) * (10 + number), 1.7f, MathF.Cos(t * 0.8f) * 20);
        }
    }

    private static (World World, SphereBody Ball) Match()
    {
        var world = new World();
        Solid(world, "ground", new Shape.Box(new Vector3(260, 2, 190)), new Vector3(0, -1, 0));
        for (int i = 0; i < 40; i++) Solid(world, "frame", new Shape.Capsule(0.16f, 7), new Vector3(i * 4 - 80, 3.5f, i % 5 * 12 - 24));
        for (int i = 0; i < 22; i++)
        {
            SceneObject player = Solid(world, "player", new Shape.Capsule(0.5f, 3.4f), default, still: false);
            player.Layer = 3;
            player.Add(new Runner(i));
        }
        for (int i = 0; i < 80; i++)
        {
            SceneObject zone = world.Create("zone");
            zone.Position = new Vector3(i * 2 - 80, 1, i % 9 * 8 - 30);
            zone.Add(new Collider { Shape = new Shape.Box(new Vector3(3, 2.4f, 2)), IsTrigger = true, IsStatic = true, Mask = i % 4 == 0 ? ~0 : 1 });
        }
        return (world, Ball(world, new Vector3(0, 1, 0), default));
    }

    private static void Play((World World, SphereBody Ball) match, int steps)
    {
        for (int i = 0; i < steps; i++)
        {
            if (i % 150 == 0) match.Ball.Velocity = (new Vector3(0, 4, 0) - match.Ball.Object.Position) * 1.5f + Anywhere(match.World.Random) * 40;
            match.World.Step(Step);
        }
    }

    [Fact]
    public void A_match_full_of_players_and_volumes_allocates_nothing_and_repeats_itself()
    {
        var match = Match();
        Play(match, 1000);
        var watch = Stopwatch.StartNew();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Play(match, 10_000);
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        output.WriteLine($"{watch.Elapsed.TotalMicroseconds / 10_000:F1} us a step");
        Assert.Equal(0, allocated);

        var again = Match();
        Play(again, 1000);
        Play(again, 10_000);
        Assert.Equal(match.Ball.Object.Position, again.Ball.Object.Position);
        Assert.Equal(match.Ball.Velocity, again.Ball.Velocity);
    }

    [Fact]
    public void Objects_are_knocked_over_the_same_way_every_time()
    {
        Vector3 first = Knock(), second = Knock();
        Assert.Equal(first, second);
        Assert.True(first.Y < 0.8f, $"still stands at {first}");

        static Vector3 Knock()
        {
            var world = new World();
            Solid(world, "ground", new Shape.Box(new Vector3(50, 2, 50)), new Vector3(0, -1, 0));
            SceneObject dummy = Solid(world, "dummy", new Shape.Box(new Vector3(1, 3.4f, 0.6f)), new Vector3(0, 1.7f, 0), still: false);
            dummy.Add(new RigidBody { Mass = 4 });
            Ball(world, new Vector3(0, 3, -8), new Vector3(0, 2, 60));
            for (int i = 0; i < 300; i++) world.Step(Step);
            return dummy.Position;
        }
    }

    [Fact]
    public void Rays_only_hit_what_their_mask_allows()
    {
        var world = new World();
        SceneObject near = Solid(world, "near", new Shape.Sphere(1), new Vector3(5, 0, 0), still: false);
        near.Layer = 3;
        Solid(world, "far", new Shape.Box(new Vector3(2)), new Vector3(9, 0, 0));
        Assert.True(world.Physics.Raycast(Vector3.Zero, Vector3.UnitX, 20, ~0, out RayHit hit));
        Assert.Equal(("near", 4f), (hit.Collider.Object.Name, MathF.Round(hit.Distance, 2)));
        Assert.True(world.Physics.Raycast(Vector3.Zero, Vector3.UnitX, 20, 1, out hit));
        Assert.Equal(("far", 8f), (hit.Collider.Object.Name, MathF.Round(hit.Distance, 2)));
        Assert.False(world.Physics.Raycast(Vector3.Zero, -Vector3.UnitX, 20, ~0, out _));
    }
}
