using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>When a celebration fits.</summary>
internal enum Occasion
{
    Any,
    /// <summary>The scorer has already scored in this match.</summary>
    ScoresAgain,
    /// <summary>The team is well ahead, and so has time for this.</summary>
    WellAhead,
    /// <summary>The team is still behind, and wants to play on.</summary>
    StillBehind,
}

/// <summary>The last pose of a goal celebration, with the scorer and up to four team-mates.</summary>
/// <param name="Name">Used to remember which ones were shown.</param>
/// <param name="Turned">Degrees by which the scorer looks past the camera, to the left.</param>
/// <param name="Friends">
/// The first and third come from the right, the others from the left. Each stays in his lane until he has almost reached the scorer, so he can't
/// reach a place that is farther back and closer to the scorer than his lane.
/// </param>
internal sealed record Finale(string Name, Joy Scorer, float Turned, params Reveller[] Friends)
{
    public Occasion For { get; init; }
    public bool IsClungTo { get; } = Friends.Any(f => f.Clings);
    /// <summary>Players would run into somebody who already sits, so all sit down together.</summary>
    public bool IsOnTheGrass => Scorer == Joy.Rows;
    /// <summary>What he does until somebody clings to him, or until all are there. In a close row, wide arms would cover faces.</summary>
    public Joy Awaits => IsOnTheGrass ? Joy.Claps : Joy.ArmsWide;
    /// <summary>Seconds of one movement that all make together. 0: each on his own.</summary>
    public float Beat => Scorer switch { Joy.Rows or Joy.Hails or Joy.Proud => 1.7f, Joy.Claps => 0.8f, Joy.Hops => 0.62f, _ => 0 };

    private Finale Mirrored => this with { Turned = -Turned, Friends = [.. new[] { 1, 0, 3, 2 }.Select(i => Friends[i].Mirrored)] };

    private static readonly Finale
        OnHisBack = new("ride", Joy.Carries, 30, // or his head would hide the other one's
            Reveller.OnBack, new(new(-2.3f, 0.3f), -45, Joy.Fists),
            new(new(2.8f, 1), 45, Joy.JumpAndPunch), new(new(-4.4f, 1.9f), -30, Joy.ArmsWide)),
        HalfRing = new("half-ring", Joy.Hops, 0, OnBothSides(seat => Reveller.InHalfRing(seat, isLast: Math.Abs(seat) == 2))),
        Hailed = new("hailed", Joy.Proud, 0,
            new(new(2.8f, 0.2f), 65, Joy.Hails), new(new(-2.9f, 0), -60, Joy.Hails), // their arms don't reach him
            new(new(4.7f, 1.3f), 50, Joy.Hails), new(new(-4.8f, 1.2f), -45, Joy.Hails)) { For = Occasion.ScoresAgain },
        // All in a row, they clap slowly with the crowd, hands over their heads.
        Thunder = new("thunder", Joy.Claps, 0, OnBothSides(seat => new(new(seat * 1.75f, 0.1f), 0, Joy.Claps))),
        // Like a record cover: one in front of the others, and nobody moves.
        Statues = Wedge("statues", Joy.Proud), Band = Wedge("band", Joy.Strums),
        // Only two or three players, facing the stand.
        Hearts = new("hearts", Joy.Heart, 0, new(new(2.2f, 0.5f), 14, Joy.Heart), new(new(-2.2f, 0.5f), -14, Joy.Heart)),
        Louder = new("louder", Joy.Listens, -12, new Reveller(new(2.9f, 0.3f), 16, Joy.Listens)),
        Salute = new("salute", Joy.Salutes, 0, new(new(1.9f, 0.4f), 0, Joy.Salutes), new(new(-1.9f, 0.4f), 0, Joy.Salutes)),
        Onward = new("onward", Joy.Fists, 0, new(new(2.3f, 0.4f), 40, Joy.Claps), new(new(-2.4f, 0.9f), -35, Joy.Fists))
        {
            For = Occasion.StillBehind,
        };

    public static readonly Finale[] All =
    [
        OnHisBack, Boat(), HalfRing, Hailed, Thunder, Statues, Band, Hearts, Louder, Salute, Onward, OnHisBack.Mirrored, Boat().Mirrored,
    ];

    /// <param name="at">Creates the player for a place: 1 and 2 on the right, -1 and -2 on the left.</param>
    private static Reveller[] OnBothSides(Func<int, Reveller> at) => [at(1), at(-1), at(2), at(-2)];

    private static Finale Wedge(string name, Joy how) =>
        new(name, how, 0, OnBothSides(seat => new(new(seat * 2.1f, Math.Abs(seat) * 0.9f), seat * 14, how)));

    /// <summary>They sit on the grass one behind the other, and row.</summary>
    private static Finale Boat()
    {
        const float heading = 62; // degrees from the camera, so that nobody hides the next one
        const float seat = 1.6f; // units from one to the next
        (float across, float along) = MathF.SinCos(heading * MathF.PI / 180);
        Reveller[] crew = OnBothSides(i => new(new Vector2(across, along) * seat * i, heading, Joy.Rows));
        return new("boat", Joy.Rows, heading, crew) { For = Occasion.WellAhead };
    }
}
