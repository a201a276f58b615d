using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>The ring below a ball that nobody has or sees, and the place where a kicked one will come down.</summary>
internal sealed class BallMarks
{
    /// <summary>Seconds that a ball must be free: at a short pass a ring would only flash up. Then it comes, parts a second.</summary>
    private const float Calm = 0.25f, Comes = 5;
    /// <summary>How much of a ring of the usual size is seen; of a wide one less, or it would lie over everything.</summary>
    private const float Aimed = 0.9f;
    /// <summary>From so high the ball is looked for where it will come down, until it is so low: that is shown, whoever has kicked it.</summary>
    private const float High = 1.8f, Low = 0.8f;
    private const float TargetSize = 2;
    /// <summary>
    /// Behind somebody's back the ring gets so much larger that it is seen on both sides of him. It comes at once, parts a second, and stays a
    /// moment, in seconds: a ball that rolls past several men would make it flicker.
    /// </summary>
    private const float Wider = 1.6f, Widens = 14, Narrows = 5, Stays = 0.1f;
    public const float LandingSize = 4.4f;
    /// <summary>Of its size, for an aim: it stays seen from nearby, and no wider than the goal from far off.</summary>
    private const float Surest = 0.6f, Widest = 2 * PitchMeasures.GoalHalfWidth / LandingSize;

    /// <summary>The ring, where a pass goes, and where the ball comes down.</summary>
    private readonly SpriteRenderer koliesko, target, ballTargetMarker;
    /// <summary>In the goal along which arrows or stick lead the aim: at its near and at its far side.</summary>
    private readonly SpriteRenderer[] sides;
    private float beat;
    private float freeFor, seenFor = Stays, lost;
    private bool isFocused;

    public BallMarks(World world)
    {
        SceneObject marks = world.Create("marks of the ball");
        koliesko = marks.Lay("ball in focus", GroundPictures.Ring, 2.4f, GroundPictures.Sun, GroundPictures.GroundHeight);
        target = marks.Lay("where a pass goes", GroundPictures.BrokenRing, TargetSize, Colour.White.Fade(0.75f), GroundPictures.GroundHeight);
        ballTargetMarker = marks.Lay("landing point", GroundPictures.Landing, LandingSize, Colour.White, GroundPictures.GroundHeight);
        sides = [Chevron(180), Chevron(0)];

        SpriteRenderer Chevron(float turned)
        {
            SceneObject place = marks.AddChild("it can be led there", default);
            place.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2) * Mathx.Turn(turned); // upright, as the goal is
            SpriteRenderer chevron = place.Lay("chevron", GroundPictures.Chevron, 3.6f, GroundPictures.Sun, above: 0);
            chevron.Object.LocalScale = new Vector3(1, 1.9f, 1); // one looks at the goal from the side
            return chevron;
        }
    }

    /// <summary>Of the ring, while the steered man does not run for it.</summary>
    public Colour Colour { private get; set; } = Colour.White.Fade(0.8f);

    /// <summary>Where a kick that is about to come shall go, and how far it may miss to each side: a ring lies there already, as wide.</summary>
    public (Vector3 Place, float Astray)? Aim { private get; set; }
    /// <summary>Arrows or a stick lead it to one corner or the other.</summary>
    public bool IsLed { private get; set; }

    /// <summary>Where a ring shows that the ball will come down.</summary>
    public Vector3? Landing => ballTargetMarker.Visible ? ballTargetMarker.Object.Position : null;

    /// <summary>The steered man runs for it.</summary>
    public void IsFocused(bool focused) => isFocused = focused;

    /// <param name="comesDown">There it will, or leaves the lawn.</param>
    /// <param name="flies">Over the lawn.</param>
    /// <param name="isFree">In play, and nobody has it.</param>
    /// <param name="isLost">Somebody hides it.</param>
    public void Follow(Vector3 ball, Vector3 comesDown, bool flies, bool isFree, bool isLost, float dt)
    {
        bool isHigh = ball.Y > (ballTargetMarker.Visible ? Low : High);
        Vector3 there = Aim?.Place ?? comesDown;
        ballTargetMarker.Visible = (flies && isHigh) || Aim != null;
        float size = Aim is var (_, astray) ? Math.Clamp(2 * astray / LandingSize, Surest, Widest) : 1;
        ballTargetMarker.Object.LocalScale = new Vector3(size);
        ballTargetMarker.Colour = Aim == null ? Colour.White : GroundPictures.Sun.Fade(Aimed / MathF.Max(1, size));
        if (ballTargetMarker.Visible)
            ballTargetMarker.Object.Position = InPicture(ball.Flat(), there.Flat()) + Vector3.UnitY * GroundPictures.GroundHeight;
        PointAside(dt);
        (Aim, IsLed) = (null, false);
        freeFor = isFree && !isHigh ? freeFor + dt : 0;
        seenFor = isLost ? 0 : seenFor + dt;
        lost = Mathx.MoveTowards(lost, seenFor < Stays ? 1 : 0, dt * (seenFor < Stays ? Widens : Narrows));
        float shows = isFocused ? 1 : MathF.Max(lost, Mathx.Clamp01((freeFor - Calm) * Comes));
        koliesko.Visible = shows > 0;
        if (!koliesko.Visible) return;
        koliesko.Object.LocalScale = new Vector3(Mathx.Lerp(1, Wider, lost));
        koliesko.Colour = isFocused ? GroundPictures.Sun : Colour.Fade(shows);
        koliesko.Object.Position = ball with { Y = GroundPictures.GroundHeight };
    }

    /// <summary>
    /// Nobody is told that he can choose his corner while he holds the key: chevrons in the goal show it. Once he has, the one there stands still,
    /// and the other one is gone.
    /// </summary>
    private void PointAside(float dt)
    {
        const float inTheCorner = 5.8f, aside = 6, swings = 1.2f, high = 3.5f, pace = 7; // units, and radians a second
        beat = IsLed ? beat + dt : 0;
        for (int i = 0; i < sides.Length; i++)
        {
            int side = i * 2 - 1;
            Vector3 mark = ballTargetMarker.Object.Position;
            float swing = MathF.Abs(mark.Z) < inTheCorner ? MathF.Abs(MathF.Sin(beat * pace)) : 1;
            sides[i].Visible = IsLed && mark.Z * side > -inTheCorner;
            if (sides[i].Visible)
                sides[i].Object.Parent!.Position = mark with { Y = high, Z = side * (aside + swings * swing) };
        }
    }

    /// <summary>Until the camera gets there, it waits at the edge, where the ball will leave the picture.</summary>
    private Vector3 InPicture(Vector3 below, Vector3 comesDown)
    {
        if (ballTargetMarker.World.Stage.Camera is not { } camera || IsSeen(comesDown) || !IsSeen(below)) return comesDown;
        float seen = 0;
        for (float step = 0.5f; step > 0.005f; step /= 2)
            if (IsSeen(Vector3.Lerp(below, comesDown, seen + step))) seen += step;
        return Vector3.Lerp(below, comesDown, seen);

        bool IsSeen(Vector3 place)
        {
            const float edge = 0.06f; // of the picture
            return camera.WorldToViewport(place) is { X: > edge and < 1 - edge, Y: > edge and < 1 - edge, Z: > 0 };
        }
    }

    public void UpdateTargetMarker(Vector3 at)
    {
        target.Visible = true;
        target.Object.Position = at with { Y = GroundPictures.GroundHeight };
    }

    public void HideTarget() => target.Visible = false;
}
