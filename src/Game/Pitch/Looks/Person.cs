using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Looks;

/// <summary>The head that belongs to a painted skin. Its entry in the file also holds colours for the painter.</summary>
public sealed record Person(string Name, string Head, string Cut = "", string Beard = "")
{
    private static readonly Person Unknown = new("", "oval", "crop");
    /// <summary>No boots are white: they would hide the ball at his feet.</summary>
    private static readonly Colour[] BootColours =
        [Colour.Hex("FFD60A"), Colour.Hex("2F7BFF"), Colour.Hex("2FE0D0"), Colour.Hex("FF4D5E"), Colour.Hex("3A4266"),
            Colour.Hex("FF8A1F"), Colour.Hex("9BF04B")];

    private static Dictionary<string, Person>? known;

    private static Dictionary<string, Person> Known => known ??= Read();

    public static Person Of(Texture? skin) => skin != null && Known.TryGetValue(skin.Path, out Person? person) ? person : Unknown;

    /// <summary>The skin of the man who shows a kit that is sold or won. He is the same in all its pictures.</summary>
    public static Texture ModelOf(TeamJersey kit) => new(Known.Keys.ElementAt(ModelOf(kit.PictureName, Known.Count)));

    /// <param name="kit">A name that ends with the kit's number.</param>
    /// <param name="people">How many there are to choose from.</param>
    /// <returns>His place in the file of skins.</returns>
    public static int ModelOf(string kit, int people) => (int.Parse(kit.AsSpan(kit.IndexOfAnyInRange('0', '9'))) * 11 + 3) % people;

    private static Dictionary<string, Person> Read()
    {
        using Stream file = World.Current.Content.Open("Skins/skins.json");
        return JsonSerializer.Deserialize(file, PersonJson.Default.PersonArray)!.ToDictionary(p => $"Skins/{p.Name}");
    }

    /// <summary>Names of the sculpted parts that make up his body.</summary>
    public string Figure(bool goalkeeper, bool captain) => Figure((goalkeeper ? "goalkeeper" : "outfield") + (captain ? "+armband" : ""));

    public string Figure(string body) => string.Join('+', new[] { body, Head, Cut, Beard }.Where(part => part.Length > 0));

    // ---------------------------------------------------------------- derived from the player's id

    public static Colour Boots(int playerId) => BootColours[(uint)(playerId * 5 + 3) % BootColours.Length];

    /// <summary>See <see cref="Animator.Offbeat"/>.</summary>
    public static float Offbeat(int playerId) => ((uint)playerId * 2654435769u >> 8) / (float)(1 << 24);

    private static readonly Skeleton?[] Builds = new Skeleton?[15];

    /// <summary>Small and quick, tall and lean, or broad. The same player always has the same build.</summary>
    public static Skeleton Build(int playerId, bool goalkeeper)
    {
        uint mix = (uint)playerId * 2654435761u >> 8;
        int height = goalkeeper ? 4 : (int)(mix % 5), girth = (int)(mix / 5 % 3);
        return Builds[height * 3 + girth] ??= new Skeleton(new Proportions
        {
            Height = 1.68f + height * 0.06f, Muscle = 0.93f + girth * 0.09f, Shoulders = 1.01f + girth * 0.045f,
            Legs = 0.98f + height * 0.01f, HeadSize = 1.03f - height * 0.015f,
        });
    }
}

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    GenerationMode = JsonSourceGenerationMode.Metadata, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true)]
[JsonSerializable(typeof(Person[]))]
internal sealed partial class PersonJson : JsonSerializerContext;
