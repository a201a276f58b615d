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
/// Many small sprites with a short life. They are born in a box round the object, fly by their own speed, and fade along
/// <see cref="OverLife"/>. Has its own random numbers: decoration must not change a match.
/// </summary>
public sealed class ParticleSystem(Material material, int most = 256) : Renderer
{
    private readonly Particle[] particles = new Particle[most];
    private readonly RandomSource random = new((ulong)most * 7919);
    private float delay, time, debt;
    private bool emitting;

    public Material Material { get; set; } = material;

    /// <summary>Seconds before the first particle, counted from <see cref="Play"/>.</summary>
    public float StartDelay { get; set; }
    /// <summary>Seconds of emission; then it stops on its own. 0 goes on until <see cref="Stop"/>.</summary>
    public float Duration { get; set; }
    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;
    /// <summary>Particles born at once when it starts.</summary>
    public int Burst { get; set; }

    /// <summary>Half size of the box of birth, along the object's axes.</summary>
    public Vector3 Box { get; set; }
    public (float From, float To) Life { get; set; } = (1, 1);
    public (float From, float To) Size { get; set; } = (1, 1);
    /// <summary>Size at the end of life as a factor.</summary>
    public float Growth { get; set; } = 1;
    /// <summary>Speed along the object's axes, and by how much it may differ either way.</summary>
    public Vector3 Velocity { get; set; }
    public Vector3 VelocitySpread { get; set; }
    public Vector3 Gravity { get; set; }
    /// <summary>Share of the speed that is lost in a second.</summary>
    public float Drag { get; set; }
    /// <summary>Picked at random for each particle.</summary>
    public Colour[] Colours { get; set; } = [Colour.White];
    /// <summary>Multiplied in at birth, half-way and at the end.</summary>
    public (Colour Start, Colour Middle, Colour End) OverLife { get; set; } = (Colour.White, Colour.White, Colour.White.Fade(0));
    /// <summary>Length along the flight in seconds of flight, for rain; 0 for round ones.</summary>
    public float Stretch { get; set; }
    /// <summary>The picture is empty outside its inner circle, so one triangle can carry it instead of two.</summary>
    public bool IsRound { get; set; }
    /// <summary>
    /// Rain and snow. PERF: without a graphics card, they are drawn behind everything else, as nobody misses the few drops in front.
    /// </summary>
    public bool FallsEverywhere { get; set; }
    /// <summary>Turns in the wind like scraps of paper.</summary>
    public bool Flutters { get; set; }
    /// <summary>
    /// Particles never die: the box moves with the object, and one that leaves it enters again at the opposite side. For rain and snow.
    /// </summary>
    public bool Fills { get; set; }

    public int Count { get; private set; }
    public ReadOnlySpan<Particle> Particles => particles.AsSpan(0, Count);
    /// <summary>Emits, waits to do so, or has living particles.</summary>
    public bool IsPlaying { get; private set; }
    /// <summary>Has stopped emitting and the last particle is gone.</summary>
    public event Action<ParticleSystem>? Stopped;

    public void Play()
    {
        (IsPlaying, emitting, time, debt, delay) = (true, true, 0, 0, StartDelay);
        if (delay <= 0) Begin();
    }

    /// <param name="clear">Also take away those that still fly.</param>
    public void Stop(bool clear = false)
    {
        emitting = false;
        if (clear) Count = 0;
        if (Count > 0 && !Fills) return;
        Count = 0;
        IsPlaying = false;
    }

    /// <summary>One particle of chosen place and speed.</summary>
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
