using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// A picture of the interface, upside down, that stands far behind its place, on the grass that one sees there: whoever is before that grass
/// hides it.
/// </summary>
internal sealed class StandingPicture(SceneObject parent, Material look)
{
    /// <summary>Units: so much nearer than the grass, which would cut it, and so far behind the lines at most, before boards and benches.</summary>
    private const float Before = 1, BehindLines = 2;

    private readonly SpriteRenderer sprite = parent.AddChild("standing picture").Add(
        new SpriteRenderer(look, Vector2.One) { FacesCamera = true, Visible = false }); // in no order: those on the benches are painted before it

    public void Hide() => sprite.Visible = false;

    /// <param name="middle">On the canvas, as its size.</param>
    public void Show(Camera camera, Vector2 middle, float size, Colour colour)
    {
        World world = sprite.World;
        float away = ToGround(camera, world.Ui.ToPixel(middle + new Vector2(0, size / 2))) - Before;
        Vector3 at = At(middle);
        sprite.Visible = true;
        sprite.Colour = colour;
        sprite.Object.Position = at;
        sprite.Size = new Vector2(-Vector3.Distance(at, At(middle + new Vector2(size, 0)))); // upside down

        Vector3 At(Vector2 place)
        {
            (Vector3 eye, Vector3 way) = camera.ScreenRay(world.Ui.ToPixel(place));
            return eye + way * (away / Vector3.Dot(way, camera.Object.Forward));
        }
    }

    /// <summary>How deep in the picture one sees grass there, or leaves the lawn.</summary>
    private static float ToGround(Camera camera, Vector2 pixel)
    {
        (Vector3 eye, Vector3 way) = camera.ScreenRay(pixel);
        float ground = way.Y < 0 ? -eye.Y / way.Y : camera.Far;
        float edge = MathF.Min(Until(eye.X, way.X, PitchMeasures.HalfLength), Until(eye.Z, way.Z, PitchMeasures.HalfWidth));
        return MathF.Min(ground, edge) * Vector3.Dot(way, camera.Object.Forward);

        static float Until(float from, float way, float line) =>
            way == 0 ? float.MaxValue : (MathF.CopySign(line + BehindLines, way) - from) / way;
    }
}
