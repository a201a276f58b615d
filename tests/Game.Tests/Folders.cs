namespace Corvane.Dravolin.Tests;

/// <summary>Empty folders for stored games; gone when the tests end.</summary>
internal static class Folders
{
    private static readonly string Root = Directory.CreateTempSubdirectory("dravolin-tests-").FullName;
    private static int count;

    static Folders() => AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(Root, true);

    public static string New() => Directory.CreateDirectory(Path.Combine(Root, $"{++count}")).FullName;
}
