using System.Text;

namespace Corvane.Dravolin.Desktop;

/// <summary>Replaces the error output, and counts its lines for the report.</summary>
internal sealed class ErrorCounter : TextWriter
{
    private readonly TextWriter behind = Console.Error;

    public int Lines { get; private set; }
    public override Encoding Encoding => behind.Encoding;

    public static ErrorCounter Install()
    {
        var counter = new ErrorCounter();
        Console.SetError(counter);
        return counter;
    }

    public override void Write(char value) => behind.Write(value);

    public override void WriteLine(string? value)
    {
        Lines++;
        behind.WriteLine(value);
    }
}
