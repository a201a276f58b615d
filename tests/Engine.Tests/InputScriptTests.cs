using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

public class InputScriptTests
{
    [Fact]
    public void Recorded_letters_come_back_as_they_were_typed()
    {
        const string Words = "Van  der #9 ";
        var written = new StringWriter { NewLine = "\n" };
        var recorder = new InputRecorder(written);
        Assert.Equal(Words, Type((input, now, frame) =>
        {
            recorder.Record(input, now);
            if (frame < Words.Length) input.AddTyped(Words[frame].ToString());
        }));

        var script = new InputScript();
        foreach (string line in written.ToString().Split('\n')) script.Add(line);
        Assert.Equal(Words, Type((input, now, _) => script.Play(input, now)));
    }

    private static string Type(Action<InputState, double, int> hands)
    {
        var world = new World();
        string typed = "";
        for (int frame = 0; frame < 20; frame++)
        {
            hands(world.Input, world.Time.UnscaledNow, frame);
            world.Step(1 / 60f);
            typed += world.Input.Typed;
        }
        return typed;
    }
}
