using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public sealed class NationalityDefinition
{
    [JsonRequired] public string Name { get; init; } = "";
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    [JsonRequired] public string FlagCode { get; init; } = "";
    /// <summary>The language of the people's names.</summary>
    [JsonRequired] public int NameDictionaryId { get; init; }

    [JsonIgnore] public Texture Flag => field ??= new Texture($"Flags/{FlagCode}");
}

public sealed class NationalityDatabase
{
    [JsonInclude, JsonRequired] internal NationalityDefinition[] Nationalities { get; init; } = [];

    [JsonIgnore] public IEnumerable<NationalityDefinition> All => Nationalities;
    public NationalityDefinition? GetNationalityById(int id) => Array.Find(Nationalities, n => n.ID == id);
    public NationalityDefinition GetRandomNationality() => World.Current.Random.Pick(Nationalities);
}

public sealed class NameDictionaryLanguage
{
    [JsonRequired] public string Name { get; init; } = "";
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    [JsonInclude, JsonRequired] internal string[] FirstNames { get; init; } = [];
    [JsonInclude, JsonRequired] internal string[] LastNames { get; init; } = [];

    public string GetRandomFirstName() => Pick(FirstNames);
    public string GetRandomLastName() => Pick(LastNames);
    private static string Pick(string[] names) => names.Length == 0 ? "" : World.Current.Random.Pick(names);
}

public sealed class NameDictionary
{
    [JsonInclude, JsonRequired] internal NameDictionaryLanguage[] Languages { get; init; } = [];

    public NameDictionaryLanguage? GetDictionaryById(int id) => Array.Find(Languages, l => l.ID == id);
}

/// <summary>Names of rivals in the ranking of the daily challenges.</summary>
public sealed class LadderNameDatabase
{
    [JsonInclude, JsonRequired] internal string[] Names { get; init; } = [];

    [JsonIgnore] public int Size => Names.Length;
    public string GetRandomName() => World.Current.Random.Pick(Names);
}
