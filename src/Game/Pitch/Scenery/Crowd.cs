using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>The people in the stands: they jump and wave, sing, and greet the teams with smoke, confetti and flashes.</summary>
public sealed partial class Crowd : Component
{
    private const int Frames = 6000;

    private readonly List<CrowdParticles> effects = [];
    private int currentFrame;
    private float frameTimeout;
    private bool particlesPlaying, soundsOn;
    /// <summary>Fades over some ten seconds.</summary>
    private const float Joy = 1;
    private float joyLeft, joyRight;
    private StadiumScenery? stands;

    /// <summary>Steps of the people's movements a second.</summary>
    public float CheeringIntensity { get; set; } = 10;

    public bool SoundPaused { get; private set; }

    protected override void Awake()
    {
        MakeVoices();
        // Supporters greet from their own end; flashes come from everywhere.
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
        }
    }

    protected override void Start() => stands = FindStands();

    private StadiumScenery? FindStands() => World.First<StadiumScenery>();

    private void Put(CrowdEffect type, bool left, Vector3 at, float yaw)
    {
        SceneObject place = Object.AddChild(type.ToString(), at);
        place.Yaw = yaw;
        effects.Add(place.Add(new CrowdParticles { Type = type, LeftSide = left }));
    }

    public void Show() => FindStands()?.ShowCrowd(true);
    public void Hide() => FindStands()?.ShowCrowd(false);

    public void SetupParticles(Colour leftColor, Colour rightColor)
    {
        foreach (CrowdParticles e in effects) e.Setup(leftColor, rightColor);
        FindStands()?.SetupCrowd(leftColor, rightColor);
    }

    public void PlayParticles(bool smoke, bool konfety, bool flash)
    {
        particlesPlaying = smoke || konfety || flash;
        foreach (CrowdParticles e in effects)
            if (Chosen(e, smoke, konfety, flash)) e.Play();
    }

    public void StopParticles(bool smoke, bool konfety, bool flash)
    {
        if (!particlesPlaying) return;
        foreach (CrowdParticles e in effects)
            if (Chosen(e, smoke, konfety, flash)) e.Stop();
        if (smoke || konfety || flash) particlesPlaying = false;
    }

    private static bool Chosen(CrowdParticles e, bool smoke, bool konfety, bool flash) =>
        e.Type switch { CrowdEffect.Smoke => smoke, CrowdEffect.Confetti => konfety, _ => flash };

    /// <summary>One end has reason to jump and throws what it has, the other has none.</summary>
    /// <param name="own">Most voices are with the scorer.</param>
    /// <param name="left">Where the supporters of the scorer stand.</param>
    public void Rejoice(bool own, bool left)
    {
        (joyLeft, joyRight) = left ? (Joy, -Joy) : (-Joy, Joy);
        particlesPlaying = true;
        foreach (CrowdParticles e in effects)
            if (e.LeftSide == left) e.Play();
        CryAtGoal(own);
    }

    protected override void Update()
    {
        UpdateVoices();
        joyLeft = Mathx.MoveTowards(joyLeft, 0, Time.DeltaTime * 0.1f);
        joyRight = Mathx.MoveTowards(joyRight, 0, Time.DeltaTime * 0.1f);
        frameTimeout += Time.DeltaTime;
        if (frameTimeout >= 1 / CheeringIntensity) (frameTimeout, currentFrame) = (0, (currentFrame + 1) % Frames);
        float tense = 0.3f + 0.25f * excitement + (particlesPlaying && joyLeft == joyRight ? 0.2f : 0);
        float beat = (currentFrame + frameTimeout * CheeringIntensity) / 10;
        if (stands.Alive() is { } seen) seen.Crowd.Values["_Cheer"] = new Vector4(beat, Lively(joyLeft), Lively(joyRight), 0);

        float Lively(float joy) => joy < 0 ? MathF.Max(0, tense + joy) : tense + joy;
    }

    protected override void OnEnabled() => PlayerSettings.SoundSettingToggled += ToggleSounds;

    protected override void OnDisabled() => PlayerSettings.SoundSettingToggled -= ToggleSounds;
}
