namespace Corvane.Dravolin.Match.Interludes;

/// <summary>What happened before the ball went out.</summary>
[Flags]
internal enum Chance
{
    /// <summary>Past the post or over the bar.</summary>
    Missed = 1,
    /// <summary>The goalkeeper put the ball behind the goal line.</summary>
    Saved = 2,
    /// <summary>Another defender did.</summary>
    Blocked = 4,
    Any = Missed | Saved | Blocked,
}

internal enum Role { Shooter, HisFriend, Keeper, Defender }

/// <summary>A short close-up of players who took part in a chance.</summary>
/// <param name="Name">Used to remember which ones were shown.</param>
/// <param name="From">Degrees between the first player's line of sight and the camera, towards the main stand.</param>
/// <param name="Men">The first one is the subject of the picture.</param>
internal sealed record Glimpse(string Name, Chance Of, float From, params Glimpse.Part[] Men)
{
    /// <param name="Feels">The animation clip.</param>
    /// <param name="Place">Relative to the first player: to the right in the picture, and behind him.</param>
    /// <param name="Turned">Degrees by which he looks past the camera, to the left.</param>
    internal readonly record struct Part(Role Who, string Feels, Vector2 Place, float Turned);

    /// <summary>Height of the picture in units, and of its centre above the grass. From the hips up by default.</summary>
    public (float High, float Middle) Frame { get; init; } = (2.7f, 2.95f);

    /// <summary>From head to toe.</summary>
    private static readonly (float High, float Middle) Whole = (4.6f, 2.05f);

    public static readonly Glimpse[] All =
    [
        // So close!
        new("so-near", Chance.Missed | Chance.Saved, 60, Man(Role.Shooter, "sadHandsOnHead", 0, 0, 24)),
        new("kicks-grass", Chance.Any, 72, Man(Role.Shooter, "sadKick", 0, 0, -24)) { Frame = Whole },
        // From behind, with the goal that he missed.
        new("from-behind", Chance.Missed | Chance.Saved, 196, Man(Role.Shooter, "sadHandsOnHead", 0, 0, 168)),
        // "Never mind."
        new("never-mind", Chance.Any, 70, Man(Role.Shooter, "sadConsoled", -0.5f, 0, 0), Man(Role.HisFriend, "sadConsoles", 0.4f, 0.1f, 30))
            { Frame = (3.4f, 2.6f) },
        new("well-tried", Chance.Any, 66, Man(Role.HisFriend, "wellTried", -0.9f, 0, -34), Man(Role.Shooter, "sadHips", 2, 3.4f, 30))
            { Frame = Whole },
        new("sits", Chance.Missed | Chance.Saved, 55, Man(Role.Shooter, "sadSit", 0, 0, 20)) { Frame = (3.1f, 1.35f) },
        // The goalkeeper wants to keep his clean sheet. Beside him there is room between the net and the photographers.
        new("gloves", Chance.Saved | Chance.Missed, 15, Man(Role.Keeper, "keeperPats", 0, 0, 12)) { Frame = Whole },
        new("orders", Chance.Any, 15, Man(Role.Keeper, "keeperOrders", -0.9f, 0, 0), Man(Role.Defender, "wellTried", 1.9f, 3, -30))
            { Frame = Whole },
        new("thanks", Chance.Blocked, 15, Man(Role.Defender, "joyFists", 0.4f, 0, 10), Man(Role.Keeper, "keeperPats", -2.4f, 2.6f, -25))
            { Frame = Whole },
    ];

    public static readonly int Most = All.Max(g => g.Men.Length);

    private static Part Man(Role who, string feels, float x, float behind, float turned) => new(who, feels, new(x, behind), turned);
}
