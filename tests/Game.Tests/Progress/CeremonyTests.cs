using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Trophies;
using Corvane.Engine.Audio;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

/// <summary>Trophies are handed over once, where they were won, and then stand in the trophy room.</summary>
public class CeremonyTests
{
    private static CareerProgress Career => Get<CareerProgress>();
    private static TrophyDefinition Of(GameType type) => Database.Trophies!.GetTrophyByType(type)!;

    [Theory]
    [InlineData(GameModeType.Copa), InlineData(GameModeType.Euro), InlineData(GameModeType.LOC), InlineData(GameModeType.Qatar)]
    [InlineData(GameModeType.Season), InlineData(GameModeType.Tournament), InlineData(GameModeType.RealCareer)]
    public void The_last_victory_leads_to_the_trophy_and_back(GameModeType mode)
    {
        var player = new Visitor(profile: mode switch
        {
            GameModeType.Season => "season-end",
            GameModeType.Tournament => "tournament-final",
            GameModeType.RealCareer => "club-top-end",
            _ => "cup-final",
        }) { Result = _ => (4, 0) };
        TrophyDefinition trophy = Of(ModeInfo.Of(mode).Game);
        player.Open(mode);
        int ceremonies = 0;
        for (int press = 0; press < 14; press++)
        {
            if (player.World.Ui.Find("ceremony") != null) ceremonies++;
            if (player.Games > 0 && ceremonies > 0 && player.World.Ui.Find("ceremony") == null) break;
            Assert.True(player.Next(), string.Join(", ", player.Log));
        }
        player.GoOn();
        Assert.Equal((1, 1, mode), (player.Games, ceremonies, player.Menu.Here.Mode));
        Assert.True(Career.IsTrophyClaimed(trophy.ID));

        player.Start(); // nothing is celebrated twice
        player.Open(mode);
        Assert.Null(player.World.Ui.Find("ceremony"));
        player.Menu.ResetWindows();
        player.Menu.GoTo(new Spot(MenuContext.Trophies));
        player.Calm();
        Assert.Contains(player.World.All<AudioSource>(), music => music is { Clip: Cues.TrophyMusic, IsPlaying: true });
        Assert.True(player.Press("claim" + trophy.ID), string.Join(", ", player.Log));
        Assert.Null(player.World.Ui.Find("claim" + trophy.ID));
        player.Start();
        player.Menu.GoTo(new Spot(MenuContext.Trophies, Id: 2));
        player.Calm();
        Assert.Null(player.World.Ui.Find("claim" + trophy.ID));
        Assert.NotNull(player.World.Ui.Find("trophy" + trophy.ID));
    }

    [Theory]
    [InlineData(GameModeType.Career_Basics, "new"), InlineData(GameModeType.DailyChallenges, "daily-won")]
    public void A_trophy_within_a_career_is_handed_over_once_and_the_career_continues(GameModeType mode, string profile)
    {
        var player = new Visitor(profile: profile);
        player.Open(mode);
        for (int press = 0; player.World.Ui.Find("ceremony") == null; press++)
            Assert.True(press < 40 && player.Next(), string.Join(", ", player.Log.TakeLast(8)));
        Assert.True(player.Press("continue"));
        Assert.Equal(mode, player.Menu.Here.Mode);
        player.Start();
        player.Open(mode);
        Assert.Null(player.World.Ui.Find("ceremony"));
        Assert.Equal(1, Trophies3.Waiting);
    }

    /// <summary>However far along the shelf it is. After its lights go on, it is still selected.</summary>
    [Fact]
    public void The_focus_starts_at_the_new_cup()
    {
        var player = new Visitor(profile: "new");
        player.Open(GameModeType.Career_Basics);
        for (int press = 0; Trophies3.Waiting == 0; press++) Assert.True(press < 60 && player.Next());
        player.GoOn();
        player.Start();
        player.Menu.GoTo(new Spot(MenuContext.Trophies));
        player.Calm();
        string begins = player.World.Ui.Focus?.Name ?? "";
        Assert.StartsWith("claim", begins, StringComparison.Ordinal);
        player.World.Strike(Key.Enter);
        player.Calm();
        Assert.Equal(begins.Replace("claim", "trophy", StringComparison.Ordinal), player.World.Ui.Focus?.Name);
    }

    /// <summary>Including rewards from an interrupted evening, and meaningless numbers.</summary>
    [Fact]
    public void No_order_of_pending_rewards_blocks_the_menu()
    {
        var player = new Visitor(profile: "everything");
        foreach (int reward in (int[])[0, Core.TypeTournament, 2, Core.TypeSeason, Core.TypeRealCareer, 99])
            for (int finished = 0; finished <= 15; finished++)
            {
                player.World.Preferences.SetInt(HandOff.RewardKey, reward);
                player.World.Preferences.SetInt(HandOff.FinishedKey, finished);
                if (finished % 3 == 0) Leveling.Instance.AddXp();
                player.Start();
                player.GoOn();
                string what = $"reward {reward}, finished {finished}: {string.Join(", ", player.Log.TakeLast(6))}";
                Assert.False(player.Menu.BlockButtons, what);
                player.Menu.ResetWindows();
                Assert.True(player.Menu.Current == null, what);
                player.Menu.GoTo(new Spot(MenuContext.Trophies));
                player.Calm();
                Assert.True(player.Menu.Here.Context == MenuContext.Trophies, what);
            }
    }
}
