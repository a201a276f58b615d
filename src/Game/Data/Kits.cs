namespace Corvane.Dravolin.Data;

/// <summary>How teams are told apart.</summary>
public static class Kits
{
    /// <summary>White against sky blue is one that is still mixed up at a glance.</summary>
    private const float Clear = 2.4f;
    /// <summary>No more it is worth when both wear the same two colours, changed over.</summary>
    private const float Mirrored = 2.2f;

    /// <summary>One of the two that belong to the team.</summary>
    public static TeamJersey Own(this TeamDefinition team, KitType type) => type == KitType.Away ? team.AwayJersey : team.HomeJersey;

    public static (KitType Home, KitType Away) Distinct(TeamDefinition home, TeamDefinition away) => Distinct(home.Own, away.Own);

    /// <summary>
    /// Hosts play in their own colours and visitors in what differs most from them; only where that is not clear do the hosts change, too.
    /// </summary>
    public static (KitType Home, KitType Away) Distinct(Func<KitType, TeamJersey> home, Func<KitType, TeamJersey> away)
    {
        (KitType Home, KitType Away)[] choices = [.. new[] { KitType.Home, KitType.Away }.Select(kit => (kit, Against(home(kit), away)))];
        return choices.MaxBy(kits => MathF.Min(Clear, Worth(home(kits.Home), away(kits.Away))));
    }

    /// <summary>The opponent's own kit that is told best from the one that is worn already; the away kit when both are as good.</summary>
    public static KitType Against(TeamJersey worn, TeamDefinition opponent) => Against(worn, opponent.Own);

    /// <param name="opponent">Its two kits, which need not be its own.</param>
    public static KitType Against(TeamJersey worn, Func<KitType, TeamJersey> opponent) =>
        new[] { KitType.Away, KitType.Home }.MaxBy(kit => Worth(opponent(kit), worn));

    /// <summary>
    /// On snow nobody plays in white, pale grey or pale blue who has another kit that goes with the other team's. The visitors change first,
    /// and whoever wears a bought kit has chosen it. The player's team does not put
    /// on its second kit only to vanish in it.
    /// </summary>
    /// <param name="usual">What they would wear on grass.</param>
    /// <param name="isUsers">The player has chosen it for his own team: whatever can be seen stays.</param>
    public static (KitType Home, KitType Away) OnSnow(
        Func<KitType, TeamJersey> home, Func<KitType, TeamJersey> away, (KitType Home, KitType Away) usual,
        (bool Home, bool Away) isUsers = default)
    {
        return (from hosts in Others(usual.Home, isUsers.Home && home(usual.Home).Kit.FromSnow >= 1, KitType.Home, KitType.Away)
                from visitors in Others(usual.Away, isUsers.Away && away(usual.Away).Kit.FromSnow >= 1, KitType.Away, KitType.Home)
                select (hosts, visitors)).MaxBy(Found);

        static KitType[] Others(KitType usual, bool stays, KitType first, KitType second) =>
            stays || usual == KitType.Alternative ? [usual] : [usual, first, second];

        float Found((KitType Home, KitType Away) kits)
        {
            const float worthIt = 0.3f; // else they would wear other kits than on the screen before only to have the other team in white
            const float onWhite = 1.8f, clearer = 0.04f; // two dark kits, such as red and blue, differ enough there
            (TeamJersey hosts, TeamJersey visitors) = (home(kits.Home), away(kits.Away));
            float apart = MathF.Min(Clear, Apart(hosts, visitors));
            if (kits != usual && (apart < onWhite || hosts.Kit.IsAsBlue(visitors.Kit))) return 0;
            return Seen(hosts, isUsers.Home && usual.Home == KitType.Away) + Seen(visitors, isUsers.Away && usual.Away == KitType.Away)
                + (kits == usual ? worthIt : 0) + clearer * apart;
        }

        // Then rather the others are in white: his own men are those whom he has to find at once.
        static float Seen(TeamJersey worn, bool isUsersSecond) => MathF.Min(1, worn.Kit.FromSnow) * (isUsersSecond ? 2 : 1);
    }

    /// <summary>From the stands, too: nobody needs another kit.</summary>
    public static bool AreClear(TeamJersey a, TeamJersey b) => Worth(a, b) >= Clear;

    /// <summary>How well everybody tells them apart, and finds them: on grass in the shade two dark teams are one crowd.</summary>
    private static float Worth(TeamJersey a, TeamJersey b)
    {
        const float light = 0.5f;
        float found = MathF.Max(a.Kit.Lightness, b.Kit.Lightness) / light;
        return MathF.Min(Apart(a, b), MathF.Min(found * Clear, a.Kit.Mirrors(b.Kit) ? Mirrored : float.PositiveInfinity));
    }

    private static float Apart(TeamJersey a, TeamJersey b) => MathF.Min(a.Kit.Contrast(b.Kit), a.Kit.ApartFrom(b.Kit) * Clear);
}
