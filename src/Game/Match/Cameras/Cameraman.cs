using System.Numerics;
using System.Runtime.Intrinsics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Something that should be seen, how much it matters, and how far from the middle it may be; 1 is the edge of the picture.</summary>
internal readonly record struct Sight(Vector3 Point, float Matters, float Edge);

/// <summary>
/// Looks for the best picture of the game. He tries what he would see a little farther to each side, nearer and farther off, and goes
/// where it is better, also lower or higher: without haste, for he looks at where everybody will be by then.
/// </summary>
internal sealed class Cameraman
{
    /// <summary>Seconds until he is there. Men who grow or shrink are noticed sooner than a picture that turns with play.</summary>
    public const float FollowTime = 0.475f, PassTime = 0.42f, ShotTime = 0.36f;
    private const float OpenTime = 0.4f, ZoomTime = 1.1f, HeightTime = 1.1f;
    /// <summary>In a second he gets faster by so many units a second: more would be a jerk.</summary>
    public const float Hardest = 175, HardestAtLongPass = 230;
    /// <summary>He looks so many seconds ahead, for he comes later.</summary>
    public const float Foresight = 0.43f;
    /// <summary>So many units a second his wish may move, in steps from coarse to fine. PERF: one of them each frame.</summary>
    private const float Pace = 120;
    private static readonly float[] Steps = [1.2f, 0.6f, 0.2f];
    /// <summary>A step nearer, as a share of what he sees, for one unit to the side.</summary>
    private const float Zoom = 0.03f;

    // What spoils a picture. Places in it count from -1 to 1.
    /// <summary>Men cut in two by an edge, above all by the lower one.</summary>
    private const float CutCosts = 300, CutBySide = 0.4f;
    private const float LeftOutCosts = 10, TopEdge = 0.71f;
    /// <summary>Where play is, men keep the size one is used to; before a goal so much is to be seen that they would shrink first.</summary>
    private const float SizeCosts = 220, SizeCostsNearGoal = 300;
    /// <summary>And nobody wants to feel the camera go up and down.</summary>
    private const float HeightCosts = 6;
    /// <summary>
    /// Play belongs a little below the middle, until a goal must be seen, too. Farther up it would be small over a picture full of grass.
    /// </summary>
    private const float PlayCosts = 50, Best = -0.15f;
    /// <summary>
    /// Lawn far from everybody. Many small pieces of it are nothing, a large one is a hole in the picture; and the larger it seems, the
    /// smaller the men round it are. So much it costs where they are as much smaller than usual.
    /// </summary>
    private const float BareCosts = 550, BareCostsAt = 1.27f;
    private const int Rows = 5;
    private static readonly int Columns = Vector256<float>.Count;
    /// <summary>Where the lawn ends the eye finds something else.</summary>
    private const float LawnFades = 15;
    /// <summary>A piece of lawn is not more bare if nobody is for miles around.</summary>
    private const float Farthest = 2;
    /// <summary>
    /// A picture with fewer men than that shows nobody to play to, unless there is a goal. Who stands so far beyond its edge hardly counts.
    /// </summary>
    private const float Company = 13, LonelyCosts = 6, Beyond = 0.4f;
    private const float HalfBody = 0.9f;
    /// <summary>So far away nobody spoils a picture.</summary>
    private const float Nowhere = 1e6f;

    /// <summary>How high stick and buttons for thumbs reach, as a share of the picture, and what a man under them costs.</summary>
    private const float ThumbsHigh = 0.2f, UnderThumb = 0.1f;

    /// <summary>Men, eight at a time.</summary>
    private const int Most = 32;
    private readonly float[] menX = new float[Most], menZ = new float[Most];
    private int men;
    private readonly List<Sight> sights = [];
    /// <summary>Where the men are in the picture that is being judged; half its height is 1.</summary>
    private readonly float[] bodiesX = new float[Most], bodiesY = new float[Most];
    private Frame wish;
    private int frames;
    private Glide middle, size, height;

    public Team[] Teams { get; set; } = [];
    /// <summary>Where the game is.</summary>
    public Vector3 Play { get; set; }
    /// <summary>Half the height of the picture he likes best.</summary>
    public float UsualSize { get; set; }
    /// <summary>And of the largest one he takes, whatever it leaves out.</summary>
    public float LargestSize { get; set; }
    /// <summary>How high he likes to stand.</summary>
    public float UsualHeight { get; set; } = Frame.UsualHeight;
    /// <summary>How much farther than the pitch.</summary>
    public float LooksUp { get; set; }
    /// <summary>So far to the left and right the middle of his picture may lie.</summary>
    public float FarthestMiddle { get; set; }
    /// <summary>1: from there one crosses or shoots.</summary>
    public float NearGoal { get; set; }
    /// <summary>Seconds until he is there: whoever shoots does not wait for him.</summary>
    public float ComesIn { get; set; } = FollowTime;
    /// <summary>How hard he may start and stop.</summary>
    public float Push { get; set; } = Hardest;
    /// <summary>How far they reach into both lower corners, as a share of the picture's height; 0: there are none.</summary>
    public float ThumbsWide { get; set; }

