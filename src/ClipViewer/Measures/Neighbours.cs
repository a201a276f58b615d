using Corvane.Dravolin.Foundation;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How many men stand round a carrier, in each third of the pitch, and how many of his opponents are upon him. Whoever of them passes him by
/// and does not even look at him is counted, too.
/// </summary>
internal sealed class Neighbours(MatchWatch match)
{
    /// <summary>Metres: one sees at once who has the ball, and what lies in the picture round him; so near an opponent is upon him.</summary>
    private const float Near = 6, Round = 12, UponHim = 5;
    private const int Crowd = 4, BigCrowd = 8;
    /// <summary>An opponent who runs along at arm's length, in metres, for so many seconds, and does nothing, looks odd.</summary>
    private const float ArmsLength = 3, Jogs = 3, Wonders = 0.3f;
    private static readonly string[] Thirds = ["own", "middle", "last"];

    private sealed class Third
    {
        public double Seconds, Near, Round, UponHim, Crowds, BigCrowds;
    }

    private static readonly Third[] All = [new(), new(), new()];
    private static readonly List<string> PassedBy = [];
    private static double carried;

    private readonly Dictionary<Man, float> passing = [];

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn
            || game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier) return;
        float far = PitchMeasures.HalfLength + carrier.Position.X * carrier.ParentTeam!.FieldSide.Attack();
        Third third = All[Math.Clamp((int)(far / PitchMeasures.HalfLength * 1.5f), 0, 2)];
        (int near, int round) = (0, 0);
        foreach (Man man in match.Men)
        {
            if (man.Player == carrier) continue;
            float metres = (man.Player.Position - carrier.Position).Flat().Length() / Skeleton.UnitsPerMetre;
            if (metres < Near) near++;
            if (metres < Round) round++;
            if (man.Player.ParentTeam == carrier.ParentTeam) continue;
            if (metres < UponHim) third.UponHim += dt;
            WatchPasser(man, metres, now, dt);
        }
        carried += dt;
        third.Seconds += dt;
        third.Near += near * dt;
        third.Round += round * dt;
        if (near >= Crowd) third.Crowds += dt;
        if (round >= BigCrowd) third.BigCrowds += dt;
    }

    /// <summary>He runs on, past a ball that is as near as that.</summary>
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
                    + $"within {Round} m {t.Round / s:0.00} ({BigCrowd} or more {t.BigCrowds / s:0.0%}), opponents within {UponHim} m {t.UponHim / s:0.00}");
        Console.WriteLine($"Opponents who run past him as if he were not there: one in {carried / Math.Max(1, PassedBy.Count):0.0} s; "
            + string.Join(", ", PassedBy.Take(24)));
    }
}
