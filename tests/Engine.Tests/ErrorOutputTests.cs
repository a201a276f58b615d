using Corvane.Engine.Desktop;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

public class ErrorOutputTests
{
    private sealed class FullDisk : StringWriter
    {
        public override void Write(string? value) => throw new IOException("No space left on device");
    }

    /// <summary>Progress and error messages are on the same disk.</summary>
    [Fact]
    public void The_game_continues_if_a_full_disk_takes_neither_progress_nor_error_messages()
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        Directory.CreateDirectory(Path.Combine(folder, "preferences.json.new")); // a folder in the file's place prevents writing
        TextWriter usual = Console.Error;
        var errors = new ErrorOutput(new FullDisk());
        Console.SetError(errors);
        try
        {
            var world = new World(platform: new HeadlessPlatform { DataFolder = folder });
            world.Preferences.SetInt("state", 1);
            world.Vault.Save();
            world.Step(0.02f);
            Assert.False(world.Vault.Flush());
            Assert.Equal(2, errors.Lines); // the save in the background, and its repetition
        }
        finally
        {
            Console.SetError(usual);
            Directory.Delete(folder, recursive: true);
        }
    }
}
