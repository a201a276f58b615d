using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>Pictures of the club's cosmetic items.</summary>
internal static class CosmeticPicture
{
    private const int Width = 460, Height = 520;

    public static Texture Of(RealCareerCosmeticDefinition item, TeamDefinition club) => item.Type switch
    {
        RealCareerCosmeticDefinitionType.Logos => item.UseDefault ? club.Flag : item.Texture,
        RealCareerCosmeticDefinitionType.Balls => new Texture($"Balls/{item.ID}-preview"),
        _ => item.Kit?.Worn ?? Photo(item, club),
    };

    /// <summary>The kit of an item, even if it is the club's own.</summary>
    public static TeamJersey JerseyOf(RealCareerCosmeticDefinition item, TeamDefinition club) => item.Kit
        ?? (item.Type == RealCareerCosmeticDefinitionType.GoalieKits ? Database.Teams!.GoalieJerseys[0]
            : club.Own(item.ID == 1 ? KitType.Home : KitType.Away));

    /// <summary>Shows the club's own kits on its own players.</summary>
    private static FigurePhoto Photo(RealCareerCosmeticDefinition item, TeamDefinition club)
    {
        bool keeps = item.Type == RealCareerCosmeticDefinitionType.GoalieKits;
        TeamPlayerDefinition? man = Database.Players!.GetPlayersByTeamId(club.ID).ElementAtOrDefault(keeps ? 0 : 8 + item.ID);
        Texture skin = Outfit.SkinOf(man, club, TeamSide.Home);
        return new FigurePhoto(Person.Of(skin).Figure(keeps, captain: false), JerseyOf(item, club).Texture, skin, Colour.White, null,
            Width, Height, PhotoFrame.Shirt, "pose-stand");
    }
}
