using System.Text.Json.Nodes;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.DevTools;

/// <summary>
/// Lets bots of every skill and input device play the same levels, one series after another. Their stars show whether a level is fair to beginners
/// and still a challenge for good players.
/// </summary>
/// <param name="examiners">All bots, or only those that matter for a level's balance.</param>
public sealed class LevelExam(IReadOnlyList<string> levels, string examiners) : Component, IObserver
{
    public const string Everybody = "everybody", Skills = "skills", Parrot = "parrot", Holder = "holder";

    private const int Series = 8;
    private const float Rest = 0.5f; // seconds between two series
    private const float Longest = 240; // seconds until a series is stopped
    private static readonly string[]
        Balancing =
        [
            "clumsy", "clumsy-presser", "clumsy-swiper", "middling", "middling-presser", "middling-swiper", "good", "presser", "swiper",
        ],
        Others = ["hopeless", "hopeless-presser", "hopeless-swiper", "wild", "wild-presser", "wild-swiper"];

    private readonly string[] players = examiners switch
    {
        Everybody => [.. Balancing, .. Others],
        Parrot or Holder => [examiners],
        _ => Balancing,
    };

    private readonly JsonObject stars = [], attempts = [], rewards = [], ends = [], repeats = [];
    private LevelBot? bot;
    /// <summary>The input that the parrot repeats in all series of a level.</summary>
    private IReadOnlyList<int>? learnt;
    private int played;
    private bool endIsNoted;
    private float seconds, ended;

    private string Level => levels[played / (players.Length * Series)];
    private string Player => players[played / Series % players.Length];

    public bool IsOver => played == levels.Count * players.Length * Series;

    protected override void Update()
    {
        if (IsOver) return;
        if (bot == null) Begin();
        seconds += Time.UnscaledDeltaTime;
        WatchAttempt();
        LevelResult result = PratciseGame.Instance?.Result ?? LevelResult.None;
        if (result == LevelResult.None ? seconds < Longest : (ended += Time.UnscaledDeltaTime) < Rest) return;
        Note(stars, result switch { LevelResult.Success => $"{PratciseGame.Instance!.Stars}", LevelResult.Failure => "-", _ => "?" });
        Note(attempts, $"{PratciseGame.Instance?.ActualAttempts:X}");
        Note(rewards, $"{PratciseGame.Instance?.Reward:0} ");
        bot!.Object.Destroy();
        (learnt, bot, played) = ((played + 1) % Series == 0 ? null : bot.Learnt, null, played + 1);
    }

    private void Begin()
    {
        (seconds, ended) = (0, 0);
        PlayerSettings.SetSwipe(Player.EndsWith("swiper", StringComparison.Ordinal));
        LevelEntry.Start(World, Level);
        bot = World.Create("bot").Add(LevelBot.OfSkill(Player));
        bot.Learnt = learnt;
        World.KeepAcrossScenes(bot.Object);
    }

    private void Note(JsonObject table, string outcome)
    {
        var row = (JsonObject)(table[Level] ??= new JsonObject());
        row[Player] = (row[Player]?.GetValue<string>() ?? "") + outcome;
    }

    private void WatchAttempt()
    {
        if (PratciseGame.Instance is not { Data: LevelFrame level } game) return;
        if (level.HasWon is { } won && !endIsNoted)
        {
            NoteEnd(game, level.News, won);
            if (bot!.Repeats) Note(repeats, won ? "+" : "-");
        }
        endIsNoted = level.HasWon != null;
    }

    private void NoteEnd(PratciseGame game, LevelNews news, bool won)
    {
        string end = news.What is { } what ? $"{Who()} {what} {news.Zone?.Name}".TrimEnd() : HowItStands();
        if (!won && game.WhyFailed.Length > 0) end += $": {game.WhyFailed}";
        var row = (JsonObject)(ends[Level] ??= new JsonObject());
        var count = (JsonObject)(row[$"{(won ? "+" : "-")} {end}"] ??= new JsonObject());
        count[Player] = (count[Player]?.GetValue<int>() ?? 0) + 1;

        string Who() => news.Who == game.Ball.Object ? "ball" : news.Who?.Get<SoccerPlayer>() is { } player ? NameOf(player) : "thing";

        string HowItStands()
        {
            if (game.ChallengeDef?.Type == LevelChallengeType.Time && game.ActualTime <= 0) return "time is over";
            if (!game.Ball.Object.Active) return "time goes by";
            if (game.Ball.Owner is SoccerPlayer owner) return $"{NameOf(owner)} keeps the ball";
            return game.Ball.IsMoving ? "ball is on its way" : "ball has stopped";
        }

        string NameOf(SoccerPlayer man) => man.ParentTeam == game.Data!.TeamB ? "rival" : "user";
    }

    /// <summary>
    /// One sign for each series: its stars, - lost, ? not finished after four minutes. Then the number of attempts (A for ten), and the value that
    /// ranks are based on: seconds, points or pieces. Then the rules by which attempts ended, + success or - failure, and how often for each bot.
    /// Finally how the parrot's attempts ended when it repeated its first good one.
    /// </summary>
    public void WriteInto(JsonObject report) =>
        (report["stars"], report["attempts"], report["rewards"], report["ends"], report["repeats"]) = (stars, attempts, rewards, ends, repeats);
}
