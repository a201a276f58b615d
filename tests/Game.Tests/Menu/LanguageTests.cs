/*
 * Checks translation from several sides: live texts and team names after a change of language,
 * sorting with accents, the choice of a language at the start, the letters in the font, and the
 * keys that the game's source asks for. Loc and Database are reached statically, so each test
 * first creates a world and then asks them. The last test reads the source files from disk and
 * needs them next to the tests.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;
using Corvane.Engine.Ui.Fonts;

namespace Corvane.Dravolin.Tests;

public partial class LanguageTests
{
    [Fact]
    public void A_change_of_language_updates_every_text_on_the_screen()
    {
        World world = Worlds.New();
        var shown = new LocalizedUIText("pause_title", new TextStyle(30));
        // Invisible texts must change too, or they would show the old language once they appear.
        var hidden = new LocalizedUIText("nation_153", new TextStyle(30)) { Visible = false };
        world.Ui.Add(new Canvas { Children = { new Engine.Ui.Group { Children = { shown, hidden } } } });
        Assert.Equal(("Pause", "Spain"), (shown.Value, hidden.Value));

        var plain = new Text(Loc.Get("pause_title"), new TextStyle(30)); // written without translations in mind
        world.Ui.Canvases[0].Children.Add(plain);

        // In French the plain text still reads "Pause", so the step to Russian starts from a word
        // that two languages share.
        Loc.ChangeLanguage(SystemLanguage.French, save: false); // has the same word
        Loc.ChangeLanguage(SystemLanguage.Russian, save: true);

        Assert.Equal("Пауза", plain.Value);
        Assert.Equal(("Пауза", "Испания"), (shown.Value, hidden.Value));
        Assert.Equal("Испания", Database.Teams!.GetTeamById(153)!.Name);
        world.Close();
        // A second world on the same platform must find Russian, the only change made with save:
        // true.
        _ = new World(platform: world.Platform);
        Assert.Equal("ru", Loc.CurrentLanguageLabel);
    }

    [Theory]
    [InlineData(SystemLanguage.German, "Ägypten", "Argentinien", "Österreich", "Portugal")]
    [InlineData(SystemLanguage.French, "Écosse", "Égypte", "Équateur", "Espagne", "États-Unis", "France")]
    public void Nations_are_listed_alphabetically(SystemLanguage language, params string[] inOrder)
    {
        Worlds.New();
        Loc.ChangeLanguage(language, save: false);
        var listed = Database.Teams!.Nations.Order(SelectTeamItemComparer.Instance).Select(t => t.ShortName);
        // Filtering keeps the order, so just the named nations are compared. By character code,
        // "Ägypten" would come after "Portugal"; here Ä sorts like A, and g comes before r.
        Assert.Equal(inOrder, listed.Where(inOrder.Contains));
        // All rows are equal in points, so the table has to fall back on the names in the same
        // alphabetical order.
        var table = Database.Teams.Nations.Select(t => new SeasonProgressTeam(t.ID)).Order(SeasonProgressComparer.Default); // nobody has played yet
        Assert.Equal(inOrder, table.Select(row => Database.Teams.GetTeamById(row.ClubId)!.ShortName).Where(inOrder.Contains));
    }

    [Theory]
    [InlineData("xx", "de", "de")] // stored by a version with more languages
    [InlineData("", "ja", "en")]
    [InlineData("it", "de", "it")]
    public void There_is_always_a_language(string stored, string machine, string chosen)
    {
        var world = new World(platform: new HeadlessPlatform { Language = machine, DataFolder = Folders.New() });
        // Written after the world exists but before anyone asks for the language, so the choice
        // must not be made earlier. A known stored code wins, then the machine's language, then
        // English.
        world.Preferences.SetString("app_language", stored);
        Assert.Equal(chosen, Loc.CurrentLanguageLabel);
        Assert.NotEqual(Loc.Unknown, Loc.Get("label_back"));
    }

    [Fact]
    public void The_font_has_every_letter_that_can_appear()
    {
        _ = Worlds.New();
        // Vocabularies of all languages, the languages' own names, teams and players. First and
        // last names are joined without a space because only the single letters matter.
        IEnumerable<string> shown = LocalizationManager.GetManager()!.Localizations
            .SelectMany(l => l.Vocabulary.Keys.Select(key => l.Vocabulary[key]!).Append(l.Name))
            .Concat(Database.Teams!.AllTeams.Select(t => t.Name))
            .Concat(Database.Teams.AllTeams.SelectMany(t => Database.Players!.GetPlayersByTeamId(t.ID)).Select(p => p.FirstName + p.LastName));
        Typeface bold = Typeface.Of(700);
        // A line break has no glyph and is removed. Capitals are added because a text may be drawn
        // in them.
        IEnumerable<char> letters = shown.SelectMany(text => text.Replace("\n", "")).SelectMany(c => new[] { c, TextLayout.Capital(c) });
        Assert.DoesNotContain(letters.Distinct(), c => bold.Glyph(c) == 0);
        // Glyph 0 means that the font lacks the letter. This counterexample shows that the check
        // above is able to fail.
        Assert.Equal(0, bold.Glyph('漢'));
    }

    /// <summary>Also matches one of two keys: <c>Loc.Get(isHome ? "home_kit" : "away_kit")</c>.</summary>
    [GeneratedRegex(@"(?:Loc\.Get|Loc\.KeyFound|LocalizedUIText|TapPrompt)\((?:[^""();]*\?)?\s*""([a-z0-9_]+)""(?:\s*:\s*""([a-z0-9_]+)"")?")]
    private static partial Regex AskedKey();

    [Fact]
    public void Every_text_used_by_the_code_exists()
    {
        _ = new World();
        string source = Path.Combine(Path.GetDirectoryName(ThisFile())!, "..", "..", "..", "src", "Game");
        // Group 0 is the whole match and is skipped. The second group succeeds only for a choice
        // between two keys. A key joined at run time, such as Loc.Get("nation_" + id), would be
        // caught as "nation_" and reported if that isn't a key itself.
        string[] missing = [.. Directory.GetFiles(source, "*.cs", SearchOption.AllDirectories)
            .SelectMany(f => AskedKey().Matches(File.ReadAllText(f))).SelectMany(m => m.Groups.Values.Skip(1)).Where(key => key.Success)
            .Select(key => key.Value).Where(key => !Loc.KeyFound(key)).Distinct()];
        Assert.Empty(missing);

        // The path is filled in when the tests are compiled, so they must run where that source
        // folder still exists.
        static string ThisFile([CallerFilePath] string path = "") => path;
    }
}
