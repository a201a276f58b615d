using System.Globalization;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>The arguments of a command. "frames=12" is an option, everything else a word.</summary>
internal sealed class Wishes(IEnumerable<string> all)
{
    private readonly Dictionary<string, float> options =
        all.Where(IsOption).Select(o => o.Split('=')).ToDictionary(o => o[0], o => Number(o[1]));

    public string[] Words { get; } = [.. all.Where(w => !IsOption(w))];

    public float Option(string name, float otherwise) => options.GetValueOrDefault(name, otherwise);

    private static bool IsOption(string word) => word.Contains('=') && !word.Contains(':');

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Parses "3" or "1-10".</summary>
    public static IEnumerable<ulong> Seeds(string range)
    {
        ulong[] ends = [.. range.Split('-').Select(s => ulong.Parse(s, CultureInfo.InvariantCulture))];
        for (ulong seed = ends[0]; seed <= ends[^1]; seed++) yield return seed;
    }
}
