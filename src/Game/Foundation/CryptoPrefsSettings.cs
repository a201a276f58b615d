using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Engine.Content;

namespace QOL.CryptoPrefs;

/// <summary>File name, key and salts of the stored data. They come from the content, and must never change between releases.</summary>
public sealed class CryptoPrefsSettings
{
    public const string CRYPTO_PREFS_ASSET_NAME = "CryptoPrefsSettings";

    public static CryptoPrefsSettings? Current =>
        field ??= new ContentReader(World.Current.Content).Read(CRYPTO_PREFS_ASSET_NAME, CryptoPrefsJson.Default.CryptoPrefsSettings);

    [JsonRequired] public string DefaultFileName { get; init; } = "";
    /// <summary>If empty, the files aren't encrypted.</summary>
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
