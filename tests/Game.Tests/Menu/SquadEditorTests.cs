/*
 * Checks how SquadEditor turns typed names, numbers and a choice of captain into stored edits, and
 * how it takes them back. Its check methods both validate and save: they return null when they
 * accept a text, and something else when they refuse it and leave the old value. The edits live in
 * the shared TeamCustomizationProgress, so what one editor saves is visible to another, and the
 * tests read it there and not only in the editor.
 */
using Corvane.Dravolin.Screens.Teams;

namespace Corvane.Dravolin.Tests;

public sealed class SquadEditorTests
{
    private readonly SquadEditor editor;
    private readonly TeamDefinition team;

    public SquadEditorTests()
    {
        // Only the side effects of creating the world are wanted, and they have to come before the
        // database and the saved progress are used.
        _ = Worlds.New();
        team = Database.Teams!.GetTeamById(3)!;
        editor = new SquadEditor(team);
    }

    private static TeamCustomizationProgress Edits => TeamCustomizationProgress.Instance;

    [Fact]
    public void Unchanged_names_are_not_stored()
    {
        SquadEditor.Entry man = editor.Players[4];
        string usual = man.Surname;
        editor.SurnameCheck(man, usual.ToUpperInvariant()); // different upper and lower case is no change
        Assert.False(Edits.IsTeamEdited(team.ID));
        // The trailing hyphen and space are cut off before the name is stored.
        editor.SurnameCheck(man, "Somebody- ");
        Assert.Equal("Somebody", man.Surname);
        Assert.True(Edits.IsTeamEdited(team.ID));
        // Typing the usual name again removes the edit, and a leading zero, as in "07" for 7, is
        // the same number. So nothing may be left in the save.
        editor.SurnameCheck(man, usual);
        editor.NumberCheck(man, "0" + man.Number);
        Assert.False(Edits.IsTeamEdited(team.ID));
        Assert.Empty(Edits.Save.CustomPlayers);
    }

    [Fact]
    public void The_players_own_spelling_is_kept()
    {
        var club = new SquadEditor(team, ofClubCareer: true);
        SquadEditor.Entry man = club.Players[4];
        // The second spelling differs from the first only in case, but must replace it. Case is
        // ignored only in comparison with the usual name.
        foreach (string name in (ReadOnlySpan<string>)["mcneil", "McNeil"])
        {
            club.FirstNameCheck(man, name);
            club.SurnameCheck(man, name);
            club.TeamNameCheck(name);
        }
        Assert.Equal((man.Player.JerseyNumber, "McNeil", "McNeil"), Edits.NameOf(man.Player));
        Assert.Equal("McNeil", TeamNames.For(GameType.RealCareer).Of(team));
    }

    [Fact]
    public void A_footballer_in_two_teams_has_a_number_in_each()
    {
        // Searches the data for a footballer listed in several teams under different numbers, so
        // no ID is fixed here. First throws if there is no such man.
        TeamPlayerDefinition[] both = [.. Database.Teams!.Teams.SelectMany(t => Database.Players!.GetPlayersByTeamId(t.ID))
            .GroupBy(p => p.PlayerId).First(g => g.Count() > 1 && g.Select(p => p.JerseyNumber).Distinct().Count() > 1)];
        (TeamPlayerDefinition here, TeamPlayerDefinition there) = (both[0], both[1]);
        SquadEditor.Entry man = Open(here, out SquadEditor club);
        club.SurnameCheck(man, "Somebody");
        club.NumberCheck(man, "77");
        // A surname belongs to the man and shows in both teams, while a number belongs to his
        // place in one team.
        Assert.Equal((there.JerseyNumber, there.FirstName, "Somebody"), Edits.NameOf(there));
        man = Open(there, out SquadEditor nation);
        nation.SurnameCheck(man, "Else");
        Assert.Equal(((77, here.FirstName, "Else"), (there.JerseyNumber, there.FirstName, "Else")), (Edits.NameOf(here), Edits.NameOf(there)));
        nation.NumberCheck(man, "55");
        Assert.Equal((77, 55), (Edits.NameOf(here).Number, Edits.NameOf(there).Number));
        Assert.True(Edits.IsTeamEdited(here.TeamId) && Edits.IsTeamEdited(there.TeamId));
        // Restoring one team resets the shared name and that team's number. The 77 in the other
        // team stays until that team is restored as well.
        nation.RestoreAll();
        Assert.Equal(((77, here.FirstName, here.LastName), there.JerseyNumber), (Edits.NameOf(here), Edits.NameOf(there).Number));
        _ = Open(here, out club);
        club.RestoreAll();
        Assert.Empty(Edits.Save.CustomPlayers);

        static SquadEditor.Entry Open(TeamPlayerDefinition player, out SquadEditor editor)
        {
            editor = new SquadEditor(Database.Teams!.GetTeamById(player.TeamId)!);
            return editor.Players.First(p => p.Player.PlayerId == player.PlayerId);
        }
    }

