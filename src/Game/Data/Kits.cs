namespace Corvane.Dravolin.Data;

/// <summary>How teams are told apart.</summary>
public static class Kits
{
    /// <summary>One of the two that belong to the team.</summary>
    public static TeamJersey Own(this TeamDefinition team, KitType type) => type == KitType.Away ? team.AwayJersey : team.HomeJersey;

    /// <summary>Nobody has to look twice; as long as that holds, the usual kits. Rather the visitors change than the hosts.</summary>
    public static (KitType Home, KitType Away) Distinct(TeamDefinition home, TeamDefinition away)
    {
        (KitType Home, KitType Away)[] choices =
            [(KitType.Home, KitType.Home), (KitType.Home, KitType.Away), (KitType.Away, KitType.Home), (KitType.Away, KitType.Away)];
        return choices.MaxBy(kits => Worth(home.Own(kits.Home), away.Own(kits.Away)));
    }

    /// <summary>The opponent's own kit that is told best from the one that is worn already; the away kit when both will do.</summary>
    public static KitType Against(TeamJersey worn, TeamDefinition opponent) => Against(worn, opponent.Own);

    /// <param name="opponent">Its two kits, which need not be its own.</param>
    public static KitType Against(TeamJersey worn, Func<KitType, TeamJersey> opponent) =>
        new[] { KitType.Away, KitType.Home }.MaxBy(kit => Worth(opponent(kit), worn));

    /// <summary>From the stands, too: nobody needs another kit.</summary>
    public static bool AreClear(TeamJersey a, TeamJersey b) => Worth(a, b) == (1, Clear);

    private const float Clear = 1.8f;

    /// <summary>First that they are told apart at all, then how well.</summary>
    private static (float, float) Worth(TeamJersey a, TeamJersey b) =>
        (MathF.Min(1, a.Kit.ApartFrom(b.Kit)), MathF.Min(Clear, a.Kit.Contrast(b.Kit)));
}
