using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Chooses how wide the picture is and how far beside the middle of play it looks, as a director does: he tries some, and takes the one in
/// which men are whole and large, the nearer to the ball the more, with no bare lawn below them. For that he may look up a little.
/// </summary>
internal sealed class Composer
{
    /// <summary>Half the height of the picture; from one that he tries to the next.</summary>
    private const float Smallest = 10.5f, Widest = 18.5f, Wider = 1.15f;
    /// <summary>After a cut nobody knows yet where everybody is: so small it may be only later.</summary>
    private const float SmallestAtFirst = 14;
    /// <summary>So far beside the middle of play it may look.</summary>
    private static readonly float[] Asides = [0, -6, 6];
    /// <summary>So much lower than usual the far boards may be in it.</summary>
    private static readonly float[] Ups = [0, 0.15f];
    /// <summary>Behind a high ball the stand is seen down to there, 1 being the upper edge, and no farther.</summary>
    private const float LowestStand = 0.3f;
    /// <summary>Seconds between two thoughts, and until the picture is the one he has chosen.</summary>
    private const float Thinks = 0.25f, Takes = 0.9f;
    /// <summary>Another picture must be so much better: in men beside the ball.</summary>
    private const float Stays = 0.3f;
    /// <summary>What is lost by another size, and by a ball at the foot of the picture.</summary>
    private const float Zooms = 1.5f, AtFoot = 14, Foot = -0.62f;
    /// <summary>In a narrow window a wide picture is mostly lawn: the lens is so many times as quick to leave it.</summary>
    private const float InNarrowWindow = 2;
    /// <summary>So far from the ball a man counts half.</summary>
    private const float CountsHalf = 30;
    /// <summary>How much larger men are worth more than more men.</summary>
    private const float Closeness = 1.8f, Usual = 13;
    /// <summary>What is lost by more bare lawn below the men than usual, and by boards away from their place; half the picture being 1.</summary>
    private const float BareLawn = 2, UsuallyBare = 0.2f, BoardsAway = 10;
    /// <summary>Whose feet are so little above the lower edge, half the picture being 1, may be cut by it when the picture is there.</summary>
    private const float AtFeet = 0.1f;
    /// <summary>With fewer men a picture is empty.</summary>
    private const int Company = 8;
    /// <summary>Stick and buttons lie so far beside the middle.</summary>
    private const float ThumbsFrom = 0.5f;

    private Glide glide;
    private Choice chosen;
    private SteadyLens lens;
    private float thought;

    /// <param name="Aside">Of the middle of play.</param>
    /// <param name="Up">So much lower than usual the far boards are.</param>
    private readonly record struct Choice(float Aside, float Size, float Up);

    /// <param name="X">Where most men are.</param>
    /// <param name="Play">How far on the other side of the pitch it is.</param>
    /// <param name="Least">So large it must be for play to be in it.</param>
    /// <param name="Largest">It never gets larger.</param>
    /// <param name="Narrow">So much larger it is for the shape of the window.</param>
    /// <param name="Thumbs">So much of its half stick and buttons hide.</param>
    /// <param name="Musts">So many of the places that belong into it do so even if it must be wide.</param>
    public readonly record struct Needs(int Musts, float X, float Play, float Least, float Largest, float Narrow, float Shape, float Thumbs);

    /// <param name="belongs">All that must be in it.</param>
    /// <param name="men">Where they will be when it is there.</param>
    public Frame Compose(in Needs needs, ReadOnlySpan<Vector3> belongs, ReadOnlySpan<Vector3> men, Vector3 ball, bool begins, float dt)
    {
        thought += dt;
        if (begins) lens = default;
        if (begins || thought > Thinks)
        {
            thought = 0;
            Choose(needs, belongs, men, ball, begins);
        }
        var wanted = new Vector3(chosen.Aside, chosen.Size, chosen.Up);
        if (begins) glide = new Glide(wanted);
        Vector3 now = glide.To(wanted, Takes, dt);
        Frame frame = Film(needs, belongs, new Choice(now.X, MathF.Max(now.Y, lens.Least / needs.Narrow), now.Z));
        lens.Show(frame.Size, needs.Narrow > 1 ? dt * InNarrowWindow : dt);
        return frame;
    }

    private void Choose(in Needs needs, ReadOnlySpan<Vector3> belongs, ReadOnlySpan<Vector3> men, Vector3 ball, bool begins)
    {
        float most = begins ? float.MinValue : Worth(Film(needs, belongs, chosen, rounds: 1), needs, men, ball) + Stays;
        foreach (float aside in Asides)
            foreach (float up in Ups)
                for (float size = begins ? SmallestAtFirst : Smallest; size <= Widest; size *= Wider)
                {
                    var choice = new Choice(aside, size, up);
                    Frame frame = Film(needs, belongs, choice, rounds: 1);
                    if (Worth(frame, needs, men, ball) is var worth && worth > most) (most, chosen) = (worth, choice);
                    while (size * Wider < frame.Size / needs.Narrow) size *= Wider; // all these would be the same: it can't be any smaller
                }
    }

    /// <param name="rounds">One will do to compare some.</param>
    private static Frame Film(in Needs needs, ReadOnlySpan<Vector3> belongs, Choice choice, int rounds = 2)
    {
        float boards = Frame.BoardsFoot(needs.Play) - choice.Up;
        var frame = Frame.Below(boards, needs.X + choice.Aside, MathF.Max(choice.Size * needs.Narrow, needs.Least));
        // From another place it looks a little different; and whenever it has been widened the boards go back to their place.
        for (int i = 0; i < rounds; i++)
        {
            frame = frame.With(belongs, needs.Musts, needs.Shape, needs.Largest, needs.Thumbs);
            frame = Frame.Below(boards, frame.Middle.X, frame.Size);
        }
        return frame.With(belongs, needs.Musts, needs.Shape, needs.Largest, needs.Thumbs)
            .WithLawnUpTo(MathF.Min(boards, LowestStand)).OnTheLawn();
    }

    private float Worth(Frame frame, in Needs needs, ReadOnlySpan<Vector3> men, Vector3 ball)
    {
        var sight = new Frame.Sight(frame, needs.Shape);
        int seen = 0;
        float whole = 0, lowest = 0, nextLowest = 0;
        foreach (Vector3 man in men)
        {
            Vector2 feet = sight.Of(man.Flat());
            if (MathF.Abs(feet.X) > 1 || feet.Y < -1) continue;
            (lowest, nextLowest) = (MathF.Min(lowest, feet.Y), MathF.Min(nextLowest, MathF.Max(lowest, feet.Y)));
            if (feet.Y < (MathF.Abs(feet.X) > ThumbsFrom ? needs.Thumbs : 0) - 1 + AtFeet) continue;
            float away = (man - ball).Flat().Length() / CountsHalf;
            whole += 1 / (1 + away * away);
            seen++;
        }
        float bare = MathF.Max(0, nextLowest + 1 - UsuallyBare), boards = MathF.Abs(frame.BoardsAt(sight) - Frame.BoardsFoot(needs.Play));
        float foot = MathF.Max(0, Foot - sight.Of(ball.Flat()).Y), zooms = lens.Size > 0 ? MathF.Abs(MathF.Log(frame.Size / lens.Size)) : 0;
        return whole * MathF.Pow(Usual * needs.Narrow / frame.Size, Closeness) - Math.Max(0, Company - seen)
            - bare * BareLawn - boards * BoardsAway - foot * AtFoot - zooms * Zooms;
    }
}
