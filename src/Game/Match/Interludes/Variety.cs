namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Picks one of many scenes at random, but avoids the last ones, even across matches.</summary>
/// <param name="what">Name under which the last ones are stored.</param>
/// <param name="remembered">How many of the last ones to avoid, as long as there are others.</param>
internal sealed class Variety(Game game, string what, int remembered = 1) : MatchPart(game)
{
    private readonly string key = "seen " + what;

    /// <param name="name">Must stay the same when the list changes, and have no spaces.</param>
    /// <param name="rather">Prefer these among the ones that weren't shown recently.</param>
    public T Pick<T>(RandomSource dice, IReadOnlyList<T> all, Func<T, string> name, Func<T, bool>? rather = null)
    {
        List<string> last = [.. Game.World.Preferences.GetString(key).Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        string[] tired = [.. all.Select(name).Distinct().Where(last.Contains).OrderBy(last.IndexOf)];
        tired = tired[..Math.Min(tired.Length, all.Select(name).Distinct().Count() - 1)]; // if all were shown recently, the oldest is allowed again
        T[] fresh = [.. all.Where(one => !tired.Contains(name(one)))];
        T[] best = rather == null ? [] : [.. fresh.Where(rather)];
        T chosen = dice.Pick(best.Length > 0 ? best : fresh);
        last.Remove(name(chosen));
        Game.World.Preferences.SetString(key, string.Join(' ', last.Prepend(name(chosen)).Take(remembered)));
        return chosen;
    }
}
