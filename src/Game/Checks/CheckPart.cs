using System.Text.Json;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Checks;

/// <summary>Checks one part of the content and all references to it. The <see cref="ContentCheck"/> holds the files and problems.</summary>
internal abstract class CheckPart(ContentCheck check)
{
    protected Databases Data => check.Data;
    protected ContentReader Files => check.Files;
    protected string[] FilesOf(string folder) => check.FilesOf(folder);
    protected Entries In(string path, string list) => check.In(path, list);
    protected List<ContentProblem> Problems => check.Problems;
    protected JsonElement? Recipes(string file) => check.Recipes(file);
}
