using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Of a man who runs below the picture of play a lone head would stick up into it. So he is gone, and his shadow with him, until he is seen from
/// the thighs up: at once, for one would see through a man who fades. Whoever matters now stays.
/// </summary>
/// <param name="matters">Whether he is steered, or may get the ball.</param>
internal sealed class LoneHeads(CameraBlender blender, Func<SoccerPlayer, bool> matters) : Component
{
    /// <summary>So much of him is below the picture when he goes, and when he comes back.</summary>
    private const float Goes = 0.34f, ComesBack = 0.28f;

    public Team[] Teams { get; set; } = [];

    protected override void FollowPicture()
    {
        bool isPlay = blender.Current is TelevisionCamera or ThrowInCamera;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man.Alive()?.Get<FigureRenderer>() is { } figure) figure.Alpha = isPlay && IsGone(man!, figure) ? 0 : 1;
    }

    private bool IsGone(SoccerPlayer man, FigureRenderer figure) =>
        Below(man) > (figure.Alpha < 1 ? ComesBack : Goes) && !man.HasBall && !matters(man);

    /// <summary>The share of his height that is below the picture.</summary>
    private float Below(SoccerPlayer man)
    {
        if (World.Stage.Camera is not { } camera) return 0;
        Vector3 feet = man.Position.Flat();
        float low = camera.WorldToViewport(feet).Y;
        return low >= 0 ? 0 : -low / (camera.WorldToViewport(feet with { Y = PitchMeasures.SeenHeight }).Y - low);
    }
}
