using System.Numerics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

public class InputScriptTests
{
    [Fact]
    public void Recorded_letters_are_replayed_as_typed()
    {
        const string words = "Van  der #9 ";
        string typed = "";
        RecordAndPlay((input, frame) =>
        {
            if (frame < words.Length) input.AddTyped(words[frame].ToString());
        }, input => typed += input.Typed);
        Assert.Equal(words + words, typed);
    }

    [Fact]
    public void A_mouse_that_moves_during_the_release_counts_where_it_was()
    {
        List<Vector2> places = [];
        RecordAndPlay((input, frame) =>
        {
            if (frame is 3 or 6) input.SetMouse(new Vector2(400, 100), frame == 3);
            if (frame is 6 or 9) input.SetMouse(new Vector2(100 * frame, 300), false);
        }, input => places.Add(input.Pointer));
        Assert.Equal(new Vector2(600, 300), places[7]);
        Assert.Equal(places[..Frames], places[Frames..]);
    }

    private const int Frames = 20;

    /// <summary>First with this input, then with its recording.</summary>
    private static void RecordAndPlay(Action<InputState, int> hands, Action<InputState> see)
    {
        var written = new StringWriter { NewLine = "\n" };
        var recorder = new InputRecorder(written);
        Play((input, now, frame) =>
        {
            recorder.Record(input, now);
            hands(input, frame);
        });
        var script = new InputScript();
        foreach (string line in written.ToString().Split('\n')) script.Add(line);
        Play((input, now, _) => script.Play(input, now));

        void Play(Action<InputState, double, int> play)
        {
            var world = new World();
            for (int frame = 0; frame < Frames; frame++)
            {
                play(world.Input, world.Time.UnscaledNow, frame);
                world.Step(1 / 60f);
                see(world.Input);
            }
        }
    }
}
