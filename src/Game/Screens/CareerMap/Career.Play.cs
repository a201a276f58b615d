using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.CareerMap;

/// <summary>What the player can do on the map: play, choose a club, claim a trophy.</summary>
public sealed partial class Career
{
    private static TrophyDefinition? TrophyOf(CareerDefinition level) => Database.Trophies?.GetTrophyByCareerId(level.Id, GameType.Pratcise);

    private static TrophyDefinition? LastTrophy => Database.Trophies?.GetTrophyById(Core.LastBasicsTrophyId);

    // ---------------------------------------------------------------- the panel

    protected override Widget? Describe(int id)
    {
        if (Level(id) is not { } level || Record(id) is not { } record) return null;
        // A trophy only counts as seen after a visit to the trophy room.
        if (record is { Open: true, Seen: false } && !(record.Completed && level.Type == CareerNodeType.Reward))
        {
            record.Seen = true;
            progress.SaveProgress();
        }
        switch (level.Type)
        {
            case CareerNodeType.Interactive:
                return LevelCard.Make(LevelCard.Duel(Database.Teams?.GetTeamById(MyTeam), null), level.LocalizedTitle,
                    [LevelCard.Sentence(Loc.Get("career_choose"))], Loc.Get("season_choose"), () => PlayClicked(id), record.Open, Icons.Shirt);
            case CareerNodeType.Reward:
                string howItStands = record.Completed ? Loc.Get("label_completed") : level.LocalizedDescription;
                IEnumerable<Widget> lines = record.Open ? [LevelCard.Sentence(howItStands)] : WhatOpens(level);
                if (!record.Completed && TrophyOf(level) == LastTrophy) lines = lines.Prepend(LevelCard.Sentence(Loc.Get("career_cup_opens")));
                return LevelCard.Make(LevelCard.Trophy(TrophyOf(level), record.Open), level.LocalizedTitle, lines,
                    Loc.Get(record.Completed ? "career_trophy_again" : "mainmenu_reward_claim"), () => PlayClicked(id), record.Open,
                    record.Completed ? Icons.Eye : Icons.Gift);
            default:
                return DescribeGame(level, record.Open);
        }
    }

    private static string OpensWith(IEnumerable<string> won) => string.Format(Loc.Get("menu_unlock"), string.Join(" + ", won));

    /// <summary>The first previous level that isn't won yet, or the trophy that is missing. Special levels have neither.</summary>
    private IEnumerable<Widget> WhatOpens(CareerDefinition level)
    {
        IEnumerable<string> missing = level.PreviousNodes.Where(id => Record(id) is { Completed: false }).Select(id => GetNodeById(id)!.Label);
        if (progress.MissingTrophy(level) is { } trophy) missing = missing.Append(Loc.Get(trophy.Title));
        return missing.Take(1).Select(LevelCard.OpensAfter);
    }

    /// <summary>When everything open is won: the match that a trophy will unlock.</summary>
    private CareerDefinition? NextToOpen => Levels.FirstOrDefault(l => Record(l.Id) is { Open: false } && progress.MissingTrophy(l) != null);

    private Widget DescribeGame(CareerDefinition level, bool isOpen)
    {
        string sentence = level.LocalizedDescription;
        if (level.Type == CareerNodeType.Special && !isOpen)
            sentence = OpensWith(CareerProgress.TrophiesFor(level.Id).Select(t => Loc.Get(t.Title)));
        if (!isOpen && DrillBook.Knows(level.PratciseId)) sentence = Loc.Get("career_known");
        List<Widget> lines = [LevelCard.Sentence(sentence)];
        ScriptedMatch? match = ScriptedMatch.Of(level);
        if (!isOpen) lines.AddRange(WhatOpens(level));
        else if (match != null) lines.AddRange(LevelCard.Opening(match.Script));
        else if (Database.Pratcises?.GetPratciseById(level.PratciseId) is { } practice)
        {
            lines.AddRange(LevelCard.Limits(practice));
            if (progress.NeedsLessons && level == progress.Next) lines.Add(LevelCard.Sentence(Loc.Get("career_rematch")));
        }
        string title = ScriptedMatch.TitleOf(level);
        Widget picture = match != null ? LevelCard.Duel(match.Mine, match.Rival) : LevelPictures.Of(level.PratciseId);
        if (progress.MissingTrophy(level) is { } trophy && level.PreviousNodes.All(before => Record(before) is { Completed: true }))
        {
            ModeInfo itsMode = ModeInfo.Of(trophy.Type); // only the trophy is missing, and it can be won there
            return LevelCard.Make(picture, title, lines, Loc.Get(itsMode.Title),
                () => Menu.Detour(new Spot(itsMode.Mode)), icon: Icons.Trophy);
        }
        return LevelCard.Make(picture, title, lines, Loc.Get("pratcise_play"), () => PlayClicked(level.Id), isOpen);
    }

    /// <summary>Shown when everything open is won: leads to what unlocks the next match, and finally to the season.</summary>
    protected override Widget? DescribeEnd() => !progress.IsFinished ? null
        : NextToOpen is { } waits ? DescribeGame(waits, isOpen: false)
        : LevelCard.Make(LevelCard.Trophy(LastTrophy, true), Loc.Get("career_won"), [LevelCard.Sentence(Loc.Get("career_complete") + ".")],
            Loc.Get("menu_season"), () => Menu.EventClicked(GameModeType.Season), icon: Icons.Table);

