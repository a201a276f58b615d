using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Hides players who are cut off by the lower edge of the picture, where only their heads would show. They sink out of sight, and come back
/// when there is room. The player with the ball and the user's player always stay visible.
/// </summary>
/// <param name="controlled">The user's player.</param>
public sealed class LowerEdge(CameraBlender blender, Func<SoccerPlayer?> controlled) : Component
{
    // Share of a player below the edge.
    private const float VanishesAt = 0.28f; // he disappears
    private const float ReturnsAt = 0.1f; // he comes back
    private const float FadeTime = 0.08f; // seconds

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
        bool goes = !man.HasBall && man != controlled() && Below(camera, man.Position.Flat()) > (body.Lower > 0 ? ReturnsAt : VanishesAt);
        return Mathx.MoveTowards(body.Lower, goes ? PitchMeasures.SeenHeight : 0, PitchMeasures.SeenHeight / FadeTime * Time.DeltaTime);
    }

    /// <summary>Which share of a player is below the picture. Less than 0 if he is completely inside, more than 1 if completely below.</summary>
    /// <param name="edge">Where the picture ends for him, as a share of its height.</param>
    public static float Below(Camera camera, Vector3 feet, float edge = 0)
    {
        Vector3 seen = camera.WorldToViewport(feet), head = camera.WorldToViewport(feet + new Vector3(0, PitchMeasures.SeenHeight, 0));
        return seen.Z <= 0 ? 0 : (edge - seen.Y) / (head.Y - seen.Y);
    }
}
