namespace Corvane.Dravolin.Data;

/// <summary>Chooses kits so that both teams are easy to tell apart.</summary>
public static class Kits
{
    /// <summary>Minimum contrast. White against sky blue is just below: people still confuse them at a glance.</summary>
    private const float Clear = 2.4f;
    /// <summary>Highest value for two kits with the same two colours swapped, or for two blue ones.</summary>
    private const float Mirrored = 2.2f;

    /// <summary>One of the team's own two kits.</summary>
    public static TeamJersey Own(this TeamDefinition team, KitType type) => type == KitType.Away ? team.AwayJersey : team.HomeJersey;

    public static (KitType Home, KitType Away) Distinct(TeamDefinition home, TeamDefinition away) => Distinct(home.Own, away.Own);

    /// <summary>
    /// The hosts wear their home kit, and the visitors the kit that differs most from it. The hosts only change too if that isn't clear enough.
    /// </summary>
    public static (KitType Home, KitType Away) Distinct(Func<KitType, TeamJersey> home, Func<KitType, TeamJersey> away)
    {
        const float ownColours = 1.07f; // a little less contrast is no reason for the hosts to change
        (KitType Home, KitType Away)[] choices = [.. new[] { KitType.Home, KitType.Away }.Select(kit => (kit, Against(home(kit), away)))];
        return choices.MaxBy(kits =>
        {
            (TeamJersey hosts, TeamJersey visitors) = (home(kits.Home), away(kits.Away));
            bool mayStay = kits.Home == KitType.Home && hosts.Kit.ApartFrom(visitors.Kit) >= 1;
            return MathF.Min(Clear, Worth(hosts, visitors) * (mayStay ? ownColours : 1));
        });
    }

    /// <summary>The opponent's own kit that contrasts best with the kit already worn; the away kit if both are equal.</summary>
    public static KitType Against(TeamJersey worn, TeamDefinition opponent) => Against(worn, opponent.Own);

    /// <param name="opponent">Gives the opponent's two kits, which may be bought ones.</param>
    public static KitType Against(TeamJersey worn, Func<KitType, TeamJersey> opponent) =>
        new[] { KitType.Away, KitType.Home }.MaxBy(kit => Worth(opponent(kit), worn));

    /// <summary>Spectators in the stands can tell them apart too, so nobody has to change.</summary>
    public static bool AreClear(TeamJersey a, TeamJersey b) => Worth(a, b) >= Clear;

    /// <summary>How easy the teams are to tell apart and to see. On shaded grass, two dark teams look like one.</summary>
    private static float Worth(TeamJersey a, TeamJersey b)
    {
        const float light = 0.5f;
        float found = MathF.Max(a.Kit.Lightness, b.Kit.Lightness) / light;
        return MathF.Min(Apart(a, b), MathF.Min(found * Clear, a.Kit.Mirrors(b.Kit) || a.Kit.IsAsBlue(b.Kit) ? Mirrored : float.PositiveInfinity));
    }

    private static float Apart(TeamJersey a, TeamJersey b) => MathF.Min(a.Kit.Contrast(b.Kit), a.Kit.ApartFrom(b.Kit) * Clear);
}
