using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Players;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Whether somebody is seen to play the ball whenever it changes its way: how far it is then from the nearest bone of any man, as drawn.
/// </summary>
internal sealed class Touches
{
    /// <summary>Units a second, between two short stretches of its way: less is no touch.</summary>
    private const float Noticeable = 4;
    private const float Far = 0.35f, Around = 6;
    private const int Window = 6;

    private readonly record struct Frame(Vector3 Ball, BallOwner? Owner, float Distance, string Who, string State);

    private static readonly SortedDictionary<string, List<(float Distance, string When)>> Causes = [];

    private readonly Frame[] frames = new Frame[Window];
    private int known;
    private float strongest;
    private double last;

    /// <param name="men">With their animators, their names and what they do.</param>
    public void Watch(Game game, ReadOnlySpan<(SoccerPlayer Player, Animator Animator, string Name, string State)> men, double now, float dt)
    {
        Ball ball = game.Ball;
        if (!game.IsPlaying || dt <= 0 || ball.Owner is { BallInHands: true })
        {
            known = 0;
            return;
        }
        Array.Copy(frames, 0, frames, 1, Window - 1);
        frames[0] = Nearest(ball, men);
        if (++known < Window) return;
        Vector3 after = (frames[0].Ball - frames[2].Ball) / (2 * dt), before = (frames[3].Ball - frames[5].Ball) / (2 * dt);
        float change = IsByItself(ball.Position, before, after) ? 0 : (after - before).Length();
        if (change > strongest)
        {
            strongest = change;
            return;
        }
        if (strongest > Noticeable && now - last > 0.12)
        {
            last = now;
            Frame nearest = frames.MinBy(f => f.Distance);
            string cause = Cause(ball, men);
            if (!Causes.TryGetValue(cause, out var all)) Causes[cause] = all = [];
            all.Add((nearest.Distance, $"{nearest.Who}@{now - 3 * dt:0.00}/{strongest:0}"));
        }
        strongest = 0;
    }

    private static Frame Nearest(Ball ball, ReadOnlySpan<(SoccerPlayer Player, Animator Animator, string Name, string State)> men)
    {
        var found = new Frame(ball.Position, ball.Owner, 9, $"{men[0].Name} ({ball.Position.X:0},{ball.Position.Z:0})", "");
        foreach (var man in men)
        {
            if (Vector3.DistanceSquared(man.Player.Position, ball.Position) > Around * Around) continue;
            float distance = Flesh.ToBall(man.Animator, ball.Position, man.Player.Type == FieldObjectType.Goalkeeper);
            if (distance < found.Distance) found = found with { Distance = distance, Who = man.Name, State = man.State };
        }
        return found;
    }

    /// <summary>Grass, post, boards and air: it only slows down on its way, or falls and bounces.</summary>
    private bool IsByItself(Vector3 at, Vector3 before, Vector3 after)
    {
        if (frames[0].Owner is not null || frames[^1].Owner is not null) return false;
        if (MathF.Abs(at.X) > PitchMeasures.HalfLength - 3 || MathF.Abs(at.Z) > PitchMeasures.HalfWidth + 1) return true;
        return after.Flat().Length() < before.Flat().Length() + 1 && Mathx.Angle(before.Flat(), after.Flat()) < 8;
    }

    private string Cause(Ball ball, ReadOnlySpan<(SoccerPlayer Player, Animator Animator, string Name, string State)> men)
    {
        BallOwner? was = frames[^1].Owner, now = frames[0].Owner;
        if (was is null && now is null) return "turned aside";
        string what = now is null ? "leaves" : was is null ? frames[^1].Ball.Y > 1.2f ? "taken high" : "taken" : was == now ? "touch" : "taken off";
        BallOwner by = now ?? ball.PreviousOwner ?? was!;
        if (now is null && by != was) what = "won";
        foreach (var man in men)
            if (ReferenceEquals(man.Player, by)) return $"{what}: {man.State}{(by.IsPlayerControlled ? ", user" : "")}";
        return what;
    }

    public static void Tell()
    {
        Console.WriteLine(" count  median    90 %  over 0.35 m  (metres from the middle of the ball to the nearest bone)");
        Print("ALL", [.. Causes.Values.SelectMany(c => c)]);
        foreach ((string cause, var all) in Causes.OrderByDescending(c => c.Value.Count(d => d.Distance > Far))) Print(cause, all);

        static void Print(string cause, List<(float Distance, string When)> all)
        {
            all.Sort((a, b) => a.Distance.CompareTo(b.Distance));
            string worst = string.Join(" ", all.TakeLast(4).Reverse().Select(w => $"{w.Distance:0.00} {w.When}"));
            Console.WriteLine(
                $"{all.Count,6} {all[all.Count / 2].Distance,7:0.00} {all[all.Count * 9 / 10].Distance,7:0.00} {all.Count(d => d.Distance > Far) * 100f / all.Count,7:0} %      {cause,-36} {worst}");
        }
    }
}
