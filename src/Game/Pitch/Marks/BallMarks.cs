using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>The ring below a ball that is free or hidden, and the mark where a kicked ball will come down.</summary>
internal sealed class BallMarks
{
    private const float Calm = 0.25f; // seconds that a ball must be free before the ring appears, or it would flash up at every short pass
    private const float Comes = 5; // how fast it appears then (1/s)

    private const float High = 1.8f; // the landing mark appears when the ball is above this height
    private const float Low = 0.8f; // and disappears when it is below this one
    public const float LandingSize = 4.4f;
    private const float TargetSize = 2;

    // While a player hides the ball, the ring grows until it shows on both sides of him.
    private const float Wider = 1.6f; // times its usual size
    private const float Widens = 14; // speed (1/s)
    private const float Narrows = 5;
    private const float Stays = 0.1f; // seconds: without this, a ball that rolls past several players would make it flicker

    // A ring also shows where a kick is aimed, as wide as the kick may miss.
    private const float Aimed = 0.9f; // its opacity; less for a wide ring, which would cover everything
    private const float Surest = 0.6f; // smallest size, in LandingSizes, so that it can be seen
    private const float Widest = 2 * PitchMeasures.GoalHalfWidth / LandingSize; // largest size: no wider than the goal

    private readonly SpriteRenderer koliesko; // the ring below the ball
    private readonly SpriteRenderer target; // where a pass goes
    private readonly SpriteRenderer ballTargetMarker; // where the ball comes down
    private readonly SpriteRenderer[] sides; // chevrons at the near and the far side of the goal, while keys or stick move the aim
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
            place.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2) * Mathx.Turn(turned); // upright, like the goal
            SpriteRenderer chevron = place.Lay("chevron", GroundPictures.Chevron, 3.6f, GroundPictures.Sun, above: 0);
            chevron.Object.LocalScale = new Vector3(1, 1.9f, 1); // the goal is seen from the side
            return chevron;
        }
    }

    /// <summary>Colour of the ring unless the user's player is running for the ball.</summary>
    private static readonly Colour Usual = Colour.White.Fade(0.8f);

    /// <summary>Where the kick being prepared will go, and how far it may miss to each side.</summary>
    public (Vector3 Place, float Astray)? Aim { private get; set; }
    /// <summary>Arrow keys or a stick move the aim to one corner or the other.</summary>
    public bool IsLed { private get; set; }

    /// <summary>Where a ring shows that the ball will come down.</summary>
    public Vector3? Landing => ballTargetMarker.Visible ? ballTargetMarker.Object.Position : null;

    /// <summary>The user's player is running for the ball.</summary>
    public void IsFocused(bool focused) => isFocused = focused;

    /// <param name="comesDown">Where the ball will land or leave the lawn.</param>
    /// <param name="flies">It flies over the lawn.</param>
    /// <param name="isFree">It is in play, and nobody has it.</param>
    /// <param name="isLost">A player hides it.</param>
    public void Follow(Vector3 ball, Vector3 comesDown, bool flies, bool isFree, bool isLost, float dt)
    {
        bool isHigh = ball.Y > (ballTargetMarker.Visible ? Low : High);
        ballTargetMarker.Visible = (flies && isHigh) || Aim != null;
        float size = Aim is var (_, astray) ? Math.Clamp(2 * astray / LandingSize, Surest, Widest) : 1;
        ballTargetMarker.Object.LocalScale = new Vector3(size);
        ballTargetMarker.Colour = Aim == null ? Colour.White : GroundPictures.Sun.Fade(Aimed / MathF.Max(1, size));
        if (ballTargetMarker.Visible) // an aim at a goal outside the picture has no mark: far from the goal nobody would understand it
            ballTargetMarker.Object.Position =
                (Aim?.Place.Flat() ?? InPicture(ball.Flat(), comesDown.Flat())) + Vector3.UnitY * GroundPictures.GroundHeight;
        PointAside(dt);
        (Aim, IsLed) = (null, false);
        freeFor = isFree && !isHigh ? freeFor + dt : 0;
        seenFor = isLost ? 0 : seenFor + dt;
        lost = Mathx.MoveTowards(lost, seenFor < Stays ? 1 : 0, dt * (seenFor < Stays ? Widens : Narrows));
        float shows = isFocused ? 1 : MathF.Max(lost, Mathx.Clamp01((freeFor - Calm) * Comes));
        koliesko.Visible = shows > 0;
        if (!koliesko.Visible) return;
        koliesko.Object.LocalScale = new Vector3(Mathx.Lerp(1, Wider, lost));
        koliesko.Colour = isFocused ? GroundPictures.Sun : Usual.Fade(shows);
        koliesko.Object.Position = ball with { Y = GroundPictures.GroundHeight };
    }

    /// <summary>
    /// Chevrons in the goal show that the user can choose a corner while he holds the key. Once he has chosen, the one in that corner stands still
    /// and the other disappears.
    /// </summary>
    private void PointAside(float dt)
    {
        const float inTheCorner = 5.8f; // units from the middle of the goal: from here on one arrow is enough
        const float aside = 6; // units from the middle of the goal to the arrows
        const float swings = 1.2f; // units that they swing
        const float high = 3.5f;
        const float pace = 7; // radians a second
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

    /// <summary>If the landing point is outside the picture, the mark waits at the edge, where the ball will leave the picture.</summary>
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
