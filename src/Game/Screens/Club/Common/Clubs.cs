using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Screens.Club.Common;

/// <summary>Names and looks of clubs in the club career.</summary>
internal static class Clubs
{
    private static TeamNames Names => TeamNames.For(GameType.RealCareer);
    public static TeamLooks Looks => TeamLooks.For(GameType.RealCareer);

    /// <summary>The short name, or the player's own name for his club.</summary>
    public static string Name(TeamDefinition club) => Names.Short(club);

    /// <summary>The full name.</summary>
    public static string FullName(TeamDefinition club) => Names.Of(club);

    public static Texture Crest(TeamDefinition club) => Looks.Crest(club);
}
