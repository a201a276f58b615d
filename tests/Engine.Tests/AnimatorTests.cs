using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

public class AnimatorTests
{
    private sealed class Diary : Component, IAnimationListener
    {
        public readonly List<string> Lines = [];
        void IAnimationListener.OnClipEvent(string name, int value) => Lines.Add($"{name} {value}");
        void IAnimationListener.OnStateEnter(int layer, AnimationState state) => Lines.Add("into " + state.Name);
        void IAnimationListener.OnStateExit(int layer, AnimationState state) => Lines.Add("out of " + state.Name);
    }

    private readonly World world = new();
    private readonly Animator animator;
    private readonly Diary diary;

    public AnimatorTests()
    {
        Clip idle = ClipText.ReadOne("clip idle seconds 1 loop\nevent 50 Breath"), hop = ClipText.ReadOne("clip hop seconds 0.5\nevent 60 Land 7");
        AnimationGraph graph = new AnimationGraph(new() { ["idle"] = idle, ["hop"] = hop }).Trigger("hop", "stop").Bool("ready");
        AnimationLayer layer = graph.Layer("all");
        layer.State("Idle", "idle");
        layer.State("Hop", "hop");
        layer.Go("Idle", "Hop", 0.1f).When("hop").WhenOn("ready");
        layer.Go("Hop", "Idle", 0.1f).After(0.9f);
        layer.GoFromAny("Idle", 0.1f).When("stop");
        SceneObject body = world.Create("body");
        animator = body.Add(new Animator(graph));
        diary = body.Add<Diary>();
    }

    private void Run(float seconds)
    {
        for (int i = 0; i < seconds * 100 - 0.5f; i++) world.Step(0.01f);
    }

    [Fact]
    public void A_trigger_waits_for_its_transition_and_works_once()
    {
        animator.SetTrigger(Animator.Id("hop"));
        Run(0.2f);
        Assert.Empty(diary.Lines);
        animator.SetBool(Animator.Id("ready"), true);
        Run(0.05f);
        Assert.Equal(Animator.Id("Idle -> Hop"), animator.CurrentTransition(0));
        Assert.Equal(Animator.Id("Hop"), animator.NextState(0));
        Run(0.65f);
        Assert.Equal(["into Hop", "out of Idle", "Land 7", "into Idle", "out of Hop"], diary.Lines);
        Run(1);
        Assert.Equal("Breath 0", diary.Lines[^1]);
    }

    [Fact]
    public void An_interrupted_clip_reports_no_events()
    {
        animator.SetBool(Animator.Id("ready"), true);
        animator.SetTrigger(Animator.Id("hop"));
        Run(0.2f);
        animator.SetTrigger(Animator.Id("stop"));
        Run(0.3f);
        Assert.DoesNotContain("Land 7", diary.Lines);
        Assert.Equal(Animator.Id("Idle"), animator.CurrentState(0));
    }

    [Fact]
    public void A_frozen_animator_can_show_any_moment()
    {
        animator.Speed = 0;
        animator.Play(Animator.Id("Hop"), 0, 0.4f);
        Run(1);
        Assert.Equal(Animator.Id("Hop"), animator.CurrentState(0));
        Assert.Equal(0.4f, animator.NormalizedTime(0));
    }
}
