/*
 * Plays a footballer's animations on a bare body and checks where they lead it, which states they
 * reach and when their events come. The animator and a Walker sit on the same object: the animator
 * reports root motion and clip events, and the Walker applies the one and notes the other. Tests
 * set parameters or fire triggers, let time run in frames and then read both.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class MotionTests
{
    /// <summary>Moves as its clips lead it and notes what happens.</summary>
    private sealed class Walker : Component, IAnimationListener
    {
        public readonly List<(string Name, double Time)> Events = [];
        public float Turned;

        void IAnimationListener.OnClipEvent(string name, int value) => Events.Add((name, Time.Now));

        void IAnimationListener.OnRootMotion(Vector3 move, Quaternion turn)
        {
            // The move is added without being rotated, so it has to arrive in world space.
            Object.Position += move;
            Object.Rotation = Quaternion.Normalize(Object.Rotation * turn);
            // For a turn about Y the angle is twice atan2(Y, W): Y 0.5 and W 0.866 give 60
            // degrees. Summing the small turns keeps the sign, so -170 isn't mistaken for 190.
            Turned += 2 * MathF.Atan2(turn.Y, turn.W) * 180 / MathF.PI;
        }
    }

    private readonly World world = new();
    private readonly Animator animator;
    private readonly Walker walker;

    public MotionTests()
    {
        SceneObject body = world.Create("body");
        animator = body.Add(FootballerAnimation.Outfield(world));
        walker = body.Add<Walker>();
    }

    private void Run(float seconds)
    {
        // The 1e-6 s absorb rounding, which could otherwise add a frame.
        for (double end = world.Time.Now + seconds - 1e-6; world.Time.Now < end;) world.Step(1 / 60f);
    }

    private void Set(string name, float value) => animator.SetFloat(Animator.Id(name), value);
    private void Fire(string name) => animator.SetTrigger(Animator.Id(name));
    private bool IsIn(int layer, string state) => animator.CurrentState(layer) == Animator.Id(state);

    [Theory]
    [InlineData(0.15f, 1.6f)]
    [InlineData(0.5f, 5.06f)]
    [InlineData(1, 10)]
    [InlineData(2, 16)]
    [InlineData(2.2f, 17.2f)]
    public void Speed_value_leads_over_the_ground_at_the_speed_it_stands_for(float value, float unitsPerSecond)
    {
        Set("speed", value);
        // The first half second lets the body reach its speed. The distance covered in the
        // following second then equals units per second, with 5% tolerance.
        Run(0.5f);
        float from = walker.Object.Position.Z;
        Run(1);
        Assert.Equal(unitsPerSecond, walker.Object.Position.Z - from, 0.05f * unitsPerSecond);
        Assert.Equal(0, walker.Object.Position.X, 0.2f);
    }

    [Theory]
    [InlineData(-170)]
    [InlineData(150)]
    public void Turn_on_the_spot_ends_in_the_wanted_direction(float angle)
    {
        Set("angle", angle);
        Set("waitForTurn", 1);
        Run(0.1f);
        Set("waitForTurn", 0);
        Run(0.8f);
        Assert.Equal(angle, walker.Turned, 4f);
        Assert.True(IsIn(0, "Idle"));
    }

    /// <summary>
    /// Trigger, the parameter that picks the variant and its value, the state expected on layer 1,
    /// the event, and the earliest and latest second for it after the trigger. A pass at 100 must
    /// play "prihravka_90_right" and release the ball after 0.12 to 0.3 s.
    /// </summary>
    public static TheoryData<string, string, float, string, string, double, double> Actions => new()
    {
        { "pass", "passangle", 0, "prihravka", "PassingBall", 0.12, 0.24 },
        { "pass", "passangle", 100, "prihravka_90_right", "PassingBall", 0.12, 0.3 },
        { "pass", "passangle", -170, "prihravka_180_left", "PassingBall", 0.12, 0.34 },
        { "kick", "kicknum", 0, "KickRightFoot", "ShootingDoneEvent", 0.18, 0.32 },
        { "kick", "kicknum", 4, "kop_180_R", "ShootingDoneEvent", 0.18, 0.4 },
        { "trick", "tricknum", 4, "vortenka", "TrickDoneEvent", 0.4, 1 },
    };

    [Theory, MemberData(nameof(Actions))]
    public void Action_with_the_ball_answers_quickly_and_comes_to_an_end(string trigger, string which, float value, string state, string released, double soonest, double latest)
    {
        Set(which, value);
        double start = world.Time.Now;
        Fire(trigger);
        Run(0.12f);
        Assert.True(IsIn(1, state));
        Run(1.3f);
        Assert.InRange(Assert.Single(walker.Events, e => e.Name == released).Time - start, soonest, latest);
        Assert.True(IsIn(1, "None"));
        Assert.Equal(0, animator.CurrentTransition(1));
    }

    [Fact]
    public void Forced_stop_cuts_every_layer_and_its_events()
    {
        Set("speed", 1);
        Fire("kick");
        Fire("slide");
        // The stop comes after 0.1 s, before a kick releases the ball at 0.18 s or later, so any
        // event would have slipped past it.
        Run(0.1f);
        Set("speed", 0);
        Fire("forcestop");
        Run(0.4f);
        Assert.True(IsIn(0, "Idle") && IsIn(1, "None") && IsIn(2, "None"));
        Assert.Empty(walker.Events);
    }
}
