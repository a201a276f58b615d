using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Engine.Tests;

public class UiTests : OnScreen
{
    // ---------------------------------------------------------------- layout

    [Theory]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(1024, 768, 1920, 1440)]
    [InlineData(2560, 1080, 2560, 1080)]
    public void Extra_space_is_added_without_stretching(int pixelsX, int pixelsY, float width, float height)
    {
        world.Input.ScreenSize = new Vector2(pixelsX, pixelsY);
        var corner = new Group { Right = 56, Bottom = 36, Width = 100, Height = 50 };
        var middle = new Group { Width = 600, Height = 400 };
        var across = new Group { Left = 10, Right = 10, Top = 0, Height = 20, MaxWidth = 2000 };
        Canvas canvas = Show(corner, middle, across);
        Assert.Equal(new Vector2(width, height), canvas.Frame.Size);
        Assert.Equal(new Rect(width - 156, height - 86, 100, 50), corner.Frame);
        Assert.Equal(new Vector2(width / 2, height / 2), middle.Frame.Center);
        Assert.Equal(MathF.Min(2000, width - 20), across.Frame.Width);
        Assert.Equal(width / 2, across.Frame.Center.X);
    }

    [Fact]
    public void A_row_distributes_the_remaining_space()
    {
        var a = new Group { Width = 100, Height = 40 };
        var b = new Group { Grow = 1, Height = 20 };
        var hidden = new Group { Width = 500, Visible = false };
        var c = new Group { Grow = 2, Left = 10, Height = 20 };
        Show(new Row(20) { Left = 0, Top = 0, Width = 460, Height = 60, Padding = new Vector2(5, 0), Children = { a, b, hidden, c } });
        Assert.Equal(new Rect(5, 10, 100, 40), a.Frame);
        Assert.Equal(new Rect(125, 20, 100, 20), b.Frame);
        Assert.Equal(new Rect(255, 20, 200, 20), c.Frame);
    }

    // ---------------------------------------------------------------- text

    [Fact]
    public void Lines_break_between_words_and_begin_at_the_left()
    {
        var layout = new TextLayout();
        layout.Set("one two three four", Type);
        (float whole, int letters) = (layout.Size.X, layout.Letters.Length);
        layout.Set("one two three four", Type, whole * 0.6f);
        Assert.Equal(2, layout.Lines);
        Assert.Equal(letters, layout.Letters.Length);
        float second = layout.Letters[^1].Y;
        foreach (Letter l in layout.Letters)
            if (l.Y == second)
            {
                Assert.InRange(l.X, -1, 2);
                break;
            }
        Assert.InRange(layout.Size.X, whole * 0.3f, whole * 0.6f);
    }

    [Theory]
    [InlineData("Come back tomorrow to keep them.", 0.9f, 2), InlineData("Unbreakablewordsarethere so", 0.95f, 2)]
    [InlineData("one two three four five six a", 0.45f, 3)]
    public void No_line_has_a_single_word_if_others_fit(string text, float share, int lines)
    {
        var layout = new TextLayout();
        layout.Set(text, Type);
        float room = layout.Size.X * share;
        layout.Set(text, Type, room);
        Assert.Equal(lines, layout.Lines);
        Assert.True(layout.Size.X <= room);
        Assert.True(layout.Letters[^1].X > 0.3f * layout.Size.X || text.StartsWith('U'));
    }

    [Fact]
    public void Tags_change_letters_and_take_no_room()
    {
        var layout = new TextLayout();
        layout.Set("ab c", Type);
        float plain = layout.Size.X;
        layout.Set("a<color=#FF0000>b</color> c", Type);
        Assert.Equal(plain, layout.Size.X);
        Assert.Equal(new Colour(1, 0, 0), layout.Letters[1].Colour);
        Assert.Equal(Colour.Clear, layout.Letters[2].Colour);
        layout.Set("a < b", Type); // no tag
        Assert.Equal(3, layout.Letters.Length);
    }

    [Fact]
    public void A_running_clock_moves_nothing_and_makes_no_garbage()
    {
        string[] numbers = [.. Enumerable.Range(10, 50).Select(n => n.ToString())];
        var clock = new Text("00", Type with { Tabular = true });
        var beside = new Group { Width = 10, Height = 10 };
        Canvas canvas = Show(new Row { Children = { clock, beside } });
        Rect before = beside.Frame;
        for (int i = 0; i < 100; i++) Tick(i);
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++) Tick(i);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytes);
        Assert.Equal(before, beside.Frame);

        void Tick(int i)
        {
            clock.Value = numbers[i % numbers.Length];
            world.Step(1 / 60f);
        }
    }

    [Fact]
    public void A_name_that_is_too_long_gets_smaller()
    {
        var name = new Text("Wolverstonehamptonshire", Type) { Width = 200, Left = 0, Top = 0 };
        Show(name);
        Assert.True(name.PreferredWidth > 200);
        Assert.Equal(200, name.Frame.Width);
    }

    // ---------------------------------------------------------------- motion

    [Fact]
    public void Tweens_run_while_the_game_stands_still()
    {
        var box = new Group { Width = 10, Height = 10 };
        Show(box);
        world.Time.Speed = 0;
        bool done = false;
        box.Animate(Change.Alpha, 0, 1, 0.25f, then: () => done = true);
        Assert.Equal(0, box.Alpha);
        for (int i = 0; i < 16; i++) world.Step(1 / 60f);
        Assert.True(done);
        Assert.Equal(1, box.Alpha);
    }

    [Fact]
    public void An_endless_animation_stops_with_its_canvas()
    {
        var lamp = new Group { Width = 10, Height = 10 };
        Show(lamp);
        lamp.Swing(Change.Alpha, 0, 1, 1);
        for (int i = 0; i < 20; i++) world.Step(1 / 60f);
        float left = lamp.Alpha;
        Assert.InRange(left, 0.1f, 0.9f);
        world.Ui.Remove(lamp.Canvas!);
        for (int i = 0; i < 20; i++) world.Step(1 / 60f);
        Assert.Equal(left, lamp.Alpha);
    }
}
