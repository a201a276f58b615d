using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>A picture of the pitch from the main stand: its middle on the grass, and half its height there.</summary>
internal readonly record struct Frame(Vector3 Middle, float Size)
{
    private const float Away = MainStand.Away, Height = MainStand.Height;
    /// <summary>Nearer than this there is nothing.</summary>
    private const float LawnEnds = -81;
    private const float Boards = PitchMeasures.HalfWidth + PitchMeasures.BoardDistance, EndBoards = PitchMeasures.HalfLength + PitchMeasures.BoardDistance;
    /// <summary>
    /// Here the foot of the far boards is usually seen; 1 is the upper edge. Benches and boards are a strip above the lawn, and score and hints
    /// lie on the crowd above them: two texts through each other can't be read.
    /// </summary>
    private const float UsualFoot = 0.6f;
    /// <summary>And no lower than here if all play is far away: it is in the middle of the picture then, with a high stand behind it.</summary>
    private const float LowestFoot = 0.235f;
    /// <summary>Here the nearest man who belongs into the picture has his feet: below him there would only be bare lawn.</summary>
    private const float Feet = -0.84f;
    /// <summary>Of the largest picture: in one of this size men are still large.</summary>
    private const float Comfortable = 0.57f;
    /// <summary>From the middle of the picture to its edges: so far away may be what matters, below score and hints.</summary>
    private static readonly Vector2 Low = new(-0.88f, -0.88f), High = new(0.88f, 0.78f);

    /// <summary>Of the one that shows the lawn from the far boards down to there, on this side of the pitch.</summary>
    public static float SizeDownTo(float low, float largest)
    {
        float size = largest;
        for (int i = 0; i < 4; i++)
        {
            var frame = new Frame(default, size);
            size = MathF.Min(largest, size * (Boards - low) / (frame.ShowsAt(-1, 0) - frame.ShowsAt(UsualFoot, 0)));
        }
        return size;
    }

    /// <param name="nearest">Where, across the pitch, the nearest man is who belongs into it.</param>
    public static Frame Of(float x, float nearest, float size) => new(new Vector3(x, 0, new Frame(default, size).MiddleFor(nearest)), size);

    /// <summary>Moved up or down to where it shows most of play.</summary>
    /// <param name="nearest">Where, across the pitch, the nearest man is who belongs into it.</param>
    public Frame DownTo(float nearest) => Lowered(Middle.Z - MiddleFor(nearest));

    /// <summary>Whatever flies above, most of it stays lawn.</summary>
    public Frame MostlyLawn()
    {
        float turn = MathF.Abs(MainStand.Turn(Middle.X)) * Mathx.Deg2Rad;
        // Turned towards a goal it also looks at the boards behind that.
        float toBoards = MathF.Min((Boards - Middle.Z) / MathF.Cos(turn), (EndBoards - MathF.Abs(Middle.X)) / MathF.Max(MathF.Sin(turn), 0.01f));
        return Lowered(MathF.Max(0, -ShowsAt(LowestFoot, 0) - toBoards) * MathF.Cos(turn));
    }

    private float MiddleFor(float nearest) =>
        Math.Clamp(ShowsAt(Feet, nearest), ShowsAt(UsualFoot, Boards), ShowsAt(LowestFoot, Boards));

    /// <summary>Where it is turned, down in the picture is not straight across the pitch.</summary>
    private Frame Lowered(float way) =>
        this with { Middle = Middle - new Vector3(MathF.Tan(MainStand.Turn(Middle.X) * Mathx.Deg2Rad), 0, 1) * way };

    /// <summary>Nothing is seen on this side of the lawn.</summary>
    public Frame OnTheLawn() => Lowered(MathF.Min(0, Middle.Z - ShowsAt(-1, LawnEnds) - CornerReaches));

    /// <summary>Turned, one of its lower corners reaches farther.</summary>
    private float CornerReaches => 1.7f * MathF.Sin(MathF.Abs(MainStand.Turn(Middle.X)) * Mathx.Deg2Rad) * Size;

    /// <summary>Where its middle lies if a place on the grass is seen so high in it.</summary>
    private float ShowsAt(float high, float z)
    {
        float far = Away * Away + Height * Height, seen = high * Size;
        return z - seen * far / (MathF.Sqrt(far) * Height - seen * Away);
    }

    /// <summary>Moved and widened just so far that these places are in it. Where they are too far apart the first ones count.</summary>
    /// <param name="musts">
    /// For those after them it does not get larger than is comfortable; and who does not fit then does not draw it aside: there would only be the
    /// bare lawn on the way to him.
    /// </param>
    /// <param name="shape">Its width by its height.</param>
    /// <param name="largest">It does not get larger.</param>
    /// <param name="thumbs">So much of its half is hidden at the lower edge.</param>
    /// <param name="afar">So far behind the middle of the pitch play is, where men are smaller.</param>
    public Frame With(ReadOnlySpan<Vector3> places, int musts, float shape, float largest, float thumbs, float afar)
    {
        Sight sight = new(this, shape);
        Vector2 low = Low + new Vector2(0, thumbs), room = High - low, most = room * largest / Size;
        Vector2 from = sight.Of(places[0]), to = from;
        for (int i = 0; i < places.Length; i++)
        {
            if (i == musts) most = Vector2.Max(room, most * Comfortable * Away / (Away + afar));
            Vector2 at = sight.Of(places[i]);
            if (i >= musts && !Fits(at)) continue;
            (from, to) = (Vector2.Min(from, Vector2.Max(at, to - most)), Vector2.Max(to, Vector2.Min(at, from + most)));
        }
        Vector2 needs = (to - from) / room;
        float wider = MathF.Max(1, MathF.Max(needs.X, needs.Y));
        Vector2 way = Vector2.Min(Vector2.Max(default, to - High * wider), from - low * wider) * Size;
        Vector3 move = Vector3.Transform(new(way.X * shape, 0, way.Y * Away / Height), Mathx.Turn(MainStand.Turn(Middle.X)));
        return new Frame(Middle + move, Size * wider);

        bool Fits(Vector2 at)
        {
            Vector2 needed = Vector2.Max(to, at) - Vector2.Min(from, at);
            return needed.X <= most.X && needed.Y <= most.Y;
        }
    }

    public View FromMainStand()
    {
        Vector3 eye = Middle + Vector3.Transform(new Vector3(0, Height, -Away), Mathx.Turn(MainStand.Turn(Middle.X)));
        Vector3 way = Middle - eye;
        return new View(eye, Mathx.LookRotation(way), 2 * Mathx.Rad2Deg * MathF.Atan(Size / way.Length())) { Distance = way.Length() };
    }

    /// <summary>Where places are seen in it: its edges are at -1 and 1.</summary>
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
