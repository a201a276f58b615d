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
/// The player who decided the match comes first, or clings to the first. The goalkeeper comes last. Players without a part aren't shown.
/// </param>
internal sealed record VictoryPicture(string Name, Tale Tells, Ground Where, params Reveller[] Men)
{
    /// <summary>The goalkeeper is the hero.</summary>
    public bool IsKeepers { get; init; }
    /// <summary>Degrees per second by which all turn around the centre.</summary>
    public float Turns { get; init; }
    /// <summary>The camera's distance from the centre at the beginning and at the end, and its height.</summary>
    public (float Far, float Near, float High) Lens { get; init; } = UsualLens;
    public static readonly (float Far, float Near, float High) UsualLens = (16, 13, 2.1f);

    public VictoryPicture Mirrored => this with { Men = [.. Men.Select(m => m.Mirrored)], Turns = -Turns };

    private static Reveller Man(float x, float behind, float turned, Joy how) => new(new(x, behind), turned, how);
    private static Reveller Other(float x, float behind, float turned, Joy how) => Man(x, behind, turned, how) with { IsOther = true };

    public static readonly VictoryPicture[] All =
    [
        // The hero on a team-mate's back, and everybody around him.
        new("on-back", Tale.Any, Ground.Tunnel,
            [Man(0, 0, 25, Joy.Carries), Reveller.OnBack, Man(2.5f, 0.6f, 35, Joy.Fists), Man(4, 1.9f, 30, Joy.Claps),
            .. HalfRing(new(-3.3f, 1.2f), 3), Man(1.4f, 3, 10, Joy.JumpAndPunch), Man(-1.2f, 3.4f, -8, Joy.ArmsWide),
            Man(-7.5f, -1.5f, -93, Joy.KneeSlide), Man(5.2f, 0.2f, 30, Joy.KeepersOwn)]),
        // Everybody hops in a ring around the hero.
        new("ring", Tale.Any, Ground.Circle, [Man(0, 0, 0, Joy.JumpAndPunch), .. Ring(10)]) { Turns = 26, Lens = (17, 13, 6.5f) },
        // All run to their supporters and slide.
        new("slides", Tale.Late | Tale.Turned | Tale.High, Ground.AsSupportersSee,
            [.. Slides(0, -2.4f, 2.4f, -4.8f, 4.8f), .. Runs(4, -1.2f, 1.3f, -3.7f, 3.8f, -6.3f, 6.2f)]) { Lens = (19, 16.5f, 2.3f) },
        // Five players fly in together, like aeroplanes.
        new("flight", Tale.Any, Ground.Circle,
            [.. Flight(0, -2, 2.1f, -4.1f, 4.2f), .. Runs(9, -1, 1.2f, -3.2f, 3.3f, -5.6f, 5.5f)]) { Lens = (19, 16, 2.6f) },
        // Two rows arm in arm, with the hero between them.
        new("arm-in-arm", Tale.Any, Ground.Supporters,
            [Man(0, -0.4f, 0, Joy.Fists), .. HalfRing(new(-3.6f, 1), 5), .. HalfRing(new(3.6f, 1), 5)]) { Lens = (19, 15.5f, 2.1f) },
        // Riders on their team-mates' backs.
        new("riders", Tale.Any, Ground.AsSupportersSee,
            Man(0, 0, 28, Joy.Carries), Reveller.OnBack, Man(-3.4f, 1, -24, Joy.Carries), Reveller.OnBack, Man(3.5f, 1.3f, 30, Joy.Carries),
            Reveller.OnBack, Man(-1.7f, 3, -10, Joy.Fists), Man(1.9f, 3.2f, 12, Joy.JumpAndPunch), Man(-5.8f, 2.4f, -35, Joy.Claps),
            Man(5.9f, 2.6f, 35, Joy.ArmsWide), Man(0.2f, 4.4f, 0, Joy.KeepersOwn)),
        // In a row in front of their supporters. Filmed from behind, so they clap: a bow is only shown from the front.
        new("before-their-own", Tale.Any, Ground.Supporters, [.. Row(180, Joy.Claps)]) { Lens = (21, 18.5f, 3.4f) },
        new("row", Tale.Any, Ground.AsSupportersSee, [.. Row(0, Joy.Hails)]) { Lens = (21, 18.5f, 3) },
        // The goalkeeper has conceded nothing.
        new("clean-sheet", Tale.CleanSheet, Ground.Supporters,
            Man(0, 0, 28, Joy.Carries), Reveller.OnBack, Man(-2.4f, 0.3f, -40, Joy.Claps), Man(2.7f, 0.6f, 40, Joy.Claps),
            Man(-4.6f, 1.2f, -30, Joy.Fists).ComesFrom(-9, 6), Man(4.9f, 1.4f, 35, Joy.JumpAndPunch).ComesFrom(10, 7),
            Man(-1.4f, 2.8f, -8, Joy.ArmsWide).ComesFrom(-2, 12), Man(1.6f, 3, 8, Joy.Fists).ComesFrom(2, 13)) { IsKeepers = true },
        // The whole team in one boat.
        new("boat", Tale.High, Ground.Tunnel, [.. Boat(8), Man(2.5f, 3.2f, 10, Joy.JumpAndPunch), Man(-2.6f, 3.6f, -10, Joy.Hails),
            Man(0, 4, 0, Joy.KeepersOwn)]),
        // They bow to the hero.
        new("bows", Tale.High, Ground.Circle,
            Man(0, 0, 0, Joy.Proud), Man(2.9f, 0.3f, 65, Joy.Hails), Man(-2.9f, 0.1f, -60, Joy.Hails), Man(5, 1.6f, 50, Joy.Hails),
            Man(-5.1f, 1.4f, -48, Joy.Hails), Man(1.5f, 2.8f, 20, Joy.Hails), Man(-1.5f, 2.9f, -20, Joy.Hails), Man(6.2f, 3, 40, Joy.Claps),
            Man(-6.3f, 2.8f, -40, Joy.Claps), Man(3.6f, 4, 25, Joy.JumpAndPunch), Man(-3.7f, 4.2f, -20, Joy.KeepersOwn)),
        // All run to the hero, from all sides.
        new("all-to-him", Tale.Late, Ground.Supporters,
            Man(0, 0, 0, Joy.ArmsWide), Man(2.5f, 3.7f, 25, Joy.Claps), Man(-1.9f, 0.5f, -70, Joy.JumpAndPunch).ComesFrom(-9, 2),
            Man(2, 0.6f, 70, Joy.Fists).ComesFrom(10, 3), Man(-1.1f, 2.1f, -20, Joy.JumpAndPunch).ComesFrom(-4, 13),
            Man(1.2f, 2.2f, 20, Joy.Fists).ComesFrom(4, 12), Man(-3.5f, 1.5f, -50, Joy.ArmsWide).ComesFrom(-13, 7),
            Man(3.7f, 1.6f, 50, Joy.JumpAndPunch).ComesFrom(14, 7), Man(0, 3.6f, 0, Joy.ArmsWide).ComesFrom(0, 17),
            Man(5.4f, 2.6f, 40, Joy.Fists).ComesFrom(12, 14), Man(-5.2f, 2.8f, -40, Joy.KeepersOwn).ComesFrom(-10, 15)),
        // "Well played, all of you."
        Handshakes("friends", Tale.Close), Handshakes("drawn", Tale.Drawn),
        // They thank the crowd.
        new("thanks", Tale.Drawn, Ground.AsSupportersSee, [.. Row(0, Joy.Claps)]) { Lens = (21, 18.5f, 3) },

        // Two players bow to the cup.
        new("cup-bowed-to", Tale.Cup, Ground.Tunnel,
            Man(0, 0, 0, Joy.AnyOnTheSpot), Man(2.7f, -0.3f, 75, Joy.Hails), Man(-2.7f, -0.1f, -70, Joy.Hails),
            Man(4.9f, 0.9f, 30, Joy.Fists), Man(6.6f, 2.3f, 30, Joy.Claps), Man(-4.9f, 0.8f, -30, Joy.Carries), Reveller.OnBack,
            Man(1.6f, 2.9f, 10, Joy.JumpAndPunch), Man(-1.5f, 3.1f, -8, Joy.Fists), Man(3.1f, 3.9f, 15, Joy.ArmsWide),
            Man(-6.9f, 2.4f, -30, Joy.KeepersOwn)) { Lens = (20, 15, 2.1f) },
        // Half a ring on either side.
        new("cup-in-rings", Tale.Cup, Ground.Tunnel,
            [Man(0, 0, 0, Joy.AnyOnTheSpot), .. HalfRing(new(-4.1f, 1.2f), 5), .. HalfRing(new(4.1f, 1.2f), 5)]) { Lens = (20, 15, 2.1f) },
    ];

