using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films open play from the main stand. It looks ahead of the ball, keeps the landing point of a pass in the picture, widens for long balls, and
/// turns towards a goal nearby. The three cameras of open play share this one picture, so the change between them is invisible.
/// </summary>
public sealed class TelevisionCamera(TelevisionPicture picture) : VirtualCamera
{
    public override View Film(float dt)
    {
        // PERF: without a window this would take a tenth of the match's time. The picture only matters to the user's controls, which refer to what he
        // sees.
        if (World.IsUnseen && !picture.IsForUser) return new View(Object.Position, Object.Rotation, FieldOfView);
        View view = picture.Film(Time.Frame, dt, Input.ScreenSize.X / Input.ScreenSize.Y);
        (Object.Position, Object.Rotation) = (view.Position, view.Rotation);
        return view;
    }
}
