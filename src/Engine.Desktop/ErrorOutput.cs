using System.Text;

namespace Corvane.Engine.Desktop;

/// <summary>Counts the lines written to the error output. If a full disk refuses them, the game continues without them.</summary>
public sealed class ErrorOutput(TextWriter behind) : TextWriter
{
    public int Lines { get; private set; }
    public override Encoding Encoding => behind.Encoding;

    /// <summary>Replaces the program's error output.</summary>
    public static ErrorOutput Install()
    {
        var output = new ErrorOutput(Console.Error);
        Console.SetError(output);
        return output;
    }

    public override void Write(char value) => Write(value.ToString());

    public override void WriteLine(string? value)
    {
        Lines++;
        Write(value + NewLine);
    }

    public override void Write(string? value)
    {
        try
        {
            behind.Write(value);
        }
        catch (IOException)
        {
            // Desktops often keep the output in a file on the same disk as the progress.
        }
    }
}
