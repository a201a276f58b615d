using Corvane.Engine.Graphics;
using Corvane.Engine.Particles;

namespace Corvane.Dravolin.Practice.Props;

/// <summary>Confetti that flies up where something went right.</summary>
public sealed class Sparkles
{
    private const int Few = 34;
    private static readonly Material Scraps = new("unlit") { Blend = Blend.Alpha };

    private readonly SceneObject place;
    private readonly ParticleSystem system;

    /// <param name="level">The confetti is removed together with this object.</param>
    public Sparkles(SceneObject level)
    {
        place = level.AddChild("sparkles");
        system = place.Add(new ParticleSystem(Scraps, Few * 5)
        {
            Burst = Few, Rate = 0, Duration = 0.05f, Life = (0.5f, 1), Size = (0.16f, 0.34f), Flutters = true, Drag = 1.2f,
            Velocity = new Vector3(0, 13, 0), VelocitySpread = new Vector3(9, 6, 9), Gravity = new Vector3(0, -26, 0),
            Colours = [GroundPictures.Sun, GroundPictures.Sun, Colour.White, GroundPictures.Aqua],
        });
        system.Order = 6;
    }

    /// <param name="width">Length of the line that the confetti rises from, at right angles to <paramref name="yaw"/>.</param>
    public void Burst(Vector3 at, float width = 2, float yaw = 0)
    {
        place.Position = at;
        place.Yaw = yaw;
        system.Box = new Vector3(width / 2, 0.3f, 0.3f);
        system.Play();
    }
}
