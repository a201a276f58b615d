using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>How a match went, judged by its end.</summary>
[Flags]
internal enum Tale
{
    Any = 0,
    /// <summary>Decided in the last minutes.</summary>
    Late = 1,
    /// <summary>Won after being behind.</summary>
    Turned = 2,
    /// <summary>Won by many goals.</summary>
    High = 4,
    CleanSheet = 8,
    /// <summary>A friendly match won by one goal.</summary>
    Close = 16,
    /// <summary>Nobody has won.</summary>
    Drawn = 32,
    /// <summary>There is a cup to lift.</summary>
    Cup = 64,
}

/// <summary>A place on the pitch for the picture, for teams whose supporters are on the right. Mirrored for the others.</summary>
/// <param name="At">Centre of the picture.</param>
/// <param name="Eye">Direction from there to the camera.</param>
internal sealed record Ground(Vector2 At, Vector2 Eye)
{
    /// <summary>The background: the tunnel, the team's own supporters, or the whole pitch as the supporters see it.</summary>
    public static readonly Ground Tunnel = new(new(0, 40), new(0.2f, -1)), Supporters = new(new(78, -36), new(-1, 0.12f)),
        AsSupportersSee = new(new(76, -34), new(1, -0.3f)), Circle = new(default, new(-1, 0.25f));
}

/// <summary>What the winners do in front of the last camera.</summary>
/// <param name="Name">Used to remember which ones were shown.</param>
/// <param name="Tells">Only for such matches. Any: for all.</param>
/// <param name="Men">
/// The player who decided the match comes first, or rides on the first. The goalkeeper comes last. Players without a part aren't shown.
/// </param>
internal sealed record VictoryPicture(string Name, Tale Tells, Ground Where, params Reveller[] Men)
{
    /// <summary>The goalkeeper is the hero.</summary>
    public bool IsKeepers { get; init; }
    /// <summary>Degrees per second by which all turn around the centre.</summary>
    public float Turns { get; init; }
    /// <summary>The camera's distance from the centre at the beginning and at the end, and its height.</summary>
    public (float Far, float Near, float High) Lens { get; init; } = (14, 10.8f, 1.7f);
    /// <summary>For winners in the background.</summary>
    public static readonly (float Far, float Near, float High) FromAfar = (16, 13, 2.1f);

    public VictoryPicture Mirrored => this with { Men = [.. Men.Select(m => m.Mirrored)], Turns = -Turns };

    private static Reveller Man(float x, float behind, float turned, Joy how) => new(new(x, behind), turned, how);
    private static Reveller Other(float x, float behind, float turned, Joy how) => Man(x, behind, turned, how) with { IsOther = true };

