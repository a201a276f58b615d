using System.Numerics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

/// <summary>Hands are quicker than a slow frame.</summary>
public class InputStateTests
{
    private readonly World world = new();
    private InputState Input => world.Input;

    /// <summary>Up, down and, for a short one, up again: all before the next frame.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_key_pressed_anew_between_two_frames_is_seen_up_first(bool isShort)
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
    public void A_finger_that_comes_down_anew_is_seen_lifted_where_it_was()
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
    public void However_slow_the_frame_a_finger_begins_where_it_came_down()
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
