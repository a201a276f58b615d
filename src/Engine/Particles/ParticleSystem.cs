using Corvane.Engine.Graphics;

namespace Corvane.Engine.Particles;

/// <summary>Many small sprites with a short life.</summary>
public sealed class ParticleSystem(Material material) : Renderer
{
    public Material Material { get; set; } = material;
    public bool IsPlaying { get; private set; }

    public void Play() => IsPlaying = true;
    public void Stop() => IsPlaying = false;
}
