using Corvane.Engine.Content;

namespace Corvane.Dravolin.Checks;

/// <summary>A list in a content file. Problems are reported for its entries.</summary>
internal readonly struct Entries(ContentCheck check, string path, string list)
{
    public void Wrong(int index, string entry, string text) =>
        check.Problems.Add(new ContentProblem(path + ".json", check.Files.LineOf(path, list, index), entry, text));
}
