using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// From the far stand a man may stand right before the ball. It is too small to be looked for: so a fine ring is seen through
/// him where it is. A disc would be a second head.
/// </summary>
/// <param name="place">Where it is drawn then.</param>
/// <param name="radius">As it looks.</param>
internal sealed class BallThroughMen(SceneObject place, float radius) : Component
{
    /// <summary>A man hides the ball wholly from his middle to so far aside, from his knees to his hair, and when it is so far behind him.</summary>
    private const float HalfBody = 0.55f, Knees = 1.2f, Hair = 4.3f, BehindHim = 0.4f;
    /// <summary>He leans from the hips up; and beside his head, from the shoulders on, the ball is seen.</summary>
    private const float Hips = 2.4f, Shoulders = 3.4f, HalfHead = 0.27f;
    /// <summary>Who has it hides it only behind his legs, at least so far behind them: else it is seen beside him.</summary>
    private const float HalfLegs = 0.33f, BehindLegs = 0.5f;
    /// <summary>The least height of the picture at the man, in units: in a close-up he may hide the ball.</summary>
    private const float Play = 20;
    private const float Strong = 0.85f, Goes = 16; // parts a second
    /// <summary>Seconds: a ball that flies past behind somebody is seen again so soon. A ring would only show it going through his head.</summary>
    private const float Passes = 0.12f;
    /// <summary>How much nearer to the camera than the man the ball is drawn then.</summary>
    private const float Before = 1.5f;

    /// <summary>How dark the edges of the ring are.</summary>
    private const float Edge = 0.85f;

    private static readonly Material Ring = new("unlit")
    {
        Blend = Blend.Alpha,
        Texture = PixelTexture.Of("ball through men", 64, p =>
        {
            const float middle = 0.76f, half = 0.08f, edge = 0.12f, soft = 0.08f;
            float off = MathF.Abs((p * 2 - Vector2.One).Length() - middle) - half;
            float line = Mathx.Clamp01(0.5f - off / soft), edged = Mathx.Clamp01(0.5f - (off - edge) / soft);
            return GroundPictures.Dark.Mix(GroundPictures.Sun, line).Fade(MathF.Max(line, edged * Edge));
        }),
    };

    private readonly SpriteRenderer ring = new(Ring, Vector2.Zero) { FacesCamera = true, Order = GroundPictures.Order, Visible = false };
    private float shown, hiddenFor;
    /// <summary>Part of the way from the ball to the camera. Also while it fades the ring stays before the ball.</summary>
    private float nearer;

    protected override void Awake() => place.Add(ring);

    protected override void FollowPicture()
    {
        if (World.Stage.Camera is not { } camera || Get<SeenBall>() is not { } seen) return;
        Vector3 eye = camera.Object.Position, ball = Object.Position + seen.Aside, way = ball - eye;
        float far = way.Length(), behind = FindWhoHides(ball, way, seen);
        bool isHidden = behind > 0 && 2 * (far - behind) * MathF.Tan(camera.FieldOfView * Mathx.Deg2Rad / 2) > Play;
        hiddenFor = isHidden ? hiddenFor + Time.DeltaTime : 0;
        shown = hiddenFor > Passes ? 1 : MathF.Max(0, shown - Goes * Time.DeltaTime);
        ring.Visible = shown > 0;
        if (isHidden) nearer = (behind + Before) / far;
        place.Position = ball - way * nearer;
        ring.Size = new Vector2(2.9f * radius * (1 - nearer));
        ring.Colour = Colour.White.Fade(shown * Strong);
    }

    /// <returns>How far before the ball he is; 0 when nobody hides it.</returns>
    private float FindWhoHides(Vector3 ball, Vector3 way, SeenBall seen)
    {
        Vector3 into = way.Flat().Normalized(), across = Vector3.Cross(Vector3.UnitY, into);
        float rises = -way.Y / MathF.Max(1, way.Flat().Length()), farthest = 0;
        // Both may be drawn nearer than they are.
        float drawn = way.Length() / 200, own = (seen.Nearer ?? BallPicture.BeforeLegs.Nearer) * drawn;
        BallOwner? owner = Get<Ball>()?.Owner;
        FigureRenderer? his = owner?.Get<FigureRenderer>();
        IReadOnlyList<Renderer> all = World.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { Visible: true } man || (man == his && owner!.BallInHands)) continue;
            (float wide, float least, float low) = man == his ? (HalfLegs, BehindLegs, 0) : (HalfBody, BehindHim, Knees);
            Vector3 from = ball - man.Feet;
            float deep = Vector3.Dot(from, into), high = from.Y + deep * rises;
            if (deep + man.Nearer * drawn < own + least || high < low || high > Hair) continue;
            if (MathF.Abs(Vector3.Dot(from, across) - LeansAt(high, man, across)) > (high > Shoulders ? HalfHead : wide)) continue;
            farthest = MathF.Max(farthest, deep + man.Nearer * drawn);
        }
        return farthest;
    }

    /// <summary>How far across the picture from his hips his body is, so high up.</summary>
    private static float LeansAt(float high, FigureRenderer man, Vector3 across) => man.Pose == null || high < Hips ? 0
        : Vector3.Dot(man.Object.ToWorld(man.Pose.Joint(Bone.Head)) - man.Feet, across) * Mathx.InverseLerp(Hips, Hair, high);
}
