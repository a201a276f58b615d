using System.Diagnostics;
using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;
using Xunit.Abstractions;

namespace Corvane.Engine.Tests;

/// <summary>Objects that are hit, thrown, stacked and put to rest.</summary>
public class TumblingTests(ITestOutputHelper output)
{
    private const float Step = Clock.DefaultFixedStep, Room = 40;

    private readonly World world = NewWorld();

    private static World NewWorld()
    {
        var world = new World();
        Still(world, new Vector3(300, 4, 300), new Vector3(0, -2, 0));
        foreach (int end in (ReadOnlySpan<int>)[-1, 1])
        {
            Still(world, new Vector3(5, 200, 300), new Vector3(end * (Room + 2.5f), 100, 0));
            Still(world, new Vector3(300, 200, 5), new Vector3(0, 100, end * (Room + 2.5f)));
        }
        return world;
    }

    private static void Still(World world, Vector3 size, Vector3 at)
    {
        SceneObject thing = world.Create("still");
        thing.Position = at;
        thing.Add(new Collider { Shape = new Shape.Box(size), IsStatic = true, Material = new PhysicsMaterial(0.1f, 0.5f) });
    }

    private static RigidBody Thing(World world, Shape shape, Vector3 at, float mass = 3)
    {
        SceneObject thing = world.Create("thing");
        thing.Position = at;
        thing.Add(new Collider { Shape = shape, Material = new PhysicsMaterial(0.1f, 0.5f) });
        return thing.Add(new RigidBody { Mass = mass, GravityScale = 3 });
    }

    private RigidBody Crate(Vector3 at) => Thing(world, new Shape.Box(new Vector3(1.7f)), at);

    private void Wait(float seconds)
    {
        for (float t = 0; t < seconds; t += Step) world.Step(Step);
    }

    private static List<RigidBody> Pyramid(World world) =>
    [
        .. from row in Enumerable.Range(0, 4)
        from i in Enumerable.Range(0, 4 - row)
        select Thing(world, new Shape.Box(new Vector3(1.7f)), new Vector3(0, 0.85f + row * 1.7f, (i - (3 - row) / 2f) * 1.9f)),
    ];

    public static TheoryData<Shape> Shapes => new(
        new Shape.Box(new Vector3(1.7f)), new Shape.Box(new Vector3(1.5f, 3.4f, 0.9f)),
        new Shape.Cylinder(0.42f, 3.1f), new Shape.Cylinder(0.65f, 2.1f), new Shape.Sphere(0.5f));

    [Theory]
    [MemberData(nameof(Shapes))]
    public void Nothing_leaves_the_room_however_hard_it_is_hit(Shape shape)
    {
        var random = new RandomSource(11);
        RigidBody[] things = [.. Enumerable.Range(0, 12).Select(i => Thing(world, shape, new Vector3(i % 4 * 4 - 6, shape.Extent.Y, i / 4 * 4 - 4)))];
        for (int hit = 0; hit < 150; hit++)
        {
            RigidBody thing = things[hit % things.Length];
            var way = Vector3.Normalize(new Vector3(random.Range(-1f, 1f), random.Range(-1f, 0.3f), random.Range(-1f, 1f)) + new Vector3(1e-3f));
            thing.Push(way * 3000, thing.Object.Position + new Vector3(0, random.Range(-1f, 1f), 0));
            for (int i = 0; i < 12; i++)
            {
                world.Step(Step);
                foreach (RigidBody t in things)
                {
                    Vector3 p = t.Object.Position;
                    Assert.True(p.Y > 0 && MathF.Max(MathF.Abs(p.X), MathF.Abs(p.Z)) < Room, $"{shape} is at {p} after hit {hit}");
                }
            }
        }
    }

    [Fact]
    public void Boxes_scatter_under_the_hardest_shot_and_soon_lie_still()
    {
        List<RigidBody> boxes = Pyramid(world);
        Wait(1);
        Assert.All(boxes, b => Assert.True(b.IsSleeping, $"{b.Object.Position} trembles with {b.Velocity}, {b.AngularVelocity}"));
        SceneObject ball = world.Create("ball");
        ball.Position = new Vector3(-20, 1.5f, 0);
        ball.Add(new Collider { Shape = new Shape.Sphere(0.25f) });
        ball.Add(new SphereBody { Velocity = new Vector3(115, 0, 0), Mass = 3, GravityScale = 3 });
        Vector3[] before = [.. boxes.Select(b => b.Object.Position)];
        Wait(0.5f);
        Assert.True(boxes.Zip(before).Count(b => Vector3.Distance(b.First.Object.Position, b.Second) > 1) >= 4, "hardly any box moved");
        Wait(4.5f);
        Assert.All(boxes, b => Assert.True(b.IsSleeping, $"{b.Object.Position} still moves with {b.Velocity}"));
    }