    /// <param name="shape">The picture's width by its height.</param>
    public Frame Film(ReadOnlySpan<Sight> belongs, float shape, bool begins, float dt)
    {
        sights.Clear();
        sights.AddRange(belongs);
        men = 0;
        Array.Fill(menX, Nowhere);
        foreach (Team team in Teams)
            foreach (SoccerPlayer? player in team.Players)
            {
                if (player.Alive() is not { } man || men == Most) continue;
                Vector3 place = man.PlaceIn(Foresight);
                (menX[men], menZ[men++]) = (place.X, place.Z);
            }

        if (begins)
        {
            height = new(new Vector3(UsualHeight, 0, 0));
            wish = OnThePitch(new Frame(Play, UsualSize, UsualHeight));
            for (int i = 0; i < 60; i++) Improve(shape, 1.5f);
            for (int i = 0; i < 20; i++) ImproveHeight(shape, 1.5f);
            (middle, size, height) = (new(wish.Middle), new(new Vector3(MathF.Log(wish.Size), 0, 0)), new(new Vector3(wish.Height, 0, 0)));
        }
        if (frames % 4 == 3) ImproveHeight(shape, Pace * dt);
        Improve(shape, Steps[frames++ % Steps.Length] * Pace * dt);
        // Size and place come at different times, and on the way, too, the picture must not reach beyond the lawn.
        var now = new Frame(middle.At, MathF.Exp(size.At.X), height.At.X);
        float wanted = MathF.Log(MathF.Min(wish.Size, now.LargestHere));
        Vector3 goal = Allowed(now with { Middle = wish.Middle, Size = MathF.Max(wish.Size, now.Size) }).Middle;
        return new Frame(middle.To(goal, ComesIn, dt, Push),
            MathF.Exp(size.To(wanted, wanted > size.At.X ? OpenTime : ZoomTime, dt)), height.To(wish.Height, HeightTime, dt));
    }

    private float LowestWish => MathF.Min(Frame.Lowest, UsualHeight);

    /// <summary>From the height where he stands now, also while he comes up from lower down.</summary>
    private Frame Allowed(Frame frame) => frame.OnThePitch(LooksUp, MathF.Min(LowestWish, height.At.X), FarthestMiddle);

    private Frame OnThePitch(Frame frame) => Allowed(frame with { Size = MathF.Min(frame.Size, LargestSize) });

    /// <summary>From lower down one sees less grass and more of the stand. PERF: not in every frame.</summary>
    private void ImproveHeight(float shape, float step)
    {
        Frame best = wish.OnThePitch(LooksUp, LowestWish, FarthestMiddle);
        float most = WorthFromThere(best);
        for (int sign = -1; sign <= 1; sign += 2)
        {
            Frame other = (wish with { Height = wish.Height + step * sign }).OnThePitch(LooksUp, LowestWish, FarthestMiddle);
            if (WorthFromThere(other) is var worth && worth > most) (best, most) = (other, worth);
        }
        wish = best;

        float WorthFromThere(Frame frame)
        {
            float strange = MathF.Log(frame.Height / UsualHeight);
            return Worth(frame, shape) - HeightCosts * strange * strange;
        }
    }

    private void Improve(float shape, float step)
    {
        // He is there long before he has gone up or down.
        Frame best = OnThePitch(wish with { Height = height.At.X });
        float most = Worth(best, shape);
        // Each way for itself: while he must go to the side, he also has to go farther off.
        Go(new Vector3(step, 0, 0), 0);
        Go(new Vector3(0, 0, step), 0);
        Go(default, step * Zoom);
        wish = best with { Height = wish.Height };

        // Where it got better he goes on at once.
        void Go(Vector3 way, float zoom)
        {
            if (Try(way, zoom)) Try(way, zoom); else Try(-way, -zoom);
        }

        bool Try(Vector3 way, float zoom)
        {
            Frame other = OnThePitch(best with { Middle = best.Middle + way, Size = best.Size * (1 + zoom) });
            if (Worth(other, shape) is var worth && worth <= most) return false;
            (best, most) = (other, worth);
            return true;
        }
    }

