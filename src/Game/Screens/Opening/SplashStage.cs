using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Screens.Opening;

/// <summary>The empty stadium behind the title.</summary>
internal static class SplashStage
{
    public static void Build(World world)
    {
        StadiumBuilder.Build(world, StadiumLook.Kingdom);
        SceneObject eye = world.Create("splash camera");
        eye.Position = new Vector3(9, 9, -52);
        eye.Rotation = Mathx.LookRotation(new Vector3(-6, 4, 40) - eye.Position);
        eye.Add(new Camera { FieldOfView = 46 });
    }
}