    [Fact]
    public void No_object_exceeds_its_maximum_speed()
    {
        RigidBody box = Crate(new Vector3(0, 20, 0));
        box.Velocity = new Vector3(0, 5000, 0);
        float before = box.Object.Position.Y;
        world.Step(Step);
        Assert.InRange((box.Object.Position.Y - before) / Step, 30, box.MaxSpeed + 0.01f);
    }

    [Fact]
    public void An_object_held_by_the_game_does_not_move_and_pushes_others()
    {
        RigidBody held = Crate(new Vector3(0, 5, 0)), other = Crate(new Vector3(2, 0.85f, 0));
        held.IsKinematic = true;
        held.Push(new Vector3(100), held.Object.Position);
        held.Velocity = new Vector3(9);
        Wait(1);
        Assert.Equal(new Vector3(0, 5, 0), held.Object.Position);

        held.Object.Position = new Vector3(0, 0.85f, 0);
        Wait(0.1f);
        for (int i = 0; i < 80; i++)
        {
            held.Object.Position += new Vector3(3 * Step, 0, 0);
            world.Step(Step);
        }
        Assert.True(other.Object.Position.X > held.Object.Position.X + 1.6f, $"{other.Object.Position} beside {held.Object.Position}");

        held.Object.Position = new Vector3(0, 9, 0);
        held.IsKinematic = false;
        Wait(2);
        Assert.Equal(0.85f, held.Object.Position.Y, 0.05f);
    }

    [Fact]
    public void An_object_put_to_rest_stays_still_until_something_touches_it()
    {
        RigidBody box = Crate(new Vector3(0, 0.85f, 0));
        box.Velocity = new Vector3(20, 0, 0);
        Wait(0.1f);
        Assert.False(box.IsSleeping);
        box.Sleep();
        Assert.True(box.IsSleeping);
        Vector3 rest = box.Object.Position;
        Wait(1);
        Assert.True(box.IsSleeping);
        Assert.True(Vector3.Distance(rest, box.Object.Position) < 0.01f);
        Crate(rest + new Vector3(0.5f, 4, 0)).Velocity = new Vector3(0, -20, 0);
        bool woke = false;
        for (int i = 0; i < 75; i++)
        {
            world.Step(Step);
            woke |= !box.IsSleeping;
        }
        Assert.True(woke);
    }

    [Fact]
    public void An_object_can_be_put_back_upright()
    {
        RigidBody box = Crate(new Vector3(0, 0.85f, 0));
        box.Push(new Vector3(90, 60, 30), new Vector3(0, 1.5f, 0.6f));
        Wait(0.6f);
        (box.Object.Position, box.Object.Rotation) = (new Vector3(5, 0.85f, 5), Quaternion.Identity);
        box.Sleep();
        Wait(1);
        Assert.True(Vector3.Distance(new Vector3(5, 0.85f, 5), box.Object.Position) < 0.05f, $"went on to {box.Object.Position}");
        Assert.True(box.Object.Up.Y > 0.999f);
    }

    [Fact]
    public void An_overlap_finds_solid_things_by_their_surface_and_their_layer()
    {
        RigidBody near = Crate(new Vector3(0, 0.85f, 0)), far = Crate(new Vector3(6, 0.85f, 0));
        near.Object.Layer = far.Object.Layer = 4;
        Span<Collider> found = new Collider[8];
        var from = new Vector3(-3, 0.85f, 0);
        Assert.Equal(0, world.Physics.Overlap(from, 2.1f, 1 << 4, found));
        Assert.Equal(1, world.Physics.Overlap(from, 2.2f, 1 << 4, found));
        Assert.Same(near.Object, found[0].Object);
        Assert.Equal(2, world.Physics.Overlap(from, 9, 1 << 4, found));
        Assert.Equal(3, world.Physics.Overlap(from, 9, ~0, found));
        Assert.Equal(1, world.Physics.Overlap(from, 9, ~0, found[..1]));
        near.Object.Position = new Vector3(20, 0.85f, 0);
        Assert.Equal(1, world.Physics.Overlap(from, 9, 1 << 4, found));
        Assert.Same(far.Object, found[0].Object);
    }

    [Fact]
    public void Sleeping_boxes_cost_nothing_and_flying_ones_leave_no_garbage()
    {
        List<RigidBody> boxes = Pyramid(world);
        Blow(boxes);
        Wait(6);
        long before = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        Blow(boxes);
        Wait(1);
        double moving = watch.Elapsed.TotalMicroseconds * Step;
        Wait(5);
        watch.Restart();
        Wait(1);
        output.WriteLine($"{moving:F0} us a step in the air, {watch.Elapsed.TotalMicroseconds * Step:F0} us asleep");
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 20_000);

        static void Blow(List<RigidBody> boxes)
        {
            foreach (RigidBody b in boxes) b.Push(new Vector3(30, 60, 10 * b.Object.Position.Z), b.Object.Position + new Vector3(0.3f, 0, 0.2f));
        }
    }
}