    // ---------------------------------------------------------------- the yellow button

    protected override void PlayClicked(int id)
    {
        if (Level(id) is not { } level || Record(id) is not { Open: true } record) return;
        switch (level.Type)
        {
            case CareerNodeType.Interactive: SelectCareerTeam(level); break;
            case CareerNodeType.Reward when !record.Completed: Claim(level); break;
            case CareerNodeType.Reward when TrophyOf(level) is { } trophy: Perform(RewardScreen.Present(World, trophy, FamilyOf(level))); break;
            case CareerNodeType.Pratcise or CareerNodeType.Special: Start(level); break;
        }
    }

    private void Start(CareerDefinition level)
    {
        if (ScriptedMatch.Of(level) is { } match)
        {
            match.Prepare();
            Menu.PlayPratciseClicked(true);
        }
        else if (Database.Pratcises?.GetPratciseById(level.PratciseId) is { Data.Length: > 0 })
        {
            GameInfo.Instance.ResetGame();
            GameInfo.Instance.SetPratciseGame(level.Id);
            Menu.PlayPratciseClicked(false);
        }
    }

    private void SelectCareerTeam(CareerDefinition level)
    {
        CloseLevelInfo();
        Menu.ChooseTeam(GameModeType.Career_Basics, _ =>
        {
            CompleteNode(level.Id);
            if (Input.IsByPointer) Run(ShowHints(2));
        });
    }

    /// <summary>Stores how many of the two hints have been shown.</summary>
    private const string HintsKey = "focusBubble";

    /// <summary>Shows the hint for the focus button when the player has dragged the map away from everything playable.</summary>
    protected override void Update()
    {
        if (knowsFocusButton || !Input.IsByPointer || Closed || !CanLeave || Menu.BlockButtons || Map.IsHeld || Map.IsGliding) return;
        if (progress.IsFinished || Levels.Any(level => IsToDo(level) && GetNodeById(level.Id) is { } node && Map.Shows(node))) return;
        Run(ShowHints(1));
    }

    /// <summary>
    /// Explains the two buttons in the bar, once, to players with a mouse or touch screen. Any press closes the message. Players with keys don't need
    /// these buttons.
    /// </summary>
    private IEnumerator<Wait> ShowHints(int upTo)
    {
        knowsFocusButton = true;
        const float Wide = 380, Tail = 24;
        (string Button, string Text)[] hints = [("focus", "career_focus_info"), ("kit", "career_kit_info")];
        yield return Wait.Until(() => !Menu.BlockButtons && !AchievementPopup.Instance.IsSeen || Closed);
        if (Closed) yield break;
        for (int i = World.Preferences.GetInt(HintsKey); i < upTo; i++)
        {
            if (World.Ui.Find(hints[i].Button) is not { } button) yield break;
            World.Preferences.SetInt(HintsKey, i + 1);
            Widget bubble = Signs.Bubble(Loc.Get(hints[i].Text), Tail, up: true, right: true);
            // To the left, because the next lesson shows its picture on the right.
            (bubble.Left, bubble.Top, bubble.Width) = (button.Seen.X + Tail + 32 - Wide, button.Seen.Bottom + 40, Wide);
            bubble.Name = AchievementPopup.FirstWord; // notices wait until it is read
            MainCanvas.Children.Add(bubble);
            bubble.Animate(Change.Scale, 0.6f, 1, Theme.Standard, Ease.Pop);
            yield return Wait.RealSeconds(1);
            yield return Wait.Until(() => Input.AnyPressed || Closed);
            MainCanvas.Children.Remove(bubble);
        }
    }

    // ---------------------------------------------------------------- finishing a node here

    private void CompleteNode(int id)
    {
        progress.CompleteNode(id, out int[] opened);
        Paint(id);
        GoOn(LevelResults.PassLearned(opened));
    }

    /// <summary>Opens the following levels while the player watches.</summary>
    private void GoOn(int[] opened)
    {
        if (opened.Length > 0)
        {
            OpenAnimation(opened);
            return;
        }
        ChooseNext();
        SuggestNext();
    }

    private void Claim(CareerDefinition level)
    {
        CloseLevelInfo();
        if (TrophyOf(level) is not { } trophy) { CompleteNode(level.Id); return; }
        progress.CompleteNode(level.Id, out int[] opened);
        int[] specials = progress.OpenSpecials(trophy.ID);
        bool isLast = trophy.ID == Core.LastBasicsTrophyId;
        if (isLast) World.Preferences.SetInt(HandOff.FinishedKey, Core.TypePratcise);
        Perform(RewardScreen.Present(World, trophy, FamilyOf(level)), () =>
        {
            Paint(level.Id);
            foreach (int special in specials) Paint(special);
            GoOn(opened);
            if (isLast) Perform(CupFinished.Present(World, Type), ToTheSeason);
        });
    }

    /// <summary>Goes to the season, which was just announced to the player.</summary>
    private void ToTheSeason() => Menu.ShowEvents(GameModeType.Season);

    protected override void Leave() => Menu.BackClicked();
}
