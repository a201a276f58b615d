using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Of a man who runs below the picture of play a lone head would stick up into it. So he is drawn farther out, and comes in the quicker: one
/// sees him run in, and hardly ever a part of him. Whoever matters now stays where he is.
/// </summary>
/// <param name="matters">Whether he is steered, or may get the ball.</param>
internal sealed class LoneHeads(CameraBlender blender, Func<SoccerPlayer, bool> matters) : Component
{
    /// <summary>With so much of him below the picture he is still where he is, and with so much he is gone.</summary>
    private const float Stays = 0.15f, Goes = 0.55f;
    /// <summary>Units a second: who begins to matter comes in as fast as this.</summary>
    private const float Quickest = 30;

    public Team[] Teams { get; set; } = [];

    protected override void FollowPicture()
    {
        bool isPlay = blender.Current is TelevisionCamera or ThrowInCamera;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man.Alive()?.Get<Animator>()?.Body is { } body)
                {
                    Vector3 way = (isPlay && !man!.HasBall && !matters(man) ? Outwards(man) : default) - body.Outwards;
                    body.Outwards += isPlay ? way.Normalized() * MathF.Min(way.Length(), Quickest * Time.DeltaTime) : way;
                }
    }

    /// <summary>From his place towards the camera, until as much more of him is below the picture as shall be.</summary>
    private Vector3 Outwards(SoccerPlayer man)
    {
        const float farthest = 12, head = 1.1f; // units; of his height
        if (World.Stage.Camera is not { } camera) return default;
        Vector3 feet = man.Position.Flat(), way = (camera.Object.Position - feet).Flat().Normalized();
        float low = camera.WorldToViewport(feet).Y, high = camera.WorldToViewport(feet with { Y = PitchMeasures.SeenHeight }).Y - low;
        float below = -low / high, more = (head - below) * Mathx.InverseLerp(Stays, Goes, below);
        return below is > Stays and < head ? way * MathF.Min(farthest, more * high / (low - camera.WorldToViewport(feet + way).Y)) : default;
    }
}
