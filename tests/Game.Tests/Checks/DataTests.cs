using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class DataTests
{
    public DataTests() => _ = new World();

    [Fact]
    public void Teams_know_their_kits_and_pictures()
    {
        TeamDefinition club = Database.Teams!.GetTeamById(Core.RealCareerDefaultTeamID)!;
        Assert.Equal("Harrowmere Town", club.Name);
        Assert.Equal(("Crests/3", "Kits/3-away"), (club.Flag.Path, club.AwayJersey.Texture.Path));
        Assert.Equal(club.AwayJersey, club.GetCorrectJersey(club.HomeJersey.Type));
        Assert.Equal("Flags/ar", Database.Teams.GetTeamById(137)!.Flag.Path);
    }

    [Fact]
    public void A_lost_level_earns_no_star()
    {
        BaseChallengeDefinition usual = Database.Copa!.GetLevelDataById(7)!;
        Assert.Equal(0, usual.GetRank(0)!.Reward);
        Assert.Equal([0, 1, 3], ((int[])[0, 80, 240]).Select(points => BaseChallengeDefinition.GetRankByScore(usual, points)));
    }

    /// <summary>The trophy refers to the node where it is claimed.</summary>
    [Fact]
    public void Every_cup_has_its_own_trophy_at_its_last_node()
    {
        foreach (CupRules cup in CupRules.All)
            Assert.Same(Database.Trophies!.GetTrophyByType(cup.Type), Database.Trophies.GetTrophyByCareerId(cup.Level(cup.Trophy)!.Id, cup.Type));
        Assert.Equal("trophy_19", Database.Trophies!.GetTrophyByCareerId(1, GameType.RealCareer)?.Title);
        Assert.Null(Database.Trophies.GetTrophyByCareerId(25, GameType.Pratcise));
    }

    /// <summary>The JSON reader overwrites defaults of properties with `init`, whatever the class says.</summary>
    [Fact]
    public void Optional_members_keep_their_default_values()
    {
        var lost = new List<string>();
        foreach (JsonSerializerContext files in (JsonSerializerContext[])
            [GameJson.Default, LevelJson.Default, FormationJson.Default, PersonJson.Default, TextsJson.Default])
            foreach (JsonTypeInfo type in files.GetType().GetProperties().Select(p => p.GetValue(files)).OfType<JsonTypeInfo>())
            {
                if (type.Kind != JsonTypeInfoKind.Object || type.Type.GetConstructor(AnyOf, []) is not { } make) continue;
                object usual = make.Invoke([]);
                foreach (JsonPropertyInfo optional in type.Properties.Where(p => !p.IsRequired))
                    if (optional.AttributeProvider is PropertyInfo member && IsOnlySetAtFirst(member) && !IsNothing(member.GetValue(usual)))
                        lost.Add($"{type.Type.Name}.{member.Name}");
            }
        Assert.Empty(lost);
    }

    private const BindingFlags AnyOf = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static bool IsOnlySetAtFirst(PropertyInfo member) =>
        member.SetMethod?.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit)) == true;

    private static bool IsNothing(object? value) =>
        value == null || (value.GetType().IsValueType && value.Equals(Activator.CreateInstance(value.GetType())));
}
