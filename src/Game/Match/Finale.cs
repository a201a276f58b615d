using System.Numerics;

namespace Corvane.Dravolin.Match;

/// <summary>Where somebody rejoices, and how.</summary>
/// <param name="Place">Seen from the man in the middle of the picture: to the right, and behind him.</param>
/// <param name="Turned">Degrees by which he looks past the camera, to the left.</param>
/// <param name="Clings">He hangs on somebody: place and turn count from that one's body, not from the camera.</param>
internal sealed record Reveller(Vector2 Place, float Turned, Joy How, bool Clings = false)
{
    /// <summary>On somebody who <see cref="Joy.Carries"/> him, or with one who <see cref="Joy.Catches"/> him.</summary>
    public static readonly Reveller OnBack = new(new(0, 0.58f), 0, Joy.OnBack, Clings: true),
        InArms = new(new(0, -0.68f), 180, Joy.InArms, Clings: true);

    public Reveller Mirrored => this with
    {
        Place = Place with { X = -Place.X },
        Turned = -Turned,
        How = How switch { Joy.HopsRight => Joy.HopsLeft, Joy.HopsLeft => Joy.HopsRight, _ => How },
    };

    /// <summary>Arms round each other's shoulders, open to the camera.</summary>
    /// <param name="seat">From the middle of the row.</param>
    public static Reveller InHalfRing(int seat, bool isLast, Vector2 middle = default)
    {
        const float each = 34, radius = 1.97f;
        (float across, float along) = MathF.SinCos(seat * each * MathF.PI / 180);
        return new(middle + new Vector2(across, along - 1) * radius, seat * each, !isLast ? Joy.Hops : seat > 0 ? Joy.HopsRight : Joy.HopsLeft);
    }
}

/// <summary>What a scorer and his four friends end in.</summary>
/// <param name="Turned">Degrees by which the scorer looks past the camera, to the left.</param>
/// <param name="Spins">Degrees a second, with whoever clings to him.</param>
/// <param name="Friends">The first and third come from the right, the others from the left.</param>
internal sealed record Finale(Joy Scorer, float Turned, float Spins, params Reveller[] Friends)
{
    public bool IsClungTo { get; } = Friends.Any(f => f.Clings);
    /// <summary>What he does until somebody clings to him.</summary>
    public const Joy Awaits = Joy.ArmsWide;
    /// <summary>Seconds in which all do the same; 0: each for himself.</summary>
    public float Beat => Scorer switch { Joy.Rows => 1.7f, Joy.Hops => 0.62f, _ => 0 };

    private Finale Mirrored => new(Scorer, -Turned, -Spins, [.. new[] { 1, 0, 3, 2 }.Select(i => Friends[i].Mirrored)]);

    private static readonly Finale
        OnHisBack = new(Joy.Carries, 30, 0, // else his head would hide the other one's
            Reveller.OnBack, new(new(-2.3f, 0.3f), -45, Joy.Fists),
            new(new(2.8f, 1), 45, Joy.JumpAndPunch), new(new(-4.4f, 1.9f), -30, Joy.ArmsWide)),
        InHisArms = new(Joy.Catches, -60, 75,
            Reveller.InArms, new(new(-2.4f, 0.3f), -40, Joy.Fists),
            new(new(2.9f, 1.8f), 35, Joy.ArmsWide), new(new(-4.5f, 1.8f), -25, Joy.JumpAndPunch)),
        HalfRing = new(Joy.Hops, 0, 0, [.. new[] { 1, -1, 2, -2 }.Select(seat => Reveller.InHalfRing(seat, isLast: Math.Abs(seat) == 2))]),
        Hailed = new(Joy.Proud, 0, 0,
            new(new(2.2f, 0.2f), 65, Joy.Hails), new(new(-2.3f, 0), -60, Joy.Hails),
            new(new(4.3f, 1.4f), 50, Joy.Hails), new(new(-4.4f, 1.8f), -45, Joy.Fists));

    public static readonly Finale[] All =
        [OnHisBack, InHisArms, Boat(), HalfRing, Hailed, OnHisBack.Mirrored, InHisArms.Mirrored, Boat().Mirrored];

    /// <summary>They sit on the grass one behind the other, and row.</summary>
    private static Finale Boat()
    {
        const float heading = 62, seat = 1.6f;
        (float across, float along) = MathF.SinCos(heading * MathF.PI / 180);
        return new(Joy.Rows, heading, 0,
            [.. new[] { 1, -1, 2, -2 }.Select(i => new Reveller(new Vector2(across, along) * seat * i, heading, Joy.Rows))]);
    }
}
