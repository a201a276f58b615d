using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;
using Corvane.Engine.Particles;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>
/// Handles everything that isn't recorded. Screens, marks on the grass, smoke and confetti belong to the present, so they are hidden during a replay.
/// Weather, crowd and the ball's look keep moving with the recording.
/// </summary>
internal sealed class ReplayStage(World world)
{
    private readonly List<Renderer> marks = [];
    private readonly List<Canvas> screens = [];
    private readonly List<CrowdBlock> people = [];
    private readonly List<BallPicture.BeforeLegs> balls = [];
    private readonly List<BallRim> rims = [];
    private Weather? weather;

    public void Clear(Canvas except)
    {
        foreach (Canvas canvas in world.Ui.Canvases)
            if (canvas.Visible && canvas != except) screens.Add(canvas);
        foreach (Canvas canvas in screens) canvas.Visible = false;
        weather = world.First<Weather>();
        people.AddRange(world.All<CrowdBlock>());
        balls.AddRange(world.All<BallPicture.BeforeLegs>());
        rims.AddRange(world.All<BallRim>());
        IEnumerable<Renderer> smoke = world.Stage.Renderers.Where(r => r is ParticleSystem && weather?.Drops(r) != true);
        marks.AddRange(MarksIn(world).Union(smoke).Where(r => r.Visible));
        foreach (Renderer mark in marks) mark.Visible = false;
    }

    /// <summary>Everything on the pitch that is only meant for the players at the controls.</summary>
    public static IEnumerable<Renderer> MarksIn(World world)
    {
        IEnumerable<Renderer> arrows = world.All<PenaltyArrow>().SelectMany(arrow => arrow.Object.AllInChildren<Renderer>());
        return world.Stage.Renderers.Where(r => GroundPictures.IsMark(r) || IsRoundBall(r)).Concat(arrows);

        // The ball's outline and trail belong to the present.
        static bool IsRoundBall(Renderer r) => r is not MeshRenderer && r.Object.Parent?.Get<Ball>() != null;
    }

    public void GiveBack()
    {
        foreach (Canvas canvas in screens) canvas.Visible = true;
        foreach (Renderer mark in marks) mark.Visible = true;
        screens.Clear();
        marks.Clear();
        people.Clear();
        balls.Clear();
        rims.Clear();
    }

    /// <param name="seconds">How far the recording has moved. 0 if it is paused.</param>
    public void GoOn(float seconds)
    {
        foreach (BallPicture.BeforeLegs look in balls) look.Come();
        foreach (BallRim rim in rims) rim.Follow();
        weather?.GoOn(seconds);
        foreach (CrowdBlock block in people) block.Paint();
    }
}