    public static readonly VictoryPicture[] All =
    [
        // The hero on a team-mate's back, or lifted off the grass.
        new("on-back", Tale.Any, Ground.Tunnel,
            [Man(0, 0, 25, Joy.Carries), Reveller.OnBack, Man(-1.9f, 0.6f, -35, Joy.Applauds), Man(2.2f, 0.9f, 55, Joy.JumpAndPunch),
            .. Hugged(-4, 2.8f, -25), Man(1.2f, 3.4f, 15, Joy.ArmsWide), Man(4.5f, 2.9f, 35, Joy.Applauds), Reveller.PatsHim,
            Man(-1.1f, 4.9f, -5, Joy.KeepersOwn).ComesFrom(-2, 17)]),
        new("lifted", Tale.Any, Ground.Circle,
            [Man(0, 0, -8, Joy.Lifted), Reveller.LiftsHim, Man(-1.7f, 0.3f, -50, Joy.Applauds), Man(2.5f, 0.9f, 35, Joy.Applauds),
            Man(-3.1f, 1.6f, -30, Joy.Fists), .. Hugged(3.9f, 3.2f, 25),
            Man(-1.1f, 3.7f, -10, Joy.JumpAndPunch), Man(-4.7f, 3.1f, -35, Joy.ArmsWide), Man(1.2f, 5.2f, 5, Joy.KeepersOwn).ComesFrom(4, 18)]),
        // Everybody hops in a ring around the hero.
        new("ring", Tale.Any, Ground.Circle, [Man(0, 0, 0, Joy.JumpAndPunch), .. Ring(10)]) { Turns = 26, Lens = (17, 13, 6.5f) },
        // All run to their supporters. The first ones slide.
        new("slides", Tale.Late | Tale.Turned | Tale.High, Ground.AsSupportersSee,
            Man(0, 4.6f, 0, Joy.KneeSlide).ComesFrom(0, 12), Man(-2.9f, 6.6f, 12, Joy.KneeSlide).ComesFrom(-5, 18),
            Man(3.4f, 7.6f, -14, Joy.KneeSlide).ComesFrom(7, 21), Man(1.6f, 3.4f, 10, Joy.JumpAndPunch).ComesFrom(2, 19),
            Man(-1.5f, 4.6f, -10, Joy.ArmsWide).ComesFrom(-2, 23), Man(-4.6f, 3.8f, -30, Joy.Fists).ComesFrom(-9, 22),
            Man(5.2f, 4.9f, 30, Joy.Claps).ComesFrom(10, 26), Man(0.4f, 6.4f, 0, Joy.JumpAndPunch).ComesFrom(0, 28),
            Man(-3.2f, 6.8f, -20, Joy.Fists).ComesFrom(-6, 29), Man(3.3f, 7.4f, 15, Joy.ArmsWide).ComesFrom(5, 31),
            Man(-6.6f, 6.2f, -30, Joy.KeepersOwn).ComesFrom(-12, 30)) { Lens = (17, 14, 1.9f) },
        // The hero in his team-mates' arms, and others arm in arm.
        new("arm-in-arm", Tale.Any, Ground.Supporters,
            [.. Hugged(0, 0, 0), .. HalfRing(new(-3.6f, 2.6f), 3),
            Man(3, 1.9f, 45, Joy.JumpAndPunch), Man(0.9f, 3.9f, 8, Joy.ArmsWide), Man(4.7f, 4.2f, 30, Joy.Fists),
            Man(-1.2f, 5.2f, -8, Joy.KeepersOwn)]),
        // Riders on their team-mates' backs.
        new("riders", Tale.Any, Ground.AsSupportersSee,
            Man(0, 0, 28, Joy.Carries), Reveller.OnBack, Man(-2.9f, 2.3f, -24, Joy.Carries), Reveller.OnBack, Man(3.6f, 3.7f, 30, Joy.Carries),
            Reveller.OnBack, Man(-1.8f, 0.5f, -35, Joy.Applauds), Man(2.2f, 0.9f, 50, Joy.JumpAndPunch), Man(0.7f, 3.9f, 5, Joy.ArmsWide),
            Man(-4.8f, 3.9f, -30, Joy.Fists), Man(-0.9f, 5.6f, 0, Joy.KeepersOwn)),
        // They thank their supporters, each for himself. Filmed from behind.
        new("before-their-own", Tale.Any, Ground.Supporters, [.. Crowd(180)]) { Lens = (17, 14, 2.4f) },
        // The goalkeeper has conceded nothing.
        new("clean-sheet", Tale.CleanSheet, Ground.Supporters,
            [Man(0, 0, 28, Joy.Carries), Reveller.OnBack, Man(-2, 0.5f, -35, Joy.Applauds), Man(2.3f, 0.8f, 30, Joy.Fists),
            Man(-3.7f, 2.1f, -35, Joy.JumpAndPunch).ComesFrom(-9, 8), Man(4.2f, 2.6f, 35, Joy.JumpAndPunch).ComesFrom(10, 12),
            .. Hugged(1.4f, 3.6f, 8), Man(-1.5f, 3.4f, -8, Joy.ArmsWide).ComesFrom(-2, 14)]) { IsKeepers = true },
        // They bow to the hero.
        new("bows", Tale.High, Ground.Circle,
            [Man(0, 0, 0, Joy.Proud), Reveller.PatsHim.Mirrored, Man(2, 0, 75, Joy.Hails), Man(-2.6f, 1, -50, Joy.Hails),
            Man(3.7f, 1.9f, 45, Joy.Applauds), .. Hugged(-4.4f, 3.3f, -25),
            Man(1.7f, 3.3f, 15, Joy.JumpAndPunch), Man(-1.3f, 4.2f, -10, Joy.ArmsWide), Man(4.4f, 4.6f, 30, Joy.KeepersOwn)]),
        // All run to the hero, from all sides.
        new("all-to-him", Tale.Late, Ground.Supporters,
            Man(0, 0, 0, Joy.HeldLeft), Reveller.HugsHim.Mirrored, Man(1.9f, 0.5f, 30, Joy.Fists).ComesFrom(8, 3),
            Man(-2.2f, 0.8f, -65, Joy.JumpAndPunch).ComesFrom(-10, 4), Man(1.1f, 2.3f, 20, Joy.Fists).ComesFrom(4, 13),
            Man(-1.7f, 2.7f, -20, Joy.Claps).ComesFrom(-5, 16), Man(3.3f, 2.4f, 45, Joy.JumpAndPunch).ComesFrom(14, 9),
            Man(-3.9f, 2.5f, -40, Joy.ArmsWide).ComesFrom(-14, 12), Man(0.2f, 4.1f, 0, Joy.JumpAndPunch).ComesFrom(0, 20),
            Man(3.8f, 4.6f, 30, Joy.Fists).ComesFrom(11, 19), Man(-3.3f, 4.9f, -25, Joy.KeepersOwn).ComesFrom(-9, 22)),
        // "Well played, all of you."
        Handshakes("friends", Tale.Close), Handshakes("drawn", Tale.Drawn),
        // They thank the crowd.
        new("thanks", Tale.Drawn, Ground.AsSupportersSee, [.. Crowd(0)]) { Lens = (17, 14, 2.1f) },

        // Two players bow to the cup.
        new("cup-bowed-to", Tale.Cup, Ground.Tunnel,
            [Man(0, 0, 0, Joy.AnyOnTheSpot), Man(2.3f, 0, 75, Joy.Hails), Man(-2.7f, 0.9f, -55, Joy.Hails),
            Man(4.1f, 1.8f, 30, Joy.Fists), Man(-4.6f, 2.6f, -30, Joy.Carries), Reveller.OnBack, .. Hugged(2.2f, 3.6f, 15),
            Man(-1.4f, 3.3f, -8, Joy.JumpAndPunch), Man(-2.8f, 5, -20, Joy.KeepersOwn)]) { Lens = (17, 14.5f, 1.8f) },
        // In the middle of the whole team.
        new("cup-in-crowd", Tale.Cup, Ground.Tunnel,
            [Man(0, 0, 0, Joy.AnyOnTheSpot), Man(1.7f, 0.8f, 40, Joy.JumpAndPunch), Man(-1.8f, 0.6f, -30, Joy.Fists), Man(0.8f, 2, 10, Joy.Claps),
            Man(-1.1f, 2.3f, -12, Joy.JumpAndPunch), Man(3.4f, 1.9f, 40, Joy.Applauds), Man(-3.5f, 1.9f, -35, Joy.Applauds), Reveller.PatsHim.Mirrored,
            Man(-2.9f, 3.9f, -20, Joy.Fists), Man(2.5f, 3.7f, 20, Joy.ArmsWide), Man(0.3f, 4.2f, 0, Joy.KeepersOwn)]) { Lens = (17, 14.5f, 1.8f) },
    ];

