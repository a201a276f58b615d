using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// Makes the ball stand out. White shirts, lines and snow would hide a white ball, so it has a thin dark rim. Boards and crowd are dark and full of
/// dots: in front of them it has a white rim, and its surroundings are dimmed. The ball itself always looks the same. None of this applies close up, in
/// the net or in somebody's hands.
/// </summary>
/// <param name="look">The ball's material.</param>
/// <param name="picture">The ball itself, at the size at which it is drawn.</param>
/// <param name="rim">The object for the rim and the dimming.</param>
/// <param name="radius">The drawn radius of the ball.</param>
internal sealed class BallRim(Material look, SceneObject picture, SceneObject rim, float radius) : Component
{
    private const float RimReaches = 1.14f; // radius of the rim, in radii of the ball
    private const float ShadeReaches = 3.6f; // the same for the dimmed surroundings
    private const float OnGrass = 0.6f; // strength of the rim on grass: a darker one would make a distant ball look grey

    // In front of the crowd.
    private const float Dims = 0.6f; // how dark its surroundings are, right beside it
    private const float Fades = 8; // how quickly they change (1/s)

    // All this is off in a close-up and on in play. What counts is the height of the picture at the ball, in units.
    private const float CloseUp = 16; // off up to here
    private const float Play = 22; // fully on from here
    // In front of the crowd: at a penalty the ball is large enough as it is.
    private const float Penalty = 25; // off up to here
    private const float Distant = 32; // fully on from here
    private const float TrueToLife = 0.74f; // size of the ball in a close-up, where it is easy to find
    private const float InTheNet = 2; // units behind the goal line from which the ball counts as in the net

    private static readonly Material FineLine = GroundPictures.Around("rim", 0.14f),
        Shade = GroundPictures.Shaded("shade round the ball", 1 / ShadeReaches, Dims);

    private readonly SpriteRenderer edge = Disc(FineLine, radius * RimReaches / GroundPictures.AroundReaches),
        shade = Disc(Shade, radius * ShadeReaches);

    private SeenStature? stature;
    /// <summary>0 in a close-up, 1 in play.</summary>
    private float far = 1;
    /// <summary>0 next to a player, 1 with nobody near.</summary>
    private float alone = 1;

    /// <summary>0 while the ball is seen against the grass, 1 against boards and stands.</summary>
    public float BeforeCrowd { get; private set; }

    private static SpriteRenderer Disc(Material look, float reaches) => new(look, new Vector2(2 * reaches)) { FacesCamera = true };

    protected override void Awake()
    {
        rim.Add(shade);
        rim.Add(edge);
    }

    protected override void LateUpdate() => Follow();

    /// <summary>Makes the ball stand out from its background. A replay, in which no other component updates, calls this itself.</summary>
    public void Follow()
    {
        BeforeCrowd = 0;
        if (World.Stage.Camera is { } camera)
        {
            float height = HeightOfPicture(camera, Object.Position);
            far = Mathx.InverseLerp(CloseUp, Play, height);
            if (Get<Ball>()?.Owner is not { BallInHands: true })
                BeforeCrowd = CrowdBehind(camera, Object.Position) * Mathx.InverseLerp(Penalty, Distant, height);
        }
        float larger = (stature ??= SeenStature.In(World)).Now * Mathx.Lerp(TrueToLife, 1, far);
        picture.LocalScale = new Vector3(radius * larger);
        rim.LocalScale = new Vector3(larger);
        float left = picture.Get<MeshRenderer>() is { Visible: true } ? look.Values[BallPicture.Left].X : 0;
        edge.Colour = GroundPictures.Dark.Mix(Colour.White, BeforeCrowd).Fade(Mathx.Lerp(OnGrass, 1, BeforeCrowd) * far * left);
        // Surroundings are not dimmed over the net, where a shot that goes over the bar would seem to be in, nor over the player with the ball. A
        // replay hides this sprite, so it must not be made visible here.
        alone = Mathx.MoveTowards(alone, Get<SeenBall>() is { Nearer: not null } ? 0 : 1, Time.DeltaTime * Fades);
        shade.Colour = Colour.White.Fade(BeforeCrowd * alone * (1 - BehindLine(Object.Position)));
    }

    private static float CrowdBehind(Camera camera, Vector3 ball)
    {
        const float grass = 2, stands = -3; // units to the boards
        Vector3 eye = camera.Object.Position, way = ball - eye;
        float before = way.Y >= 0 ? 1 : Mathx.InverseLerp(grass, stands, PitchMeasures.ToBoards(eye - way * (eye.Y / way.Y)));
        return before * (1 - IsAtNet(ball));
    }

    private static float HeightOfPicture(Camera camera, Vector3 ball) =>
        2 * Vector3.Distance(ball, camera.Object.Position) * MathF.Tan(camera.FieldOfView * Mathx.Deg2Rad / 2);

    /// <summary>At the net the ball looks as usual. Otherwise one beside the goal would seem to be in.</summary>
    private static float IsAtNet(Vector3 ball) => ball.Y > PitchMeasures.GoalHeight ? 0 : BehindLine(ball);

    private static float BehindLine(Vector3 ball) =>
        Mathx.InverseLerp(PitchMeasures.HalfLength, PitchMeasures.HalfLength + InTheNet, MathF.Abs(ball.X));
}
