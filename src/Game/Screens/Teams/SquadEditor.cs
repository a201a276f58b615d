/*
 * Holds the working copy of one team's names, numbers and captain, and writes accepted edits to
 * TeamCustomizationProgress. The check methods clean up a text, compare it with the last valid
 * one, and return either the key of a rule or null, which also means that nothing changed. An
 * accepted player edit goes through SaveCustomizedPlayer and Store, a team or captain edit through
 * SaveCustomizedTeamName. Both paths end in Finish, which drops a team record without changes and
 * saves the progress. The static methods at the end filter single characters while the user types.
 */
using System.Globalization;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>
/// Edits names, numbers and the captain of one team. Valid changes are saved at once, and changes back to the original are removed. For a refused
/// change, returns the key of a text that explains it. Doesn't use any widgets.
/// </summary>
public sealed class SquadEditor
{
    internal const string NumberRule = "squad_numbers", LettersRule = "squad_letters";
    private const string EmptyRule = "squad_empty", ThreeRule = "squad_three";
    private const string EditedTeamsKey = "teamsEdited";
    /// <summary>
    /// Trimmed from the end of names, because LetterOfName has to accept a space or hyphen there
    /// while the next part isn't written yet.
    /// </summary>
    private static readonly char[] Loose = [' ', '-'];

    private static TeamCustomizationProgress Edits => TeamCustomizationProgress.Instance;

    private readonly TeamDefinition team;
    private readonly bool ofClubCareer;
    private readonly int defaultCaptainId;

    /// <param name="ofClubCareer">The team itself can be renamed too.</param>
    public SquadEditor(TeamDefinition team, bool ofClubCareer = false)
    {
        (this.team, this.ofClubCareer) = (team, ofClubCareer);
        TeamNames names = TeamNames.For(GameType.RealCareer);
        (TeamName, Abbreviation) = (names.Of(team), names.Letters(team));
        // 0 if the team has no default captain.
        defaultCaptainId = Database.Players!.GetDefaultTeamCaptain(team.ID)?.PlayerId ?? 0;
        CaptainId = Database.Players.GetTeamCaptainId(team.ID);
        Players = [.. Database.Players.GetPlayersByTeamId(team.ID).Select(p => new Entry(p))];
    }

    public int TeamId => team.ID;

    /// <summary>A player with the last valid texts.</summary>
    public sealed class Entry
    {
        internal Entry(TeamPlayerDefinition player)
        {
            // The definition keeps the original values, while the three texts start from the
            // customized ones.
            Player = player;
            (int number, FirstName, Surname) = Edits.NameOf(player);
            Number = $"{number}";
        }

        public TeamPlayerDefinition Player { get; }
        public string FirstName { get; internal set; }
        public string Surname { get; internal set; }
        public string Number { get; internal set; }

        public bool IsDefault => FirstName == Player.FirstName && Surname == Player.LastName && Number == Original;
        internal string Original => $"{Player.JerseyNumber}";
        internal void RestoreDefault() => (FirstName, Surname, Number) = (Player.FirstName, Player.LastName, Original);
    }

    public IReadOnlyList<Entry> Players { get; }
    public int CaptainId { get; private set; }
    /// <summary>
    /// -1 if the captain isn't among the players.
    /// </summary>
    public int CaptainIndex => Players.ToList().FindIndex(p => p.Player.PlayerId == CaptainId);
    public string TeamName { get; private set; }
    public string Abbreviation { get; private set; }
    /// <summary>There is something to reset.</summary>
    public bool IsCurrentTeamEdited => CaptainId != defaultCaptainId || Players.Any(p => !p.IsDefault) || ofClubCareer && IsRenamed;
    /// <summary>
    /// Kept apart from IsCurrentTeamEdited, which ignores new names unless the team is of the club
    /// career.
    /// </summary>
    private bool IsRenamed => TeamName != team.Name || Abbreviation != team.ShortestName;