    [Fact]
    public void Rejected_names_change_nothing_and_everything_can_be_reset()
    {
        SquadEditor.Entry man = editor.Players[2];
        (string surname, string number) = (man.Surname, man.Number);
        editor.SurnameCheck(man, " -");
        // Numbers run from 1 to 99: 0 and 100 lie just outside, and "00" is no way round the lower
        // limit.
        foreach (string refused in (ReadOnlySpan<string>)["", "0", "00", "100", "x"]) Assert.NotNull(editor.NumberCheck(man, refused));
        Assert.Equal((surname, number), (man.Surname, man.Number));
        foreach (SquadEditor.Entry entry in editor.Players) editor.FirstNameCheck(entry, "");
        editor.SaveCustomizedCaptain(10);
        // The captain has to be taken back along with the names, so his ID is compared with the
        // default one at the end.
        editor.RestoreAll();
        Assert.False(editor.IsCurrentTeamEdited || Edits.IsTeamEdited(team.ID));
        Assert.Equal(Database.Players!.GetDefaultTeamCaptain(team.ID)!.PlayerId, Database.Players.GetTeamCaptainId(team.ID));
    }

    [Fact]
    public void The_quest_counts_every_saved_change()
    {
        // Two players with two changes each make 4, which stays below the maximum of 5, so the
        // count can't be hidden by the cap.
        var quest = new DailyQuestProgressItem { Id = Core.QuestEditPlayers, MaxProgress = 5, VariableOne = team.ID };
        Get<DailyQuestsProgress>().Save!.Progress[0] = quest;
        foreach (SquadEditor.Entry man in editor.Players.Take(2))
        {
            editor.FirstNameCheck(man, "Somebody");
            editor.SurnameCheck(man, "Else");
        }
        Assert.Equal(4, quest.CurrentProgress);
    }

    /// <summary>The achievement is "Edit players, each time in another team". Leaving and reopening the same team isn't enough.</summary>
    [Fact]
    public void The_award_for_editing_asks_for_another_team_each_time()
    {
        AchievementProgress awards = Get<AchievementProgress>();
        AchievementDefinition award = Database.Achievements!.GetAchievementDefinition(Core.AchievementTeamManagementAnyTeamId)!;
        // Only the team edited last matters: the second visit to team 3 adds nothing, but after
        // team 12 the same team 3 counts again.
        foreach ((int id, int counted) in ((int, int)[])[(3, 1), (3, 1), (12, 2), (3, 3)])
        {
            var visit = new SquadEditor(Database.Teams!.GetTeamById(id)!);
            // A letter is added to the current surname, so a repeated visit also saves a real
            // change. Together with the captain that makes two edits in a visit, which still count
            // as one step at most.
            visit.SurnameCheck(visit.Players[1], visit.Players[1].Surname + "a");
            visit.SaveCustomizedCaptain(9 - counted);
            Assert.Equal(counted, awards.StepsOf(award));
        }
    }

    /// <summary>The editor doesn't know this name, and must not delete it.</summary>
    [Fact]
    public void The_team_editor_keeps_the_clubs_name_from_the_club_career()
    {
        TeamNames career = TeamNames.For(GameType.RealCareer);
        var club = new SquadEditor(team, ofClubCareer: true);
        Assert.Null(club.TeamNameCheck("Ñandú Wanderers "));
        Assert.Null(club.AbbreviationCheck("NAN"));
        Assert.NotNull(club.TeamNameCheck(" "));
        Assert.NotNull(club.AbbreviationCheck("NA"));
        var other = new SquadEditor(team);
        Assert.False(other.IsCurrentTeamEdited);
        other.SaveCustomizedCaptain(10);
        other.SurnameCheck(other.Players[3], "Somebody");
        // This takes back the captain and the surname, but the name given in the club career must
        // survive it. Only an editor opened with ofClubCareer removes that one.
        other.RestoreAll();
        Assert.Equal(("Ñandú Wanderers", "NAN"), (career.Of(team), career.Letters(team)));
        Assert.Equal(team.Name, TeamNames.For(GameType.Season).Of(team));
        new SquadEditor(team, ofClubCareer: true).RestoreAll();
        Assert.Equal((team.Name, false), (career.Of(team), Edits.IsTeamEdited(team.ID)));
    }

    [Theory]
    [InlineData("Ab-Cd", "Ab-Cd")]
    [InlineData("-Ab--Cd", "Ab-Cd")]
    [InlineData("O'-Neill", "O'Neill")]
    [InlineData("De  la Cruz", "De la Cruz")]
    [InlineData("Øster<b>9", "Østerb")]
    public void Names_consist_of_letters_and_single_separators(string typed, string kept)
    {
        // Offers each character at the end of the text kept so far, as typing would; '\0' means it
        // is refused. In "O'-Neill" the hyphen is dropped because a separator precedes it, and in
        // "-Ab--Cd" the first one because no letter does.
        string text = "";
        foreach (char c in typed)
            if (SquadEditor.LetterOfName(text, text.Length, c) is var letter and not '\0') text += letter;
        Assert.Equal(kept, text);
    }
}
