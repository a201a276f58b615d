using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Of a man who runs below the picture of play a lone head would stick up into it. So he is drawn wholly below it until most of him would be
/// seen, and then runs in quickly. Whoever matters now stays where he is.
/// </summary>
/// <param name="matters">Whether he is steered, or may get the ball.</param>
internal sealed class LoneHeads(CameraBlender blender, Func<SoccerPlayer, bool> matters) : Component
{
    /// <summary>He leaves with so much of him below the picture, and comes back with so little.</summary>
    private const float Leaves = 0.2f, Returns = 0.08f;
    /// <summary>Units a second in which he comes and goes.</summary>
    private const float Pace = 240;

    public Team[] Teams { get; set; } = [];

    protected override void FollowPicture()
    {
        bool isPlay = blender.Current is TelevisionCamera or ThrowInCamera;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man.Alive()?.Get<Animator>()?.Body is { } body)
                {
                    bool mayLeave = isPlay && !man!.HasBall && !matters(man);
                    Vector3 way = (mayLeave ? Outwards(man!, isAway: body.Outwards != default) : default) - body.Outwards;
                    body.Outwards += isPlay ? way.Normalized() * MathF.Min(way.Length(), Pace * Time.DeltaTime) : way;
                }
    }

    /// <summary>From his place towards the camera, until nothing of him is in the picture; none if he is to be seen.</summary>
    private Vector3 Outwards(SoccerPlayer man, bool isAway)
    {
        const float farthest = 30, head = 1.3f; // units; of his height, with hair and leap
        if (World.Stage.Camera is not { } camera) return default;
        Vector3 feet = man.Position.Flat(), way = (camera.Object.Position - feet).Flat().Normalized();
        float low = camera.WorldToViewport(feet).Y, high = camera.WorldToViewport(feet with { Y = PitchMeasures.SeenHeight }).Y - low;
        float below = -low / high;
        if (below < (isAway ? Returns : Leaves) || below > head) return default;
        return way * MathF.Min(farthest, (head - below) * high / (low - camera.WorldToViewport(feet + way).Y));
    }
}
