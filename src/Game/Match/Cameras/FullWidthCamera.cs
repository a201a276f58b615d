using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>Its lens is set for a wide window. In a narrower one it opens: who stands at the side stays in the picture.</summary>
public sealed class FullWidthCamera : VirtualCamera
{
    private const float Wide = 16 / 9f;

    public override View Film(float dt)
    {
        View view = base.Film(dt);
        float narrower = MathF.Max(1, Wide * Input.ScreenSize.Y / Input.ScreenSize.X);
        return view with { FieldOfView = MathF.Atan(MathF.Tan(view.FieldOfView / 2 * Mathx.Deg2Rad) * narrower) * 2 * Mathx.Rad2Deg };
    }
}
