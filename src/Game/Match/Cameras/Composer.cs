using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Chooses how wide the picture is and how far beside the middle of play it looks, as a director does: he tries some, and takes the one in
/// which men are whole and large, the nearer to the ball the more, with nobody cut by the lower edge and no bare lawn below them.
/// </summary>
internal sealed class Composer
{
    /// <summary>Half the height of the picture, and how far beside the middle it looks; between two that he tries.</summary>
    private const float Smallest = 13, Widest = 18.5f, Finer = 0.5f, Farthest = 9, Step = 3;
    /// <summary>Seconds between two thoughts, and until the picture is the one he has chosen.</summary>
    private const float Thinks = 0.1f, Takes = 1.2f;
    /// <summary>Another picture must be so much better: in men beside the ball.</summary>
    private const float Stays = 0.3f;
    /// <summary>So far from the ball a man counts half.</summary>
    private const float CountsHalf = 30;
    /// <summary>How much larger men are worth more than more men.</summary>
    private const float Closeness = 0.9f;
    /// <summary>What is lost by bare lawn up to the middle of the picture, and by boards that are as far from their place.</summary>
    private const float BareLawn = 3, BoardsAway = 6, UsuallyBare = 0.2f;
    /// <summary>With fewer men a picture is empty.</summary>
    private const int Company = 7;
    /// <summary>Stick and buttons lie so far beside the middle.</summary>
    private const float ThumbsFrom = 0.5f;

    private Glide glide;
    private float aside, size, thought;

    /// <param name="X">Where most men are.</param>
    /// <param name="Least">So large it must be for play to be in it.</param>
    /// <param name="Largest">It never gets larger.</param>
    /// <param name="Narrow">So much larger it is for the shape of the window.</param>
    /// <param name="Thumbs">So much of its half stick and buttons hide.</param>
    public readonly record struct Needs(float X, float Least, float Largest, float Narrow, float Shape, float Thumbs);

    /// <param name="belongs">All that must be in it.</param>
    /// <param name="men">Where they will be when it is there.</param>
    public Frame Compose(in Needs needs, ReadOnlySpan<Vector3> belongs, ReadOnlySpan<Vector3> men, Vector3 ball, bool begins, float dt)
    {
        thought += dt;
        if (begins || thought > Thinks)
        {
            thought = 0;
            float most = begins ? float.MinValue : Worth(Film(needs, belongs, aside, size), needs, men, ball) + Stays;
            for (float s = Smallest; s <= Widest; s += Finer)
                for (float a = -Farthest; a <= Farthest; a += Step)
                    if (Worth(Film(needs, belongs, a, s), needs, men, ball) is var worth && worth > most) (most, aside, size) = (worth, a, s);
        }
        var chosen = new Vector3(aside, size, 0);
        if (begins) glide = new Glide(chosen);
        Vector3 now = glide.To(chosen, Takes, dt);
        return Film(needs, belongs, now.X, now.Y);
    }

    private static Frame Film(in Needs needs, ReadOnlySpan<Vector3> belongs, float aside, float size)
    {
        Frame frame = Frame.BeforeBoards(needs.X + aside, MathF.Max(size * needs.Narrow, needs.Least));
        // From another place it looks a little different; and whenever it has been widened the boards go back to their place.
        for (int i = 0; i < 2; i++)
        {
            frame = frame.With(belongs, needs.Shape, needs.Largest, needs.Thumbs);
            frame = Frame.BeforeBoards(frame.Middle.X, frame.Size);
        }
        return frame.With(belongs, needs.Shape, needs.Largest, needs.Thumbs).OnTheLawn();
    }

    private static float Worth(Frame frame, in Needs needs, ReadOnlySpan<Vector3> men, Vector3 ball)
    {
        var sight = new Frame.Sight(frame, needs.Shape);
        int seen = 0;
        float whole = 0, cut = 0, lowest = 0;
        foreach (Vector3 man in men)
        {
            Vector2 feet = sight.Of(man.Flat()), head = sight.Of(man.Flat() with { Y = PitchMeasures.BodyHeight });
            if (MathF.Abs(feet.X) > 1 || head.Y < -1) continue;
            lowest = MathF.Min(lowest, feet.Y);
            if (feet.Y < (MathF.Abs(feet.X) > ThumbsFrom ? needs.Thumbs : 0) - 1)
            {
                cut++;
                continue;
            }
            float away = (man - ball).Flat().Length() / CountsHalf;
            whole += 1 / (1 + away * away);
            seen++;
        }
        float bare = MathF.Max(0, lowest + 1 - UsuallyBare), boards = MathF.Abs(frame.BoardsAt(sight) - Frame.BoardsFoot);
        return whole * MathF.Pow(Smallest * needs.Narrow / frame.Size, Closeness) - Math.Max(0, Company - seen) - cut - bare * BareLawn - boards * BoardsAway;
    }
}
