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
    private const float FollowTime = 0.48f, ShotTime = 0.38f, OpenTime = 0.33f, ZoomTime = 0.8f;
    private const float Foresight = 0.43f;
    /// <summary>So many units a second his wish may move, in steps from coarse to fine. PERF: one of them each frame.</summary>
    private const float Pace = 120;
    private static readonly float[] Steps = [1.2f, 0.6f, 0.2f];
    /// <summary>A step nearer, as a share of what he sees, for one unit to the side.</summary>
    private const float Zoom = 0.03f;

    // What spoils a picture. Places in it count from -1 to 1.
    /// <summary>Men cut in two by an edge, above all by the lower one.</summary>
    private const float CutCosts = 28, CutBySide = 0.4f;
    private const float LeftOutCosts = 6, Edge = 0.6f, TopEdge = 0.74f;
    /// <summary>Where play is, men keep the size one is used to.</summary>
    private const float SizeCosts = 70;
    /// <summary>Play belongs in the middle and a little below it: above it is the stand, below it only grass.</summary>
    private const float PlayCosts = 5, Best = -0.1f;
    /// <summary>Lawn far from everybody. Many small pieces of it are nothing, a large one is a hole in the picture.</summary>
    private const float BareCosts = 45;
    private const int Columns = 8, Rows = 5;
    /// <summary>Where the lawn ends the eye finds something else.</summary>
    private const float LawnFades = 15;
    /// <summary>A piece of lawn is not more bare if nobody is for miles around.</summary>
    private const float Farthest = 2;
    private const float HalfBody = 0.9f;
    /// <summary>Half as wide as the word over a goal, and from the lower edge to its top.</summary>
    private const float WordWide = 0.3f, WordHigh = 0.48f;

    /// <summary>Men; a whole number of registers.</summary>
    private const int Most = 32;
    private readonly List<Vector3> men = new(Most);
    private readonly List<Sight> sights = [];
    /// <summary>Where the men are in the picture that is being judged; half its height is 1.</summary>
    private readonly float[] bodiesX = new float[Most], bodiesY = new float[Most];
    private Frame wish;
    private int frames;
    private Glide middle, size;

    public Team[] Teams { get; set; } = [];
    /// <summary>Where the game is.</summary>
    public Vector3 Play { get; set; }
    /// <summary>Half the height of the picture he likes best.</summary>
    public float UsualSize { get; set; }
    /// <summary>How much farther than the pitch.</summary>
    public float LooksUp { get; set; }
    /// <summary>Whoever shoots does not wait for him.</summary>
    public bool FollowsShot { get; set; }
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
        Array.Fill(bodiesX, float.PositiveInfinity); // nobody is where no man has been put

        if (begins)
        {
            wish = new Frame(Play, UsualSize).OnThePitch(LooksUp);
            for (int i = 0; i < 60; i++) Improve(shape, 1.5f);
            (middle, size) = (new(wish.Middle), new(new Vector3(MathF.Log(wish.Size), 0, 0)));
        }
        Improve(shape, Steps[frames++ % Steps.Length] * Pace * dt);
        float wanted = MathF.Log(wish.Size);
        return new Frame(middle.To(wish.Middle, FollowsShot ? ShotTime : FollowTime, dt), MathF.Exp(size.To(wanted, wanted > size.At.X ? OpenTime : ZoomTime, dt)));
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
        float cut = 0, leftOut = 0;
        for (int i = 0; i < men.Count; i++)
        {
            Vector3 feet = men[i];
            Vector2 at = eye.Sees(feet, out float scale);
            float tall = PitchMeasures.BodyHeight * scale, wide = tall * HalfBody / PitchMeasures.BodyHeight / shape;
            (bodiesX[i], bodiesY[i]) = (at.X * shape, at.Y + tall / 2);
            float inside = Mathx.Clamp01((1 - MathF.Abs(at.X)) / (2 * wide) + 0.5f);
            float whole = Mathx.Clamp01((MathF.Min(at.Y + tall, 1) - MathF.Max(at.Y, -1)) / tall);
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
        float aside = (eye.Sees(Play, out float scaleOfPlay) - new Vector2(0, Best)).LengthSquared(), strange = MathF.Log(scaleOfPlay * UsualSize);
        return -BareCosts * BareLawn(eye, shape) - PlayCosts * aside - CutCosts * cut - LeftOutCosts * leftOut
            - SizeCosts * strange * strange;
    }

    private float BareLawn(in Eye eye, float shape)
    {
        float bare = 0;
        for (int i = 0; i < Columns * Rows; i++)
        {
            var at = new Vector2((i % Columns * 2 + 1f) / Columns - 1, (i / Columns * 2 + 1f) / Rows - 1);
            Vector3 ground = eye.GroundAt(at);
            ground.Z = MathF.Max(0, ground.Z); // on television's side nothing is to be seen beyond the lawn
            float lawn = Mathx.Clamp01(PitchMeasures.ToBoards(ground) / LawnFades);
            if (lawn == 0) continue;
            float nearest = ToNearest(at.X * shape, at.Y);
            bare += lawn * nearest * nearest * nearest;
        }
        return bare / (Columns * Rows);
    }

    /// <summary>PERF: eight men at once; this is most of the cameraman's work.</summary>
    private float ToNearest(float x, float y)
    {
        var nearest = new Vector<float>(Farthest * Farthest);
        for (int i = 0; i < men.Count; i += Vector<float>.Count)
        {
            Vector<float> across = new Vector<float>(bodiesX, i) - new Vector<float>(x), up = new Vector<float>(bodiesY, i) - new Vector<float>(y);
            nearest = Vector.Min(nearest, across * across + up * up);
        }
        float least = nearest[0];
        for (int i = 1; i < Vector<float>.Count; i++) least = MathF.Min(least, nearest[i]);
        return MathF.Sqrt(least);
    }

    /// <summary>Many points are looked at from one place.</summary>
    private readonly struct Eye(View view, float shape)
    {
        private readonly Vector3 place = view.Position, ahead = Vector3.Transform(Vector3.UnitZ, view.Rotation);
        private readonly Vector3 right = Vector3.Transform(Vector3.UnitX, view.Rotation), up = Vector3.Transform(Vector3.UnitY, view.Rotation);
        private readonly float half = MathF.Tan(view.FieldOfView * Mathx.Deg2Rad / 2);

        /// <returns>The edges of the picture are at -1 and 1.</returns>
        public Vector2 Sees(Vector3 point) => Sees(point, out _);

        /// <param name="scale">How high one unit is there.</param>
        public Vector2 Sees(Vector3 point, out float scale)
        {
            Vector3 way = point - place;
            scale = 1 / (MathF.Max(1, Vector3.Dot(way, ahead)) * half);
            return new Vector2(Vector3.Dot(way, right) / shape, Vector3.Dot(way, up)) * scale;
        }

        /// <returns>What is seen there, if it is the ground; above the horizon somewhere beyond everything.</returns>
        public Vector3 GroundAt(Vector2 seen)
        {
            Vector3 way = ahead + (right * (seen.X * shape) + up * seen.Y) * half;
            return place - way * (place.Y / MathF.Min(way.Y, -0.001f));
        }
    }
}
