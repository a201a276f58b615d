using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Where somebody rejoices, and how.</summary>
/// <param name="Place">Seen from the man in the middle of the picture: to the right, and behind him.</param>
/// <param name="Turned">Degrees by which he looks past the camera, to the left.</param>
/// <param name="Clings">He hangs on somebody: place and turn count from that one's body, not from the camera.</param>
internal sealed record Reveller(Vector2 Place, float Turned, Joy How, bool Clings = false)
{
    /// <summary>On somebody who <see cref="Joy.Carries"/> him.</summary>
    public static readonly Reveller OnBack = new(new(0, 0.46f), 0, Joy.OnBack, Clings: true);

    /// <summary>His arms are round others.</summary>
    public bool IsInRing => How is Joy.Hops or Joy.HopsRight or Joy.HopsLeft;

    /// <summary>He comes running from there.</summary>
    public Vector2? From { get; init; }
    /// <summary>One of the other team.</summary>
    public bool IsOther { get; init; }

    public Reveller Mirrored => this with
    {
        Place = Place with { X = -Place.X },
        From = From is { } start ? start with { X = -start.X } : null,
        Turned = -Turned,
        How = How switch { Joy.HopsRight => Joy.HopsLeft, Joy.HopsLeft => Joy.HopsRight, _ => How },
    };

    public Reveller ComesFrom(float x, float behind) => this with { From = new Vector2(x, behind) };

    /// <summary>Arms round each other's shoulders, open to the camera.</summary>
    /// <param name="seat">From the middle of the row.</param>
    public static Reveller InHalfRing(int seat, bool isLast, Vector2 middle = default)
    {
        const float each = 34, radius = 1.97f;
        (float across, float along) = MathF.SinCos(seat * each * MathF.PI / 180);
        return new(middle + new Vector2(across, along - 1) * radius, seat * each, !isLast ? Joy.Hops : seat > 0 ? Joy.HopsRight : Joy.HopsLeft);
    }
}
