using System.Text.Json;
using System.Text.Json.Serialization;

namespace Corvane.Engine.Storage;

/// <summary>
/// Small values by name: numbers and texts. They live in memory; <see cref="Vault"/> writes them, in two files with the same
/// content, so that one may be lost.
/// </summary>
public sealed partial class PreferenceStore(string folder)
{
    private const string FileName = "preferences.json", TwinName = "preferences-1.json", LostKey = "preferencesWereLost";

    private Dictionary<string, JsonElement>? values;

    private Dictionary<string, JsonElement> Values => values ??= Read(FileName) ?? Read(TwinName) ?? Begin();

    /// <summary>There was progress already when these preferences began: whatever they do not know may be there all the same.</summary>
    internal bool WereLost => HasKey(LostKey);

    /// <summary>Changed since the last save.</summary>
    internal bool IsChanged { get; private set; }

    public bool HasKey(string key) => Values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) =>
        Values.TryGetValue(key, out JsonElement e) && e.ValueKind == JsonValueKind.Number && e.TryGetInt32(out int v) ? v : fallback;

    public string GetString(string key, string fallback = "") =>
        Values.TryGetValue(key, out JsonElement e) && e.ValueKind == JsonValueKind.String ? e.GetString()! : fallback;

    public void SetInt(string key, int value)
    {
        if (HasKey(key) && GetInt(key, ~value) == value) return;
        Set(key, Element(value));
    }

    public void SetString(string key, string value)
    {
        if (Values.TryGetValue(key, out JsonElement e) && e.ValueKind == JsonValueKind.String && e.ValueEquals(value)) return;
        Set(key, JsonSerializer.SerializeToElement(value, Json.Default.String));
    }

    public void DeleteKey(string key) => IsChanged |= Values.Remove(key);

    private void Set(string key, JsonElement value)
    {
        Values[key] = value;
        IsChanged = true;
    }

    private static JsonElement Element(int value) => JsonSerializer.SerializeToElement(value, Json.Default.Int32);

    // ---------------------------------------------------------------- writing

    /// <summary>The values as they are now, with these on top. What comes back writes them and may run beside the game.</summary>
    internal Action Freeze(ReadOnlySpan<(string Key, int Value)> changes)
    {
        var copy = new Dictionary<string, JsonElement>(Values);
        foreach ((string key, int value) in changes) copy[key] = Element(value);
        IsChanged = false;
        return () =>
        {
            byte[] bytes = JsonSerializer.SerializeToUtf8Bytes(copy, Json.Default.DictionaryStringJsonElement);
            SafeFile.WriteAllBytes(Path.Combine(folder, FileName), bytes);
            SafeFile.WriteTwin(Path.Combine(folder, TwinName), bytes);
        };
    }

    /// <summary>The changes that went to the disk with <see cref="Freeze"/> hold in memory too.</summary>
    internal void Kept(ReadOnlySpan<(string Key, int Value)> changes)
    {
        foreach ((string key, int value) in changes) Values[key] = Element(value);
    }

    internal void NotKept() => IsChanged = true;

    // ---------------------------------------------------------------- reading

    private Dictionary<string, JsonElement> Begin() =>
        Directory.Exists(folder) && Directory.EnumerateFiles(folder, "*.save").Any() ? new() { [LostKey] = Element(1) } : [];

    /// <exception cref="IOException">It is there but cannot be opened. Nothing may go on without it, or all would be forgotten.</exception>
    private Dictionary<string, JsonElement>? Read(string name)
    {
        string path = Path.Combine(folder, name);
        try
        {
            return SafeFile.ReadAllBytes(path) is { } bytes ? JsonSerializer.Deserialize(bytes, Json.Default.DictionaryStringJsonElement) : null;
        }
        catch (JsonException)
        {
            SafeFile.SetAside(path);
            return null;
        }
    }

    [JsonSourceGenerationOptions(WriteIndented = true)]
    [JsonSerializable(typeof(Dictionary<string, JsonElement>))]
    [JsonSerializable(typeof(int))]
    [JsonSerializable(typeof(string))]
    private sealed partial class Json : JsonSerializerContext;
}
