using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;
using Corvane.Engine.Particles;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>
/// What is on no film. Screens, and the marks on the grass, belong to who plays; the smoke and confetti that fly now come later than what
/// is seen: all of them are gone meanwhile. Sky, people and the look of the ball go on with the film.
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

    /// <summary>Whatever on the pitch is only for those who play now.</summary>
    public static IEnumerable<Renderer> MarksIn(World world)
    {
        IEnumerable<Renderer> arrows = world.All<PenaltyArrow>().SelectMany(arrow => arrow.Object.AllInChildren<Renderer>());
        return world.Stage.Renderers.Where(r => GroundPictures.IsMark(r) || IsRoundBall(r)).Concat(arrows);

        // Its rim and its trail are those of now.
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

    /// <param name="seconds">Of the film; 0: it stands.</param>
    public void GoOn(float seconds)
    {
        foreach (BallPicture.BeforeLegs look in balls) look.Come();
        foreach (BallRim rim in rims) rim.Follow();
        weather?.GoOn(seconds);
        foreach (CrowdBlock block in people) block.Paint();
    }
}
