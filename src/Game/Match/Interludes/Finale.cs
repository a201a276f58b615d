using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>When a celebration fits.</summary>
internal enum Occasion
{
    Any,
    /// <summary>The scorer has already scored in this match.</summary>
    ScoresAgain,
    /// <summary>The team is still behind, and wants to play on.</summary>
    StillBehind,
}

/// <summary>
/// How a goal celebration ends: the scorer in his team-mates' arms, and others who come later and each rejoice in their own way.
/// </summary>
/// <param name="Name">Used to remember which ones were shown.</param>
/// <param name="Turned">Degrees by which the scorer looks past the camera, to the left.</param>
/// <param name="Friends">In the order in which they arrive. The first and third come from the right, the others from the left.</param>
internal sealed record Finale(string Name, Joy Scorer, float Turned, params Reveller[] Friends)
{
    public Occasion For { get; init; }
    /// <summary>
    /// The scorer only opens one arm for this player until he holds him: somebody who carries him or rides on him, or the one on the side of that arm.
    /// Null if nobody does.
    /// </summary>
    public Reveller? Holder => Friends.FirstOrDefault(f => f.How is Joy.LiftsRight or Joy.LiftsLeft or Joy.OnBack)
        ?? Friends.Where(f => f.Clings).MaxBy(f => Scorer == Joy.HeldLeft ? -f.Place.X : f.Place.X);

    public Joy Waits => Holder is { Place.X: < 0 } ? Joy.HeldLeft : Joy.HeldRight;

    private Finale Mirrored => this with
    {
        Scorer = Reveller.Mirror(Scorer), Turned = -Turned, Friends = [.. new[] { 1, 0, 3, 2 }.Select(i => Friends[i].Mirrored)],
    };

    private static readonly Finale
        OnHisBack = new("ride", Joy.Carries, 30, // or his head would hide the other one's
            Reveller.OnBack, new(new(-1.9f, 0.5f), -60, Joy.Applauds),
            new(new(2.1f, 0.7f), 60, Joy.JumpAndPunch), new(new(-3.4f, 2.2f), -30, Joy.Fists)),
        Lifted = new("lifted", Joy.Lifted, -8,
            Reveller.LiftsHim, new(new(-1.8f, 0.4f), -65, Joy.Applauds),
            new(new(2.6f, 1), 35, Joy.JumpAndPunch), new(new(-3.2f, 1.9f), -30, Joy.Fists)),
        Huddle = new("huddle", Joy.HeldRight, 0,
            Reveller.HugsHim, Reveller.PatsHim.Mirrored,
            new(new(2.5f, 0.9f), 55, Joy.JumpAndPunch), new(new(-2.6f, 1.2f), -60, Joy.ArmsWide)),
        Crowded = new("crowded", Joy.HeldRight, 0,
            Reveller.HugsHim, Reveller.HugsHim.Mirrored,
            new(new(2.4f, 0.8f), 65, Joy.Applauds), new(new(-2.4f, 1.1f), -30, Joy.Fists)),
        Hailed = new("hailed", Joy.Proud, 0,
            new(new(2.4f, 0), 72, Joy.Hails), Reveller.PatsHim.Mirrored,
            new(new(4.2f, 1.4f), 40, Joy.JumpAndPunch), new(new(-2.5f, 1.2f), -30, Joy.Fists)) { For = Occasion.ScoresAgain },
        Hoisted = new("hoisted", Joy.Lifted, 0,
            Reveller.LiftsHim, Reveller.LiftsHim.Mirrored,
            new(new(3, 1), 50, Joy.JumpAndPunch), new(new(-2.7f, 0.8f), -60, Joy.Applauds)),
        Onward = new("onward", Joy.HeldLeft, 0,
            new(new(2.1f, 0.8f), 60, Joy.Applauds), Reveller.HugsHim.Mirrored) { For = Occasion.StillBehind };

    public static readonly Finale[] All =
    [
        OnHisBack, Lifted, Huddle, Crowded, Hailed, Hoisted, Onward, OnHisBack.Mirrored, Lifted.Mirrored, Huddle.Mirrored, Crowded.Mirrored,
    ];
}
