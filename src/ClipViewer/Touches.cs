using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Players;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Whether a man is seen to play the ball whenever it changes its way: how far it is then from the nearest bone, as drawn, of whoever is
/// said to play it. Nobody is said to turn a ball aside; there the nearest man counts.
/// </summary>
internal sealed class Touches
{
    /// <summary>Units a second, between two short stretches of its way: less is no touch.</summary>
    private const float Noticeable = 4;
    private const float Far = 0.35f, Around = 6, Nowhere = 9;
    private const int Window = 6;

    /// <summary>How far the ball was from each man.</summary>
    private readonly record struct Frame(Vector3 Ball, BallOwner? Owner, float[] From);

    private static readonly SortedDictionary<string, List<(float Distance, string When)>> Causes = [];

    private readonly Frame[] frames = new Frame[Window];
    private int known;
    private float strongest;
    private double last;

    /// <param name="men">With their animators, their names and what they do.</param>
    public void Watch(Game game, ReadOnlySpan<(SoccerPlayer Player, Animator Animator, string Name, string State)> men, double now, float dt)
    {
        Ball ball = game.Ball;
        if (!game.IsPlaying || dt <= 0 || ball.Owner is { BallInHands: true } || ball.WasJustThrown)
        {
            known = 0;
            return;
        }
        Array.Copy(frames, 0, frames, 1, Window - 1);
        frames[0] = new Frame(ball.Position, ball.Owner, new float[men.Length]);
        for (int i = 0; i < men.Length; i++)
            frames[0].From[i] = Vector3.DistanceSquared(men[i].Player.Position, ball.Position) > Around * Around ? Nowhere
                : Flesh.ToBall(men[i].Animator, ball.Position, men[i].Player.Type == FieldObjectType.Goalkeeper);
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
            Note(ball, men, $"@{now - 3 * dt:0.00}");
        }
        strongest = 0;
    }

    /// <summary>Grass, post, boards and air: it only slows down on its way, or falls and bounces.</summary>
    private bool IsByItself(Vector3 at, Vector3 before, Vector3 after)
    {
        if (frames[0].Owner is not null || frames[^1].Owner is not null) return false;
        if (MathF.Abs(at.X) > PitchMeasures.HalfLength - 3 || MathF.Abs(at.Z) > PitchMeasures.HalfWidth + 1) return true;
        return after.Flat().Length() < before.Flat().Length() + 1 && Mathx.Angle(before.Flat(), after.Flat()) < 8;
    }

    private void Note(Ball ball, ReadOnlySpan<(SoccerPlayer Player, Animator Animator, string Name, string State)> men, string when)
    {
        BallOwner? was = frames[^1].Owner, now = frames[0].Owner, by = now ?? (was is null ? null : ball.PreviousOwner);
        string what = was is null ? now is null ? "turned aside" : frames[^1].Ball.Y > 1.2f ? "taken high" : "taken"
            : now is null ? by == was ? "leaves" : "won" : was == now ? "touch" : "taken off";
        int man = -1, nearest = 0;
        for (int i = 0; i < men.Length; i++)
        {
            if (ReferenceEquals(men[i].Player, by)) man = i;
            if (frames.Min(f => f.From[i]) < frames.Min(f => f.From[nearest])) nearest = i;
        }
        if (man >= 0) what += $": {men[man].State}{(by!.IsPlayerControlled ? ", user" : "")}";
        else man = nearest;
        if (!Causes.TryGetValue(what, out var all)) Causes[what] = all = [];
        all.Add((frames.Min(f => f.From[man]), men[man].Name + when));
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
