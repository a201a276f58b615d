using Corvane.Dravolin.Ai;
using Corvane.Dravolin.DevTools.Rewind;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>
/// What one can do on the test pitch: Space plays and pauses, T shows what the pitch is worth to one team, to the other, to the man with the ball
/// or to nobody, U takes the home team into your hands, N gives you another man, B passes to the best man ahead; whoever is clicked
/// gets the ball. Below stands what is known of the cell under the mouse.
/// </summary>
public sealed class AiTestPanel : GameWindow, IOutOfTime
{
    private enum View { Home, Away, Player, Nothing }

    /// <summary>Of the cell under the mouse.</summary>
    private readonly Text known = new("", Theme.Figures(26)) { Left = 24, Right = 24 };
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
            new Plate(Theme.Panel(Theme.Ink.Fade(0.7f))) { Right = Theme.MarginX, Top = Theme.MarginTop, Height = 56, Children = { known } },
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

    /// <summary>In the replay, too; and a press of the past is none.</summary>
    private void BeforeFrame(float dt)
    {
        (Vector3 eye, Vector3 way) = Test.Camera.ScreenRay(Input.Pointer);
        known.Value = way.Y < 0 ? regions.WordsOf(eye - way * (eye.Y / way.Y)) : "";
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
        view = view == View.Nothing ? View.Home : view + 1;
        ShowThoughts();
    }

    /// <summary>Also of a moment of the past: there they think anew.</summary>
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
