using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films open play from the main stand. It looks ahead of the ball, keeps the place where a pass will come down in the
/// picture, widens for long balls, and near a goal turns towards it. All of that follows from the ball's place without a
/// step: the three cameras of open play share one picture, and the change between them is not seen.
/// </summary>
public sealed class TelevisionCamera(TelevisionPicture picture) : VirtualCamera
{
    public override View Film(float dt)
    {
        // PERF: a tenth of a match without a window. Only the user's hands, which mean what they see, have to do with the picture.
        if (World.IsUnseen && !picture.IsForUser) return new View(Object.Position, Object.Rotation, FieldOfView);
        View view = picture.Film(Time.Frame, dt, Input.ScreenSize.X / Input.ScreenSize.Y);
        (Object.Position, Object.Rotation) = (view.Position, view.Rotation);
        return view;
    }
}
