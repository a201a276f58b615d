using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Of a man who runs along below the picture of play a lone head would stick up into it. So he is drawn wholly below it until most of him would
/// be seen, and then runs in. He comes and goes no faster than the eye follows: whom the camera itself moves over the edge needs no help.
/// Whoever matters now stays where he is.
/// </summary>
/// <param name="matters">Whether he is steered, or may get the ball.</param>
internal sealed class LoneHeads(CameraBlender blender, Func<SoccerPlayer, bool> matters) : Component
{
    /// <summary>He leaves with so much of him below the picture, and comes back with so little.</summary>
    private const float Leaves = 0.4f, Returns = 0.25f;
    /// <summary>So much of him is below it when nothing is seen of him, not even hair in a leap.</summary>
    private const float Gone = 1.3f;
    /// <summary>So much of him crosses the edge in a second, by the camera and by himself together.</summary>
    private const float Pace = 4.5f;

    /// <summary>How much of each man was below the picture a frame ago, where the game has him; of nobody if it was another picture.</summary>
    private readonly Dictionary<SoccerPlayer, float> before = [];

    public Team[] Teams { get; set; } = [];

    protected override void FollowPicture()
    {
        bool isPlay = blender.Current is TelevisionCamera or ThrowInCamera;
        if (!isPlay) before.Clear();
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man.Alive()?.Get<Animator>()?.Body is { } body)
                    body.Outwards = isPlay && World.Stage.Camera is { } camera ? Outwards(man!, body.Outwards.Length(), camera) : default;
    }

    /// <summary>From his place towards the camera.</summary>
    /// <param name="now">So many units he is drawn there already.</param>
    private Vector3 Outwards(SoccerPlayer man, float now, Camera camera)
    {
        const float farthest = 30; // units
        Vector3 feet = man.Position.Flat(), way = (camera.Object.Position - feet).Flat().Normalized();
        float low = camera.WorldToViewport(feet).Y, height = camera.WorldToViewport(feet with { Y = PitchMeasures.SeenHeight }).Y - low;
        float below = -low / height, inUnit = (low - camera.WorldToViewport(feet + way).Y) / height;
        bool leaves = !man.HasBall && !matters(man) && below > (now > 0 ? Returns : Leaves) && below < Gone;
        float wanted = leaves ? MathF.Min(farthest, (Gone - below) / inUnit) : 0;

        bool isNew = !before.TryGetValue(man, out float last);
        before[man] = below;
        if (below >= Gone || isNew && !blender.IsBlending) return way * wanted; // nobody sees him go
        float byCamera = isNew ? 0 : (below - last) * MathF.Sign(wanted - now), most = Pace * Time.DeltaTime;
        return way * Mathx.MoveTowards(now, wanted, Math.Clamp(most - byCamera, 0, 2 * most) / inUnit);
    }
}
