using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Corvane.Engine.Content;

/// <summary>What is wrong in the content: where, which entry, and how to mend it.</summary>
public sealed record ContentProblem(string File, int Line, string Entry, string Text)
{
    public override string ToString() => $"{File}({Line}): {(Entry.Length > 0 ? Entry + ": " : "")}{Text}";
}

/// <summary>Reads JSON files of the content folder, "Databases/teams" for "Databases/teams.json", and remembers what it could not read.</summary>
public sealed class ContentReader(ContentFolder folder)
{
    public ContentFolder Folder { get; } = folder;
    public List<ContentProblem> Problems { get; } = [];

    /// <summary>Null when the file is missing or wrong.</summary>
    public T? Read<T>(string path, JsonTypeInfo<T> type) where T : class
    {
        string file = path + ".json";
        if (!Folder.Exists(file))
        {
            Report(new ContentProblem(file, 1, "", "the file is missing"));
            return null;
        }
        byte[] bytes = File.ReadAllBytes(Folder.FullPath(file));
        try
        {
            return JsonSerializer.Deserialize(bytes, type);
        }
        catch (JsonException e)
        {
            string reason = e.Message.Split(" Path: ")[0];
            Report(new ContentProblem(file, (int)(e.LineNumber ?? 0) + 1, e.Path?.TrimStart('$', '.') ?? "", reason));
            return null;
        }
    }

    private void Report(ContentProblem problem)
    {
        Problems.Add(problem);
        Console.Error.WriteLine($"content: {problem}");
    }
}
