using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Practice;

/// <summary>
/// The practice screen: a row of drills for each difficulty, with a reward in coins at its end. Locked drills can be read about, but not played.
/// </summary>
public sealed class PracticeSelect : MenuWindow
{
    private const float RowHeight = 200, Wide = 1270, Inset = 24, Gap = 18, CountWidth = 90, WidestTile = 340, RewardWidth = 130;
    private const float Aside = 60;

    private readonly Column rows = new(16)
    {
        Left = Aside, Right = UiRoot.ReferenceWidth - Aside - Wide, Width = Wide, // wide windows have room on both sides
        Top = Theme.BelowBar, Bottom = Theme.MarginBottom, Justify = Align.Center, Align = Align.Stretch, Comes = From.Below.OneByOne,
    };
    private readonly SidePanel panel = new();
    /// <summary>Id of the drill in the panel. Negative for a reward.</summary>
    private int chosen;
    /// <summary>The panel has opened by itself, so pressing the same tile doesn't close it.</summary>
    private bool isUnasked;

    protected override Canvas Build() => new(WindowLayers.Screen) { Children = { rows, panel } };

    public override void Open(Spot spot)
    {
        SetAllCells();
        Show();
        chosen = 0; // forget what the panel showed last time
        ChooseNext(spot.Id);
    }

    /// <summary>Selects coins to claim, or else the requested drill or the next one to win.</summary>
    private void ChooseNext(int wanted)
    {
        if (DrillBook.Waiting.FirstOrDefault() is { } coins) Choose(coins);
        else if (DrillBook.Drills.FirstOrDefault(d => d.Id == wanted) is { } drill) Choose(drill);
        else if ((DrillBook.Next ?? DrillBook.Drills.LastOrDefault()) is { } next) Choose(next); // if all are won, the last one is the hardest
        isUnasked = true;
    }

    private void SetAllCells()
    {
        rows.Children.Clear();
        PratciseDefinition[][] categories = [.. DrillBook.Categories.Select(drills => drills.ToArray())];
        for (int i = 0; i < categories.Length; i++) rows.Children.Add(RowOf(categories[i], DrillBook.Rewards.ElementAtOrDefault(i)));
    }

    private Plate RowOf(PratciseDefinition[] drills, PratciseRewardDefinition? reward)
    {
        int done = drills.Count(d => DrillBook.StateOf(d) == DrillState.Done);
        var count = new Text($"{done}/{drills.Length}", Theme.Figures(46), done == drills.Length ? Theme.Sun : Theme.White)
        {
            Width = CountWidth, Align = Align.Center,
        };
        var row = new Row(Gap) { Fill = 0, Padding = new(Inset, 0), Children = { count } };
        float room = (Wide - 2 * Inset - CountWidth - RewardWidth - Gap) / drills.Length - Gap;
        foreach (PratciseDefinition drill in drills)
            row.Children.Add(new DrillTile(drill, MathF.Min(room, WidestTile)) { Clicked = () => Choose(drill), IsChosen = () => IsTold(drill.Id) });
        if (reward != null)
        {
            row.Children.Add(new Group { Grow = 1 });
            row.Children.Add(new RewardTile(reward, RewardWidth) { Clicked = () => Choose(reward), IsChosen = () => IsTold(-reward.Id) });
        }
        return new Plate(Theme.Panel(Theme.Ink.Fade(0.6f))) { Height = RowHeight, Children = { row } };
    }

    private bool IsTold(int id) => panel.IsOpen && chosen == id;

    /// <summary>Pressing the same tile again closes the panel.</summary>
    private bool Closes(int id)
    {
        bool closes = IsTold(id) && !isUnasked;
        if (closes) panel.Close();
        (chosen, isUnasked) = (id, false);
        return closes;
    }

    private void Choose(PratciseDefinition drill)
    {
        if (Closes(drill.Id)) return;
        Menu.Here = Menu.Here with { Id = drill.Id };
        string text = PlayerSettings.Swipe && PlayerSettings.OnlyPoints(World.Input) ? drill.DescriptionLongSwipe : drill.DescriptionLong;
        ScriptedMatch? match = ScriptedMatch.Of(drill);
        Widget picture = match == null ? LevelPictures.Of(drill.Id) : LevelCard.Duel(match.Mine, match.Rival);
        bool isOpen = DrillBook.StateOf(drill) != DrillState.Locked;
        List<Widget> lines = [LevelCard.Sentence(text), .. match == null ? LevelCard.Limits(drill) : LevelCard.Opening(match.Script)];
        if (!isOpen)
        {
            PratciseDefinition before = DrillBook.Drills.TakeWhile(d => d != drill).Last(d => DrillBook.StateOf(d) != DrillState.Done);
            lines.Add(LevelCard.OpensAfter(before.Title));
        }
        Open(LevelCard.Make(picture, drill.Title, lines, Loc.Get("pratcise_play"), () => PlayClicked(drill, match), isOpen));
    }

    private void Choose(PratciseRewardDefinition reward)
    {
        if (Closes(-reward.Id)) return;
        DrillState state = DrillBook.StateOf(reward);
        string? claim = state == DrillState.Done ? null : Loc.Get("mainmenu_reward_claim");
        string words = state == DrillState.Done ? Loc.Get("label_completed") : reward.Description;
        Open(LevelCard.Make(RewardTile.Picture, reward.Title,
            [LevelCard.Sentence(words), LevelCard.Count(Icons.Coin, "label_coins", reward.Coins)],
            claim, () => ClaimClicked(reward), state == DrillState.Open, Icons.Gift));
    }

    private void Open(Widget card)
    {
        panel.Open(card);
        if (panel.Find("play") is Button { Enabled: true } button) World.Ui.Focus = button; // the keys continue there
    }

    private void ClaimClicked(PratciseRewardDefinition reward)
    {
        if (DrillBook.Claim(reward) is not (> 0 and var coins)) return;
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        Menu.TopLeftMenu.UpdateCurrency(coins);
        SetAllCells();
        ChooseNext(wanted: 0);
    }

    private void PlayClicked(PratciseDefinition drill, ScriptedMatch? match)
    {
        if (Menu.BlockButtons) return;
        GameInfo.Instance.ResetGame();
        match?.Prepare();
        GameInfo.Instance.DrillId = drill.Id;
        Menu.PlayPratciseClicked(match != null);
    }
}
