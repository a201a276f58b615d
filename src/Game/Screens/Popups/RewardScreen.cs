using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>A trophy has been claimed and stands alone in the light.</summary>
public static class RewardScreen
{
    /// <param name="what">It was won for.</param>
    public static IEnumerator<Wait> Present(World world, TrophyDefinition trophy, string? what = null)
    {
        var picture = new Image(new Texture(trophy.Mesh)) { Width = 460, Height = 560 };
        return Celebration.Hold(world, new Feast(Backgrounds.Azure, picture, Loc.Get(trophy.Title)) { Below = what, Sound = SoundType.RewardStart });
    }
}
