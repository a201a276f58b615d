using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

public class WorldTests
{
    private sealed class Probe(List<string> log) : Component
    {
        protected override void Awake() => log.Add("awake");
        protected override void OnEnabled() => log.Add("enabled");
        protected override void Start() => log.Add("start");
        protected override void FixedUpdate() => log.Add("fixed");
        protected override void Update() => log.Add("update");
        protected override void Animate() => log.Add("animate");
        protected override void LateUpdate() => log.Add("late");
        protected override void OnDisabled() => log.Add("disabled");
        protected override void OnDestroyed() => log.Add("destroyed");
    }

    [Fact]
    public void A_components_methods_are_called_in_the_order_of_the_frame()
    {
        var world = new World();
        var log = new List<string>();
        SceneObject thing = world.Create("thing");
        thing.Add(new Probe(log));
        world.Step(0.0134f);
        thing.Destroy();
        world.Step(0.0134f);
        Assert.Equal(["awake", "enabled", "start", "fixed", "update", "animate", "late", "disabled", "destroyed"], log);
    }

    private static IEnumerator<Wait> Count(List<int> log)
    {
        log.Add(1);
        yield return Wait.Frame;
        log.Add(2);
        yield return Wait.Seconds(0.5f);
        log.Add(3);
    }

    [Fact]
    public void A_sequence_starts_at_once_and_pauses_with_the_game()
    {
        var world = new World();
        var log = new List<int>();
        Sequence sequence = world.Sequences.Run(null, Count(log));
        Assert.Equal([1], log);
        world.Step(0.1f);
        Assert.Equal([1, 2], log);
        world.Time.Speed = 0;
        for (int i = 0; i < 10; i++) world.Step(0.1f);
        Assert.Equal([1, 2], log);
        world.Time.Speed = 1;
        for (int i = 0; i < 5; i++) world.Step(0.1f);
        Assert.Equal([1, 2, 3], log);
        Assert.True(sequence.IsDone);
    }

    [Fact]
    public void A_scene_removes_its_objects_with_it()
    {
        var world = new World();
        world.Scenes.Register(1, "one", _ => world.Create("first"));
        world.Scenes.Register(2, "two", _ => world.Create("second"));
        world.Scenes.Load(1);
        world.Step(0.1f);
        SceneObject first = world.Scenes.Loaded[0].Objects[0];
        world.Scenes.Load(2);
        world.Step(0.1f);
        Assert.True(first.Destroyed);
        Assert.Null(first.Alive());
        Assert.Equal("second", Assert.Single(world.Scenes.Loaded).Objects[0].Name);
    }

    [Fact]
    public void A_scene_left_while_loading_adds_nothing_to_the_next_one()
    {
        var world = new World();
        world.Scenes.Register(1, "long", Build);
        world.Scenes.Register(2, "next", _ => { });
        SceneLoad load = world.Scenes.Load(1);
        world.Step(0.1f);
        Assert.NotNull(world.First<Probe>());
        world.Scenes.Load(2);
        for (int i = 0; i < 5; i++) world.Step(0.1f);
        Assert.Null(world.First<Probe>());
        Assert.False(load.IsDone);

        IEnumerator<Wait> Build(Scene _)
        {
            for (int i = 0; i < 4; i++)
            {
                world.Create($"part {i}").Add(new Probe([]));
                yield return Wait.Frame;
            }
        }
    }

    [Fact]
    public void A_worlds_shared_objects_survive_while_another_world_runs()
    {
        var purse = new OnePerWorld<List<int>>(() => []);
        var world = new World();
        Assert.False(purse.Exists);
        purse.Value.Add(100);

        _ = new World();
        Assert.Empty(purse.Value);

        world.MakeCurrent();
        Assert.Equal([100], purse.Value);
    }
}
