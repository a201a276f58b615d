using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Screens.Club.Common;

/// <summary>What the clubs are called on the screens of the career, and what they wear there.</summary>
internal static class Clubs
{
    private static TeamNames Names => TeamNames.For(GameType.RealCareer);
    public static TeamLooks Looks => TeamLooks.For(GameType.RealCareer);

    /// <summary>Short, or as the player has named his own.</summary>
    public static string Name(TeamDefinition club) => Names.Short(club);

    /// <summary>In full.</summary>
    public static string FullName(TeamDefinition club) => Names.Of(club);

    public static Texture Crest(TeamDefinition club) => Looks.Crest(club);
}
