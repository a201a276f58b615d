using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>A picture of the pitch seen from the main stand: its centre on the grass, and half its height there.</summary>
/// <param name="Height">The camera's height above the lawn.</param>
internal readonly record struct Frame(Vector3 Middle, float Size, float Height)
{
    private const float Away = MainStand.Away;
    /// <summary>There is nothing to see on this side of this line.</summary>
    private const float LawnEnds = -81;
    private const float Boards = PitchMeasures.HalfWidth + PitchMeasures.BoardDistance, EndBoards = PitchMeasures.HalfLength + PitchMeasures.BoardDistance;
    // Heights in the picture: 1 is the upper edge, -1 the lower one.
    // The far boards normally stand here. Benches and boards are a strip above the lawn, and score and hints are over the crowd above them.
    private const float UsualFoot = 0.6f;
    private const float LowestFoot = 0.06f; // the same if all play is far away: then the stand fills the upper half
    private const float Feet = -0.84f; // feet of the nearest player who should be visible: below him there is only empty lawn
    // Everything important stays inside this area, below score and hints.
    private static readonly Vector2 Low = new(-0.88f, -0.88f), High = new(0.88f, 0.78f);

    /// <summary>Size of a picture that shows the lawn from the far boards down to this line on the near side.</summary>
    public static float SizeDownTo(float low, float largest)
    {
        float size = largest;
        for (int i = 0; i < 4; i++)
        {
            var frame = new Frame(default, size, MainStand.Height);
            size = MathF.Min(largest, size * (Boards - low) / (frame.ShowsAt(-1, 0) - frame.ShowsAt(UsualFoot, 0)));
        }
        return size;
    }

    /// <param name="nearest">z of the nearest player who should be visible.</param>
    public static Frame Of(float x, float nearest, float size, float height) =>
        new(new Vector3(x, 0, new Frame(default, size, height).MiddleFor(nearest)), size, height);

    /// <summary>Moves the picture up or down to show as much of the play as possible.</summary>
    /// <param name="nearest">z of the nearest player who should be visible.</param>
    public Frame DownTo(float nearest) => Lowered(Middle.Z - MiddleFor(nearest));

    /// <summary>Keeps most of the picture on the lawn, however high the ball flies.</summary>
    public Frame MostlyLawn()
    {
        float turn = MathF.Abs(MainStand.Turn(Middle.X)) * Mathx.Deg2Rad;
        // Turned towards a goal, the camera also sees the boards behind it.
        float toBoards = MathF.Min((Boards - Middle.Z) / MathF.Cos(turn), (EndBoards - MathF.Abs(Middle.X)) / MathF.Max(MathF.Sin(turn), 0.01f));
        return Lowered(MathF.Max(0, -ShowsAt(LowestFoot, 0) - toBoards) * MathF.Cos(turn));
    }

    private float MiddleFor(float nearest) =>
        Math.Clamp(ShowsAt(Feet, nearest), ShowsAt(UsualFoot, Boards), ShowsAt(LowestFoot, Boards));

    /// <summary>Moves the picture down. If the camera is turned, that isn't straight across the pitch.</summary>
    private Frame Lowered(float way) =>
        this with { Middle = Middle - new Vector3(MathF.Tan(MainStand.Turn(Middle.X) * Mathx.Deg2Rad), 0, 1) * way };

    /// <summary>Keeps the lower edge on the lawn.</summary>
    public Frame OnTheLawn()
    {
        const float halfWide = 1.7f; // of the picture, relative to its size
        // If the camera is turned, the middle of the edge is nearer to the lawn, but one of the corners reaches farther out.
        (float sin, float cos) = MathF.SinCos(MathF.Abs(MainStand.Turn(Middle.X)) * Mathx.Deg2Rad);
        float lowest = Middle.Z - ShowsAt(-1, 0) * cos - halfWide * Size * sin;
        return Lowered(MathF.Min(0, lowest - LawnEnds));
    }

    /// <summary>The z of the centre if this z appears at this height of the picture.</summary>
    private float ShowsAt(float high, float z)
    {
        const float horizon = 0.9f; // share of the camera's height; there is no lawn above it
        float far = Away * Away + Height * Height, seen = MathF.Min(high * Size, Height * horizon);
        return z - seen * far / (MathF.Sqrt(far) * Height - seen * Away);
    }

    /// <summary>A place that should be visible.</summary>
    /// <param name="Worth">
    /// How large the picture may get for it, as a share of the largest one. 1: it must be visible. If something else doesn't fit then, it doesn't move
    /// the picture, because that would only show empty lawn.
    /// </param>
    public readonly record struct Wanted(Vector3 Place, float Worth);

    /// <summary>Moves and widens the picture just enough to contain these places. If they are too far apart, the first ones take priority.</summary>
    /// <param name="shape">Width of the picture divided by its height.</param>
    /// <param name="largest">Maximum size.</param>
    /// <param name="thumbs">Share of half the picture that touch controls hide at the bottom.</param>
    /// <param name="afar">How far play is beyond the middle of the pitch, where players look smaller.</param>
    public Frame With(ReadOnlySpan<Wanted> places, float shape, float largest, float thumbs, float afar)
    {
        Sight sight = new(this, shape);
        Vector2 low = Low + new Vector2(0, thumbs), room = High - low;
        Vector2 from = sight.Of(places[0].Place), to = from;
        foreach ((Vector3 place, float worth) in places)
        {
            Vector2 most = room * largest / Size, at = sight.Of(place);
            if (worth < 1) most = Vector2.Max(room, most * worth * Away / (Away + afar));
            if (worth < 1 && !Fits(at, most)) continue;
            (from, to) = (Vector2.Min(from, Vector2.Max(at, to - most)), Vector2.Max(to, Vector2.Min(at, from + most)));
        }
        Vector2 needs = (to - from) / room;
        float wider = MathF.Max(1, MathF.Max(needs.X, needs.Y));
        Vector2 way = Vector2.Min(Vector2.Max(default, to - High * wider), from - low * wider);
        // Play is nearer than the middle of the picture, so it moves more, also because the camera turns. It mustn't leave on the other side.
        Frame moved = Moved(way, shape);
        float before = sight.Of(places[0].Place).X, after = new Sight(moved, shape).Of(places[0].Place).X;
        if (MathF.Abs(after) > wider && (before - after) * way.X > 0)
            moved = Moved(way with { X = way.X * MathF.Min(1, way.X / (before - after)) }, shape);
        return moved with { Size = Size * wider };

        bool Fits(Vector2 at, Vector2 most)
        {
            Vector2 needed = Vector2.Max(to, at) - Vector2.Min(from, at);
            return needed.X <= most.X && needed.Y <= most.Y;
        }
    }

    /// <summary>
    /// Never looks far beyond the goals, where the camera would turn back, nor at what lies before the lawn: the nearer a place, the shorter the way to it
    /// really is.
    /// </summary>
    /// <param name="way">In halves of the picture.</param>
    private Frame Moved(Vector2 way, float shape)
    {
        const float farthest = 108; // x
        float up = MathF.Max(way.Y * Size * Away / Height, MathF.Min(0, ShowsAt(-1, LawnEnds) - Middle.Z));
        Vector3 to = Middle + Vector3.Transform(new(way.X * Size * shape, 0, up), Mathx.Turn(MainStand.Turn(Middle.X)));
        return this with { Middle = to with { X = Math.Clamp(to.X, -farthest, farthest) } };
    }

    public View FromMainStand()
    {
        Vector3 eye = Middle + Vector3.Transform(new Vector3(0, Height, -Away), Mathx.Turn(MainStand.Turn(Middle.X)));
        Vector3 way = Middle - eye;
        return new View(eye, Mathx.LookRotation(way), 2 * Mathx.Rad2Deg * MathF.Atan(Size / way.Length())) { Distance = way.Length() };
    }

    /// <summary>Converts places on the pitch to places in the picture, whose edges are at -1 and 1.</summary>
    public readonly struct Sight
    {
        private readonly Vector3 eye, right, up, ahead;

        public Sight(Frame frame, float shape)
        {
            View view = frame.FromMainStand();
            float half = MathF.Tan(view.FieldOfView * Mathx.Deg2Rad / 2);
            eye = view.Position;
            right = Vector3.Transform(Vector3.UnitX, view.Rotation) / (half * shape);
            up = Vector3.Transform(Vector3.UnitY, view.Rotation) / half;
            ahead = Vector3.Transform(Vector3.UnitZ, view.Rotation);
        }

        public Vector2 Of(Vector3 place)
        {
            Vector3 way = place - eye;
            return new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, up)) / Vector3.Dot(way, ahead);
        }
    }
}
