using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Builds a whole stadium. <see cref="PitchBuilder"/> makes everything that affects play, and this adds what can be seen.</summary>
public static class StadiumBuilder
{
    public static StadiumScenery Dress(Stadium stadium, StadiumLook look)
    {
        StadiumScenery scenery = stadium.Object.AddChild("scenery").Add(new StadiumScenery { Look = look });
        Weather weather = scenery.Object.Add(new Weather
        {
            Lawn = scenery.Lawn, Shade = scenery.Shade, Crowd = scenery.Crowd, Glow = scenery.Glow,
            LieOnRoofs = scenery.LieUnderSnow, ShowBeams = scenery.ShowBeams,
        });
        weather.SetWeather(WeatherType.Sunny, pratcise: false);
        foreach (FieldSide side in (ReadOnlySpan<FieldSide>)[FieldSide.Left, FieldSide.Right])
        {
            int end = side == FieldSide.Left ? -1 : 1;
            SceneObject place = stadium.Object.AddChild("goal", new Vector3(end * PitchMeasures.HalfLength, 0, 0));
            place.Yaw = -90 * end;
            place.Add(new GoalPicture { Net = stadium.Side(side).Branka.ZadnaSiet });
        }
        (stadium.HornyBanner, stadium.DolnyBanner, stadium.FieldEntryBanner) = (scenery.FarBoards, scenery.NearBoards, scenery.EntryBoard);
        foreach (BannerScript banner in scenery.Banners) stadium.Banners.Add(banner.Object);
        stadium.BallPlayersLight = stadium.Object.AddChild("light on ball and players");
        stadium.BallPlayersLight.Add(new MainLight { Weather = weather });
        return scenery;
    }

    /// <summary>Adds the visible ball and its shadow.</summary>
    public static void Dress(Ball ball)
    {
        BallPicture.Put(ball.Object, TeamLooks.Here.Ball);
        ball.World.Create("ball's shadow").Add(new FollowShadowBall { MinAlpha = 0.8f });
    }

    /// <summary>The main light shines in the direction of this object.</summary>
    private sealed class MainLight : Component
    {
        public required Weather Weather { get; init; }

        /// <summary>Under clouds the light comes from above, so shadows are short.</summary>
        protected override void LateUpdate()
        {
            Light light = World.Stage.Light;
            light.Direction = Vector3.Transform(Vector3.Normalize(Weather.Towards * new Vector3(light.Sharpness, 1, light.Sharpness)), Mathx.Turn(Object.Yaw));
        }
    }
}