    private float Worth(Frame frame, float shape)
    {
        var eye = new Eye(frame.FromMainStand(), shape);
        float leftOut = 0;
        Vector256<float> cut = default, company = default, one = Vector256<float>.One, half = one / 2, outside = Vector256.Create(1 + Beyond);
        for (int i = 0; i < men; i += Vector256<float>.Count)
        {
            (Vector256<float> x, Vector256<float> y, Vector256<float> scale) = eye.Sees(Vector256.Create(menX, i), Vector256.Create(menZ, i));
            Vector256<float> tall = scale * PitchMeasures.BodyHeight, wide = scale * (HalfBody / shape);
            (x * shape).CopyTo(bodiesX, i);
            (y + tall / 2).CopyTo(bodiesY, i);
            Vector256<float> inside = Share((one - Vector256.Abs(x)) / (wide * 2) + half);
            Vector256<float> whole = Share((Vector256.Min(y + tall, one) - Vector256.Max(y, -one)) / tall);
            cut += inside * whole * (one - whole + (one - inside) * CutBySide);
            company += Share((outside - Vector256.Abs(x)) / Beyond) * Share((outside - Vector256.Abs(y)) / Beyond);
            if (ThumbsWide > 0)
            {
                Vector256<float> inCorner = Share((Vector256.Abs(x) - Vector256.Create(1 - 2 * ThumbsWide / shape) + wide) / (wide * 2));
                cut += inCorner * whole * Share((Vector256.Create(2 * ThumbsHigh - 1) - y) / tall) * UnderThumb;
            }
        }
        foreach (Sight sight in sights)
        {
            Vector2 at = eye.Sees(sight.Point);
            leftOut += sight.Matters * (MathF.Max(0, MathF.Abs(at.X) - sight.Edge) + MathF.Max(0, MathF.Max(-at.Y - sight.Edge, at.Y - TopEdge)));
            if (ThumbsWide > 0)
                leftOut += sight.Matters * MathF.Max(0, MathF.Min(MathF.Abs(at.X) - 1 + 2 * ThumbsWide / shape, 2 * ThumbsHigh - 1 - at.Y));
        }
        Vector2 play = eye.Sees(Play, out float scaleOfPlay);
        float aside = (play - new Vector2(0, Best)).LengthSquared(), strange = MathF.Log(scaleOfPlay * UsualSize);
        float lonely = MathF.Max(0, Company - Vector256.Sum(company));
        float smallMen = 1 / (scaleOfPlay * UsualSize * BareCostsAt);
        return -BareCosts * smallMen * smallMen * smallMen * BareLawn(eye, shape)
            - (1 - NearGoal) * (PlayCosts * aside + LonelyCosts * lonely * lonely)
            - CutCosts * Vector256.Sum(cut) - LeftOutCosts * leftOut
            - Mathx.Lerp(SizeCosts, SizeCostsNearGoal, NearGoal) * strange * strange;
    }

    private static Vector256<float> Share(Vector256<float> number) => Vector256.Min(Vector256.Max(number, default), Vector256<float>.One);

    /// <remarks>PERF: a row of the picture at once; this is most of the cameraman's work.</remarks>
    private float BareLawn(in Eye eye, float shape)
    {
        Vector256<float> x = (Vector256<float>.Indices * 2 + Vector256<float>.One) / Columns - Vector256<float>.One, bare = default;
        for (int row = 0; row < Rows; row++)
        {
            float y = (row * 2 + 1f) / Rows - 1;
            (Vector256<float> groundX, Vector256<float> groundZ) = eye.GroundAt(x, y);
            // On television's side nothing is to be seen beyond the lawn.
            Vector256<float> toBoards =
                Vector256.Min(Vector256.Create(PitchMeasures.HalfLength + PitchMeasures.BoardDistance) - Vector256.Abs(groundX),
                Vector256.Create(PitchMeasures.HalfWidth + PitchMeasures.BoardDistance) - Vector256.Max(groundZ, default));
            Vector256<float> lawn = Vector256.Min(Vector256.Max(toBoards / LawnFades, default), Vector256<float>.One),
                nearest = ToNearest(x * shape, y);
            bare += lawn * nearest * nearest * nearest;
        }
        return Vector256.Sum(bare) / (Columns * Rows);
    }

    private Vector256<float> ToNearest(Vector256<float> x, float y)
    {
        Vector256<float> nearest = Vector256.Create(Farthest * Farthest);
        for (int i = 0; i < men; i++)
        {
            Vector256<float> across = Vector256.Create(bodiesX[i]) - x;
            float up = bodiesY[i] - y;
            nearest = Vector256.Min(nearest, across * across + Vector256.Create(up * up));
        }
        return Vector256.Sqrt(nearest);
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

        /// <returns>The same for eight places on the ground.</returns>
        public (Vector256<float> X, Vector256<float> Y, Vector256<float> Scale) Sees(Vector256<float> x, Vector256<float> z)
        {
            Vector256<float> wayX = x - Vector256.Create(place.X), wayZ = z - Vector256.Create(place.Z);
            float down = -place.Y;
            Vector256<float> scale = Vector256<float>.One / (Vector256.Max(Vector256<float>.One, Along(ahead)) * half);
            return (Along(right) / shape * scale, Along(up) * scale, scale);

            Vector256<float> Along(Vector3 axis) => wayX * axis.X + wayZ * axis.Z + Vector256.Create(down * axis.Y);
        }

        /// <returns>What is seen in eight places of a row, if it is the ground, as x and z; above the horizon somewhere beyond everything.</returns>
        public (Vector256<float> X, Vector256<float> Z) GroundAt(Vector256<float> x, float y)
        {
            Vector3 row = ahead + up * (y * half), aside = right * (shape * half);
            Vector256<float> far = Vector256.Create(place.Y) / Vector256.Min(x * aside.Y + Vector256.Create(row.Y), Vector256.Create(-0.001f));
            return (Vector256.Create(place.X) - (x * aside.X + Vector256.Create(row.X)) * far,
                Vector256.Create(place.Z) - (x * aside.Z + Vector256.Create(row.Z)) * far);
        }
    }
}