    private static IEnumerable<Reveller> HalfRing(Vector2 middle, int men) =>
        Enumerable.Range(0, men).Select(i => i - men / 2).Select(seat => Reveller.InHalfRing(seat, Math.Abs(seat) == men / 2, middle));

    private static IEnumerable<Reveller> Ring(int men)
    {
        const float apart = 1.16f;
        float each = 360f / men, radius = apart / 2 / MathF.Sin(MathF.PI / men);
        for (int i = 0; i < men; i++)
        {
            (float across, float along) = MathF.SinCos(i * each * MathF.PI / 180);
            yield return Man(across * radius, along * radius, i * each, Joy.Hops);
        }
    }

    private static IEnumerable<Reveller> Slides(params float[] places) =>
        places.Select(x => Man(x, 5 + MathF.Abs(x) * 0.3f, 0, Joy.KneeSlide).ComesFrom(x * 1.2f, 15));

    private static IEnumerable<Reveller> Flight(params float[] places) =>
        places.Select(x => Man(x, 11 + MathF.Abs(x) * 0.8f, 0, Joy.Aeroplane).ComesFrom(x, 15 + MathF.Abs(x) * 0.8f));

    /// <param name="behind">Distance behind the players in front, who turn a little and must not be run over.</param>
    private static IEnumerable<Reveller> Runs(float behind, params float[] places) =>
        places.Select((x, i) => Man(x, behind + i % 3, 0, i % 2 == 0 ? Joy.JumpAndPunch : Joy.ArmsWide).ComesFrom(x * 1.2f, behind + 16 + i % 3 * 2));

