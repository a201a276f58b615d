using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// A picture that appears at a fixed place on the screen, but stands far behind it on the grass, so that players in front hide it. It is drawn upside
/// down.
/// </summary>
internal sealed class StandingPicture(SceneObject parent, Material look)
{
    // World units.
    private const float Before = 1; // in front of the grass, which would cut it off
    private const float BehindLines = 2; // at most this far behind the lines, in front of boards and benches

    private readonly SpriteRenderer sprite = parent.AddChild("standing picture").Add(
        new SpriteRenderer(look, Vector2.One) { FacesCamera = true, Visible = false }); // unsorted: people on the benches are drawn first

    public void Hide() => sprite.Visible = false;

    /// <param name="middle">Centre on the canvas, in the same units as its size.</param>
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

    /// <summary>Distance from the camera to the grass at this position, or to the edge of the lawn.</summary>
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
