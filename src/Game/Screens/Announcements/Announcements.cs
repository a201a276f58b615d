using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>Announces the next match or level while it is loading.</summary>
internal static class Announcements
{
    /// <param name="stage">Parent of everything that only the picture needs. It is removed with it.</param>
    /// <returns>Null if no match or level is being loaded.</returns>
    public static Announcement? Of(int scene, SceneObject stage)
    {
        GameInfo info = GameInfo.Instance;
        switch (scene)
        {
            case Core.SceneMain when Competitions.Team(info.GameType, info.HomeTeamId) is { } home
                && Competitions.Team(info.GameType, info.AwayTeamId) is { } away:
                string? news = Tips.BeforeFirstLeague(stage.World, info.GameType);
                string? standing = UnfinishedMatch.Of(info) is { } before ? string.Format(Loc.Get("match_goes_on"), before.Minute, before.Result) : null;
                return new(new MatchPoster(info, home, away, stage), news ?? standing ?? Tips.Next(stage.World), MustBeRead: news != null);
            case Core.ScenePratcise when LevelOrder.FromMenu(info) is { } order:
                return new(new LevelPoster(order));
            default: return null;
        }
    }
}
