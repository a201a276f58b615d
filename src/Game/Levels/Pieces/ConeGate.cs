using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Pieces;

internal enum GateTouch { None, Through, Cone, Beside }

/// <summary>Two cones and the line between them. It watches a ball itself, because its width can change at any time.</summary>
internal sealed class ConeGate
{
    private const float ConeReach = 0.9f; // a ball this close touches the cone
    private const float Low = 3; // a higher ball flies over the gate

    private readonly SceneObject place, line;
    private readonly SceneObject[] cones = new SceneObject[2];
    private readonly Material paint;
    private readonly Colour colour;
    private readonly bool ghost;
    private Vector3? before;

    /// <param name="ghost">It only shows where the next gate will be.</param>
    public ConeGate(PratciseData level, float halfWidth, bool ghost = false)
    {
        (this.ghost, HalfWidth) = (ghost, halfWidth);
        colour = ghost ? GroundPictures.Aqua : GroundPictures.Sun;
        place = level.Object.AddChild(ghost ? "gate to be" : "cone gate");
        line = place.AddChild("line", new Vector3(0, GroundPictures.GroundHeight, 0));
        paint = new Material(GroundPaint.Plain.Kind) { Blend = Blend.Alpha, TwoSided = true };
        var stripe = new GroundPaint().Stripe(-Vector3.UnitX, Vector3.UnitX, 0.9f, colour);
        line.Add(new MeshRenderer(stripe.Build(), paint) { Order = -27 });
        for (int i = 0; i < 2; i++)
            cones[i] = ghost ? Toys.PutGhost(place, "cone", default) : Toys.Put(place, "cone", default, solid: false);
        UpdateGateSizes(1);
    }

    public float HalfWidth { get; }
    /// <summary>Half its current width.</summary>
    public float Half { get; private set; }
    public Vector3 Position => place.Position;
    public float Yaw => place.Yaw;

    public void PutAt(Vector3 at, float yaw)
    {
        (place.Position, place.Yaw, before) = (at, yaw, null);
        Show(true);
    }

    /// <param name="share">Share of its full width.</param>
    public void UpdateGateSizes(float share)
    {
        Half = HalfWidth * Mathx.Clamp01(share);
        line.LocalScale = new Vector3(MathF.Max(0.01f, Half - 0.8f), 1, 1);
        (cones[0].LocalPosition, cones[1].LocalPosition) = (new Vector3(-Half, 0, 0), new Vector3(Half, 0, 0));
    }

    public void Show(bool there) => place.SetActive(there);

    public void Fade(float strength)
    {
        paint.Colour = Colour.White.Fade(strength);
        if (ghost)
            foreach (SceneObject cone in cones) Toys.FadeGhost(cone, strength);
    }

    /// <summary>Call this every frame.</summary>
    /// <param name="wings">How far beside the cones a ball still counts as having gone past.</param>
    public GateTouch Watch(Vector3 ball, float wings = 0)
    {
        Vector3 from = before ?? ball;
        before = ball;
        if (!place.Active || ball.Y > Low) return GateTouch.None;
        Vector3 a = place.ToLocal(from).Flat(), b = place.ToLocal(ball).Flat();
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            if (Distance(a, b, new Vector3(side * Half, 0, 0)) < ConeReach) return GateTouch.Cone;
        if (a.Z * b.Z > 0 || a.Z == b.Z) return GateTouch.None;
        float x = MathF.Abs(a.X + (b.X - a.X) * a.Z / (a.Z - b.Z));
        return x < Half ? GateTouch.Through : x < Half + wings ? GateTouch.Beside : GateTouch.None;
    }

    private static float Distance(Vector3 from, Vector3 to, Vector3 point)
    {
        Vector3 way = to - from;
        float along = way.LengthSquared() < 1e-6f ? 0 : Mathx.Clamp01(Vector3.Dot(point - from, way) / way.LengthSquared());
        return Vector3.Distance(point, from + way * along);
    }
}
