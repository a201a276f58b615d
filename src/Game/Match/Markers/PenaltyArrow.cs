using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>The arrow that aims set pieces. It points to the right (+x) of its object.</summary>
public sealed class PenaltyArrow : Component
{
    /// <summary>In degrees, like all its angles.</summary>
    public const float UsualElevation = 25;
    private const float UsualMinX = -30, UsualMaxX = 30, UsualMinY = 5, UsualMaxY = 40;

    private static readonly Mesh Shape = ArrowShape.Build();

    private SceneObject arrow = null!, arrowSprite = null!, arrowShadow = null!, arrowShadowSprite = null!;
    private SpriteRenderer landing = null!;
    private bool showLine, isLine;
    private float minX = UsualMinX, maxX = UsualMaxX, minY = UsualMinY, maxY = UsualMaxY;

    public TackleLine? AimLine { get; set; }
    /// <summary>Distance to where the ball would land. 0 hides the line.</summary>
    public float AimLineLength { get; private set; } = 50;
    /// <summary>Horizontal and vertical angle.</summary>
    public Vector2 Angle { get; private set; } = new(0, UsualElevation);
    public Vector3 Landing => landing.Object.Position;
    public Vector3 GetParentForward => Object.Forward;
    /// <summary>Direction of the kick along the ground.</summary>
    private Vector3 Ahead => Vector3.Transform(Object.Right, Mathx.Turn(Angle.X)).Flat();
    /// <summary>Direction in which the landing point moves when the arrow turns.</summary>
    private Vector3 Across => Vector3.Transform(Ahead, Mathx.Turn(90));

    /// <summary>Converts a movement of the landing point into changes of the angles. <see cref="WayOf"/> does the opposite.</summary>
    public Vector2 TurnFor(Vector3 way) => new(Vector3.Dot(way, Across), Vector3.Dot(way, Ahead));
    public Vector3 WayOf(Vector2 turn) => Across * turn.X + Ahead * turn.Y;

    /// <summary>
    /// How many degrees of elevation move the landing point as far as one degree to the side. A flat kick gains a lot with each degree, a high one
    /// hardly anything.
    /// </summary>
    public float LiftsFor => 1 / Math.Clamp(2 / MathF.Tan(2 * Angle.Y * Mathx.Deg2Rad), LeastGain, MostGain);
    private const float LeastGain = 0.6f, MostGain = 1.2f; // limits of that effect

    protected override void Awake()
    {
        arrow = Object.AddChild("arrow");
        arrowSprite = arrow.AddChild("picture");
        (arrowSprite.LocalRotation, arrowSprite.LocalScale) = (ArrowShape.Lying, new Vector3(2.5f, 2.5f, 1));
        arrowSprite.Add(new MeshRenderer(Shape, new Material("plain") { Colour = GroundPictures.Sun, TwoSided = true }));
        arrowShadow = Object.AddChild("shadow", new Vector3(0, GroundPictures.GroundHeight, 0));
        arrowShadowSprite = arrowShadow.AddChild("picture");
        arrowShadowSprite.LocalRotation = ArrowShape.Lying;
        arrowShadowSprite.Add(new MeshRenderer(Shape, new Material("unlit") { Colour = new Colour(0, 0.05f, 0.02f, 0.35f), Blend = Blend.Alpha }));
        landing = Object.Lay("landing", GroundPictures.BrokenRing, GroundPictures.RingSize * 1.5f, GroundPictures.Sun, 0);
        Hide();
    }

    /// <param name="onlyLine">Hides the arrow itself. If the camera isn't behind the taker, a raised arrow seems to point elsewhere than the
    /// line.</param>
    public void Setup(Vector3 pos, float angle, bool onlyLine = false)
    {
        isLine = onlyLine;
        Object.Position = pos;
        Object.LocalRotation = Mathx.Turn(angle);
    }

    public void SetConstraintsX(float min, float max) => (minX, maxX) = (min, max);
    public void SetConstraintsY(float min, float max) => (minY, maxY) = (min, max);
    public void ResetConstraints() => (minX, maxX, minY, maxY) = (UsualMinX, UsualMaxX, UsualMinY, UsualMaxY);
    public float ClampX(float xAngle) => Math.Clamp(xAngle, minX, maxX);
    public float ClampY(float yAngle) => Math.Clamp(yAngle, minY, maxY);

    /// <param name="noClamp">Allow angles beyond the player's limits.</param>
    public void Aim(float x, float y, bool noClamp = false)
    {
        Angle = noClamp ? new Vector2(x, y) : new Vector2(ClampX(x), ClampY(y));
        SetValues(Angle.X, Angle.Y);
    }

    /// <summary>Ends the line on the grass where the ball would land.</summary>
    public void ShowReach(float length)
    {
        AimLineLength = length;
        SetValues(Angle.X, Angle.Y);
    }

    private void SetValues(float xAngle, float yAngle)
    {
        float t = maxY > minY ? MathF.Max(0, (yAngle - minY) / (maxY - minY)) : 1;
        arrow.LocalRotation = Mathx.Turn(xAngle) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, yAngle * Mathx.Deg2Rad);
        arrowShadow.LocalRotation = Mathx.Turn(xAngle);
        arrowShadowSprite.LocalScale = new Vector3(2.5f, 2 + MathF.Min(t, 1), 0);
        if (AimLine == null || AimLineLength <= 0) return;
        Vector3 end = Object.Position + Vector3.Transform(Object.Right, Mathx.Turn(xAngle)) * AimLineLength;
        AimLine.Setup(Object, end);
        landing.Object.Position = end with { Y = GroundPictures.GroundHeight };
    }

    public void SetScale(float s) => arrowSprite.LocalScale = arrowShadowSprite.LocalScale = new Vector3(s);

    public void SetLength(float length) =>
        arrowSprite.LocalScale = arrowShadowSprite.LocalScale = arrowSprite.LocalScale with { Y = length };

    public void Show() => Show(true, false);
    public void Hide() => Show(false, false);

    public void Show(bool b, bool showAimLine)
    {
        arrow.SetActive(b && !isLine);
        arrowShadow.SetActive(b && !isLine);
        if (b) showLine = showAimLine;
        if (AimLine.Alive() is { } line && AimLineLength > 0) line.Show(landing.Visible = b && showLine);
    }
}

/// <summary>A flat arrow along its y axis: scale y for its length and x for its width.</summary>
internal static class ArrowShape
{
    /// <summary>Lays the arrow flat, with its y axis along +x.</summary>
    public static readonly Quaternion Lying = Mathx.LookRotation(-Vector3.UnitY, Vector3.UnitX);

    public static Mesh Build() => new()
    {
        Positions =
        [
            new(-0.11f, 0.5f, 0), new(0.11f, 0.5f, 0), new(0.11f, 1.3f, 0), new(-0.11f, 1.3f, 0),
            new(-0.32f, 1.3f, 0), new(0.32f, 1.3f, 0), new(0, 1.85f, 0),
        ],
        Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 7)],
        Indices = [0, 1, 2, 0, 2, 3, 4, 5, 6],
    };
}