    /// <summary>One player in the arms of two others.</summary>
    private static Reveller[] Hugged(float x, float behind, float turned) =>
        [Man(x, behind, turned, Joy.HeldRight), Reveller.HugsHim, Reveller.PatsHim.Mirrored];

    private static IEnumerable<Reveller> HalfRing(Vector2 middle, int men) =>
        Enumerable.Range(0, men).Select(i => i - men / 2).Select(seat => Reveller.InHalfRing(seat, Math.Abs(seat) == men / 2, middle));

    private static IEnumerable<Reveller> Ring(int men)
    {
        const float apart = 1.16f;
        float each = 360f / men, radius = apart / 2 / MathF.Sin(MathF.PI / men);
        for (int i = 0; i < men; i++)
        {
            int seat = i % 2 == 0 ? i / 2 : -(i + 1) / 2; // they come by height, so the tallest stands opposite the shortest and not beside him
            (float across, float along) = MathF.SinCos(seat * each * MathF.PI / 180);
            yield return Man(across * radius, along * radius, seat * each, Joy.Hops);
        }
    }

    /// <summary>In front of a stand, in no order: some clap, some have an arm round a team-mate.</summary>
    /// <param name="turned">Where they look. 0: at the camera.</param>
    private static Reveller[] Crowd(float turned) =>
    [
        Man(0, 0, turned, Joy.Claps), Man(1.6f, 2.1f, turned + 20, Joy.Claps), Reveller.PatsHim, Man(-2, 1, turned - 25, Joy.ArmsWide),
        Man(-3.2f, 3.6f, turned - 5, Joy.Claps), Reveller.PatsHim.Mirrored, Man(3.6f, 0.4f, turned + 35, Joy.Heart),
        Man(-0.5f, 4.4f, turned - 15, Joy.Fists), Man(-4.9f, 1.9f, turned - 35, Joy.Salutes), Man(3.9f, 4.7f, turned + 5, Joy.ArmsWide),
        Man(5.5f, 2.4f, turned + 25, Joy.Claps),
    ];

    private static VictoryPicture Handshakes(string name, Tale tells)
    {
        const float arm = 0.85f;
        Reveller[] alone = tells == Tale.Drawn ? [Other(-1.6f, 5.2f, -10, Joy.Claps)] : []; // the losers shake hands, but don't celebrate
        return new(name, tells, Ground.Tunnel,
            [Man(-arm, 0, -90, Joy.ShakesHand), Man(3.3f - arm, 2.4f, -70, Joy.ShakesHand), Man(-3.6f - arm, 3.3f, -110, Joy.ShakesHand),
            Man(5.9f, 4.6f, 20, Joy.Claps), Man(1.4f, 5.3f, 10, Joy.Claps), Reveller.PatsHim, Man(-6.4f, 5.6f, -20, Joy.Claps),
            Other(arm, 0, 90, Joy.ShakesHand), Other(3.3f + arm, 2.4f, 110, Joy.ShakesHand), Other(-3.6f + arm, 3.3f, 70, Joy.ShakesHand), .. alone]);
    }
}
