/*
 * Checks that a match or drill can be repeated from its recorded input alone. InputRecorder writes
 * the input as lines of text, and InputScript reads them and sets the same input in a second run.
 * Play and PlayLevel build a new World from a seed and call the given hands just before each step
 * of 1/60 s, so a recorder, a script or random input can take that place. Seed and settings must
 * be equal in both runs, because only the input is handed over. The results are compared as lists
 * of text or as level reports.
 */
using System.Globalization;
using System.Numerics;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Match;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class RecordingTests
{
    /// <summary>
    /// 200 seconds in steps of 1/60 s. A match is played for exactly this long, a drill for at most
    /// this long.
    /// </summary>
    private const int Frames = 200 * 60;

    /// <summary>Recorded input gives the same match again, down to the exact position of the ball.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_recorded_match_replays_exactly(bool swipe)
    {
        var written = new StringWriter();
        var recorder = new InputRecorder(written);
        var hands = new RandomSource(4);
        int frame = 0;
        List<string> played = Play(swipe, (input, now) =>
        {
            // Only this first run gets the extra news. If a banner had any effect on play, the
            // second run would drift away from the first.
            if (frame % 200 == 0) // achievement banners, which don't appear the second time
                Get<AchievementProgress>().News.Enqueue(new(Database.Achievements!.AllAchievements.First(), 0));
            if (++frame is 900 or 960) // the window loses the focus, and gets it back
            {
                // The keys go up before the focus is lost, and the recorder, called below in the
                // same frame, still sees them released.
                if (frame == 900) input.ReleaseAll();
                World.Current.SetFocus(frame == 960);
            }
            recorder.Record(input, now);
            // Random input pauses from frame 900 to 980, which covers the second without focus and
            // the press of Space from 970 to 975. Otherwise a random key could come in between and
            // change how the match resumes.
            if (frame is < 900 or > 980) Fumble(input, hands, swipe);
            else if (frame is 970 or 975) input.SetKey(Key.Space, frame == 970); // continues before random input leaves the match
        });

        // The focus is a state of the World and not of the input, so the script needs this way to
        // pass the recorded changes on.
        var script = new InputScript { FocusChanged = static focused => World.Current.SetFocus(focused) };
        foreach (string line in written.ToString().Split('\n')) script.Add(line);
        List<string> again = Play(swipe, script.Play);

        // Compares second by second instead of list by list, so that a failure names the first
        // second that differs, with both texts.
        for (int i = 0; i < played.Count; i++) Assert.True(played[i] == again[i], $"second {i}: {played[i]} became {again[i]}");
        Assert.True(played.Distinct().Count() > 30); // random input also leaves the match waiting
    }

    /// <summary>A bot changes nothing except through its input, on any device. The same is true for the one that continues for it.</summary>
    [Theory]
    [InlineData("good"), InlineData("wild-finger"), InlineData("good-mouse"), InlineData("good-presser")]
    public void A_match_played_by_a_bot_replays_exactly_without_it(string user)
    {
        var written = new StringWriter();
        // The pressers use keys, the other styles here swipe. The setting must be the same for the
        // run without the bot, which has no style to tell it.
        bool swipe = !user.EndsWith("presser", StringComparison.Ordinal);
        List<string> played = Play(swipe, new InputRecorder(written).Record, user);
        var script = new InputScript();
        foreach (string line in written.ToString().Split('\n')) script.Add(line);

        // No user is given this time, so Play adds neither bot nor spectator, and everything they
        // did must come from the script.
        Assert.Equal(played, Play(swipe, script.Play));
        Assert.True(played.Distinct().Count() > 100);
    }

    /// <summary>Corners, goals and celebrations don't depend on whether anybody sees the stadium.</summary>
    [Fact]
    public void A_match_is_the_same_with_and_without_a_picture()
    {
        const ulong withGoals = 6;
        List<string> unseen = Play(swipe: true, static (_, _) => { }, "good", seed: withGoals);
        Assert.Equal(unseen, Play(swipe: true, static (_, _) => { }, "good", seen: true, seed: withGoals));
        Assert.Contains(unseen, moment => !moment.EndsWith("0:0", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("clumsy"), InlineData("clumsy-presser"), InlineData("clumsy-swiper")]
    public void A_recorded_drill_ends_the_same_without_its_player(string player)
    {
        var written = new StringWriter();
        LevelReport played = PlayLevel(player, new InputRecorder(written).Record);
        var script = new InputScript();
        foreach (string line in written.ToString().Split('\n')) script.Add(line);

        // A drill without an end would report "none" in both runs, and the comparison below would
        // then say little.
        Assert.NotEqual("none", played.Result);
        Assert.Equal(played, PlayLevel(player, script.Play, isThere: false));
    }

    /// <summary>
    /// The player's name still sets swiping when he isn't there, so both runs have equal settings.
    /// The loop goes on while there is no report yet or its result is "none", and stops after 200
    /// seconds at the latest.
    /// </summary>
    private static LevelReport PlayLevel(string player, Action<InputState, double> hands, bool isThere = true)
    {
        World world = Worlds.New(seed: 5);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(player.EndsWith("swiper", StringComparison.Ordinal));
        LevelEntry.Start(world, "drill-corner");
        if (isThere) world.KeepAcrossScenes(world.Create("bot").Add(LevelBot.OfSkill(player)).Object);
        for (int i = 0; i < Frames && LevelEntry.Report(world) is null or { Result: "none" }; i++)
        {
            hands(world.Input, world.Time.UnscaledNow);
            world.Step(1 / 60f);
        }
        return LevelEntry.Report(world)!;
    }

    private static void Fumble(InputState input, RandomSource hands, bool swipe)
    {
        // About one frame in twenty changes a key, or some three times a second, and more changes
        // are presses than releases. Keys can therefore stay down for a while and overlap.
        if (hands.Value < 0.05f)
            input.SetKey(hands.Pick([Key.Left, Key.Right, Key.Up, Key.Down, Key.S, Key.D, Key.A, Key.Space]), hands.Value < 0.6f);
        if (swipe && hands.Value < 0.2f) input.SetFinger(0, new Vector2(hands.Range(0, 1280), hands.Range(0, 720)), hands.Value < 0.8f);
    }

    /// <returns>Ball and score for every second.</returns>
    private static List<string> Play(bool swipe, Action<InputState, double> hands, string? user = null, bool seen = false, ulong seed = 9)
    {
        World world = Worlds.New(seed);
        GameScenes.Register(world, seen);
        PlayerSettings.SetSwipe(swipe);
        GameScenes.SetupQuickMatch(world, 3, 12);
        world.Scenes.Load(Core.SceneMain);
        foreach (Component there in user == null ? [] : (Component[])[Bot.OfStyle(user), new Spectator()])
            world.KeepAcrossScenes(world.Create("user").Add(there).Object);
        List<string> moments = [];
        for (int i = 0; i < Frames; i++)
        {
            hands(world.Input, world.Time.UnscaledNow);
            world.Step(1 / 60f);
            // One entry for every 60 steps, beginning with the first, makes 200 in all. The format
            // R keeps each coordinate exact, so equal texts mean equal positions, and the
            // invariant culture keeps the text the same on every machine. Before the match exists
            // its values are simply left blank.
            if (i % 60 == 0)
                moments.Add(string.Create(CultureInfo.InvariantCulture,
                    $"{Game.Instance?.Ball.Position:R} {Game.Instance?.Score.HomeScore}:{Game.Instance?.Score.AwayScore}"));
        }
        return moments;
    }
}
