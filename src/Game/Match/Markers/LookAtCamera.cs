namespace Corvane.Dravolin.Match.Markers;

/// <summary>Keeps its object turned away from the camera, so that its face is seen.</summary>
public sealed class LookAtCamera : Component
{
    protected override void FollowPicture()
    {
        if (World.Stage.Camera is { } camera) Object.Rotation = Mathx.LookRotation(Object.Position - camera.Object.Position);
    }
}
