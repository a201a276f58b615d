using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A white dot is lost before white shirts, lines and snow: so the ball has a fine dark rim. Boards and crowd are dark and full of dots:
/// before them it shines, with a light rim that has a dark line round it. Whoever hides the ball, a thin line goes round the place where it is.
/// </summary>
/// <param name="look">Of the ball.</param>
/// <param name="rim">Where they are drawn.</param>
/// <param name="beforeMen">Nearer than any man who can hide it.</param>
/// <param name="radius">As it looks.</param>
internal sealed class BallRim(Material look, SceneObject rim, SceneObject beforeMen, float radius) : Component
{
    /// <summary>Units, of 200 to the camera: a man as far before the ball as he can be and still hide it.</summary>
    public const float BeforeMen = 30;
    /// <summary>How far they reach, in radii of the ball.</summary>
    private const float DarkReaches = 1.14f, LightReaches = 1.65f, HiddenReaches = 1.2f;
    /// <summary>How much of it shines before the crowd: grey fields still show that it turns.</summary>
    private const float Shines = 0.75f;
    /// <summary>How dark its rim is there: more would make a grey dot of a far ball.</summary>
    private const float OnGrass = 0.6f;
    private static readonly Material DarkLine = GroundPictures.Around("dark rim", 0.14f), LightLine = GroundPictures.Edged("light rim", 0.58f, 0.8f),
        HiddenLine = GroundPictures.Around("hidden ball", 0.2f);
    /// <summary>
    /// So much of it must be hidden, and for so many seconds: a line that flashes up on a back looks like a badge there. Then it comes and
    /// goes, in parts a second.
    /// </summary>
    private const float FromHidden = 0.5f, Patience = 0.08f, Comes = 12, Goes = 9;

    private readonly SpriteRenderer dark = Ring(DarkLine, radius * DarkReaches), light = Ring(LightLine, radius * LightReaches);
    private readonly SpriteRenderer hidden = Ring(HiddenLine, radius * HiddenReaches * (1 - BeforeMen / 200));
    private SeenBall seen = null!;
    private float shownHidden, hiddenFor;

    /// <summary>Parts: 0 before the grass, 1 before boards and stands.</summary>
    public float BeforeCrowd { get; private set; }

    private static SpriteRenderer Ring(Material look, float reaches) =>
        new(look, new Vector2(2 * reaches / GroundPictures.AroundReaches)) { FacesCamera = true };

    protected override void Awake()
    {
        seen = Get<SeenBall>()!;
        rim.Add(light);
        rim.Add(dark);
        beforeMen.Add(hidden);
    }

    protected override void LateUpdate()
    {
        BeforeCrowd = FindCrowd(Object.Position);
        dark.Colour = GroundPictures.Dark.Fade(OnGrass * (1 - BeforeCrowd));
        look.Colour = look.Colour with { A = 1 - Shines * BeforeCrowd };
        (light.Visible, light.Colour) = (BeforeCrowd > 0, Colour.White.Fade(BeforeCrowd));
        hiddenFor = seen.Hidden > FromHidden ? hiddenFor + Time.DeltaTime : 0;
        bool isLost = hiddenFor > Patience;
        shownHidden = Mathx.MoveTowards(shownHidden, isLost ? 1 : 0, Time.DeltaTime * (isLost ? Comes : Goes));
        (hidden.Visible, hidden.Colour) = (shownHidden > 0, Colour.White.Fade(shownHidden));
    }

    private float FindCrowd(Vector3 ball)
    {
        const float grass = 2, stands = -3; // units to the boards
        if (World.Stage.Camera is not { } camera) return 0;
        Vector3 eye = camera.Object.Position, way = ball - eye;
        return way.Y >= 0 ? 1 : Mathx.InverseLerp(grass, stands, PitchMeasures.ToBoards(eye - way * (eye.Y / way.Y)));
    }
}
