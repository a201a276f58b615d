using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;

namespace Corvane.Engine.Content;

/// <summary>A problem in the content: where it is, in which entry, and how to fix it.</summary>
public sealed record ContentProblem(string File, int Line, string Entry, string Text)
{
    public override string ToString() => $"content/{File}({Line}): {(Entry.Length > 0 ? Entry + ": " : "")}{Text}";
}

/// <summary>Reads JSON files of the content folder; "Databases/teams" means "Databases/teams.json".</summary>
/// <param name="problems">Receives problems. Null: they are printed to the error output.</param>
public sealed partial class ContentReader(ContentFolder folder, List<ContentProblem>? problems = null)
{
    public ContentFolder Folder { get; } = folder;

    /// <summary>Null if the file is missing or wrong.</summary>
    public T? Read<T>(string path, JsonTypeInfo<T> type) where T : class
    {
        string file = path + ".json";
        if (!Folder.Exists(file))
        {
            Report(new ContentProblem(file, 1, "", "the file is missing: restore it"));
            return null;
        }
        try
        {
            return JsonSerializer.Deserialize(File.ReadAllBytes(Folder.FullPath(file)), type);
        }
        catch (JsonException e)
        {
            string place = e.Path?.TrimStart('$', '.') ?? "";
            Report(new ContentProblem(file, (int)(e.LineNumber ?? 0) + 1, place, Explain(e, typeof(T))));
            return null;
        }
    }

    private void Report(ContentProblem problem)
    {
        if (problems != null) problems.Add(problem);
        else Console.Error.WriteLine(problem);
    }

    /// <summary>The serializer's messages are about types, but people who edit a file need to know what to write.</summary>
    private static string Explain(JsonException e, Type root)
    {
        string message = e.Message.Split(" Path: ")[0];
        if (NoComma().IsMatch(message)) return "a comma is missing before this, perhaps at the end of the line above";
        if (Unmapped().Match(message) is { Success: true } unknown)
            return $"'{unknown.Groups[1]}' is not known here: check its spelling or take it out";
        if (Missing().Match(message) is { Success: true } missing) return $"{missing.Groups[1].Value.TrimEnd('.')} is missing: add it";
        if (Duplicate().Match(message) is { Success: true } twice) return $"'{twice.Groups[1]}' stands here twice: keep one";
        if (message.StartsWith("Duplicate")) return "this stands here twice: keep one";
        if (message.Contains("null")) return "null is no value here: write one or take the member out";
        if (Conversion().Match(message) is not { Success: true } wrong) return message;
        string name = wrong.Groups[1].Value, member = e.Path?.Split('.')[^1] ?? "";
        Type? meant = root.Assembly.GetType(name);
        if (meant is { IsEnum: false }) // the serializer may name the parent instead of the member
            meant = meant.GetProperty(member, BindingFlags.IgnoreCase | BindingFlags.Instance | BindingFlags.Public)?.PropertyType;
        if (meant is { IsEnum: true } choice)
            return $"this word is not known: write one of {string.Join(", ", Enum.GetNames(choice).Select(JsonNamingPolicy.CamelCase.ConvertName))}";
        return (meant?.FullName ?? name) switch
        {
            "System.Int32" => "write a whole number",
            "System.Single" => "write a number",
            "System.String" => "write a text in quotation marks",
            "System.Boolean" => "write true or false",
            _ => message,
        };
    }

    [GeneratedRegex(@"^'[^\]}]' is invalid after a value")] private static partial Regex NoComma();
    [GeneratedRegex(@"property '(.+?)' could not be mapped")] private static partial Regex Unmapped();
    [GeneratedRegex(@"missing required properties including: (.+)")] private static partial Regex Missing();
    [GeneratedRegex(@"[Dd]uplicate property '(.+?)'")] private static partial Regex Duplicate();
    [GeneratedRegex(@"could not be converted to (\S+?)\.?$")] private static partial Regex Conversion();

    /// <summary>Line where a list's entry begins. Only needed for reporting a problem.</summary>
    public int LineOf(string path, string list, int index)
    {
        byte[] bytes = File.ReadAllBytes(Folder.FullPath(path + ".json"));
        var reader = new Utf8JsonReader(bytes, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        while (reader.Read())
        {
            if (reader.CurrentDepth != 1 || reader.TokenType != JsonTokenType.PropertyName || !reader.ValueTextEquals(list)) continue;
            reader.Read(); // into the list
            for (int i = 0; reader.Read() && reader.TokenType != JsonTokenType.EndArray; i++)
            {
                if (i == index) return 1 + bytes.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n');
                reader.Skip();
            }
        }
        return 1;
    }
}
