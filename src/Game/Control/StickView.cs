using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Control;

/// <summary>A stick is meant as the camera sees the pitch.</summary>
public static class StickView
{
    /// <param name="stick">Its axes in x and y.</param>
    /// <returns>Over the ground, of length 1; nothing for a stick at rest.</returns>
    public static Vector3 OnPitch(World world, Vector3 stick) => world.Stage.Camera is { } eyes
        ? Vector3.Transform(stick with { Z = 0 }, eyes.Object.Rotation).Flat().Normalized()
        : new Vector3(stick.X, 0, stick.Y).Normalized();
}
