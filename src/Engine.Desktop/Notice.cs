using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Messages to the player when there is no window for them.</summary>
public static partial class Notice
{
    private const int ErrorOutput = -12;

    /// <summary>On the error output. A Windows program that was started by a double click has none and shows a box.</summary>
    public static void Show(string title, string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows() && GetStdHandle(ErrorOutput) is 0 or -1) _ = MessageBoxW(0, text, title, 0);
    }

    [LibraryImport("kernel32")]
    private static partial nint GetStdHandle(int which);

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}
