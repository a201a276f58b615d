using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;

namespace Corvane.Engine.Particles;

public struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Life, Size;
    public Colour Colour;
}

/// <summary>
/// Many small sprites with a short life. They start in a box around the object, fly with their own speed, and fade along <see cref="OverLife"/>. They
/// have their own random numbers, because decoration must not change a match.
/// </summary>
public sealed class ParticleSystem(Material material, int most = 256) : Renderer
{
    private readonly Particle[] particles = new Particle[most];
    private readonly RandomSource random = new((ulong)most * 7919);
    private float delay, time, debt;
    private bool emitting;

    public Material Material { get; set; } = material;

    /// <summary>Seconds from <see cref="Play"/> to the first particle.</summary>
    public float StartDelay { get; set; }
    /// <summary>Seconds until it stops by itself. 0: continues until <see cref="Stop"/>.</summary>
    public float Duration { get; set; }
    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;
    /// <summary>Number of particles at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Half the size of the box where particles start, along the object's axes.</summary>
    public Vector3 Box { get; set; }
    public (float From, float To) Life { get; set; } = (1, 1);
    public (float From, float To) Size { get; set; } = (1, 1);
    /// <summary>Factor for the size at the end of a particle's life.</summary>
    public float Growth { get; set; } = 1;
    /// <summary>Speed along the object's axes, and its random variation.</summary>
    public Vector3 Velocity { get; set; }
    public Vector3 VelocitySpread { get; set; }
    public Vector3 Gravity { get; set; }
    /// <summary>Share of the speed lost per second.</summary>
    public float Drag { get; set; }
    /// <summary>Each particle gets one of these at random.</summary>
    public Colour[] Colours { get; set; } = [Colour.White];
    /// <summary>Multiplies the colour at the start, in the middle and at the end of a particle's life.</summary>
    public (Colour Start, Colour Middle, Colour End) OverLife { get; set; } = (Colour.White, Colour.White, Colour.White.Fade(0));
    /// <summary>Length in the direction of flight, as seconds of flight, for rain. 0 for round particles.</summary>
    public float Stretch { get; set; }
    /// <summary>The picture is empty outside its inner circle, so it can be drawn with one triangle instead of two.</summary>
    public bool IsRound { get; set; }
    /// <summary>Rain and snow. PERF: without a graphics card, they are drawn behind everything else. Nobody misses the few drops in front.</summary>
    public bool FallsEverywhere { get; set; }
    /// <summary>Turns in the wind like paper.</summary>
    public bool Flutters { get; set; }
    /// <summary>
    /// Particles live forever: the box moves with the object, and a particle that leaves it enters again on the opposite side. For rain and snow.
    /// </summary>
    public bool Fills { get; set; }

    public int Count { get; private set; }
    public ReadOnlySpan<Particle> Particles => particles.AsSpan(0, Count);
    /// <summary>It is emitting, about to emit, or has living particles.</summary>
    public bool IsPlaying { get; private set; }
    /// <summary>It has stopped, and the last particle has disappeared.</summary>
    public event Action<ParticleSystem>? Stopped;

    public void Play()
    {
        (IsPlaying, emitting, time, debt, delay) = (true, true, 0, 0, StartDelay);
        if (delay <= 0) Begin();
    }

    /// <param name="clear">Also removes living particles.</param>
    public void Stop(bool clear = false)
    {
        emitting = false;
        if (clear) Count = 0;
        if (Count > 0 && !Fills) return;
        Count = 0;
        IsPlaying = false;
    }

    /// <summary>Emits one particle with this position and speed.</summary>
    public void Emit(Vector3 position, Vector3 velocity, float size)
    {
        IsPlaying = true;
        if (Count == particles.Length) return;
        particles[Count++] = new Particle
        {
            Position = position, Velocity = velocity, Size = size,
            Life = random.Range(Life.From, Life.To), Colour = random.Pick(Colours),
        };
    }

    private void Begin()
    {
        int first = Fills ? particles.Length - Count : Burst;
        for (int i = 0; i < first; i++) Emit();
    }

    private void Emit()
    {
        Quaternion turn = Object.Rotation;
        Emit(Object.Position + Vector3.Transform(Spread(Box), turn), Vector3.Transform(Velocity + Spread(VelocitySpread), turn),
            random.Range(Size.From, Size.To));
    }

    private Vector3 Spread(Vector3 half) =>
        new(random.Range(-half.X, half.X), random.Range(-half.Y, half.Y), random.Range(-half.Z, half.Z));

    protected internal override void LateUpdate() => Step(Time.DeltaTime);

    public void Step(float dt)
    {
        if (!IsPlaying) return;
        if (delay > 0)
        {
            if ((delay -= dt) > 0) return;
            Begin();
        }
        if (emitting && !Fills)
        {
            time += dt;
            debt += Rate * dt;
            for (; debt >= 1; debt--) Emit();
            if (Duration > 0 && time >= Duration) emitting = false;
        }
        if (Fills) Circulate(dt); else Age(dt);
        if (emitting || Count > 0) return;
        IsPlaying = false;
        Stopped?.Invoke(this);
    }

    private void Age(float dt)
    {
        float keep = MathF.Max(0, 1 - Drag * dt);
        for (int i = 0; i < Count; i++)
        {
            ref Particle p = ref particles[i];
            p.Age += dt;
            if (p.Age >= p.Life)
            {
                particles[i--] = particles[--Count];
                continue;
            }
            p.Velocity = (p.Velocity + Gravity * dt) * keep;
            p.Position += p.Velocity * dt;
        }
    }

    private void Circulate(float dt)
    {
        Vector3 low = Object.Position - Box, size = Box * 2;
        for (int i = 0; i < Count; i++)
        {
            ref Particle p = ref particles[i];
            p.Age += dt;
            Vector3 inside = p.Position + p.Velocity * dt - low;
            p.Position = low + new Vector3(Mathx.Repeat(inside.X, size.X), Mathx.Repeat(inside.Y, size.Y), Mathx.Repeat(inside.Z, size.Z));
        }
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Stop(clear: true);
    }
}
