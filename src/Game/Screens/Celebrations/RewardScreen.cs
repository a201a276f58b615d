using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Screens.Trophies;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Screens.Celebrations;

/// <summary>Presents a claimed trophy, turning in the light.</summary>
public static class RewardScreen
{
    /// <param name="what">What it was won for.</param>
    public static IEnumerator<Wait> Present(World world, TrophyDefinition trophy, string? what = null)
    {
        SceneObject stage = world.Create("reward");
        var cup = new TrophyView(world, trophy, stage) { Name = "ceremony", Width = 666, Height = 630, Top = 10, IsLit = false, Speed = 45 };
        yield return Wait.For(Celebration.Hold(world, new Feast(Backgrounds.Azure, _ => cup, Loc.Get(trophy.Title))
        {
            Below = what, Sound = SoundType.RewardStart, Farewell = SoundType.RewardEnd, Flash = () =>
            {
                cup.LightUp();
                AudioManager.Instance?.PlaySoundOfType(SoundType.RewardStart2, 0);
                AudioManager.Instance?.PlaySoundOfType(SoundType.RewardStart3, 0);
            },
        }));
        stage.Destroy();
    }
}
