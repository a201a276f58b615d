/*
 * Shows how the user's team stands in a season or tournament, with a player model, the round and
 * the matches won, drawn and lost. Build lays out the screen with empty texts, and Open fills them
 * for the mode in the spot. Season and Tournament return the same four values, so that Open can
 * treat both alike. The restart and continue buttons read the stored mode when clicked, and so act
 * on the competition that was opened last.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A summary of the running season or tournament: continue it, or start another one.</summary>
public sealed class LeagueInfo : MenuWindow
{
    /// <summary>
    /// ModelAside is the model's distance from the middle. Build doubles it for the right margin,
    /// because a widget with both sides set is centred between them: 0 on the left and 800 on the
    /// right move it 400 to the left.
    /// </summary>
    private const float FarLeft = -2000, ModelAside = -400, Middle = 1030;

    private readonly TeamGround ground = new(FarLeft);
    private readonly Image crest = new() { Left = 60, Width = 1000, Height = 1000, Alpha = 0.12f };
    private readonly QuickMatchSelectedTeam heading = new(560, 84) { Left = Middle, Top = 180, Height = 190 };
    private readonly Text roundText = new("", Theme.Display(72), Theme.Ink) { MaxWidth = 600 };
    /// <summary>
    /// Won, drawn and lost, in this order. The labels in Build and the values in Open are matched
    /// to them by index, so all three have to change together.
    /// </summary>
    private readonly Text[] counts = [.. Enumerable.Range(0, 3).Select(_ => new Text("", Theme.Display(96)))];
    private QuickMatchPlayerModel model = null!;
    private GameModeType mode;

    protected internal override bool HasOwnGround => true;

    protected override Canvas Build()
    {
        // A tap on him would otherwise go through the kits. Dragging still turns him.
        model = World.Create("league model").Add(new QuickMatchPlayerModel { RestingYaw = -8, CanChangeKit = false });
        (model.View.Left, model.View.Right, model.View.Bottom) = (0, -2 * ModelAside, 50);
        (model.View.Width, model.View.Height, model.View.High, model.View.Grows) = (580, 1000, 4.45f, true);
        string[] words = ["label_w_long", "label_drawn", "label_l_long"];
        var stats = new Row(20) { Left = Middle - 20, Top = 560, Height = 200 };
        for (int i = 0; i < counts.Length; i++)
        {
            var count = new Column(6) { Children = { counts[i], new Text(Loc.Get(words[i]), new TextStyle(28, 700)) } };
            stats.Children.Add(new Plate(Theme.Plate(Theme.Ink.Fade(0.45f), 18)) { Width = 240, Height = 200, Children = { count } });
        }
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                ground,
                new Group
                {
                    Width = UiRoot.ReferenceWidth, Height = UiRoot.ReferenceHeight, Comes = From.Below,
                    Children =
                    {
                        crest, model.View, heading, stats,
                        new Plate(Theme.Plate(Theme.White, 20).Raised())
                        {
                            Left = Middle, Top = 394, Width = 760, Height = 132,
                            Children = { new Row(24) { Left = 40, Children = { Widgets.Icon(Icons.Calendar, 64, Theme.Azure), roundText } } },
                        },
                        new PlateButton("restart", Loc.Get("label_restart"), Theme.WhiteButton, 46)
                        {
                            Left = 938, Top = 884, Width = 346, Height = 112, Clicked = () => Menu.Run(Menu.StartAnew(mode)),
                        },
                        new PlateButton("continue", Loc.Get("label_continue"), Theme.SunButton, 56, Icons.Play)
                        {
                            Left = 1310, Top = 884, Width = 400, Height = 112, Clicked = () => Menu.GoTo(new Spot(mode)),
                        },
                    },
                },
            },
        };
    }

    public override void Open(Spot spot)
    {
        mode = spot.Mode;
        int id = MainMenu.SelectedTeamID(mode);
        // If no team has this id, nothing is filled in, but the window is still shown.
        if (Database.Teams!.GetTeamById(id) is { } team)
        {
            model.TeamChanged(team);
            model.DefaultAnimation();
            heading.Setup(team);
            crest.Texture = team.Flag;
            ground.Set(team.HomeJersey.Kit.Ground(), team.HomeJersey.Kit.Ground());
            (string round, int won, int drawn, int lost) = mode == GameModeType.Season ? Season(id) : Tournament(id);
            // The standing of the competition's next entry comes first. The round from Season or
            // Tournament is used only if there is no such entry or it has no standing.
            roundText.Value = Competitions.Next(ModeInfo.Of(mode).Game)?.Standing ?? round;
            int[] values = [won, drawn, lost];
            for (int i = 0; i < counts.Length; i++) counts[i].Value = $"{values[i]}";
        }
        Show();
    }

    /// <summary>
    /// Returns the text for the round, then wins, draws and losses, in the order in which Open
    /// unpacks them.
    /// </summary>
    private static (string, int, int, int) Season(int id)
    {
        var table = ProgressManager.Instance.Get<SeasonProgress>();
        bool isOver = ProgressManager.Instance.Get<SeasonSchedule>().SeasonEnded();
        // The translated text has to contain a placeholder for the week, which string.Format fills
        // in. Once the season has ended, no week is asked for.
        string round = isOver ? Loc.Get("label_completed") : string.Format(Loc.Get("match_num"), table.GetWeek(id));
        // Without a row for the team, the round is still returned, with 0 for the three counts.
        return table.GetTeamById(id) is { } row ? (round, row.NumWins, row.NumDraws, row.NumLoses) : (round, 0, 0, 0);
    }

    /// <summary>
    /// Takes its text from the tournament's news line and the counts from its record, so it needs
    /// no check of its own for whether the tournament is over.
    /// </summary>
    private static (string, int, int, int) Tournament(int id)
    {
        (int won, int drawn, int lost) = ProgressManager.Instance.Get<TournamentProgress>().RecordOf(id);
        return (EventNews.Of(GameModeType.Tournament).Line, won, drawn, lost);
    }

    public override void BackClicked() => Menu.BackToEvents();
}
