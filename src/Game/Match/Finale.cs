using System.Numerics;

namespace Corvane.Dravolin.Match;

/// <summary>What a scorer and his four friends end in, as the camera sees it.</summary>
/// <param name="Turned">Degrees by which the scorer looks past the camera, to the left in the picture.</param>
/// <param name="Spins">Degrees a second, with whoever clings to him.</param>
/// <param name="Friends">The first and third come from the right, the others from the left.</param>
internal sealed record Finale(Joy Scorer, float Turned, float Spins, params Finale.Part[] Friends)
{
    /// <param name="Place">To the right of the scorer, and behind him.</param>
    /// <param name="Clings">Place and turn are not the picture's but the scorer's own.</param>
    internal sealed record Part(Vector2 Place, float Turned, Joy How, bool Clings = false);

    public bool IsClungTo { get; } = Friends.Any(f => f.Clings);
    /// <summary>What he does until somebody clings to him.</summary>
    public Joy Awaits => Scorer == Joy.Catches ? Scorer : Joy.ArmsWide;
    public bool IsInStep => Scorer is Joy.Rows or Joy.Hops;

    public static readonly Finale[] All = [OnHisBack(), InHisArms(1), InHisArms(-1), Boat(), HalfRing(), Hailed()];

    private static Finale OnHisBack() => new(Joy.Carries, 30, 0, // else his head would hide the other one's
        new(new(0, 0.58f), 0, Joy.OnBack, Clings: true), new(new(-2.3f, 0.3f), -45, Joy.Fists),
        new(new(2.8f, 1), 45, Joy.JumpAndPunch), new(new(-4.2f, 1.9f), -30, Joy.ArmsWide));

    /// <param name="side">Of the picture, from which he leaps.</param>
    private static Finale InHisArms(int side)
    {
        Part leaps = new(new(0, -0.68f), 180, Joy.InArms, Clings: true);
        Part near = new(new(-side * 2.4f, 0.3f), -side * 40, Joy.Fists), far = new(new(-side * 4.5f, 1.8f), -side * 25, Joy.JumpAndPunch);
        Part behind = new(new(side * 2.9f, 1.8f), side * 35, Joy.ArmsWide);
        return side > 0 ? new(Joy.Catches, -60, 75, leaps, near, behind, far) : new(Joy.Catches, 60, -75, near, leaps, far, behind);
    }

    private static Finale Boat()
    {
        const float heading = 62, seat = 1.6f;
        Vector2 aft = new Vector2(MathF.Sin(heading * MathF.PI / 180), MathF.Cos(heading * MathF.PI / 180)) * seat;
        return new(Joy.Rows, heading, 0, [.. new[] { 1, -1, 2, -2 }.Select(i => new Part(aft * i, heading, Joy.Rows))]);
    }

    private static Finale HalfRing()
    {
        const float each = 34, radius = 1.97f;
        return new(Joy.Hops, 0, 0, Stands(1, Joy.Hops), Stands(-1, Joy.Hops), Stands(2, Joy.HopsRight), Stands(-2, Joy.HopsLeft));

        static Part Stands(int place, Joy how)
        {
            (float across, float along) = MathF.SinCos(place * each * MathF.PI / 180);
            return new(new Vector2(across, along - 1) * radius, place * each, how);
        }
    }

    private static Finale Hailed() => new(Joy.Proud, 0, 0,
        new(new(2.2f, 0.2f), 65, Joy.Hails), new(new(-2.3f, 0), -60, Joy.Hails),
        new(new(4.3f, 1.4f), 50, Joy.Hails), new(new(-4.4f, 1.8f), -45, Joy.Fists));
}
