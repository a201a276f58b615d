using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Turns and zooms the television camera a little, within the picture that play asks for, until men fill as much of it as they can and
/// the lower edge cuts none. Like a man behind a camera he sees where the picture gets better from here, and goes there without haste.
/// </summary>
internal sealed class Cameraman
{
    private const float HalfBody = 0.9f;
    /// <summary>So much of the whole picture's height he leaves at least.</summary>
    private const float Closest = 0.55f;
    /// <summary>Of the room he has, so much he may cross in a second.</summary>
    private const float Haste = 2, ShowTime = 0.35f;
    /// <summary>He comes so much later than he wants to, and so he looks where men will be by then.</summary>
    private const float Foresight = 0.3f;
    /// <summary>What a man cut in two costs, a point left out that belongs in the picture, and a man at the ball who is too large.</summary>
    private const float CutCosts = 3, LeftOutCosts = 17, TooLargeCosts = 1500;
    /// <summary>What it costs that men stand at one side of the picture, or above empty grass. A little below the middle they stand best.</summary>
    private const float AsideCosts = 1, AboveCosts = 2, Best = -0.15f;
    /// <summary>A share of the picture's height: beyond it nobody looks better.</summary>
    private const float LargeEnough = 0.155f;
    /// <summary>So far from the middle may be what must be seen. At the top are score and clock.</summary>
    private const float Edge = 0.9f, TopEdge = 0.78f, BallEdge = 0.74f;

    /// <summary>Half as wide as that word, and from the lower edge to its top; a picture is 2 high.</summary>
    private const float WordWide = 0.3f, WordHigh = 0.48f;

    /// <summary>In the whole picture, whose edges are at -1 and 1.</summary>
    private readonly record struct Man(float X, float Feet, float Head, float HalfWidth);

    private readonly List<Man> men = new(22);
    private readonly Run[] runs = new Run[22];
    private readonly List<Vector2> wanted = [];
    private float atBall;
    /// <summary>Where his picture lies in the whole one: x and y from edge (-1) to edge (1), z is its size.</summary>
    private Vector3 aim;
    private Glide shown;

    public Team[] Teams { get; set; } = [];
    /// <summary>A word stands low in the middle of the picture.</summary>
    public bool LeavesRoomForWord { get; set; }

    /// <param name="half">Tangents of half the angles of the whole picture.</param>
    /// <param name="belongs">What must not be left out; first of all where the ball will be in a moment.</param>
    public (Quaternion Rotation, float HalfTangent) Hold(
        Vector3 eye, Quaternion rotation, Vector2 half, ReadOnlySpan<Vector3> belongs, bool begins, float dt)
    {
        Look(eye, rotation, half, belongs, begins ? 0 : dt);
        if (begins)
        {
            aim = new Vector3(0, 0, 0.9f);
            for (int i = 0; i < 60; i++) Improve(0.08f);
            shown = new(aim);
        }
        Improve(Haste * dt);
        Vector3 now = shown.To(WithBall(aim), ShowTime, dt);
        now.Z = MathF.Min(1, now.Z);
        Vector2 middle = new Vector2(now.X, now.Y) * (1 - now.Z) * half;
        return (Mathx.LookRotation(Vector3.Transform(new Vector3(middle, 1), rotation)), half.Y * now.Z);
    }

    private void Look(Vector3 eye, Quaternion rotation, Vector2 half, ReadOnlySpan<Vector3> belongs, float dt)
    {
        Quaternion back = Quaternion.Inverse(rotation);
        wanted.Clear();
        foreach (Vector3 point in belongs) wanted.Add(Seen(point));
        men.Clear();
        atBall = 0;
        float nearest = float.MaxValue;
        int i = 0;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? player in team.Players)
            {
                ref Run run = ref runs[i++ % runs.Length];
                if (player.Alive() is not { } man) continue;
                Vector2 feet = Seen(man.Position.Flat()), head = Seen(man.Position.Flat() + new Vector3(0, PitchMeasures.BodyHeight, 0));
                float tall = head.Y - feet.Y, away = Vector3.Distance(man.Position, belongs[0]);
                if (away < nearest) (nearest, atBall) = (away, tall / 2);
                feet = run.Follow(feet, dt);
                if (MathF.Abs(feet.X) < 1.1f && feet.Y + tall > -1 && feet.Y < 1)
                    men.Add(new Man(feet.X, feet.Y, feet.Y + tall, tall * HalfBody / PitchMeasures.BodyHeight * half.Y / half.X));
            }

