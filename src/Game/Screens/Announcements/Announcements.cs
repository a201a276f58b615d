using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>Tells what comes while it is put together: who meets whom, or what is to be done.</summary>
internal static class Announcements
{
    /// <param name="stage">What belongs to the picture alone; it goes with it.</param>
    /// <returns>None: the way leads to no match and no level.</returns>
    public static Announcement? Of(int scene, SceneObject stage)
    {
        GameInfo info = GameInfo.Instance;
        switch (scene)
        {
            case Core.SceneMain when Competitions.Team(info.GameType, info.HomeTeamId) is { } home
                && Competitions.Team(info.GameType, info.AwayTeamId) is { } away:
                string? news = info.IsDressedForSnow ? Loc.Get("kits_on_snow") : Tips.BeforeFirstLeague(stage.World, info.GameType);
                return new(new MatchPoster(info, home, away, stage), news ?? Tips.Next(stage.World), MustBeRead: news != null);
            case Core.ScenePratcise when LevelOrder.FromMenu(stage.World.Content, info) is { } order:
                return new(new LevelPoster(order));
            default: return null;
        }
    }
}
