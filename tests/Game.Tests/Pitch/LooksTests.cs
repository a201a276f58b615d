using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class LooksTests
{
    private readonly World world = new();

    [Fact]
    public void Every_person_of_every_team_has_a_head_and_a_kit()
    {
        foreach (TeamDefinition team in Database.Teams!.AllTeams)
            foreach (TeamPlayerDefinition player in Database.Players!.GetPlayersByTeamId(team.ID))
            {
                Person person = Person.Of(Outfit.SkinOf(player, team, TeamSide.Home));
                Assert.True(person.Name.Length > 0, $"{team.Name}: {player.LastName} wears a skin that nobody painted");
            }
    }

    [Fact]
    public void The_captain_wears_the_band_and_his_own_number()
    {
        SoccerPlayer player = Footballers.Outfield(world.Create("player"));
        TeamJersey kit = Database.Teams!.GetTeamById(1)!.HomeJersey;
        new Outfit(kit, new Texture("Skins/fair4"), "Müller", 10, IsCaptain: true).PutOn(player);

        FigureRenderer figure = player.Get<FigureRenderer>()!;
        Assert.Equal("outfield+armband+long+bun+beard", figure.Parts);
        Assert.Same(kit.Texture, figure.Cloth.Texture);
        Assert.Equal(new FigurePrint("MÜLLER", "10", kit.NameColor)
        {
            InkOnChest = kit.ChestNumberColor, InkOnShorts = kit.ShortsNumberColor,
        }, figure.Cloth.Textures["_Detail"]);
    }

    /// <summary>Many kits have a band across the chest in the colour of their numbers.</summary>
    [Fact]
    public void A_number_on_the_chest_differs_from_the_band_behind_it()
    {
        const float readable = 0.25f;
        IEnumerable<TeamJersey> kits = Database.Teams!.AllTeams.SelectMany(team => new[] { team.HomeJersey, team.AwayJersey })
            .Concat(Database.Shop!.AllCosmetics.Select(sold => sold.Kit)).Concat(Database.Shop.AllExclusives.Select(won => won.Kit));
        foreach (TeamJersey kit in kits)
            if (kit.Kit.BehindChestNumber is { } band)
                Assert.True(MathF.Abs(kit.ChestNumberColor.Lightness - band.Lightness) > readable, $"{kit.PictureName}: {kit.ChestNumberColor} on {band}");
    }

    /// <summary>It also has to fit over long sleeves.</summary>
    [Fact]
    public void A_goalkeeper_as_captain_wears_the_band_too()
    {
        SoccerPlayer keeper = Footballers.Goalkeeper(world.Create("keeper"));
        new Outfit(Database.Teams!.GoalieJerseys[0], new Texture("Skins/fair4"), "Müller", 1, IsCaptain: true).PutOn(keeper);
        Assert.StartsWith("goalkeeper+armband+", keeper.Get<FigureRenderer>()!.Parts);
    }

    [Fact]
    public void Looks_follow_from_the_person_alone()
    {
        Assert.Same(Person.Build(77, goalkeeper: false), Person.Build(77, goalkeeper: false));
        Assert.True(Enumerable.Range(1, 60).Select(id => Person.Build(id, goalkeeper: false)).Distinct().Count() > 8);
        Assert.True(Enumerable.Range(1, 60).Select(Person.Boots).Distinct().Count() > 5);
    }
}
