using System.Numerics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

/// <summary>Input can change several times within one slow frame.</summary>
public class InputStateTests
{
    private readonly World world = new();
    private InputState Input => world.Input;

    /// <summary>It goes up, down and, for a short press, up again, all before the next frame.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_key_pressed_again_between_two_frames_is_first_seen_up(bool isShort)
    {
        Assert.Equal("pressed held", Frame(true));
        Assert.Equal("released", isShort ? Frame(false, true, false) : Frame(false, true));
        Assert.Equal("pressed held", Frame());
        Assert.Equal(isShort ? "released" : "held", Frame());
        Assert.Equal(isShort ? "" : "held", Frame());
    }

    private string Frame(params bool[] moves)
    {
        foreach (bool down in moves) Input.SetKey(Key.J, down);
        world.Step(1 / 60f);
        string[] seen = [Input.IsPressed(Key.J) ? "pressed" : "", Input.IsReleased(Key.J) ? "released" : "", Input.IsHeld(Key.J) ? "held" : ""];
        return string.Join(' ', seen.Where(s => s.Length > 0));
    }

    [Fact]
    public void A_finger_that_comes_down_again_is_first_lifted_at_its_old_place()
    {
        Vector2 here = new(100, 100), there = new(500, 300);
        Assert.Equal((TouchPhase.Began, here), Touch((here, true)));
        Assert.Equal((TouchPhase.Ended, here), Touch((here, false), (there, true)));
        Assert.Equal((TouchPhase.Began, there), Touch());
        Assert.Equal((TouchPhase.Ended, there), Touch((there, false)));
        world.Step(1 / 60f);
        Assert.Empty(Input.Touches);
    }

    [Fact]
    public void In_a_slow_frame_a_touch_still_begins_where_the_finger_came_down()
    {
        Vector2 here = new(100, 100), there = new(500, 300);
        Assert.Equal((TouchPhase.Began, here), Touch((here, true), (there, true)));
        Assert.Equal((TouchPhase.Moved, there), Touch());
    }

    private (TouchPhase, Vector2) Touch(params (Vector2 At, bool Down)[] moves)
    {
        foreach ((Vector2 at, bool down) in moves) Input.SetFinger(1, at, down);
        world.Step(1 / 60f);
        Touch seen = Assert.Single(Input.Touches);
        return (seen.Phase, seen.Position);
    }
}
