using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Corvane.Engine.Storage;

/// <summary>
/// Small named values: numbers and texts. They are kept in memory. <see cref="Vault"/> writes them to two identical files, so that one may be lost.
/// </summary>
public sealed partial class PreferenceStore(string folder)
{
    private const string FileName = "preferences.json", TwinName = "preferences-1.json", LostKey = "preferencesWereLost", SealKey = "seal";
    private static readonly int SealLength = Seal([]).Length;

    internal string Folder => folder;

    private Dictionary<string, JsonElement>? values;

    private Dictionary<string, JsonElement> Values =>
        values ??= Read(FileName, isSealed: true) ?? Read(TwinName, isSealed: true) ?? Read(FileName) ?? Read(TwinName) ?? Begin();

    /// <summary>There was already progress when these preferences were created. So values that they don't contain may still exist.</summary>
    internal bool WereLost => HasKey(LostKey);

    /// <summary>Changed since the last save.</summary>
    internal bool IsChanged { get; set; }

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

    /// <summary>Both files with the current values and these changes.</summary>
    internal (string Path, string Twin, byte[] Bytes) Freeze(ReadOnlySpan<(string Key, int Value)> changes)
    {
        var copy = new Dictionary<string, JsonElement>(Values);
        foreach ((string key, int value) in changes) copy[key] = Element(value);
        copy.Remove(SealKey);
        byte[] values = JsonSerializer.SerializeToUtf8Bytes(copy, Json.Default.DictionaryStringJsonElement);
        byte[] bytes = [.. Seal(values.AsSpan(1)), .. values.AsSpan(1)];
        return (Path.Combine(Folder, FileName), Path.Combine(Folder, TwinName), bytes);
    }

    /// <summary>Applies the changes that were saved with <see cref="Freeze"/> in memory too.</summary>
    internal void Kept(ReadOnlySpan<(string Key, int Value)> changes)
    {
        foreach ((string key, int value) in changes) Values[key] = Element(value);
    }

    /// <summary>The files have changed, so they must be read again.</summary>
    internal void Forget() => values = null;

    // ---------------------------------------------------------------- reading

    /// <summary>Files of the last save that aren't on the disk yet. They count, not the old ones in their place.</summary>
    internal List<(string Path, byte[] Bytes)> Unwritten { get; set; } = [];

    /// <inheritdoc cref="SafeFile.ReadAllBytes"/>
    internal byte[]? ReadFile(string path) =>
        Unwritten.FindLast(file => Path.GetFileName(file.Path) == Path.GetFileName(path)).Bytes ?? SafeFile.ReadAllBytes(path);

    private Dictionary<string, JsonElement> Begin() =>
        Directory.Exists(folder) && Directory.EnumerateFiles(folder, "*.save").Any() ? new() { [LostKey] = Element(1) } : [];

    /// <summary>The start of a file with these values: their digest. Earlier releases didn't write one.</summary>
    private static byte[] Seal(ReadOnlySpan<byte> values) =>
        Encoding.ASCII.GetBytes($$"""{"{{SealKey}}": "{{Convert.ToHexString(SHA256.HashData(values))}}",""");

    /// <exception cref="IOException">The file exists but can't be opened. The game must stop, otherwise everything would be forgotten.</exception>
    private Dictionary<string, JsonElement>? Read(string name, bool isSealed = false)
    {
        string path = Path.Combine(folder, name);
        try
        {
            if (ReadFile(path) is not { } bytes) return null;
            if (isSealed && (bytes.Length < SealLength || !bytes.AsSpan().StartsWith(Seal(bytes.AsSpan(SealLength))))) return null;
            return JsonSerializer.Deserialize(bytes, Json.Default.DictionaryStringJsonElement);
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
