using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>The arrow that aims set pieces. It points along the right (+x) of its object.</summary>
public sealed class PenaltyArrow : Component
{
    /// <summary>Degrees, as all its angles.</summary>
    public const float UsualElevation = 25;
    private const float UsualMinX = -30, UsualMaxX = 30, UsualMinY = 5, UsualMaxY = 40;

    private static readonly Mesh Shape = ArrowShape.Build();

    private SceneObject arrow = null!, arrowSprite = null!, arrowShadow = null!, arrowShadowSprite = null!;
    private SpriteRenderer landing = null!;
    private bool showLine, isLine;
    private float minX = UsualMinX, maxX = UsualMaxX, minY = UsualMinY, maxY = UsualMaxY;

    public TackleLine? AimLine { get; set; }
    /// <summary>To where the ball would come down. 0: no line.</summary>
    public float AimLineLength { get; private set; } = 50;
    /// <summary>To the side, and upwards.</summary>
    public Vector2 Angle { get; private set; } = new(0, UsualElevation);
    public Vector3 Landing => landing.Object.Position;
    public Vector3 GetParentForward => Object.Forward;
    /// <summary>Over the ground: where the ball will go, and where that moves as the arrow turns.</summary>
    private Vector3 Ahead => Vector3.Transform(Object.Right, Mathx.Turn(Angle.X)).Flat();
    private Vector3 Across => Vector3.Transform(Ahead, Mathx.Turn(90));

    /// <summary>Turns and lifts that move the landing place along a way over the ground, and back.</summary>
    public Vector2 TurnFor(Vector3 way) => new(Vector3.Dot(way, Across), Vector3.Dot(way, Ahead));
    public Vector3 WayOf(Vector2 turn) => Across * turn.X + Ahead * turn.Y;

    /// <summary>
    /// Degrees of lift that move the landing place as far as a degree to the side does: a flat kick gains much by each, a high one hardly anything.
    /// </summary>
    public float LiftsFor => 1 / Math.Clamp(2 / MathF.Tan(2 * Angle.Y * Mathx.Deg2Rad), LeastGain, MostGain);
    private const float LeastGain = 0.6f, MostGain = 1.2f;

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

    /// <param name="onlyLine">Seen from aside, or by whoever looks past the taker, a raised arrow would point elsewhere than the line.</param>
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

    /// <param name="noClamp">It may also point where nobody could turn it.</param>
    public void Aim(float x, float y, bool noClamp = false)
    {
        Angle = noClamp ? new Vector2(x, y) : new Vector2(ClampX(x), ClampY(y));
        SetValues(Angle.X, Angle.Y);
    }

    /// <summary>The line on the grass ends where the ball will come down.</summary>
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

/// <summary>A flat arrow along its y axis, so that the y scale is its length and the x scale its width.</summary>
internal static class ArrowShape
{
    /// <summary>Lays y along +x and x across.</summary>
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
