using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Hides men who are cut by the lower edge of the picture, as they would be lone heads there. A man ducks out of it as soon as he is cut,
/// and comes back when there is room for him. The ball's man and the user's always stay.
/// </summary>
/// <param name="controlled">The user's man.</param>
public sealed class LowerEdge(CameraBlender blender, Func<SoccerPlayer?> controlled) : Component
{
    /// <summary>Parts of him below the picture, and seconds.</summary>
    private const float Goes = 0.45f, Returns = 0.2f, Takes = 0.08f;

    public Team[] Teams { get; set; } = [];

    protected override void FollowPicture()
    {
        if (World.Stage.Camera is not { } camera) return;
        bool isPlay = blender is { Running: true, Current: TelevisionCamera or KickOffCamera or ThrowInCamera or CornerCamera };
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man.Alive() is { } seen && seen.Get<FigureRenderer>() is { } body) body.Lower = isPlay ? Lowered(body, seen, camera) : 0;
    }

    private float Lowered(FigureRenderer body, SoccerPlayer man, Camera camera)
    {
        bool goes = !man.HasBall && man != controlled() && Below(camera, man.Position.Flat()) > (body.Lower > 0 ? Returns : Goes);
        return Mathx.MoveTowards(body.Lower, goes ? PitchMeasures.SeenHeight : 0, PitchMeasures.SeenHeight / Takes * Time.DeltaTime);
    }

    /// <summary>Which part of a man, who stands there, is below the picture: less than 0 or more than 1 if he is all in it or all below.</summary>
    /// <param name="edge">Where the picture ends for him: a part of its height.</param>
    public static float Below(Camera camera, Vector3 feet, float edge = 0)
    {
        Vector3 seen = camera.WorldToViewport(feet), head = camera.WorldToViewport(feet + new Vector3(0, PitchMeasures.SeenHeight, 0));
        return seen.Z <= 0 ? 0 : (edge - seen.Y) / (head.Y - seen.Y);
    }
}
