using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Which language the player's machine speaks. The runtime cannot tell: the game carries no tables of languages with it.</summary>
public static partial class SystemLanguage
{
    private const string English = "en";

    /// <summary>Two small letters.</summary>
    public static string Code { get; } = (Named(Environment.GetEnvironmentVariable("LANG"))
        ?? (OperatingSystem.IsWindows() ? Named(FirstOfWindows()) : null) ?? English).ToLowerInvariant();

    /// <summary>Of "de_DE.UTF-8" or "de-DE"; "C" is no language.</summary>
    private static string? Named(string? place) => place is { Length: >= 2 } && !place.StartsWith('C') ? place[..2] : null;

    private static string? FirstOfWindows()
    {
        const uint asNames = 8;
        char[] names = new char[256]; // one after the other, the dearest first, each closed by a zero
        uint length = (uint)names.Length;
        return GetUserPreferredUILanguages(asNames, out _, names, ref length) ? new string(names) : null;
    }

    [LibraryImport("kernel32", StringMarshalling = StringMarshalling.Utf16)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetUserPreferredUILanguages(uint how, out uint count, [Out] char[] names, ref uint length);
}
