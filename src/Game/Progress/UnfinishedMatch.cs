using System.Globalization;

namespace Corvane.Dravolin.Progress;

/// <summary>
/// The state of a competition match in progress, saved repeatedly while it is played. When the match is opened again, it continues from
/// there. So nobody loses a lead by having to leave, and nobody escapes a defeat by leaving.
/// </summary>
/// <param name="Minute">The minute on the clock.</param>
/// <param name="Goals">Home, away.</param>
/// <param name="Regular">The goals before extra time.</param>
/// <param name="Kicks">The kicks of a shoot-out in order: scored or not.</param>
/// <param name="Figures">Match statistics of both sides, home first.</param>
/// <param name="Deeds">Goals, own goals and assists in order, with their minute.</param>
/// <param name="Moment">The exact time on the clock. Earlier releases only saved the minute.</param>
/// <param name="Setting">Stadium, weather and match length. Length 0 means unknown.</param>
/// <param name="KeeperKits">The numbers of the goalkeepers' kits, home and away. Earlier releases didn't save them.</param>
/// <param name="HasBall">The side that goes on with a kick-off. Null if a period is about to begin.</param>
public sealed record UnfinishedMatch(
    int Minute, (int Home, int Away) Goals, (int Home, int Away) Regular, bool[] Kicks, float[][] Figures,
    (int Player, UnfinishedMatch.Deed What, int Minute)[] Deeds,
    (int Period, int Minute, int Second)? Moment, (int Stadium, int Weather, int Length) Setting,
    (int Home, int Away)? KeeperKits = null, TeamSide? HasBall = null)
{
    public enum Deed { Goal, OwnGoal, Assist }

    private const int Break = 45; // earlier releases only saved at half-time

    // How many numbers are saved.
    private const int NumbersPerSide = 9; // statistics of each side
    private const int NumbersPerDeed = 3; // each goal or assist
    private const int NumbersOfClock = 6; // clock and setting
    private const int NumbersOfScene = 9; // the same, goalkeepers' kits and the side that has the ball
    private const int Nobody = 2;

    /// <summary>Each competition has its own key, so matches of different competitions don't affect each other.</summary>
    private static string KeyOf(GameType competition) => "halfTime" + competition;

    /// <summary>The state saved for the match that is set up. Null if it hasn't started, or if the saved state is unreadable.</summary>
    public static UnfinishedMatch? Of(GameInfo match)
    {
        if (!GameData.GetString(KeyOf(match.GameType), out string text)) return null;
        string[] parts = text.Split('|');
        if (parts[0] != Name(match)) return null;
        float[][] numbers = [.. parts[1..].Select(Numbers)];
        bool isWhole = numbers is [{ Length: 2 or 3 or >= 5 }, { Length: NumbersPerSide }, { Length: NumbersPerSide }, var all, .. var rest]
            && all.Length % NumbersPerDeed == 0 && rest is [] or [{ Length: NumbersOfClock or NumbersOfScene }]
            && numbers.All(part => part.All(number => number is >= 0 and < int.MaxValue));
        if (!isWhole) return null;
        int[] state = Whole(numbers[0], 0, 0, Break, 0, 0), scene = numbers.Length > 4 ? Whole(numbers[4]) : [];
        return new(
            Minute: state[2], Goals: (state[0], state[1]), Regular: (state[3], state[4]), Kicks: [.. state.Skip(5).Select(kick => kick > 0)],
            Figures: numbers[1..3],
            Deeds: [.. numbers[3].Chunk(NumbersPerDeed).Select(deed => ((int)deed[0], (Deed)(int)deed[1], (int)deed[2]))],
            Moment: scene is [var period, var minute, var second, ..] ? (period, minute, second) : null,
            Setting: scene is [_, _, _, var stadium, var weather, var length, ..] ? (stadium, weather, length) : default,
            KeeperKits: scene is [_, _, _, _, _, _, var home, var away, _] ? (home, away) : null,
            HasBall: scene is [_, _, _, _, _, _, _, _, < Nobody and var side] ? (TeamSide)side : null);
    }

    /// <param name="usual">Earlier releases saved fewer numbers. These replace the missing ones.</param>
    private static int[] Whole(float[] numbers, params int[] usual) => [.. numbers.Select(number => (int)number), .. usual.Skip(numbers.Length)];

    public string Result => $"{Goals.Home} - {Goals.Away}";

    public static void Forget(GameType competition) => GameData.SetString(KeyOf(competition), "");

    /// <summary>Written to disk with the next save.</summary>
    public void Keep(GameInfo match)
    {
        (int period, int minute, int second) = Moment ?? default;
        float[] state = [Goals.Home, Goals.Away, Minute, Regular.Home, Regular.Away, .. Kicks.Select(kick => kick ? 1f : 0)];
        float[] deeds = [.. Deeds.SelectMany(deed => (float[])[deed.Player, (int)deed.What, deed.Minute])];
        float[] scene = [period, minute, second, Setting.Stadium, Setting.Weather, Setting.Length];
        if (KeeperKits is var (home, away)) scene = [.. scene, home, away, (int?)HasBall ?? Nobody];
        GameData.SetString(KeyOf(match.GameType),
            string.Join('|', Name(match), Words(state), Words(Figures[0]), Words(Figures[1]), Words(deeds), Words(scene)));
    }

    private static string Name(GameInfo match) =>
        $"{match.GameType} {match.Round} {match.Stage} {match.PratciseId} {match.HomeTeamId} {match.AwayTeamId}";

    private static string Words(float[] numbers) => string.Join(' ', numbers.Select(n => n.ToString(CultureInfo.InvariantCulture)));

    private static float[] Numbers(string words) => [.. words.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select(word => float.TryParse(word, CultureInfo.InvariantCulture, out float number) ? number : -1)];
}
