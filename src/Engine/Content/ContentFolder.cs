using System.Text.Json;

namespace Corvane.Engine.Content;

/// <summary>The game's data. Paths use '/', start in the folder "content" and are case-sensitive.</summary>
public sealed class ContentFolder(string root)
{
    public static ContentFolder Beside => new(Path.Combine(AppContext.BaseDirectory, "content"));

    public string Root { get; } = root;

    public string FullPath(string path) => Path.Combine(Root, path);
    public bool Exists(string path) => File.Exists(FullPath(path));
    public Stream Open(string path) => File.OpenRead(FullPath(path));

    /// <summary>Sorted names of the files in a folder, without extension. Empty if the folder is missing.</summary>
    public string[] Names(string folder, string ending) => !Directory.Exists(FullPath(folder)) ? []
        : [.. Directory.GetFiles(FullPath(folder), "*" + ending).Select(f => Path.GetFileNameWithoutExtension(f)!).Order(StringComparer.Ordinal)];

    /// <exception cref="InvalidDataException">A generated file is missing or damaged. The message names it.</exception>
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

    /// <summary>For files of which only a part is needed, or whose types the engine doesn't know.</summary>
    /// <exception cref="JsonException">The file isn't valid JSON.</exception>
    public JsonElement ReadJson(string path)
    {
        var options = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        using JsonDocument document = JsonDocument.Parse(ReadText(path), options);
        return document.RootElement.Clone();
    }
}
