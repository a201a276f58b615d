using System.Text.Json;
using System.Text.Json.Serialization;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder;

/// <summary>Reads the hand-written files in content/.</summary>
public static class Recipes
{
    public static readonly JsonSerializerOptions Json = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        Converters = { new JsonStringEnumConverter(), new ColourText() },
    };

    public static T Read<T>(string path)
    {
        using FileStream file = File.OpenRead(path);
        try
        {
            return JsonSerializer.Deserialize<T>(file, Json) ?? throw new InvalidDataException($"{path} is empty");
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{path}({e.LineNumber + 1}): {e.Message}", e);
        }
    }

    private sealed class ColourText : JsonConverter<SKColor>
    {
        public override SKColor Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            string text = reader.GetString() ?? "";
            // The files have colours as red, green, blue, alpha.
            if (text.Length == 9) text = "#" + text[7..] + text[1..7];
            return SKColor.TryParse(text, out SKColor colour) ? colour : throw new JsonException($"'{text}' is no colour");
        }

        public override void Write(Utf8JsonWriter writer, SKColor value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }
}
