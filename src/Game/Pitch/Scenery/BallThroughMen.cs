using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>From the far stand a man may stand right before the ball. It is too small to be looked for: so it shines through him.</summary>
/// <param name="look">Of the ball.</param>
/// <param name="place">Where it is drawn then.</param>
/// <param name="radius">As it looks.</param>
internal sealed class BallThroughMen(Material look, SceneObject place, float radius) : Component
{
    /// <summary>A man hides the ball wholly from his middle to so far aside, and from his knees to his hair.</summary>
    private const float HalfBody = 0.42f, Knees = 0.9f, Hair = 3.2f;
    /// <summary>The least height of the picture at the man, in units: in a close-up he may hide the ball.</summary>
    private const float Play = 20;
    private const float Strong = 0.85f, Goes = 9; // parts a second
    /// <summary>How much nearer to the camera than the man the ball is drawn then.</summary>
    private const float Before = 1.5f;

    private static readonly Material Disc = new("unlit")
    {
        Blend = Blend.Alpha,
        Texture = PixelTexture.Of("ball through men", 64, p =>
        {
            const float edge = 0.86f, soft = 0.12f;
            float away = (p * 2 - Vector2.One).Length();
            return GroundPictures.Dark.Mix(Colour.White, Mathx.Clamp01((edge - away) / soft)).Fade(Mathx.Clamp01((1 - away) / soft));
        }),
    };

    private readonly SpriteRenderer disc = new(Disc, Vector2.Zero) { FacesCamera = true, Order = GroundPictures.Order, Visible = false };
    private float shown;
    /// <summary>Part of the way from the ball to the camera. Also while it fades the disc stays before the ball.</summary>
    private float nearer;

    protected override void Awake() => place.Add(disc);

    protected override void FollowPicture()
    {
        if (World.Stage.Camera is not { } camera || Get<SeenBall>() is not { } seen) return;
        Vector3 eye = camera.Object.Position, ball = Object.Position + seen.Aside, way = ball - eye;
        float far = way.Length(), behind = FindWhoHides(ball, way, seen);
        bool isHidden = behind > 0 && 2 * (far - behind) * MathF.Tan(camera.FieldOfView * Mathx.Deg2Rad / 2) > Play;
        shown = isHidden ? 1 : MathF.Max(0, shown - Goes * Time.DeltaTime); // it was seen until now: whoever steps before it changes nothing
        disc.Visible = shown > 0;
        if (isHidden) nearer = (behind + Before) / far;
        place.Position = ball - way * nearer;
        disc.Size = new Vector2(2.2f * radius * (1 - nearer));
        disc.Colour = look.Colour with { A = shown * Strong };
    }

    /// <returns>How far before the ball he is; 0 when nobody hides it.</returns>
    private float FindWhoHides(Vector3 ball, Vector3 way, SeenBall seen)
    {
        Vector3 into = way.Flat().Normalized(), across = Vector3.Cross(Vector3.UnitY, into);
        float rises = -way.Y / MathF.Max(1, way.Flat().Length()), farthest = 0;
        // Both may be drawn nearer than they are.
        float drawn = way.Length() / 200, own = (seen.Nearer ?? BallPicture.BeforeLegs.Nearer) * drawn;
        FigureRenderer? his = Get<Ball>()?.Owner?.Get<FigureRenderer>(); // he has it at his feet, and beside him
        IReadOnlyList<Renderer> all = World.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { Visible: true } man || man == his) continue;
            Vector3 from = ball - man.Feet;
            float deep = Vector3.Dot(from, into), high = from.Y + deep * rises;
            if (deep + man.Nearer * drawn < own + 0.3f || high is < Knees or > Hair || MathF.Abs(Vector3.Dot(from, across)) > HalfBody) continue;
            farthest = MathF.Max(farthest, deep + man.Nearer * drawn);
        }
        return farthest;
    }
}
