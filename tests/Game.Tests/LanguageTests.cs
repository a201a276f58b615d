/*
 * Checks that a new language reaches visible and hidden texts and the team names, that a saved
 * choice outlives a restart, and that an unusable stored language gives way to the machine's and
 * then to English.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

public class LanguageTests
{
    [Fact]
    public void Every_text_on_screen_follows_a_change_at_once()
    {
        var world = new World();
        var shown = new LocalizedUIText("pause_title", new TextStyle(30));
        var hidden = new LocalizedUIText("nation_153", new TextStyle(30)) { Visible = false };
        world.Ui.Add(new Canvas { Children = { new Group { Children = { shown, hidden } } } });
        Assert.Equal(("Pause", "Spain"), (shown.Value, hidden.Value));

        Loc.ChangeLanguage(SystemLanguage.Russian, save: true);

        Assert.Equal(("Пауза", "Испания"), (shown.Value, hidden.Value));
        Assert.Equal("Испания", Database.Teams!.GetTeamById(153)!.Name);
        // A second world on the same platform plays the restart, so the label must come from what
        // was saved.
        _ = new World(platform: world.Platform);
        Assert.Equal("ru", Loc.CurrentLanguageLabel);
    }

    [Theory]
    [InlineData("xx", "de", "de")] // stored by a version that spoke more languages
    [InlineData("", "ja", "en")]
    [InlineData("it", "de", "it")]
    public void A_language_is_always_found(string stored, string machine, string chosen)
    {
        var world = new World(platform: new HeadlessPlatform { Language = machine, DataFolder = Directory.CreateTempSubdirectory().FullName });
        // Written after the world exists, so the stored language has to be looked up later than in
        // the constructor.
        world.Preferences.SetString("app_language", stored);
        Assert.Equal(chosen, Loc.CurrentLanguageLabel);
        Assert.NotEqual(Loc.Unknown, Loc.Get("label_yes"));
    }
}
