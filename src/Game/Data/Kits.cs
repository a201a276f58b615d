using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Data;

/// <summary>
/// Kits that are not a team's own: bought ones, or those the club career has chosen. Whoever sells or gives them puts a
/// component with this answer into the world; a match without one plays in the teams' own kits.
/// </summary>
public interface ISpecialKits
{
    /// <summary>What the team wears when this kit is asked for, or null for its own.</summary>
    TeamJersey? Find(TeamDefinition team, KitType type, int kitId);

    /// <summary>Numbers of all kits that any team of the user's may wear, in the order in which they are offered.</summary>
    IReadOnlyList<int> Owned { get; }

    /// <summary>One more that can be tried on but not played in until it is bought; 0 for none.</summary>
    int ForSale { get; }
}

/// <summary>Which kit a team wears. The one answer for matches, pictures and screens.</summary>
public static class Kits
{
    /// <param name="kitId">Number of a special kit; only alternative kits have one.</param>
    public static TeamJersey Jersey(this TeamDefinition team, KitType type, int kitId = 0) =>
        World.Current.First<ISpecialKits>()?.Find(team, type, kitId) ?? (type == KitType.Away ? team.AwayJersey : team.HomeJersey);

    /// <summary>Nobody has to look twice; as long as that holds, the usual kits. Rather the visitors change than the hosts.</summary>
    public static (KitType Home, KitType Away) Distinct(TeamDefinition home, TeamDefinition away)
    {
        (KitType Home, KitType Away)[] choices =
            [(KitType.Home, KitType.Home), (KitType.Home, KitType.Away), (KitType.Away, KitType.Home), (KitType.Away, KitType.Away)];
        return choices.MaxBy(kits => Worth(home.Jersey(kits.Home), away.Jersey(kits.Away)));
    }

    /// <summary>The opponent's own kit that is told best from the one that is worn already; the away kit when both will do.</summary>
    public static KitType Against(TeamJersey worn, TeamDefinition opponent) =>
        new[] { KitType.Away, KitType.Home }.MaxBy(kit => Worth(opponent.Jersey(kit), worn));

    /// <summary>First that they are told apart at all, then how well.</summary>
    private static (float, float) Worth(TeamJersey a, TeamJersey b)
    {
        const float clear = 1.8f;
        return (MathF.Min(1, a.Kit.ApartFrom(b.Kit)), MathF.Min(clear, a.Kit.Contrast(b.Kit)));
    }
}
