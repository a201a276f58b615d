using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Older;

/// <summary>
/// The teams in one long row, the meant one in its middle. The menu opens <see cref="TeamSelection"/>, where many are seen at once.
/// </summary>
public sealed class SelectTeamWindow : MenuWindow
{
    private const GameModeType For = GameModeType.Career_Basics;

    private readonly Carousel scrollRect = new() { Left = 0, Right = 0, Height = 360 };
    private readonly Text selectedTeamName = new("", Theme.Display(84)) { MaxWidth = 1500 };
    private readonly TeamStatsUI stats = new(38);
    private TeamDefinition[] teams = [];

    protected override Canvas Build()
    {
        scrollRect.Changed = SelectItem;
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                new Column(50)
                {
                    Left = 0, Right = 0, Top = Theme.BelowBar + 40, Comes = From.Below,
                    Children =
                    {
                        scrollRect, selectedTeamName, stats,
                        new PlateButton("accept", Loc.Get("label_choose"), Theme.SunButton, icon: Icons.Check)
                        {
                            Width = 420, Clicked = AcceptClicked,
                        },
                    },
                },
            },
        };
    }

    public override void Show()
    {
        base.Show();
        ModeInfo mode = ModeInfo.Of(For);
        teams = [.. Database.Teams!.GetTeamsByType(mode.Teams, mode.Region).Order(SelectTeamItemComparer.Instance)];
        scrollRect.Items.Clear();
        for (int i = 0; i < teams.Length; i++)
        {
            int index = i;
            scrollRect.Items.Add(new SelectTeamScrollCell(teams[i]) { Clicked = () => scrollRect.Choose(index) });
        }
        int chosen = Math.Max(0, Array.FindIndex(teams, t => t.ID == MainMenu.SelectedTeamID(For)));
        scrollRect.Choose(chosen, atOnce: true);
        SelectItem(chosen);
    }

    private void SelectItem(int index)
    {
        selectedTeamName.Value = teams[index].Name;
        stats.SetStats(teams[index].Stats);
        for (int i = 0; i < teams.Length; i++) ((SelectTeamScrollCell)scrollRect.Items[i]).SetSelected(i == index);
    }

    private void AcceptClicked()
    {
        MainMenu.SelectTeam(For, teams[scrollRect.Chosen].ID);
        BackClicked();
    }

    private sealed class SelectTeamScrollCell : Button
    {
        private static readonly Face Idle = Theme.Panel(Theme.Ink.Fade(0.45f)), Selected = Theme.Panel(Theme.White);

        private bool selected;

        public SelectTeamScrollCell(TeamDefinition team)
        {
            (Name, Width, IsUpright) = ("team " + team.ID, 274, true);
            Children.Add(new Image(team.Flag) { Width = 190, Height = 190 });
        }

        public void SetSelected(bool sel)
        {
            if (selected == sel) return;
            selected = sel;
            this.Animate(Change.Scale, Scale.X, sel ? 1.06f : 1, Theme.Small);
        }

        protected override void Draw(Brush brush) => brush.Plate(Frame, selected ? Selected : Idle, Colour.White);
    }
}
