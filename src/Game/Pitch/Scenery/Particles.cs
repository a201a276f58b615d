using Corvane.Engine.Graphics;
using Corvane.Engine.Particles;

namespace Corvane.Dravolin.Pitch.Scenery;

public enum CrowdEffect { Smoke = 0, Confetti = 1, Flash = 2, Shower = 3 }

/// <summary>
/// Smoke, confetti or camera flashes at one place in the stands, or confetti that rains on somebody. They repeat until they are stopped.
/// </summary>
public sealed class Particles : Component
{
    /// <summary>PERF: computed, which is much faster than a texture without a graphics card.</summary>
    private static readonly Surface Puff = new("puff", "", "", """
        vec2 p = uv * 2.0 - 1.0;
        float t = max(1.0 - dot(p, p), 0.0);
        result = vec4(shade.rgb, shade.a * t * t);
        """);

    private static readonly Material Smoke = new(Puff) { Blend = Blend.Alpha },
        Scraps = new("unlit") { Blend = Blend.Alpha }, Light = new(Puff) { Blend = Blend.Add };

    /// <summary>Separate, because decoration must not change a match.</summary>
    private readonly RandomSource delays = new(31);
    private ParticleSystem system = null!;
    private bool stopped = true;

    public required CrowdEffect Type { get; init; }
    /// <summary>Uses the left team's colour.</summary>
    public required bool LeftSide { get; init; }

    protected override void Awake()
    {
        system = Object.Add(Type switch
        {
            CrowdEffect.Smoke => new ParticleSystem(Smoke, 40)
            {
                Rate = 3.5f, Duration = 6, Life = (4, 6), Size = (3, 5), Growth = 3.2f, Box = new Vector3(3, 0.5f, 1),
                Velocity = new Vector3(0, 2.2f, 0), VelocitySpread = new Vector3(0.9f, 0.5f, 0.9f),
            },
            CrowdEffect.Confetti => new ParticleSystem(Scraps, 120)
            {
                Burst = 110, Duration = 0.1f, Rate = 0, Life = (4, 6.5f), Size = (0.35f, 0.6f), Box = new Vector3(6, 1, 3), Flutters = true,
                Velocity = new Vector3(0, 17, 9), VelocitySpread = new Vector3(9, 6, 7), Gravity = new Vector3(0, -7, 0), Drag = 0.9f,
            },
            CrowdEffect.Shower => new ParticleSystem(Scraps, 130)
            {
                Burst = 90, Rate = 18, Life = (4, 7), Size = (0.14f, 0.26f), Box = new Vector3(8, 4, 4.5f), Flutters = true,
                Velocity = new Vector3(0, -1.2f, 0), VelocitySpread = new Vector3(0.9f, 0.4f, 0.9f),
            },
            _ => new ParticleSystem(Light, 12)
            {
                Rate = 9, Duration = 1.2f, Life = (0.09f, 0.16f), Size = (0.6f, 1.1f), Box = new Vector3(42, 7, 1),
            },
        });
        system.Order = 6;
        system.Stopped += _ => { if (!stopped) Play(); };
    }

    public void Setup(Colour left, Colour right)
    {
        Colour own = LeftSide ? left : right;
        if (Type == CrowdEffect.Smoke)
            system.OverLife = (own.Fade(0.66f), own.Mix(new Colour(0.5f, 0.5f, 0.5f), 0.5f).Fade(0.5f), new Colour(0.5f, 0.5f, 0.5f, 0));
        else if (Type is CrowdEffect.Confetti or CrowdEffect.Shower)
            system.Colours = [own, own, Colour.White, GroundPictures.Sun];
    }

    /// <param name="within">Seconds within which it begins, so that not all places begin at the same moment.</param>
    public void Play(float within = 3)
    {
        stopped = false;
        system.StartDelay = Type is CrowdEffect.Smoke or CrowdEffect.Shower ? 0 : delays.Range(within / 6, within);
        system.Play();
    }

    /// <summary>Smoke and showers disappear at once. Everything else flies on to its end.</summary>
    public void Stop()
    {
        stopped = true;
        system.Stop(clear: Type is CrowdEffect.Smoke or CrowdEffect.Shower);
    }
}
