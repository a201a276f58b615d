using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>A double of a footballer. It plays a scene for the camera while the real one already gets on with the match.</summary>
internal sealed class StandIn
{
    private readonly Animator body;

    public FigureRenderer Figure { get; }

    public StandIn(World world)
    {
        SceneObject man = world.Create("stand-in");
        body = man.Add(FootballerAnimation.Feeling(world));
        Figure = man.Add(new FigureRenderer("outfield+oval+crop"));
        Leave();
    }

    /// <summary>Where his hands go, if his clip embraces somebody.</summary>
    public StandIn? Friend { set => body.Body.Embraces = value?.body.Body; }

    /// <param name="feeling">A clip of the <see cref="FeelingsGraph"/>.</param>
    public void Play(SoccerPlayer man, string feeling, Vector3 place, float yaw)
    {
        if (man.Get<FigureRenderer>() is not { } his) return;
        (Figure.Parts, Figure.Cloth, Figure.Skin, Figure.Boots) = (his.Parts, his.Cloth, his.Skin, his.Boots);
        if (man.Get<Animator>() is { } animator) (body.Body.Skeleton, body.Offbeat) = (animator.Body.Skeleton, animator.Offbeat);
        body.Object.SetActive(true);
        body.Object.Position = place with { Y = FootballerAnimation.RootHeight };
        body.Object.Yaw = yaw;
        body.SetTrigger(Animator.Id(feeling));
    }

    public void Leave() => body.Object.SetActive(false);
}
