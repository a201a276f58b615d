using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// What winning the level changed elsewhere: drills done towards some coins, stars towards a cup, or the place in the daily ranking.
/// </summary>
public readonly record struct Headway(Texture Sign, string Word, int Now, int Of)
{
    /// <summary>Null if nothing changed.</summary>
    internal static Headway? After(PratciseGame level)
    {
        if (level.Result != LevelResult.Success) return null;
        if (GameInfo.Instance.DrillId > 0 && DrillBook.RowOf(level.Def!.Id) is (var won, var all, > 0 and var coins))
            return new(Icons.Coin, string.Format(Loc.Get("coins_x"), coins), won, all);
        if (!level.CountsForProgress) return null;
        if (CupRules.Of(level.GameType) is { } cup)
            return new(Icons.Star, Loc.Get("label_stars"), Math.Min(cup.Progress.TotalStars, cup.StarsToQualify), cup.StarsToQualify);
        return level.GameType == GameType.DailyChallenge
            && ProgressManager.Instance.Get<DailyChallengeProgress>() is { HasName: true } daily
            ? new(Icons.Table, Loc.Get("challenge_ranking"), daily.Place, daily.Standing.Count) : null;
    }
}
