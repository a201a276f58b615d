using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>The screen of a replay: its timeline, and buttons with their keys for speed, camera and the way out.</summary>
internal sealed class ReplayBar
{
    private readonly DeviceKey leaveKey = new(46), playKey = new(46, "Enter", "A"), paceKey = new(46, "↑", "↑"), viewKey = new(46, "E", "RB");
    private readonly Timeline replayKeySlider;
    private readonly PlateButton autoPlayImg, speedButton;

    public Canvas Canvas { get; }

    public ReplayBar(ReplayManager replay) => Canvas = new(WindowLayers.Result)
    {
        Solid = true, TakesKeys = true, Back = replay.ToggleReplay, Visible = false,
        Children =
        {
            new Plate(Theme.Plate(Theme.Coral, 12).Raised(10, 18))
            {
                Left = Theme.MarginX, Top = Theme.MarginTop, Height = 72,
                Children = { new Text(Loc.Get("button_replay"), Theme.Display(42)) { Left = 34, Right = 38 } },
            },
            new Plate(Theme.Panel(Theme.Ink.Fade(0.82f)))
            {
                Bottom = 36,
                Children =
                {
                    new Row(18)
                    {
                        Padding = new(28, 14),
                        Children =
                        {
                            playKey.Cap, (autoPlayImg = new MouseButton("play", Icons.Pause) { Clicked = replay.ToggleAutoPlay }),
                            (replayKeySlider = new Timeline(replay) { Width = 820, IsMain = true, Changed = replay.ChangeReplayFrame }),
                            paceKey.Cap, (speedButton = new MouseButton("speed", "") { Width = 132, Clicked = () => replay.ChangeAutoPlaySpeed(1) }),
                            viewKey.Cap, new MouseButton("view", Icons.Eye, "replay_camera") { Right = 16, Clicked = () => replay.ChangeView(1) },
                            new MouseButton("leave")
                            {
                                Height = 88, Clicked = replay.ToggleReplay,
                                Children = { new Row(16) { Padding = new(24, 0), Children = { leaveKey.Cap, Widgets.Icon(Icons.Cross, 40) } } },
                            },
                        },
                    },
                },
            },
        },
    };

    /// <summary>The user is moving through time with the mouse.</summary>
    public bool IsDragged => replayKeySlider.IsDragged;

    /// <param name="from">Number of the first picture on the timeline.</param>
    /// <param name="to">Number of the last.</param>
    /// <param name="goal">The picture in which the ball goes in. Nothing is marked if it is outside the range.</param>
    public void SetRange(float from, float to, float goal) =>
        (replayKeySlider.Least, replayKeySlider.Most, replayKeySlider.Goal) = (from, to, goal);

    public void ShowFrame(float frame) => replayKeySlider.SetSilently(frame);
    public void ShowSpeed(string speed) => speedButton.Text = speed;
    public void ShowPlaying(bool plays) => autoPlayImg.Icon = plays ? Icons.Pause : Icons.Play;

    public void NameKeys(InputState hands)
    {
        foreach (DeviceKey key in (ReadOnlySpan<DeviceKey>)[leaveKey, playKey, paceKey, viewKey]) key.Follow(hands);
    }

    /// <summary>A button for the mouse only. With keys, the timeline does everything.</summary>
    private sealed class MouseButton : PlateButton
    {
        public MouseButton(string name, Texture icon, string? meaning = null) : base(name, icon, meaning) { }
        public MouseButton(string name) : base(name, Theme.DarkButton) { }
        public MouseButton(string name, string text) : base(name, text, Theme.DarkButton, 36) => Height = 88;
        protected override bool TakesFocus => false;
    }

    /// <summary>
    /// Keys: left and right move through time, up and down change the speed, the shoulder buttons change the view, and a press starts or stops.
    /// </summary>
    private sealed class Timeline(ReplayManager replay) : KnobSlider("time", 0)
    {
        private const float Leap = Film.PerSecond / 5f;
        /// <summary>Each further step is longer by this share, so that holding the key moves faster and faster.</summary>
        private const float Faster = 0.5f;
        private int leaps;
        private double leapt;

        public float Goal { private get; set; }

        /// <summary>A small ball above the timeline shows where the goal is.</summary>
        protected override void Draw(Brush brush)
        {
            const float size = 26, above = 42; // above the middle of the timeline
            if (Goal >= Least && Goal <= Most)
            {
                float at = Frame.X + EndRoom + (Frame.Width - 2 * EndRoom) * (Goal - Least) / (Most - Least);
                brush.Picture(Icons.Ball, new Rect(at - size / 2, Frame.Center.Y - above, size, size), Theme.Sun);
            }
            base.Draw(brush);
        }

        protected override bool OnArrow(int x, int y)
        {
            const float heldOn = 0.15f; // seconds
            if (x == 0)
            {
                replay.ChangeAutoPlaySpeed(y);
                return true;
            }
            double now = replay.World.Input.Now;
            leaps = now - leapt < heldOn ? leaps + 1 : 0;
            leapt = now;
            Value += x * Leap * (1 + Faster * leaps);
            return true;
        }

        protected override void OnSubmit() => replay.GoOn();

        protected override bool OnTurn(int way)
        {
            replay.ChangeView(way);
            return true;
        }
    }
}
