using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Something that should be seen, and how much it matters.</summary>
internal readonly record struct Sight(Vector3 Point, float Matters);

/// <summary>
/// Looks for the best picture of the game. He tries what he would see a little farther to each side, nearer and farther off, and goes
/// where it is better: without haste, for he looks at where everybody will be by then.
/// </summary>
internal sealed class Cameraman
{
    /// <summary>Seconds until he is there. Men who grow or shrink are noticed sooner than a picture that turns with play.</summary>
    private const float FollowTime = 0.47f, OpenTime = 0.45f, ZoomTime = 0.8f;
    private const float Foresight = 0.4f;
    /// <summary>So many units a second his wish may move, in steps from coarse to fine.</summary>
    private const float Pace = 120;
    private static readonly float[] Steps = [0.6f, 0.3f, 0.1f];
    /// <summary>A step nearer, as a share of what he sees, for one unit to the side.</summary>
    private const float Zoom = 0.03f;

    // What spoils a picture. Places in it count from -1 to 1.
    /// <summary>Men cut in two by an edge, above all by the lower one.</summary>
    private const float CutCosts = 5, CutBySide = 0.5f;
    private const float LeftOutCosts = 6, Edge = 0.8f, TopEdge = 0.76f;
    /// <summary>Everybody keeps the size one is used to.</summary>
    private const float SizeCosts = 60;
    /// <summary>Play, and most men, belong in the middle and a little below it: above them is the stand, below them only grass.</summary>
    private const float PlayCosts = 3.5f, AsideCosts = 1.5f, AboveCosts = 5, Best = -0.3f;
    /// <summary>No stand above the pitch.</summary>
    private const float OnlyGrassCosts = 12, BoardsBegin = 0.5f;
    /// <summary>Who is farther from play hardly counts.</summary>
    private const float Nearby = 30;
    private const float HalfBody = 0.9f;
    /// <summary>Half as wide as the word over a goal, and from the lower edge to its top.</summary>
    private const float WordWide = 0.3f, WordHigh = 0.48f;

    private readonly List<Vector3> men = new(22);
    private readonly List<Sight> sights = [];
    private Frame wish;
    private Glide middle, size;

    public Team[] Teams { get; set; } = [];
    /// <summary>Where the game is.</summary>
    public Vector3 Play { get; set; }
    /// <summary>Half the height of the picture he likes best.</summary>
    public float UsualSize { get; set; }
    /// <summary>How much farther than the pitch.</summary>
    public float LooksUp { get; set; }
    /// <summary>A word stands low in the middle of the picture.</summary>
    public bool LeavesRoomForWord { get; set; }

    /// <param name="shape">The picture's width by its height.</param>
    public Frame Film(ReadOnlySpan<Sight> belongs, float shape, bool begins, float dt)
    {
        sights.Clear();
        sights.AddRange(belongs);
        men.Clear();
        foreach (Team team in Teams)
            foreach (SoccerPlayer? player in team.Players)
                if (player.Alive() is { } man) men.Add(SoccerPlayer.PlaceOf(man, Foresight).Flat());

        if (begins)
        {
            wish = new Frame(Play, UsualSize).OnThePitch(LooksUp);
            for (int i = 0; i < 60; i++) Improve(shape, 1.5f);
            (middle, size) = (new(wish.Middle), new(new Vector3(MathF.Log(wish.Size), 0, 0)));
        }
        foreach (float step in Steps) Improve(shape, step * Pace * dt);
        float wanted = MathF.Log(wish.Size);
        return new Frame(middle.To(wish.Middle, FollowTime, dt), MathF.Exp(size.To(wanted, wanted > size.At.X ? OpenTime : ZoomTime, dt)));
    }

    private void Improve(float shape, float step)
    {
        Frame best = wish;
        float most = Worth(wish, shape);
        for (int sign = -1; sign <= 1; sign += 2)
        {
            Try(wish with { Middle = wish.Middle + new Vector3(step * sign, 0, 0) });
            Try(wish with { Middle = wish.Middle + new Vector3(0, 0, step * sign) });
            Try(wish with { Size = wish.Size * (1 + step * sign * Zoom) });
        }
        wish = best;

        void Try(Frame other)
        {
            other = other.OnThePitch(LooksUp);
            if (Worth(other, shape) is var worth && worth > most) (best, most) = (other, worth);
        }
    }

    private float Worth(Frame frame, float shape)
    {
        var eye = new Eye(frame.FromMainStand(), shape);
        float filled = 0.01f, cut = 0, leftOut = 0;
        Vector2 crowd = default;
        foreach (Vector3 feet in men)
        {
            Vector2 at = eye.Sees(feet);
            float tall = eye.Sees(feet + new Vector3(0, PitchMeasures.BodyHeight, 0)).Y - at.Y, wide = tall * HalfBody / PitchMeasures.BodyHeight / shape;
            float inside = Mathx.Clamp01((1 - MathF.Abs(at.X)) / (2 * wide) + 0.5f);
            float whole = Mathx.Clamp01((MathF.Min(at.Y + tall, 1) - MathF.Max(at.Y, -1)) / tall);
            if (inside * whole == 0) continue;
            float seen = inside * whole * tall * tall / (1 + Vector3.DistanceSquared(feet, Play) / (Nearby * Nearby));
            filled += seen;
            crowd += seen * new Vector2(at.X, at.Y + tall / 2);
            cut += inside * whole * (1 - whole + CutBySide * (1 - inside));
            if (!LeavesRoomForWord) continue;
            float behindWord = Mathx.Clamp01((WordWide + wide - MathF.Abs(at.X)) / (2 * wide));
            cut += behindWord * Mathx.Clamp01((WordHigh - 1 - at.Y) / tall) / 4;
        }
        foreach (Sight sight in sights)
        {
            Vector2 at = eye.Sees(sight.Point);
            leftOut += sight.Matters * (MathF.Max(0, MathF.Abs(at.X) - Edge) + MathF.Max(0, MathF.Max(-at.Y - Edge, at.Y - TopEdge)));
        }
        Vector2 aside = crowd / filled - new Vector2(0, Best), play = eye.Sees(Play) - new Vector2(0, Best);
        float boards = eye.Sees(frame.Middle with { Z = PitchMeasures.HalfWidth + PitchMeasures.BoardDistance }).Y;
        float strange = MathF.Log(frame.Size / UsualSize);
        return MathF.Log(filled) - PlayCosts * play.LengthSquared() - AsideCosts * aside.X * aside.X - AboveCosts * aside.Y * aside.Y
            - CutCosts * cut - LeftOutCosts * leftOut - SizeCosts * strange * strange - OnlyGrassCosts * Math.Clamp(boards - BoardsBegin, 0, 1);
    }

    /// <summary>Many points are looked at from one place.</summary>
    private readonly struct Eye(View view, float shape)
    {
        private readonly Vector3 place = view.Position, ahead = Vector3.Transform(Vector3.UnitZ, view.Rotation);
        private readonly Vector3 right = Vector3.Transform(Vector3.UnitX, view.Rotation) / shape, up = Vector3.Transform(Vector3.UnitY, view.Rotation);
        private readonly float half = MathF.Tan(view.FieldOfView * Mathx.Deg2Rad / 2);

        /// <returns>The edges of the picture are at -1 and 1.</returns>
        public Vector2 Sees(Vector3 point)
        {
            Vector3 way = point - place;
            return new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, up)) / (MathF.Max(1, Vector3.Dot(way, ahead)) * half);
        }
    }
}
