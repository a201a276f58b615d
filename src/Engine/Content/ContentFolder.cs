using System.Text.Json;

namespace Corvane.Engine.Content;

/// <summary>The game's data. Paths use '/', count from the folder "content" and are exact, case included.</summary>
public sealed class ContentFolder(string root)
{
    public static ContentFolder Beside => new(Path.Combine(AppContext.BaseDirectory, "content"));

    public string Root { get; } = root;

    public string FullPath(string path) => Path.Combine(Root, path);
    public bool Exists(string path) => File.Exists(FullPath(path));
    public Stream Open(string path) => File.OpenRead(FullPath(path));

    /// <summary>Names of the files of a folder, without ending, in order. A folder that is missing has none.</summary>
    public string[] Names(string folder, string ending) => !Directory.Exists(FullPath(folder)) ? []
        : [.. Directory.GetFiles(FullPath(folder), "*" + ending).Select(f => Path.GetFileNameWithoutExtension(f)!).Order(StringComparer.Ordinal)];

    /// <exception cref="InvalidDataException">The file, which the content build has made, is missing or damaged; the message names it.</exception>
    public T Read<T>(string path, Func<Stream, T> read)
    {
        try
        {
            using Stream file = Open(path);
            return read(file);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or OverflowException or OutOfMemoryException)
        {
            throw new InvalidDataException($"content/{path} is {(Exists(path) ? "damaged" : "missing")}: build the content again", e);
        }
    }

    public string ReadText(string path) => File.ReadAllText(FullPath(path));

    /// <summary>For a file of which only a part is needed, or whose types the engine does not know.</summary>
    /// <exception cref="JsonException">It is no valid JSON.</exception>
    public JsonElement ReadJson(string path)
    {
        var options = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        using JsonDocument document = JsonDocument.Parse(ReadText(path), options);
        return document.RootElement.Clone();
    }
}
