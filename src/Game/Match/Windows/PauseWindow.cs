using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Teams, score and the sound switch. The match fills it, but shows the result window instead.</summary>
public sealed class PauseWindow : GameWindow
{
    private const string ScoreFormat = "{0} - {1}";

    private readonly Text homeTeam = new("", Theme.Display(46)), awayTeam = new("", Theme.Display(46)), scoreValue = new("0 - 0", Theme.Figures(60));
    private PlateButton soundsValue = null!;

    protected override Canvas Build() => new(WindowLayers.Result)
    {
        Children =
        {
            new Plate(Theme.Panel(Theme.Ink.Fade(0.8f)))
            {
                Width = 900, Height = 360, Solid = true,
                Children =
                {
                    new Column(34)
                    {
                        Children =
                        {
                            new Row(40) { Children = { homeTeam, scoreValue, awayTeam } },
                            (soundsValue = new PlateButton("sounds", "", Theme.WhiteButton, 40) { Width = 300, Clicked = ToggleSounds }),
                        },
                    },
                },
            },
        },
    };

    public void SetTeams(TeamDefinition home, TeamDefinition away) =>
        (homeTeam.Value, awayTeam.Value) = (GameResultWindow.GetTeamName(home), GameResultWindow.GetTeamName(away));

    public void SetScore(int home, int away) => scoreValue.Value = string.Format(CultureInfo.InvariantCulture, ScoreFormat, home, away);
    public void Setup() => UpdateSoundsLabel();
    private void UpdateSoundsLabel() => soundsValue.Text = Loc.Get(PlayerSettings.Sounds ? "label_on" : "label_off");

    public void ToggleSounds()
    {
        PlayerSettings.ToggleSounds(!PlayerSettings.Sounds);
        UpdateSoundsLabel();
    }
}
