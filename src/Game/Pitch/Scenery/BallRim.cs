using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// A white dot is lost before white shirts, lines and snow: so the ball has a fine dark rim. Boards and crowd are dark and full of dots:
/// before them it shines, a little larger and with a white rim, and they are dimmed round it. From nearby, in the net and in somebody's
/// hands it is seen without that.
/// </summary>
/// <param name="look">Of the ball.</param>
/// <param name="picture">The ball itself, as large as it looks.</param>
/// <param name="rim">Where rim and dimming are drawn.</param>
/// <param name="radius">As it looks.</param>
internal sealed class BallRim(Material look, SceneObject picture, SceneObject rim, float radius) : Component
{
    /// <summary>How far the rim and the dimming of the boards reach, in radii of the ball.</summary>
    private const float RimReaches = 1.14f, ShadeReaches = 3.6f;
    /// <summary>How much of it shines before the crowd: with its dark fields it is the same ball as before the grass.</summary>
    private const float Shines = 0.4f;
    /// <summary>How dark the boards are right beside it.</summary>
    private const float Dims = 0.6f;
    /// <summary>How dark the rim is before the grass. A darker one would make a far ball look grey.</summary>
    private const float OnGrass = 0.6f;
    /// <summary>How much larger the ball is before the crowd.</summary>
    private const float Grows = 0.12f;
    /// <summary>In a close-up it needs no help to be found: beside men it is no larger than a ball.</summary>
    private const float TrueToLife = 0.77f;
    /// <summary>
    /// The height of the picture at the ball, in units. In a close-up, up to the first, boards are not dimmed; in play, from the second on,
    /// fully.
    /// </summary>
    private const float CloseUp = 16, Play = 22;
    /// <summary>1/s: how quickly the boards grow dim and light again.</summary>
    private const float Fades = 8;
    /// <summary>Units behind the goal line from which the ball counts as in the net.</summary>
    private const float InTheNet = 2;
    private static readonly Material FineLine = GroundPictures.Around("rim", 0.14f),
        Shade = GroundPictures.Shaded("shade round the ball", 1 / ShadeReaches, Dims);

    private readonly SpriteRenderer edge = Disc(FineLine, radius * RimReaches / GroundPictures.AroundReaches),
        shade = Disc(Shade, radius * ShadeReaches);

    private SeenStature? stature;
    /// <summary>0 in a close-up, 1 in play.</summary>
    private float far = 1;
    /// <summary>0 beside a man, 1 where nobody is.</summary>
    private float alone = 1;

    /// <summary>0 while the ball is seen before the grass, 1 before boards and stands.</summary>
    public float BeforeCrowd { get; private set; }

    private static SpriteRenderer Disc(Material look, float reaches) => new(look, new Vector2(2 * reaches)) { FacesCamera = true };

    protected override void Awake()
    {
        rim.Add(shade);
        rim.Add(edge);
    }

    protected override void LateUpdate() => Follow();

    /// <summary>Makes the ball stand out from what is behind it. A replay, in which nothing else moves, calls this itself.</summary>
    public void Follow()
    {
        BeforeCrowd = 0;
        far = World.Stage.Camera is { } eye ? Mathx.InverseLerp(CloseUp, Play, HeightOfPicture(eye, Object.Position)) : 1;
        if (World.Stage.Camera is { } camera && Get<Ball>()?.Owner is not { BallInHands: true }) LookFrom(camera, Object.Position);
        float larger = (stature ??= SeenStature.In(World)).Now * Mathx.Lerp(TrueToLife, 1, far) * (1 + Grows * BeforeCrowd);
        picture.LocalScale = new Vector3(radius * larger);
        rim.LocalScale = new Vector3(larger);
        bool isSeen = picture.Get<MeshRenderer>() is { Visible: true };
        edge.Colour = GroundPictures.Dark.Mix(Colour.White, BeforeCrowd).Fade(isSeen ? Mathx.Lerp(OnGrass, 1, BeforeCrowd) * far : 0);
        look.Colour = look.Colour with { A = 1 - Shines * BeforeCrowd };
        // Not over the net, on which it would lie: a shot that goes over the goal would seem to be in. A replay hides it: not made visible here.
        // Nor over the man who plays it.
        alone = Mathx.MoveTowards(alone, Get<SeenBall>() is { Nearer: not null } ? 0 : 1, Time.DeltaTime * Fades);
        shade.Colour = Colour.White.Fade(BeforeCrowd * alone * (1 - BehindLine(Object.Position)));
    }

    private void LookFrom(Camera camera, Vector3 ball)
    {
        const float grass = 2, stands = -3; // units to the boards
        Vector3 eye = camera.Object.Position, way = ball - eye;
        float before = way.Y >= 0 ? 1 : Mathx.InverseLerp(grass, stands, PitchMeasures.ToBoards(eye - way * (eye.Y / way.Y)));
        BeforeCrowd = before * far * (1 - IsAtNet(ball));
    }

    private static float HeightOfPicture(Camera camera, Vector3 ball) =>
        2 * Vector3.Distance(ball, camera.Object.Position) * MathF.Tan(camera.FieldOfView * Mathx.Deg2Rad / 2);

    /// <summary>At the net it is as it is: else a ball beside the goal would seem to be in.</summary>
    private static float IsAtNet(Vector3 ball) => ball.Y > PitchMeasures.GoalHeight ? 0 : BehindLine(ball);

    private static float BehindLine(Vector3 ball) =>
        Mathx.InverseLerp(PitchMeasures.HalfLength, PitchMeasures.HalfLength + InTheNet, MathF.Abs(ball.X));
}
