using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Practice;

/// <summary>The drills, a row for each step of difficulty. What is locked can be read about but not played.</summary>
public sealed class PracticeSelect : MenuWindow
{
    private const float RowHeight = 200, Wide = 1270, Inset = 24, Gap = 22, CountWidth = 110, WidestTile = 340;

    private readonly Column rows = new(16)
    {
        Left = 60, Top = Theme.BelowBar, Bottom = Theme.MarginBottom, Justify = Align.Center, Width = Wide, Align = Align.Stretch, Comes = From.Below,
    };
    private readonly SidePanel panel = new();
    private int chosen;

    protected override Canvas Build() => new(WindowLayers.Screen) { Children = { rows, panel } };

    public override void Open(Spot spot)
    {
        rows.Children.Clear();
        foreach (IGrouping<int, PratciseDefinition> category in DrillBook.Categories) rows.Children.Add(RowOf([.. category]));
        Show();
        PratciseDefinition? first = DrillBook.Drills.FirstOrDefault(d => d.Id == spot.Id)
            ?? DrillBook.Drills.FirstOrDefault(d => DrillBook.StateOf(d) == DrillState.Open);
        if (first != null) Choose(first);
    }

    private Plate RowOf(PratciseDefinition[] drills)
    {
        int done = drills.Count(d => DrillBook.StateOf(d) == DrillState.Done);
        var count = new Text($"{done}/{drills.Length}", Theme.Figures(46), done == drills.Length ? Theme.Sun : Theme.White)
        {
            Width = CountWidth, Align = Align.Center,
        };
        var row = new Row(Gap) { Fill = 0, Padding = new(Inset, 0), Children = { count } };
        float room = (Wide - 2 * Inset - CountWidth) / drills.Length - Gap;
        foreach (PratciseDefinition drill in drills)
            row.Children.Add(new DrillTile(drill, MathF.Min(room, WidestTile)) { Clicked = () => Choose(drill) });
        return new Plate(Theme.Panel(Theme.Ink.Fade(0.6f))) { Height = RowHeight, Children = { row } };
    }

    /// <summary>The same one again closes the panel.</summary>
    private void Choose(PratciseDefinition drill)
    {
        if (panel.IsOpen && chosen == drill.Id)
        {
            panel.Close();
            return;
        }
        chosen = drill.Id;
        Menu.Here = Menu.Here with { Id = chosen };
        string text = PlayerSettings.Swipe && World.Input.IsByTouch ? drill.DescriptionLongSwipe : drill.DescriptionLong;
        panel.Open(LevelCard.Make(LevelPictures.Of(drill.Id), drill.Title, [LevelCard.Sentence(text)], Loc.Get("pratcise_play"),
            () => Play(drill), isEnabled: DrillBook.StateOf(drill) != DrillState.Locked));
    }

    private void Play(PratciseDefinition drill)
    {
        if (Menu.BlockButtons) return;
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.DrillId = drill.Id;
        LevelEntry.Prepare(World, drill.Data);
        Menu.PlayPratciseClicked(false);
    }
}