    private static IEnumerable<Reveller> Row(float turned, Joy how)
    {
        const float apart = 1.34f;
        return new[] { 0, 1, -1, 2, -2, 3, -3, 4, -4, 5, -5 }.Select(seat => Man(seat * apart, MathF.Abs(seat) * 0.1f, turned, how));
    }

    private static IEnumerable<Reveller> Boat(int men)
    {
        const float heading = 68; // degrees from the camera
        const float seat = 1.6f; // units from one to the next
        (float across, float along) = MathF.SinCos(heading * MathF.PI / 180);
        return Enumerable.Range(0, men).Select(i => (men / 2 - i - 1) * seat).Select(at => Man(across * at, along * at, heading, Joy.Rows));
    }

    private static VictoryPicture Handshakes(string name, Tale tells)
    {
        const float arm = 0.85f;
        Reveller[] alone = tells == Tale.Drawn ? [Other(-1.6f, 5.2f, -10, Joy.Claps)] : []; // the losers shake hands, but don't celebrate
        return new(name, tells, Ground.Tunnel,
            [Man(-arm, 0, -90, Joy.ShakesHand), Man(3.6f - arm, 1.6f, -80, Joy.ShakesHand), Man(-4 - arm, 1.8f, -100, Joy.ShakesHand),
            Man(6.6f, 3, 20, Joy.Claps), Man(2.2f, 4.6f, 10, Joy.Claps), Man(-6.9f, 4, -20, Joy.Claps),
            Other(arm, 0, 90, Joy.ShakesHand), Other(3.6f + arm, 1.6f, 100, Joy.ShakesHand), Other(-4 + arm, 1.8f, 80, Joy.ShakesHand), .. alone])
            { Lens = (18.5f, 16.5f, 2.1f) };
    }
}
