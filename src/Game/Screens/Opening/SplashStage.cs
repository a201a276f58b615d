using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.UI;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Screens.Opening;

/// <summary>The stadium behind the title, with a striker who juggles the ball and a goalkeeper who waits for his shot.</summary>
internal static class SplashStage
{
    /// <summary>Position of both players, relative to the camera.</summary>
    private const float Aside = 4.2f, Ahead = 11.8f;

    public static void Build(World world)
    {
        StadiumScenery stadium = StadiumBuilder.Dress(PitchBuilder.Build(world), StadiumLook.Kingdom);
        stadium.Screens.Visible = false;
        SceneObject eye = world.Create("splash camera");
        (eye.Position, eye.Rotation) = (new Vector3(-40, 2.4f, 0), Mathx.LookRotation(new Vector3(1, 0.035f, 0)));
        eye.Add(new Eye());
        world.Stage.Blur = 0.3f; // keeps the title readable in front of the seats

        SceneObject striker = Man("outfield+round+curls", "Kits/4-away", "Skins/dark4", Aside, -22, PresentedGraph.Juggle);
        striker.AddChild("ball").Add(new Juggled());
        Man("goalkeeper+square+quiff", "Kits/goalie1", "Skins/fair3", -Aside, 16, PresentedGraph.Keep);

        SceneObject Man(string body, string kit, string skin, float aside, float turn, int does)
        {
            const float facesUs = -90;
            SceneObject man = world.Create("man of the title");
            (man.Position, man.Yaw) = (eye.Position.Flat() + new Vector3(Ahead, 0, aside), facesUs + turn);
            man.Add(FootballerAnimation.Presented(world)).SetTrigger(does);
            var figure = new FigureRenderer(body) { Boots = Theme.Sun };
            (figure.Cloth.Texture, figure.Skin.Texture) = (new Texture(kit), new Texture(skin));
            man.Add(figure);
            return man;
        }
    }

    /// <summary>Adapts the camera to narrow windows, so that both players stay visible.</summary>
    private sealed class Eye : Component
    {
        private const float Lens = 34, Wide = 16 / 9f;

        private readonly Camera camera = new();

        protected override void Awake() => Object.Add(camera);

        protected override void LateUpdate() =>
            camera.Widen(Lens, MathF.Max(1, Wide * Input.ScreenSize.Y / MathF.Max(1, Input.ScreenSize.X)));
    }

    /// <summary>The ball above the striker's feet, and its shadow.</summary>
    private sealed class Juggled : Component
    {
        private const float Radius = 0.29f, TurnsASecond = 0.7f;

        private Animator man = null!;
        private SpriteRenderer shadow = null!;

        protected override void Awake()
        {
            man = Object.Parent!.Get<Animator>()!;
            Object.Add(BallPicture.Large()).Visible = true;
            Object.LocalScale = new Vector3(Radius);
            shadow = Object.Parent.Lay("ball's shadow", GroundPictures.BallShadow, 1.1f, Colour.White.Fade(0.7f), 0.01f);
            shadow.Visible = true;
        }

        protected override void LateUpdate()
        {
            Object.LocalPosition = man.Body.BallOfClips();
            Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, (float)(Time.Now * TurnsASecond % 1) * MathF.Tau);
            Vector3 light = World.Stage.Light.Direction;
            shadow.Object.Position = (Object.Position - light * (Object.Position.Y / light.Y)) with { Y = 0.01f };
        }
    }
}
