using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>The people in the stands: they jump and wave, sing, and greet the teams.</summary>
public sealed partial class Crowd : BaseCrowd
{
    private const int Frames = 6000;

    private int currentFrame;
    private float frameTimeout;
    /// <summary>Fades over some ten seconds.</summary>
    private const float Joy = 1;
    private float joyLeft, joyRight;
    /// <summary>The first seconds of it light up their end: from 1 or, at the right, -1 it goes out.</summary>
    private float blaze;
    private StadiumScenery? stands;

    /// <summary>Steps of the people's movements a second.</summary>
    public float CheeringIntensity { get; set; } = 10;

    protected override void Awake()
    {
        MakeVoices();
        base.Awake();
    }

    protected override void Start() => stands = FindStands();

    private StadiumScenery? FindStands() => World.First<StadiumScenery>();

    public override void Show() => FindStands()?.ShowCrowd(true);
    public override void Hide() => FindStands()?.ShowCrowd(false);

    public override void SetupParticles(Colour leftColor, Colour rightColor)
    {
        base.SetupParticles(leftColor, rightColor);
        FindStands()?.SetupCrowd(leftColor, rightColor);
    }

    /// <summary>One end has reason to jump and throws what it has, the other has none.</summary>
    /// <param name="own">Most voices are with the scorer.</param>
    /// <param name="left">Where the supporters of the scorer stand.</param>
    public void Rejoice(bool own, bool left)
    {
        (joyLeft, joyRight) = left ? (Joy, -Joy) : (-Joy, Joy);
        blaze = left ? 1 : -1;
        PlayParticles(left);
        CryAtGoal(own);
    }

    protected override void Update()
    {
        UpdateVoices();
        joyLeft = Mathx.MoveTowards(joyLeft, 0, Time.DeltaTime * 0.1f);
        joyRight = Mathx.MoveTowards(joyRight, 0, Time.DeltaTime * 0.1f);
        blaze = Mathx.MoveTowards(blaze, 0, Time.DeltaTime * 0.6f);
        frameTimeout += Time.DeltaTime;
        if (frameTimeout >= 1 / CheeringIntensity) (frameTimeout, currentFrame) = (0, (currentFrame + 1) % Frames);
        float tense = 0.3f + 0.25f * excitement + 0.1f * Mathx.InverseLerp(0.6f, 1, excitement) + (ParticlesPlaying && joyLeft == joyRight ? 0.2f : 0);
        float beat = (currentFrame + frameTimeout * CheeringIntensity) / 10;
        if (stands.Alive() is { } seen) seen.Crowd.Values["_Cheer"] = new Vector4(beat, Lively(joyLeft), Lively(joyRight), blaze);

        float Lively(float joy) => joy < 0 ? MathF.Max(0, tense + joy) : tense + joy;
    }
}
