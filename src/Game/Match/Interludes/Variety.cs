namespace Corvane.Dravolin.Match.Interludes;

/// <summary>Chooses one of many pictures, but none of the last ones, which it remembers from match to match.</summary>
/// <param name="what">Under this name it keeps the names of the last ones.</param>
/// <param name="remembered">So many don't come again, as long as there are others.</param>
internal sealed class Variety(Game game, string what, int remembered = 1) : MatchPart(game)
{
    private readonly string key = "seen " + what;

    /// <param name="name">It stays the same when others come into the list, and has no spaces.</param>
    /// <param name="rather">Of those that were not seen for long, best of all such a one.</param>
    public T Pick<T>(RandomSource dice, IReadOnlyList<T> all, Func<T, string> name, Func<T, bool>? rather = null)
    {
        List<string> last = [.. Game.World.Preferences.GetString(key).Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        string[] tired = [.. all.Select(name).Distinct().Where(last.Contains).OrderBy(last.IndexOf)];
        tired = tired[..Math.Min(tired.Length, all.Select(name).Distinct().Count() - 1)]; // the oldest comes again where all were seen
        T[] fresh = [.. all.Where(one => !tired.Contains(name(one)))];
        T[] best = rather == null ? [] : [.. fresh.Where(rather)];
        T chosen = dice.Pick(best.Length > 0 ? best : fresh);
        last.Remove(name(chosen));
        Game.World.Preferences.SetString(key, string.Join(' ', last.Prepend(name(chosen)).Take(remembered)));
        return chosen;
    }
}
