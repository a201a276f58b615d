using System.Text.Json;
using System.Text.Json.Serialization;

namespace Corvane.Engine.Content;

/// <summary>
/// Writes enum values as words such as "goalkeeper". PERF: the standard converter is compiled separately for each enum, which took a third of the
/// start time.
/// </summary>
public sealed class WordJson : JsonConverterFactory
{
    public override bool CanConvert(Type typeToConvert) => typeToConvert.IsEnum;

    public override JsonConverter CreateConverter(Type typeToConvert, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Of<>).MakeGenericType(typeToConvert))!;

    private static object Parse(ref Utf8JsonReader reader, Type type) =>
        reader.TokenType == JsonTokenType.String && Enum.TryParse(type, reader.GetString(), ignoreCase: true, out object? value)
            ? value : throw new JsonException();

    private sealed class Of<T> : JsonConverter<T> where T : struct, Enum
    {
        public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => (T)Parse(ref reader, typeof(T));
        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
    }
}
