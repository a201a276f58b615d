using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// How large footballers are drawn: larger than in the game when seen from the stand, and as large as in the game from nearby, where they
/// embrace and lift cups. All on the pitch follow the same rule. Their size changes in a cut, or slowly while the camera flies.
/// </summary>
public sealed class SeenStature : Component
{
    private readonly List<Animator> men = [];
    private Camera? before;
    private Vector3 eyeBefore;
    private float eyeMoved, stature = PitchMeasures.Stature;
    private bool isNear;

    /// <summary>So many times as large as the game has them: men, and the ball with them.</summary>
    public float Now => stature;

    /// <summary>The one that all men of a world share.</summary>
    public static SeenStature In(World world)
    {
        if (world.First<SeenStature>() is { } known) return known;
        SeenStature made = world.Create<SeenStature>("stature");
        world.KeepAcrossScenes(made.Object);
        return made;
    }

    public void Add(Animator man) => men.Add(man);
    public void Remove(Animator man) => men.Remove(man);

    protected override void FollowPicture()
    {
        const float closeUp = 9, play = 14, cut = 3, grows = 0.35f; // units that the picture is high at the nearest man; units; 1/s
        const float sharp = 11, blurred = 6, focuses = 1.5f; // of the stands behind him: by the same height; 1/s
        const float speedsUp = 3; // times from one picture to the next: no flight does that
        if (men.Count == 0 || World.Stage.Camera is not { } camera) return;
        Vector3 eye = camera.Object.Position;
        float moved = Vector3.Distance(eye, eyeBefore), high = HeightAtNearest(camera);
        bool isCut = camera != before || (moved > cut && moved > eyeMoved * speedsUp);
        if (high < float.MaxValue) isNear = high < (isNear && !isCut ? play : closeUp);
        World.Stage.Light.IsCloseUp = isNear;
        float blur = high == float.MaxValue ? 0 : Mathx.InverseLerp(sharp, blurred, high);
        World.Stage.Blur = isCut ? blur : Mathx.MoveTowards(World.Stage.Blur, blur, focuses * Time.UnscaledDeltaTime);
        float wanted = isNear ? 1 : PitchMeasures.Stature;
        stature = isCut ? wanted : Mathx.MoveTowards(stature, wanted, grows * Time.DeltaTime);
        (before, eyeBefore, eyeMoved) = (camera, eye, moved);
        foreach (Animator man in men) man.Body.Stature = stature;
    }

    /// <summary>How many units the picture is high where the nearest body in it stands.</summary>
    private float HeightAtNearest(Camera camera)
    {
        const float chest = 2;
        float nearest = float.MaxValue;
        foreach (Renderer thing in World.Stage.Renderers)
            if (thing is FigureRenderer { IsSeen: true } && thing.Object.Position + new Vector3(0, chest, 0) is var place && camera.Sees(place))
                nearest = MathF.Min(nearest, camera.WorldToViewport(place).Z);
        return nearest == float.MaxValue ? nearest : 2 * nearest * MathF.Tan(camera.FieldOfView * Mathx.Deg2Rad / 2);
    }
}
