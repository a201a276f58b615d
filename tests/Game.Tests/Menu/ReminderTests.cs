/*
 * Checks that reminders come while the game's window lacks focus and stop when the player returns.
 * The Desktop platform is both the clock and the recorder: the test moves UtcNow ahead while
 * stepping the world, and each notification is noted with its hour. The main menu has to be ready
 * before any time passes.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class ReminderTests
{
    /// <summary>A desktop that records notifications.</summary>
    private sealed class Desktop : IPlatform
    {
        private static readonly DateTime Begin = new(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

        public List<(int Hour, string Message)> Told { get; } = [];
        public DateTime UtcNow { get; set; } = Begin;
        public string DataFolder { get; } = Folders.New();
        public string Language => "en";
        public string Version => "1.0.0.0";
        public bool OpenAddress(string address) => true;
        /// <summary>
        /// The cast cuts off the fraction, so a message after 12 h 50 min is noted under hour 12.
        /// </summary>
        public void Notify(string title, string message) => Told.Add(((int)(UtcNow - Begin).TotalHours, message));
    }

    [Fact]
    public void A_player_in_another_window_is_reminded_until_he_returns()
    {
        var desktop = new Desktop();
        var world = new World(platform: desktop);
        GameScenes.Register(world);
        Assert.True(ProfileMaker.Prepare(world, "daily-running"));
        world.Scenes.Load(Core.SceneMainMenu);
        Assert.True(world.RunUntil(static () => MainMenu.Instance is { IsReady: true }, 20));
        Away(hours: 1);
        Assert.Empty(desktop.Told);

        world.SetFocus(false);
        Away(hours: 30);
        // Hours count from Begin, and focus was lost an hour later, so these reminders come about
        // 11 and 23 hours into his absence.
        Assert.Contains((12, Loc.Get("notification_challenges_back")), desktop.Told);
        Assert.Contains((24, Loc.Get("notification_challenges_ready")), desktop.Told);
        Assert.True(desktop.Told.Count <= 4, "He is reminded, not pestered.");

        world.SetFocus(true);
        desktop.Told.Clear();
        Away(hours: 30);
        Assert.Empty(desktop.Told);

        void Away(int hours)
        {
            // Six steps of ten minutes make an hour. The world itself advances by one frame each
            // time, so 30 hours cost 180 frames.
            for (int i = 0; i < hours * 6; i++)
            {
                desktop.UtcNow += TimeSpan.FromMinutes(10);
                world.Step(1 / 60f);
            }
        }
    }
}
