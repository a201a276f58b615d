using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Engine.Content;

namespace QOL.CryptoPrefs;

/// <summary>Name, key and salts of the stored data. They stand in the content and must stay as they are from release to release.</summary>
public sealed class CryptoPrefsSettings
{
    public const string CRYPTO_PREFS_ASSET_NAME = "CryptoPrefsSettings";

    public static CryptoPrefsSettings? Current =>
        field ??= new ContentReader(World.Current.Content).Read(CRYPTO_PREFS_ASSET_NAME, CryptoPrefsJson.Default.CryptoPrefsSettings);

    [JsonRequired] public string DefaultFileName { get; init; } = "";
    /// <summary>Empty: the files are not encrypted.</summary>
    [JsonRequired] public string CryptographyKey { get; init; } = "";
    [JsonRequired] public string HashSalt { get; init; } = "";
    [JsonRequired] public string EnergyHashSalt { get; init; } = "";
    [JsonRequired] public string CoinsHashSalt { get; init; } = "";
    [JsonRequired] public string UserIdHashSalt { get; init; } = "";
}

[JsonSourceGenerationOptions(JsonSerializerDefaults.Strict, PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    GenerationMode = JsonSourceGenerationMode.Metadata, ReadCommentHandling = JsonCommentHandling.Skip)]
[JsonSerializable(typeof(CryptoPrefsSettings))]
internal sealed partial class CryptoPrefsJson : JsonSerializerContext;
