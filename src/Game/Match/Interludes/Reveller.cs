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

    /// <summary>From the right, they lift him off the grass, hug him with both arms, or lay one round his shoulders.</summary>
    public static readonly Reveller
        LiftsHim = new(new(0.75f, 0.35f), 40, Joy.LiftsRight, Clings: true), HugsHim = new(new(0.88f, 0), 58, Joy.HugsRight, Clings: true),
        PatsHim = new(new(0.95f, 0.2f), 35, Joy.PatsRight, Clings: true);

    /// <summary>Where he comes running from.</summary>
    public Vector2? From { get; init; }
    /// <summary>He plays for the other team.</summary>
    public bool IsOther { get; init; }

    public Reveller Mirrored => this with
    {
        Place = Place with { X = -Place.X },
        From = From is { } start ? start with { X = -start.X } : null,
        Turned = -Turned,
        How = Mirror(How),
    };

    private static readonly (Joy Right, Joy Left)[] Sides =
    [
        (Joy.HopsRight, Joy.HopsLeft), (Joy.LiftsRight, Joy.LiftsLeft), (Joy.HugsRight, Joy.HugsLeft), (Joy.PatsRight, Joy.PatsLeft),
        (Joy.HeldRight, Joy.HeldLeft),
    ];

    public static Joy Mirror(Joy how)
    {
        foreach ((Joy right, Joy left) in Sides)
            if (how == right) return left;
            else if (how == left) return right;
        return how;
    }

    /// <summary>His hands go to the other one's body, and those of the other one to his.</summary>
    public static void Embrace(SoccerPlayer man, SoccerPlayer other)
    {
        man.Body?.Embraces = other.Body;
        other.Body?.Embraces ??= man.Body;
    }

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
