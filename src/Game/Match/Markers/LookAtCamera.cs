namespace Corvane.Dravolin.Match.Markers;

/// <summary>Turns its object so that its front faces the camera.</summary>
public sealed class LookAtCamera : Component
{
    protected override void FollowPicture()
    {
        if (World.Stage.Camera is { } camera) Object.Rotation = Mathx.LookRotation(Object.Position - camera.Object.Position);
    }
}
