/*
 * Lays out one league table per group in a grid sized to the window. Build puts the stage into the
 * window, and Show refills that same stage from the current progress before the base class shows
 * it.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>All groups of a cup side by side, with the player's own highlighted.</summary>
internal sealed class LoCGroups(CupLook look, CupProgress progress) : GameWindow
{
    private const float Gap = 22, HeadHeight = 84, LowestRow = 50, HighestRow = 96;

    private readonly ContentRoom stage = new();

    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        TakesKeys = true, Solid = true, Back = Hide,
        Children = { new Wallpaper(look.Ground) { Comes = From.Here }, stage },
    };

    public override void Show()
    {
        stage.Children.Clear();
        SeasonProgressTeam[][] tables = [.. progress.GroupTables()];
        int columns = tables.Length switch { <= 2 => tables.Length, <= 6 => 3, _ => 4 };
        // Rounds up: eight tables in four columns give (8 + 3) / 4 = 2 lines. The divisor is at
        // least 1 because an empty list gives zero columns.
        int lines = (tables.Length + columns - 1) / Math.Max(1, columns);
        Vector2 room = new(
            MathF.Min(World.Ui.Size.X - 2 * Theme.MarginX, Theme.WidestContent),
            World.Ui.Size.Y - Theme.BelowBar - Theme.MarginBottom);
        // One gap is added before dividing and taken off after, since three cells have only two
        // gaps between them: a room of 1000 gives 1022 / 3 - 22, about 318.7.
        Vector2 cell = (room + new Vector2(Gap)) / new Vector2(columns, lines) - new Vector2(Gap);
        TableWidth width = columns <= 2 ? TableWidth.Usual : TableWidth.Narrow;
        for (int i = 0; i < tables.Length; i++)
        {
            SeasonProgressTeam[] teams = tables[i];
            // With 416 left under the head and four teams, 104 is cut to 96; the spare 32 then
            // moves the table down by 16.
            float row = Math.Clamp((cell.Y - HeadHeight) / teams.Length, LowestRow, HighestRow);
            float spare = MathF.Max(0, cell.Y - HeadHeight - teams.Length * row); // in a tall window they are centred
            int promoted = teams.Length == 6 ? 4 : 2;
            stage.Children.Add(new LeagueTable(
                SeasonProgressGroup.GroupNumToFullName(i + 1), teams, progress.MyTeam, width, row, promoted, isGroup: true)
            {
                Left = i % columns * (cell.X + Gap), Top = i / columns * (cell.Y + Gap) + spare / 2,
                Width = cell.X, Comes = From.Below.After(0.03f * i),
            });
        }
        base.Show();
    }
}
