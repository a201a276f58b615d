using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// How large players are drawn: larger than they are when seen from the stand, and at their real size up close, where they embrace and lift trophies.
/// All players have the same size. It changes at a cut, or slowly while the camera moves.
/// </summary>
public sealed class SeenStature : Component
{
    private readonly List<Animator> men = [];
    private Camera? before;
    private Vector3 eyeBefore;
    private float eyeMoved, stature = PitchMeasures.Stature;
    private bool isNear;

    /// <summary>Factor on the size of players and ball.</summary>
    public float Now => stature;

    /// <summary>The one that all players of a world share.</summary>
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
        // Heights of the picture at the nearest player, in units.
        const float closeUp = 9; // players shrink below this
        const float play = 14; // and grow again above this
        const float sharp = 11; // the stands behind him are sharp above this
        const float blurred = 6; // and most blurred here
        const float grows = 0.35f, focuses = 1.5f; // how quickly size and blur change (1/s)
        // It is a cut if the camera moves this many units in one picture, and this many times as far as in the one before.
        const float cut = 3, speedsUp = 3;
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

    /// <summary>Height of the picture in units, at the distance of the nearest player in it.</summary>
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
