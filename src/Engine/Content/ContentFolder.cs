namespace Corvane.Engine.Content;

/// <summary>The game's data. Paths use '/', count from the folder "content" and are exact, case included.</summary>
public sealed class ContentFolder(string root)
{
    public static ContentFolder Beside => new(Path.Combine(AppContext.BaseDirectory, "content"));

    public string Root { get; } = root;

    public string FullPath(string path) => Path.Combine(Root, path);
    public bool Exists(string path) => File.Exists(FullPath(path));
    public Stream Open(string path) => File.OpenRead(FullPath(path));
    public string ReadText(string path) => File.ReadAllText(FullPath(path));
}
