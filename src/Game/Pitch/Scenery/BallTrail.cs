using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A dot alone is lost before thousands of shirts, and among white lines, snow and rain: a ball that nobody has draws a soft white line
/// behind it and has a fine dark rim. Only before the crowd both are stronger, or they would hide whoever it flies past.
/// </summary>
/// <param name="outline">Where its rim is drawn.</param>
/// <param name="radius">As it looks.</param>
internal sealed class BallTrail(SceneObject outline, float radius) : Component
{
    /// <summary>Where the line is so old, it ends.</summary>
    private const float Seconds = 0.28f;
    /// <summary>The line begins to show, and shows fully, at these heights.</summary>
    private const float Low = 2.5f, High = 6;
    private const float Strength = 0.45f, StrengthInCrowd = 0.8f;
    /// <summary>On the grass: as if it were so high, and so fast it draws its line there, too.</summary>
    private const float Loose = 0.55f, Slow = 14, Fast = 34;
    /// <summary>How wide the rim is beside the ball.</summary>
    private const float Rim = 1.1f, RimInCrowd = 1.25f;
    /// <summary>The dark edge of its line before the crowd: how much wider than the line, and how dark.</summary>
    private const float EdgeWidth = 1.7f, EdgeStrength = 0.7f;
    private static readonly Colour Dark = new(0, 0.04f, 0.08f);
    /// <summary>Parts of a rim in a second: it does not flash up.</summary>
    private const float ComesBy = 6;

    private readonly Queue<float> ages = [];
    private readonly SpriteRenderer rim = new(GroundPictures.Disc, default) { FacesCamera = true, Visible = false };
    private readonly SpriteRenderer glow = new(GroundPictures.Halo, new Vector2(2 * radius * RimInCrowd / GroundPictures.HaloRim))
    {
        FacesCamera = true, Visible = false,
    };
    private readonly LineRenderer line = Line(Colour.White, []);
    private LineRenderer edge = null!;
    private float now, shownRim;

    private static LineRenderer Line(Colour colour, List<Vector3> points) =>
        new(GroundPictures.SoftLine) { Points = points, Flat = false, StartWidth = 0.05f, StartColour = colour.Fade(0), Visible = false };

    protected override void Awake()
    {
        rim.Size = new Vector2(2 * radius * Rim / GroundPictures.DiscRim);
        outline.Add(rim);
        outline.Add(glow);
        edge = Object.Add(Line(Dark, line.Points));
        edge.Order = -1;
        Object.Add(line);
        line.EndWidth = 2 * radius;
        edge.EndWidth = line.EndWidth * EdgeWidth;
    }

    protected override void LateUpdate()
    {
        if (Time.DeltaTime <= 0) return;
        now += Time.DeltaTime;
        Vector3 ball = Object.Position;
        if (line.Points.Count > 0 && Ball.WasMoved(line.Points[^1], ball))
        {
            line.Points.Clear();
            ages.Clear();
        }
        line.Points.Add(ball);
        ages.Enqueue(now);
        while (ages.Peek() < now - Seconds)
        {
            line.Points.RemoveAt(0);
            ages.Dequeue();
        }
        bool isLoose = Ball.Instance is { HasOwner: false };
        float high = Mathx.InverseLerp(Low, High, ball.Y), pace = isLoose ? Mathx.InverseLerp(Slow, Fast, Ball.Instance!.Speed) * Loose : 0;
        float shows = MathF.Max(high, pace), crowd = isLoose ? BeforeCrowd(ball) : 0;
        line.Visible = shows > 0 && line.Points.Count > 1;
        line.EndColour = Colour.White.Fade(shows * Mathx.Lerp(Strength, StrengthInCrowd, crowd));
        (edge.Visible, edge.EndColour) = (line.Visible && crowd > 0, Dark.Fade(shows * crowd * EdgeStrength));
        shownRim = Mathx.MoveTowards(shownRim, isLoose ? 1 : 0, Time.DeltaTime * ComesBy);
        (rim.Visible, rim.Colour) = (shownRim > 0, Dark.Fade(shownRim));
        (glow.Visible, glow.Colour) = (crowd > 0, Colour.White.Fade(crowd));
    }

    /// <summary>Parts: 0 before the grass, 1 before the stands.</summary>
    private float BeforeCrowd(Vector3 ball)
    {
        const float grass = 2, stands = -3; // units to the boards
        if (World.Stage.Camera is not { } camera) return 0;
        Vector3 eye = camera.Object.Position, way = ball - eye;
        return way.Y >= 0 ? 1 : Mathx.InverseLerp(grass, stands, PitchMeasures.ToBoards(eye - way * (eye.Y / way.Y)));
    }
}
