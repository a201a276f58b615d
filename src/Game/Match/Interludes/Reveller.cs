using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>A player in a celebration: his place and what he does.</summary>
/// <param name="Place">Relative to the player in the middle of the picture: to the right, and behind him.</param>
/// <param name="Turned">Degrees by which he looks past the camera, to the left.</param>
/// <param name="Clings">He hangs on to another player: place and turn are relative to that player's body instead of the camera.</param>
internal sealed record Reveller(Vector2 Place, float Turned, Joy How, bool Clings = false)
{
    /// <summary>Sits on the back of a player who <see cref="Joy.Carries"/> him.</summary>
    public static readonly Reveller OnBack = new(new(0, 0.46f), 0, Joy.OnBack, Clings: true);

    /// <summary>Lifts him off the grass.</summary>
    public static readonly Reveller LiftsHim = new(new(0.5f, 0.4f), 14, Joy.Lifts, Clings: true);
    /// <summary>Both arms are around him. <see cref="HugsHim"/>: from the right.</summary>
    public static readonly Reveller
        HugsHim = new(new(1, -0.05f), 62, Joy.Hugs, Clings: true), HugsFromBehind = new(new(-0.65f, 0.8f), -30, Joy.Hugs, Clings: true);
    /// <summary>One arm round his neck, from the right. <see cref="PatsNext"/>: round the neck of the one who hugs him there.</summary>
    public static readonly Reveller
        PatsHim = new(new(1.05f, 0.1f), 68, Joy.PatsRight, Clings: true), PatsNext = PatsHim with { Place = new(1.75f, 0.9f), Turned = 50 };

    /// <summary>Where he comes running from.</summary>
    public Vector2? From { get; init; }
    /// <summary>He plays for the other team.</summary>
    public bool IsOther { get; init; }

    public Reveller Mirrored => this with
    {
        Place = Place with { X = -Place.X },
        From = From is { } start ? start with { X = -start.X } : null,
        Turned = -Turned,
        How = How switch
        {
            Joy.HopsRight => Joy.HopsLeft, Joy.HopsLeft => Joy.HopsRight, Joy.PatsRight => Joy.PatsLeft, Joy.PatsLeft => Joy.PatsRight, _ => How,
        },
    };

    public Reveller ComesFrom(float x, float behind) => this with { From = new Vector2(x, behind) };

    /// <summary>A half ring, open towards the camera, with arms around each other's shoulders.</summary>
    /// <param name="seat">Place in the row, counted from its middle.</param>
    public static Reveller InHalfRing(int seat, bool isLast, Vector2 middle = default)
    {
        const float between = 34; // degrees from one player to the next
        const float radius = 1.97f;
        (float across, float along) = MathF.SinCos(seat * between * MathF.PI / 180);
        return new(middle + new Vector2(across, along - 1) * radius, seat * between, !isLast ? Joy.Hops : seat > 0 ? Joy.HopsRight : Joy.HopsLeft);
    }
}
