/*
 * Follows possession from one owner of the ball to the next and sorts how each spell and each shot
 * ends. Watch remembers the last holder while the ball is free, counts passes between team-mates,
 * and calls End when an opponent gets the ball or play stops. Shoot stores the score and shot
 * statistics, and WatchShot compares them at later calls until the result shows. The tallies are
 * static and add up over all instances until Tell prints them.
 */
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What a team does with the ball: how many passes it plays, where and how it loses the ball, and what happens to its shots.</summary>
internal sealed class Attacks(string match)
{
    private const float Third = 66;
    /// <summary>Seconds. If an opponent has the ball this soon, he has taken it from the carrier.</summary>
    private const float AtOnce = 0.35f;

    private static readonly SortedDictionary<string, (int Count, List<string> When)> Ends = [], Shots = [];
    private static readonly List<int> Passes = [];
    private static double inPlay;

    /// <summary>
    /// The last man to have the ball; he stays here while it is free, until End clears him.
    /// </summary>
    private SoccerPlayer? holder;
    private int passes;
    private double lastHeld;
    /// <summary>
    /// A shot whose result is still open, and the reason End should give if the ball doesn't come
    /// back to an owner first.
    /// </summary>
    private string? shot, how;
    private int goals;
    private double shotAt;
    private readonly int[] onTarget = new int[2], total = new int[2];

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        // This comes before the check for stopped play, because a goal or a miss may show only
        // once play has stopped.
        if (shot != null) WatchShot(game, now);
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn)
        {
            if (holder != null) End(how ?? "out of play", now);
            return;
        }
        inPlay += dt;
        if (ball.Owner is not SoccerPlayer owner)
        {
            if (holder != null && shot == null && ball.IsShot && ball.PreviousOwner == holder) Shoot(game, holder, now);
            return;
        }
        // An opponent who has the ball 0.2 s after the holder's last touch robbed him; after 0.5 s
        // it was a shot or a pass cut out. A holder who picks up his own ball adds no pass.
        if (holder != null && owner.ParentTeam != holder.ParentTeam)
            End(now - lastHeld < AtOnce ? owner.IsPlayerControlled ? "robbed by the user" : "robbed" : ball.IsShot ? "shot" : how ?? "pass cut out", now);
        else if (holder != null && owner != holder) passes++;
        (holder, lastHeld, how) = (owner, now, null);
    }

    /// <summary>
    /// Multiplying by the direction of attack lets one formula serve both sides: a man at X = 30 is
    /// HalfLength - 30 from goal if he attacks towards +X, otherwise HalfLength + 30.
    /// </summary>
    private static float ToGoal(SoccerPlayer man) => PitchMeasures.HalfLength - man.Position.X * man.ParentTeam!.FieldSide.Attack();

    private void End(string how, double now)
    {
        // A goalkeeper who loses the ball without a pass before it doesn't count as a possession,
        // though his loss is still listed.
        if (holder!.Type == FieldObjectType.FieldPlayer || passes > 0) Passes.Add(passes);
        // Measured where the holder is now, not where he last touched the ball. Below 66 units is
        // the last third, below 132 the middle.
        float far = ToGoal(holder);
        Note(Ends, $"{(holder.ParentTeam!.IsPlayerControlled ? "user, " : "")}{(far < Third ? "last" : far < 2 * Third ? "middle" : "own")} third: {how}", now);
        (holder, passes) = (null, 0);
    }

    private void Note(SortedDictionary<string, (int Count, List<string> When)> list, string key, double now)
    {
        (int count, List<string> when) = list.GetValueOrDefault(key, (0, []));
        when.Add($"{match}@{now:0.0}");
        // The tuple is a copy, so the new count has to be stored again.
        list[key] = (count + 1, when);
    }

    private void Shoot(Game game, SoccerPlayer man, double now)
    {
        // Measured to the middle of the goal. Upper limits are exclusive: 17 m falls into 17-24,
        // and everything from 24 m on shares the last group.
        float far = Vector3.Distance(man.Position, new Vector3(PitchMeasures.HalfLength * man.ParentTeam!.FieldSide.Attack(), 0, 0)) / Skeleton.UnitsPerMetre;
        shot = $"{(man.ParentTeam.IsPlayerControlled ? "user " : "")}from {(far < 11 ? "00-11" : far < 17 ? "11-17" : far < 24 ? "17-24" : "24-99")} m";
        how = "shot";
        goals = game.Score.HomeScore + game.Score.AwayScore;
        // WatchShot can only tell a result by a rise over these numbers, so they must be taken
        // before the shot is counted.
        for (int i = 0; i < 2; i++) (onTarget[i], total[i]) = (game.Stats.Stats(i).GetShotsOnTargetTotal, game.Stats.Stats(i).GetShotsTotal);
        shotAt = now;
    }

    private void WatchShot(Game game, double now)
    {
        bool isGoal = game.Score.HomeScore + game.Score.AwayScore > goals;
        bool hits = false, misses = false;
        for (int i = 0; i < 2; i++)
        {
            hits |= game.Stats.Stats(i).GetShotsOnTargetTotal > onTarget[i];
            misses |= game.Stats.Stats(i).GetShotsTotal > total[i];
        }
        // The order decides when several counters rise at once: a goal beats a shot on target,
        // which beats the plain total. If none has risen, an owner after 0.1 s or a wait of 4 s
        // closes the shot.
        string? end = isGoal ? "goal" : hits ? "saved" : misses ? "wide or over"
            : (game.Ball.HasOwner && now - shotAt > 0.1) || now - shotAt > 4 ? "blocked or lost" : null;
        if (end == null) return;
        // Listed under the time of the shot, not of its result, so that it can be found in the
        // match.
        Note(Shots, $"{shot}: {end}", shotAt);
        shot = null;
    }

    public static void Tell()
    {
        // Without any shot the divisor is 1, and the whole playing time is printed.
        Console.WriteLine($"{inPlay:0} s of play, {Passes.Count} possessions, {Passes.Average():0.0} passes each, "
            + $"{inPlay / Math.Max(1, Shots.Sum(s => s.Value.Count)):0} s for a shot");
        foreach (var list in new[] { Ends, Shots })
            foreach ((string what, (int count, List<string> when)) in list)
                Console.WriteLine($"{count,4} x  {what,-32} {string.Join(", ", when.Take(8))}");
    }
}
