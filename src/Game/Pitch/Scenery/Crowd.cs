using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>The people in the stands: they jump and wave, sing, and greet the teams.</summary>
public sealed partial class Crowd : BaseCrowd
{
    private const int Frames = 6000;

    private int currentFrame;
    private float frameTimeout;
    /// <summary>Excitement of a goal. It fades within ten seconds.</summary>
    private const float Joy = 1;
    private float joyLeft, joyRight;
    /// <summary>
    /// Lights up the scorers' end in the first seconds after a goal. It starts at 1 for the left end or −1 for the right one, and fades to 0.
    /// </summary>
    private float blaze;
    private StadiumScenery? stands;

    /// <summary>Animation steps of the people a second.</summary>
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

    /// <summary>After a goal, one end jumps and throws confetti while the other is quiet.</summary>
    /// <param name="own">The home team has scored, and most people support it.</param>
    /// <param name="left">The scorers' supporters are on the left.</param>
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
