using Corvane.Dravolin.Foundation;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How many players are around a carrier in each third of the pitch and gather in one part of the picture, and how many opponents attack him, two of
/// them from the same side. Also counts opponents who run past without even looking at him.
/// </summary>
internal sealed class Neighbours(MatchWatch match)
{
    private const float Near = 6; // metres; whoever has the ball is obvious at this distance
    private const float Round = 12; // metres; the picture around the carrier
    private const float UponHim = 5; // metres; an opponent this close attacks him
    private const int Crowd = 4, Heap = 9;
    private const float GoesForHim = 8; // metres
    private const float SameSide = 60; // degrees around the carrier; two opponents this close together do the work of one
    // An opponent who runs next to the carrier for a while without doing anything looks strange.
    private const float ArmsLength = 3; // metres
    private const float Jogs = 3; // metres per second
    private const float Wonders = 0.3f; // seconds
    private static readonly string[] Thirds = ["own", "middle", "last"];

    private sealed class Third
    {
        public double Seconds, Near, UponHim, Crowds, Doubled;
        /// <summary>Number of frames with so many players around the carrier, and in the fullest quarter of the picture.</summary>
        public readonly int[] Round = new int[23], InQuarter = new int[23];
    }

    private static readonly Third[] All = [new(), new(), new()];
    private static readonly List<string> PassedBy = [];
    private static readonly Episodes Heaps = new();
    private static double carried;

    private readonly Dictionary<Man, float> passing = [];

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn
            || game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier) return;
        float far = PitchMeasures.HalfLength + carrier.Position.X * carrier.ParentTeam!.FieldSide.Attack();
        Third third = All[Math.Clamp((int)(far / PitchMeasures.HalfLength * 1.5f), 0, 2)];
        (int near, int round) = (0, 0);
        List<float> sides = [];
        foreach (Man man in match.Men)
        {
            if (man.Player == carrier) continue;
            float metres = (man.Player.Position - carrier.Position).Flat().Length() / Skeleton.UnitsPerMetre;
            if (metres < Near) near++;
            if (metres < Round) round++;
            if (man.Player.ParentTeam == carrier.ParentTeam) continue;
            if (metres < UponHim) third.UponHim += dt;
            if (metres < GoesForHim) sides.Add(Mathx.YawOf(man.Player.Position - carrier.Position));
            WatchPasser(man, metres, now, dt);
        }
        carried += dt;
        if (sides.Where((yaw, i) => sides.Skip(i + 1).Any(other => MathF.Abs(Mathx.DeltaAngle(yaw, other)) < SameSide)).Any()) third.Doubled += dt;
        third.Seconds += dt;
        third.Near += near * dt;
        third.Round[round]++;
        int inQuarter = InFullestQuarter(game);
        third.InQuarter[inQuarter]++;
        if (inQuarter >= Heap && third == All[1]) Heaps.See($"{Heap} men in a quarter of the picture, in midfield", match.Name, now, dt);
        if (near >= Crowd) third.Crowds += dt;
    }

    /// <summary>The quarter is half as wide and half as high as the picture, and lies where most players are.</summary>
    private int InFullestQuarter(Game game)
    {
        const float half = 0.5f;
        Vector3[] seen = [.. match.Men.Select(m => m.Player.Position).Where(game.Camera.Sees).Select(game.Camera.WorldToViewport)];
        int most = 0;
        foreach (Vector3 left in seen)
            foreach (Vector3 low in seen)
                most = Math.Max(most, seen.Count(p => p.X >= left.X && p.X <= left.X + half && p.Y >= low.Y && p.Y <= low.Y + half));
        return most;
    }

    /// <summary>He runs past a ball at this distance.</summary>
    private void WatchPasser(Man man, float metres, double now, float dt)
    {
        bool runsBy = metres < ArmsLength && man.Player is { IsAtTheBall: false, IsPlayerControlled: false, Type: FieldObjectType.FieldPlayer,
            Controller: { IsOnTheGround: false, IsBeaten: false, RealAvgSpeed: > Jogs * Skeleton.UnitsPerMetre } };
        float before = passing.GetValueOrDefault(man);
        passing[man] = runsBy ? before + dt : 0;
        if (before < Wonders && passing[man] >= Wonders) PassedBy.Add($"{man.Name}@{now:0.0}");
    }

    public static void Tell()
    {
        Console.WriteLine($"Round a carrier, in his own third, the middle one and the last:");
        for (int i = 0; i < All.Length; i++)
            if (All[i] is { Seconds: > 0 and var s } t)
                Console.WriteLine($"{Thirds[i],6}: {s,5:0} s, within {Near} m {t.Near / s:0.00} men ({Crowd} or more {t.Crowds / s:0.0%}), "
                    + $"within {Round} m {Usual(t.Round)}, in a quarter of the picture {Usual(t.InQuarter)}, "
                    + $"opponents within {UponHim} m {t.UponHim / s:0.00}, two on one side of him {t.Doubled / s:0%}");
        Console.WriteLine($"Opponents who run past him as if he were not there: one in {carried / Math.Max(1, PassedBy.Count):0.0} s; "
            + string.Join(", ", PassedBy.Take(24)));
        Heaps.Print();

        static string Usual(int[] frames)
        {
            const float rare = 0.05f;
            int all = frames.Sum(), most = frames.Length - 1;
            for (int more = 0; (more += frames[most]) < all * rare;) most--;
            return $"{frames.Select((count, men) => (double)count * men).Sum() / all:0.00} (in the worst {rare:0%} at least {most})";
        }
    }
}
