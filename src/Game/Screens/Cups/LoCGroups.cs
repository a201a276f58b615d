using System.Numerics;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>All groups of a cup beside one another; the player's own shines.</summary>
internal sealed class LoCGroups(CupLook look, CupProgress progress) : GameWindow
{
    private const float Gap = 22, Top = 164;

    private readonly Group stage = new() { Left = Theme.MarginX, Right = Theme.MarginX, Top = Top, Bottom = Theme.MarginBottom, MaxWidth = 1808 };

    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        TakesKeys = true, Solid = true, Back = Hide, Children = { new Image(look.Ground) { Fill = 0, Covers = true, Comes = From.Here }, stage },
    };

    public override void Show()
    {
        stage.Children.Clear();
        SeasonProgressTeam[][] tables = [.. progress.GroupTables()];
        int columns = tables.Length <= 2 ? tables.Length : tables.Length <= 6 ? 3 : 4, lines = (tables.Length + columns - 1) / Math.Max(1, columns);
        Vector2 room = new(MathF.Min(World.Ui.Size.X - 2 * Theme.MarginX, 1808), World.Ui.Size.Y - Top - Theme.MarginBottom);
        Vector2 cell = (room + new Vector2(Gap)) / new Vector2(columns, lines) - new Vector2(Gap);
        for (int i = 0; i < tables.Length; i++)
        {
            float row = Math.Clamp((cell.Y - 84) / tables[i].Length, 50, 96);
            stage.Children.Add(new LeagueTable(SeasonProgressGroup.GroupNumToFullName(i + 1), tables[i], progress.MyTeam, columns <= 2 ? TableWidth.Usual : TableWidth.Narrow, row, tables[i].Length == 6 ? 4 : 2)
            {
                Left = i % columns * (cell.X + Gap), Top = i / columns * (cell.Y + Gap), Width = cell.X, Comes = From.Below.After(0.03f * i),
            });
        }
        base.Show();
    }
}