    /// <summary>If the text only differs from the original in its capitals, uses the original. Otherwise keeps the user's spelling.</summary>
    private static string Spelt(string text, string original) =>
        string.Equals(text, original, StringComparison.CurrentCultureIgnoreCase) ? original : text;

    // ---------------------------------------------------------------- changes

    /// <summary>May be empty.</summary>
    public string? FirstNameCheck(Entry entry, string text)
    {
        // Trimming comes first, otherwise "SMITH " wouldn't match the original "Smith" and would
        // be stored as a change.
        text = Spelt(text.TrimEnd(Loose), entry.Player.FirstName);
        // An unchanged text returns before saving, so it doesn't count for quests or achievements.
        if (text == entry.FirstName) return null;
        entry.FirstName = text;
        return SaveCustomizedPlayer(entry);
    }

    public string? SurnameCheck(Entry entry, string text)
    {
        text = Spelt(text.TrimEnd(Loose), entry.Player.LastName);
        // The entry isn't touched by a refusal and keeps its last valid surname.
        if (text.Length == 0) return EmptyRule;
        if (text == entry.Surname) return null;
        entry.Surname = text;
        return SaveCustomizedPlayer(entry);
    }

    /// <summary>Two players may have the same number.</summary>
    public string? NumberCheck(Entry entry, string text)
    {
        // NumberStyles.None refuses signs and spaces, and an empty text fails to parse as well.
        if (!int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) || number is < 1 or > 99) return NumberRule;
        // Compares the parsed number, so "07" is the same as "7" and leading zeros are never
        // stored.
        if ($"{number}" == entry.Number) return null;
        entry.Number = $"{number}";
        return SaveCustomizedPlayer(entry);
    }

    public string? TeamNameCheck(string text)
    {
        text = Spelt(text.TrimEnd(Loose), team.Name);
        if (text.Length == 0) return EmptyRule;
        if (text == TeamName) return null;
        TeamName = text;
        return SaveCustomizedTeamName();
    }

    public string? AbbreviationCheck(string text)
    {
        // Only the length is checked here. The limit to capitals from A to Z is in
        // LetterOfAbbreviation.
        if (text.Length != 3) return ThreeRule;
        Abbreviation = text;
        return SaveCustomizedTeamName();
    }

    public void SaveCustomizedCaptain(int index)
    {
        // Ignores a place without a player, and a badge that was put back where it was.
        if (index < 0 || index >= Players.Count || index == CaptainIndex) return;
        CaptainId = Players[index].Player.PlayerId;
        // Changes LastEditedTeam in the progress, so it comes before the save in Finish.
        Count();
        SaveCustomizedTeamName();
    }

    /// <summary>
    /// Stores each player without saving, then saves once through SaveCustomizedTeamName. Resetting
    /// doesn't count as an edit for quests or achievements. Names of a team outside the club career
    /// are left alone.
    /// </summary>
    public void RestoreAll()
    {
        foreach (Entry entry in Players)
        {
            entry.RestoreDefault();
            Store(entry);
        }
        CaptainId = defaultCaptainId;
        if (ofClubCareer) (TeamName, Abbreviation) = (team.Name, team.ShortestName);
        SaveCustomizedTeamName();
    }

    private string? SaveCustomizedTeamName()
    {
        // 0 and null stand for the original captain and names, so only differences are recorded.
        Edits.SetTeam(team.ID, CaptainId == defaultCaptainId ? 0 : CaptainId,
            TeamName == team.Name ? null : TeamName, Abbreviation == team.ShortestName ? null : Abbreviation);
        return Finish();
    }

    private string? SaveCustomizedPlayer(Entry entry)
    {
        Store(entry);
        // Going back to the original is stored too, but earns no progress in quests or
        // achievements.
        if (!entry.IsDefault)
        {
            Edits.Save.MarkTeam(team.ID);
            IRewards.Current.UpdateDailyQuest(Core.QuestEditPlayers, team.ID, 0);
            Count();
        }
        return Finish();
    }

    /// <summary>The player's number in his other team stays as it is.</summary>
    private static void Store(Entry entry)
    {
        TeamPlayerDefinition player = entry.Player;
        // Starts from an existing record, if there is one, because it may also hold the player's
        // number in another team.
        TeamCustomizationPlayer own = Edits.Save.CustomPlayers.GetValueOrDefault(player.PlayerId)
            ?? new() { Id = player.PlayerId, TeamId = player.TeamId };
        (own.FirstName, own.LastName) = (entry.FirstName, entry.Surname);
        own.SetNumber(player, int.Parse(entry.Number));
        // Looks at his other teams too. If everything is original here but he wears 10 instead of
        // 7 in another team, the record has to stay, or that number would be lost.
        bool isChanged = !entry.IsDefault
            || Database.Players!.GetPlayerTeamIDs(player.PlayerId, includeEmpty: false).Any(place => own.NumberIn(place) != place.JerseyNumber);
        if (isChanged) Edits.SetPlayer(own);
        else Edits.RemovePlayer(player.PlayerId);
    }

    /// <summary>Null if nothing was refused.</summary>
    private string? Finish()
    {
        // IsRenamed is asked separately, since removing the record would otherwise lose the new
        // name of a team outside the club career. The achievement needs another captain and a
        // change to every player.
        if (!IsCurrentTeamEdited && !IsRenamed) Edits.RemoveTeam(team.ID);
        else if (CaptainId != defaultCaptainId && Players.All(p => !p.IsDefault))
            IRewards.Current.AchievementUpdate(Core.AchievementTeamManagementFullTeamId);
        Edits.SaveProgress();
        return null;
    }

    /// <summary>Counts for achievements when the player edits another team than last time, or any team for the first time.</summary>
    private void Count()
    {
        // Repeated edits of one team stop here. In the order A, B, A, the third edit gets past
        // this line, but the stored list below keeps A from counting twice for clubs or nations.
        if (Edits.LastEditedTeam == team.ID) return;
        Edits.LastEditedTeam = team.ID;
        IRewards rewards = IRewards.Current;
        rewards.AchievementUpdate(Core.AchievementTeamManagementAnyTeamId);
        GameData.GetString(EditedTeamsKey, out string known);
        string id = $"{team.ID}";
        // The list looks like "12,7,". Splitting compares whole ids, so team 1 isn't found in
        // "12,".
        if ((known ?? "").Split(',').Contains(id)) return;
        GameData.SetString(EditedTeamsKey, known + id + ",");
        rewards.AchievementUpdate(team.Type == TeamType.Club ? Core.AchievementTeamManagementClubsId : Core.AchievementTeamManagementNationsId);
    }

    // ---------------------------------------------------------------- allowed characters

    /// <summary>Letters, with single hyphens, apostrophes or spaces between them. Only spaces may occur more than once: "de la Cruz".</summary>
    public static char LetterOfName(string text, int at, char typed)
    {
        // Returns the character to insert, or '\0' to refuse it. Letters of any alphabet are
        // accepted.
        if (typed is not ('-' or '\'' or ' ')) return char.IsLetter(typed) ? typed : '\0';
        // A joint needs a character before it and no other joint on either side. After "Jean" a
        // hyphen is accepted, but a space after "Jean-" is refused.
        bool joins = at > 0 && !IsJoint(text[at - 1]) && (at == text.Length || !IsJoint(text[at]));
        return joins && (typed == ' ' || !text.Contains(typed)) ? typed : '\0';

        static bool IsJoint(char c) => c is ' ' or '-' or '\'';
    }

    /// <summary>Capitals from A to Z.</summary>
    public static char LetterOfAbbreviation(string text, int at, char typed) => char.IsAsciiLetter(typed) ? char.ToUpperInvariant(typed) : '\0';

    /// <summary>
    /// The range from 1 to 99 isn't checked during typing but in NumberCheck.
    /// </summary>
    public static char DigitOfNumber(string text, int at, char typed) => char.IsAsciiDigit(typed) ? typed : '\0';
}
