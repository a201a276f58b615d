using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Checks for a display before the window library does, which would crash without one.</summary>
internal static partial class Display
{
    /// <summary>Without one, the driver draws every pixel in software. The classes in "Software" replace the parts that would be too slow.</summary>
    public static bool HasGraphicsCard { get; } = !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri");

    private const string Cure = "start from a desktop session, or use \"xvfb-run -a\" or --headless.";

    /// <exception cref="NoWindowException">No window can be opened here.</exception>
    public static void Check()
    {
        if (!OperatingSystem.IsLinux()) return;
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
            throw new NoWindowException("No display to open a window on: " + Cure);
        try
        {
            // Left open on purpose: some servers restart when their last client disconnects, which would be just when the window opens.
            if (XOpenDisplay(0) == 0) throw new NoWindowException("The display does not answer: " + Cure);
        }
        catch (DllNotFoundException)
        {
            throw new NoWindowException("libX11 is missing: install the graphics packages that the README names.");
        }
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);
}
