using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Whose goal is cheered so.</summary>
internal enum Occasion
{
    Any,
    /// <summary>Of a man who has scored before today.</summary>
    ScoresAgain,
    /// <summary>Of a team that is well ahead: nobody else would have time for it.</summary>
    WellAhead,
    /// <summary>Of a team that is behind all the same: it wants to play on.</summary>
    StillBehind,
}

/// <summary>What a scorer and his friends end in: all four of them, or the nearest ones.</summary>
/// <param name="Name">By which one remembers that it was seen.</param>
/// <param name="Turned">Degrees by which the scorer looks past the camera, to the left.</param>
/// <param name="Friends">
/// The first and third come from the right, the others from the left. Each keeps to his lane until he is nearly up to the scorer: a place
/// farther behind and nearer to him than that lane is never reached.
/// </param>
internal sealed record Finale(string Name, Joy Scorer, float Turned, params Reveller[] Friends)
{
    public Occasion For { get; init; }
    public bool IsClungTo { get; } = Friends.Any(f => f.Clings);
    /// <summary>Whoever sits already would be run into: nobody does before all are there.</summary>
    public bool IsOnTheGrass => Scorer == Joy.Rows;
    /// <summary>What he does until somebody clings to him, or all are there: wide arms would reach into the faces of a close row.</summary>
    public Joy Awaits => IsOnTheGrass ? Joy.Claps : Joy.ArmsWide;
    /// <summary>Seconds in which all do the same; 0: each for himself.</summary>
    public float Beat => Scorer switch { Joy.Rows or Joy.Hails or Joy.Proud => 1.7f, Joy.Claps => 0.8f, Joy.Hops => 0.62f, _ => 0 };

    private Finale Mirrored => this with { Turned = -Turned, Friends = [.. new[] { 1, 0, 3, 2 }.Select(i => Friends[i].Mirrored)] };

    private static readonly Finale
        OnHisBack = new("ride", Joy.Carries, 30, // else his head would hide the other one's
            Reveller.OnBack, new(new(-2.3f, 0.3f), -45, Joy.Fists),
            new(new(2.8f, 1), 45, Joy.JumpAndPunch), new(new(-4.4f, 1.9f), -30, Joy.ArmsWide)),
        HalfRing = new("half-ring", Joy.Hops, 0, OnBothSides(seat => Reveller.InHalfRing(seat, isLast: Math.Abs(seat) == 2))),
        Hailed = new("hailed", Joy.Proud, 0,
            new(new(2.8f, 0.2f), 65, Joy.Hails), new(new(-2.9f, 0), -60, Joy.Hails), // their arms don't reach him
            new(new(4.7f, 1.3f), 50, Joy.Hails), new(new(-4.8f, 1.2f), -45, Joy.Hails)) { For = Occasion.ScoresAgain },
        // All in a row, they clap with the stand, slowly, hands over their heads.
        Thunder = new("thunder", Joy.Claps, 0, OnBothSides(seat => new(new(seat * 1.75f, 0.1f), 0, Joy.Claps))),
        // As on the cover of a record: one before the others, and nobody moves a muscle.
        Statues = Wedge("statues", Joy.Proud), Band = Wedge("band", Joy.Strums),
        // Two or three, for those on the stand: the others have stayed with the ball.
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

    /// <param name="at">Of the seat: 1 and 2 on the right, -1 and -2 on the left.</param>
    private static Reveller[] OnBothSides(Func<int, Reveller> at) => [at(1), at(-1), at(2), at(-2)];

    private static Finale Wedge(string name, Joy how) =>
        new(name, how, 0, OnBothSides(seat => new(new(seat * 2.1f, Math.Abs(seat) * 0.9f), seat * 14, how)));

    /// <summary>They sit on the grass one behind the other, and row.</summary>
    private static Finale Boat()
    {
        const float heading = 62, seat = 1.6f;
        (float across, float along) = MathF.SinCos(heading * MathF.PI / 180);
        Reveller[] crew = OnBothSides(i => new(new Vector2(across, along) * seat * i, heading, Joy.Rows));
        return new("boat", Joy.Rows, heading, crew) { For = Occasion.WellAhead };
    }
}
