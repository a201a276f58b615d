using System.Globalization;

namespace Corvane.Dravolin.Progress;

/// <summary>
/// The first half of a match that a competition waits for, written down at the break. Should the game be closed before the end, the
/// second half is played when the match is opened again. Whoever leaves it by his own will plays it anew.
/// </summary>
/// <param name="Goals">Home, away.</param>
/// <param name="Figures">What was counted for both sides, home first.</param>
/// <param name="Deeds">Who scored, hit the own net or gave the last pass, in this order, and when.</param>
public sealed record HalfTime((int Home, int Away) Goals, float[][] Figures, (int Player, HalfTime.Deed What, int Minute)[] Deeds)
{
    public enum Deed { Goal, OwnGoal, Assist }

    public const int Minute = 45;
    private const string Key = "halfTime";

    /// <summary>Of the match that is set up; null: nothing of it has been played.</summary>
    public static HalfTime? Of(GameInfo match)
    {
        if (!GameData.GetString(Key, out string text)) return null;
        string[] parts = text.Split('|');
        if (parts[0] != Name(match)) return null;
        int[] goals = Numbers(parts[1], int.Parse);
        int[] deeds = Numbers(parts[4], int.Parse);
        return new((goals[0], goals[1]), [Numbers(parts[2], float.Parse), Numbers(parts[3], float.Parse)],
            [.. deeds.Chunk(3).Select(deed => (deed[0], (Deed)deed[1], deed[2]))]);
    }

    public static void Forget() => GameData.SetString(Key, "");

    public void Keep(GameInfo match) => GameData.SetString(Key, string.Join('|', Name(match), Words([Goals.Home, Goals.Away]),
        Words(Figures[0]), Words(Figures[1]), Words([.. Deeds.SelectMany(deed => (float[])[deed.Player, (int)deed.What, deed.Minute])])));

    private static string Name(GameInfo match) =>
        $"{match.GameType} {match.Round} {match.Stage} {match.PratciseId} {match.HomeTeamId} {match.AwayTeamId}";

    private static string Words(float[] numbers) => string.Join(' ', numbers.Select(n => n.ToString(CultureInfo.InvariantCulture)));

    private static T[] Numbers<T>(string words, Func<string, IFormatProvider, T> read) =>
        [.. words.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word => read(word, CultureInfo.InvariantCulture))];
}
