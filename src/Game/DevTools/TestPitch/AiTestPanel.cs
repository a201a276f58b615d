using Corvane.Dravolin.Ai;
using Corvane.Dravolin.DevTools.Rewind;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>
/// The controls of the test pitch. Space: play, pause. T: show what the pitch is worth to one team, the other, the player with the ball, or off. U:
/// control the home team. N: switch player. B: pass to the best player ahead. Click on a player: give him the ball. Details of the cell under the
/// mouse are shown at the bottom.
/// </summary>
public sealed class AiTestPanel : GameWindow, IOutOfTime
{
    private enum View { Home, Away, Player, Nothing }

    /// <summary>Details of the cell under the mouse.</summary>
    private readonly Text known = new("", Theme.Figures(26)) { Left = 24, Right = 24 };
    private Plate ofCell = null!;
    private RegionsUI regions = null!;
    private View view;

    private static AiTest Test => AiTest.Instance!;

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            new Column(14)
            {
                Left = Theme.MarginX, Top = Theme.MarginTop,
                Children =
                {
                    Key("play", Icons.Play, "Space", () => Test.ChangeIsPlaying()), Key("view", Icons.Eye, "T", ShowNext),
                    Key("camera", Icons.Stadium, "V", () => Test.CameraFollow.ForceChangeCamera()),
                    Key("steer", Icons.Stick, "U", () => Test.ToggleAiOnly()), Key("switch", Icons.Swap, "N", () => Test.SwitchPlayer()),
                    Key("pass", Icons.Pass, "B", () => Test.PassToBest()),
                },
            },
            (ofCell = new Plate(Theme.Panel(Theme.Ink.Fade(0.7f)))
            {
                Right = Theme.MarginX, Top = Theme.MarginTop, Height = 56, Children = { known },
            }),
        },
    };

    private static Row Key(string name, Engine.Graphics.Texture icon, string key, Action does) => new(12)
    {
        Children =
        {
            new PlateButton(name, icon) { Clicked = does },
            new Plate(Theme.Plate(Theme.Ink.Fade(0.7f), 8)) { Height = 40, Children = { new Text(key, Theme.Label()) { Left = 14, Right = 14 } } },
        },
    };

    protected override void Awake()
    {
        base.Awake();
        regions = Object.Add<RegionsUI>();
        ReplayManagerAiTest.Instance.FrameChanged += ShowThoughts;
        World.FrameBegins += BeforeFrame;
        Show();
        if (Test.TestPlayer != null) view = View.Nothing;
        ShowThoughts();
    }

    protected override void OnDestroyed() => World.FrameBegins -= BeforeFrame;

    /// <summary>Also works in the replay, where it ignores recorded key presses.</summary>
    private void BeforeFrame(float dt)
    {
        (Vector3 eye, Vector3 way) = Test.Camera.ScreenRay(Input.Pointer);
        known.Value = way.Y < 0 ? regions.WordsOf(eye - way * (eye.Y / way.Y)) : "";
        ofCell.Visible = known.Value.Length > 0;
        if (Input.IsPressed(Engine.Input.Key.T)) ShowNext();
    }

    protected override void Update()
    {
        if (Input.IsPressed(Engine.Input.Key.V)) Test.CameraFollow.ForceChangeCamera();
        if (Input.IsPressed(Engine.Input.Key.U)) Test.ToggleAiOnly();
        if (Input.IsPressed(Engine.Input.Key.N)) Test.SwitchPlayer();
        if (Input.IsPressed(Engine.Input.Key.B)) Test.PassToBest();
        if (view == View.Player) regions.SelectPlayer(Test.Ball.Owner as SoccerPlayer ?? Test.Ball.PreviousOwner as SoccerPlayer);
    }

    private void ShowNext()
    {
        do view = view == View.Nothing ? View.Home : view + 1; while (view < View.Player && Test.Teams[(int)view].TeamAI?.Regions == null);
        ShowThoughts();
    }

    /// <summary>In the replay, the AI thinks again about the moment on the screen.</summary>
    private void ShowThoughts()
    {
        switch (view)
        {
            case View.Player: regions.SelectPlayer(Test.Ball.Owner as SoccerPlayer ?? Test.Ball.PreviousOwner as SoccerPlayer); break;
            case View.Nothing: regions.SelectTestTeam(null); break;
            default: regions.SelectTestTeam(Test.Teams[(int)view].TeamAI); break;
        }
        if (!ReplayManagerAiTest.Instance.ReplayActive || !Test.HasBegun) return;
        foreach (Team team in Test.Teams) (team.TeamAI as AiTestTeam)?.DoWeights();
    }
}