        Vector2 Seen(Vector3 point)
        {
            Vector3 p = Vector3.Transform(point - eye, back);
            return new Vector2(p.X, p.Y) / (MathF.Max(p.Z, 1) * half);
        }
    }

    /// <summary>One step up, down, to a side, nearer or farther: whichever helps most.</summary>
    private void Improve(float step)
    {
        Vector3 best = aim;
        float most = Worth(aim);
        Try(new(step, 0, 0));
        Try(new(0, step, 0));
        Try(new(0, 0, step * 0.3f));
        aim = best;

        void Try(Vector3 way)
        {
            for (int sign = -1; sign <= 1; sign += 2)
            {
                Vector3 other = Vector3.Clamp(aim + way * sign, new(-1, -1, Closest), Vector3.One);
                if (Worth(other) is var worth && worth > most) (best, most) = (other, worth);
            }
        }
    }

    private float Worth(Vector3 picture)
    {
        Vector2 sum = default;
        float size = picture.Z, filled = 0.01f, cut = 0, tooLarge = MathF.Max(0, atBall / size - LargeEnough), leftOut = 0;
        Vector2 middle = new Vector2(picture.X, picture.Y) * (1 - size), low = middle - new Vector2(size), high = middle + new Vector2(size);
        foreach (Man man in men)
        {
            float inside = Mathx.Clamp01(MathF.Min(man.X - low.X, high.X - man.X) / (2 * man.HalfWidth) + 0.5f);
            float whole = Mathx.Clamp01((MathF.Min(man.Head, high.Y) - MathF.Max(man.Feet, low.Y)) / (man.Head - man.Feet));
            float tall = MathF.Min((man.Head - man.Feet) / (2 * size), LargeEnough);
            float seen = inside * whole * tall * tall;
            filled += seen;
            sum += seen * new Vector2(man.X, (man.Feet + man.Head) / 2);
            cut += inside * whole * (1 - whole);
            if (!LeavesRoomForWord) continue;
            float across = (size * WordWide + man.HalfWidth - MathF.Abs(man.X - middle.X)) / (2 * man.HalfWidth);
            cut += Mathx.Clamp01(across) * Mathx.Clamp01((low.Y + size * WordHigh - man.Feet) / (man.Head - man.Feet)) / 4;
        }
        foreach (Vector2 point in wanted)
        {
            Vector2 away = point - middle;
            leftOut += MathF.Max(0, MathF.Abs(away.X) - size * Edge) + MathF.Max(0, MathF.Max(-away.Y - size * Edge, away.Y - size * TopEdge));
        }
        Vector2 aside = (sum / filled - middle) / size - new Vector2(0, Best);
        return MathF.Log(filled) - AsideCosts * aside.X * aside.X - AboveCosts * aside.Y * aside.Y
            - CutCosts * cut - TooLargeCosts * tooLarge * tooLarge - LeftOutCosts * leftOut;
    }

    /// <summary>After the ball he turns at once.</summary>
    private Vector3 WithBall(Vector3 picture)
    {
        float room = 1 - picture.Z;
        if (room < 0.02f) return picture;
        Vector2 now = new(picture.X, picture.Y), toBall = wanted[0] - now * room, reach = new(picture.Z * BallEdge);
        now = Vector2.Clamp(now + (toBall - Vector2.Clamp(toBall, -reach, reach)) / room, -Vector2.One, Vector2.One);
        return new Vector3(now, picture.Z);
    }

    /// <summary>How somebody moves through the picture, because he runs or because it turns.</summary>
    private struct Run
    {
        private const float Settles = 0.1f, Jump = 4;
        private Vector2 at, speed;

        /// <returns>Where he will be in a moment.</returns>
        public Vector2 Follow(Vector2 now, float dt)
        {
            Vector2 moved = dt > 0 ? (now - at) / dt : default;
            at = now;
            speed = dt <= 0 || moved.Length() > Jump ? default : Vector2.Lerp(speed, moved, MathF.Min(1, dt / Settles));
            return now + speed * Foresight;
        }
    }
}
