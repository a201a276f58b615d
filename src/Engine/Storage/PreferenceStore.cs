using System.Text.Json;
using System.Text.Json.Serialization;

namespace Corvane.Engine.Storage;

/// <summary>
/// Small values by name: numbers and texts. Kept in memory and written by <see cref="Flush"/>; the copy of the flush before
/// it stays beside the file.
/// </summary>
public sealed partial class PreferenceStore(string folder)
{
    private const string FileName = "preferences.json", BackupName = "preferences-1.json";

    private Dictionary<string, JsonElement>? values;
    private bool changed;

    private Dictionary<string, JsonElement> Values => values ??= Read(FileName) ?? Read(BackupName) ?? [];

    public bool HasKey(string key) => Values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) =>
        Values.TryGetValue(key, out JsonElement e) && e.ValueKind == JsonValueKind.Number && e.TryGetInt32(out int v) ? v : fallback;

    public string GetString(string key, string fallback = "") =>
        Values.TryGetValue(key, out JsonElement e) && e.ValueKind == JsonValueKind.String ? e.GetString()! : fallback;

    public void SetInt(string key, int value)
    {
        if (HasKey(key) && GetInt(key, ~value) == value) return;
        Set(key, JsonSerializer.SerializeToElement(value, Json.Default.Int32));
    }

    public void SetString(string key, string value)
    {
        if (Values.TryGetValue(key, out JsonElement e) && e.ValueKind == JsonValueKind.String && e.ValueEquals(value)) return;
        Set(key, JsonSerializer.SerializeToElement(value, Json.Default.String));
    }

    public void DeleteKey(string key) => changed |= Values.Remove(key);

    private void Set(string key, JsonElement value)
    {
        Values[key] = value;
        changed = true;
    }

    /// <summary>Writes what has changed. False when the disk refuses; the values stay in memory and are tried again.</summary>
    public bool Flush()
    {
        if (!changed) return true;
        try
        {
            Directory.CreateDirectory(folder);
            string path = Path.Combine(folder, FileName);
            if (File.Exists(path)) File.Copy(path, Path.Combine(folder, BackupName), overwrite: true);
            SafeFile.WriteAllBytes(path, JsonSerializer.SerializeToUtf8Bytes(Values, Json.Default.DictionaryStringJsonElement));
            changed = false;
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"preferences cannot be written: {e.Message}");
            return false;
        }
    }

    private Dictionary<string, JsonElement>? Read(string name)
    {
        string path = Path.Combine(folder, name);
        if (!File.Exists(path)) return null;
        try
        {
            return JsonSerializer.Deserialize(File.ReadAllBytes(path), Json.Default.DictionaryStringJsonElement);
        }
        catch (JsonException)
        {
            SafeFile.SetAside(path);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    [JsonSourceGenerationOptions(WriteIndented = true)]
    [JsonSerializable(typeof(Dictionary<string, JsonElement>))]
    [JsonSerializable(typeof(int))]
    [JsonSerializable(typeof(string))]
    private sealed partial class Json : JsonSerializerContext;
}
