using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>What every crowd has: sounds that the settings can switch off, and smoke, confetti and camera flashes.</summary>
public abstract class BaseCrowd : Component
{
    private readonly List<Particles> effects = [];

    protected bool ParticlesPlaying { get; private set; }

    protected override void Awake()
    {
        // Supporters celebrate at their own end. Flashes come from everywhere.
        for (int side = -1; side <= 1; side += 2)
        {
            bool left = side < 0;
            foreach (int z in (ReadOnlySpan<int>)[-34, 34])
            {
                Put(CrowdEffect.Smoke, left, new Vector3(side * 120, 9, z), side * -90);
                Put(CrowdEffect.Confetti, left, new Vector3(side * 114, 6, z * 0.6f), side * -90);
            }
            Put(CrowdEffect.Confetti, left, new Vector3(side * 50, 7, 80), 180);
            Put(CrowdEffect.Flash, left, new Vector3(side * 50, 13, 92), 0);
            Put(CrowdEffect.Flash, left, new Vector3(side * 127, 13, 0), 90);
            Put(CrowdEffect.Shower, left, default, 0);
        }
    }

    private void Put(CrowdEffect type, bool left, Vector3 at, float yaw)
    {
        SceneObject place = Object.AddChild(type.ToString(), at);
        place.Yaw = yaw;
        effects.Add(place.Add(new Particles { Type = type, LeftSide = left }));
    }

    public virtual void Show() { }
    public virtual void Hide() { }

    public abstract void ToggleSounds(bool on);
    public abstract void PauseSounds(bool pause);

    public virtual void SetupParticles(Colour leftColor, Colour rightColor)
    {
        foreach (Particles e in effects) e.Setup(leftColor, rightColor);
    }

    /// <summary>Confetti in the colours of one end falls on a place on the pitch, until confetti is stopped.</summary>
    public void Shower(Vector3 place, bool left)
    {
        const float over = 6; // units
        ParticlesPlaying = true;
        foreach (Particles e in effects)
        {
            if (e.Type != CrowdEffect.Shower || e.LeftSide != left) continue;
            e.Object.Position = place with { Y = over };
            e.Play();
        }
    }

    public void PlayParticles(bool smoke, bool konfety, bool flash)
    {
        ParticlesPlaying = smoke || konfety || flash;
        foreach (Particles e in effects)
            if (e.Type != CrowdEffect.Shower && Chosen(e, smoke, konfety, flash)) e.Play();
    }

    /// <summary>
    /// What the supporters at one end throw after a goal. No smoke: it would seem to rise from the head of the scorer in front of them.
    /// </summary>
    protected void PlayParticles(bool left)
    {
        const float atOnce = 0.3f;
        ParticlesPlaying = true;
        foreach (Particles e in effects)
            if (e.LeftSide == left && e.Type is not (CrowdEffect.Smoke or CrowdEffect.Shower)) e.Play(atOnce);
    }

    public void StopParticles(bool smoke, bool konfety, bool flash)
    {
        if (!ParticlesPlaying) return;
        foreach (Particles e in effects)
            if (Chosen(e, smoke, konfety, flash)) e.Stop();
        if (konfety || flash) ParticlesPlaying = false;
    }

    private static bool Chosen(Particles e, bool smoke, bool konfety, bool flash) =>
        e.Type switch { CrowdEffect.Smoke => smoke, CrowdEffect.Confetti or CrowdEffect.Shower => konfety, _ => flash };

    protected override void OnEnabled() => PlayerSettings.SoundSettingToggled += ToggleSounds;

    protected override void OnDisabled() => PlayerSettings.SoundSettingToggled -= ToggleSounds;
}
