using System.Globalization;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Rewind;

/// <summary>
/// Records the last <see cref="MaxFrames"/> frames of a scene and shows them again. R opens the replay; R or Space closes it and returns to the
/// present. The arrows move from frame to frame, P plays, Enter continues the game from the frame on the screen.
/// </summary>
public sealed class ReplayManagerAiTest : GameWindow, IOutOfTime
{
    public const int MaxFrames = 2500;
    private const float Slowest = 0.1f, Fastest = 4;

    private static readonly Sole<ReplayManagerAiTest> One = new();
    public static ReplayManagerAiTest Instance => One.Value ?? World.Current.Create<ReplayManagerAiTest>("rewinder");

    private readonly Text position = new("", Theme.Figures(30)) { Width = 190, Align = Align.End };
    private KnobSlider replayKeySlider = null!, replaySpeedSlider = null!;
    private PlateButton play = null!, pause = null!;
    private Canvas replayCanvas = null!;

    private Tape tape = null!;
    /// <summary>The state of the game when the replay was opened.</summary>
    private Moment? present;
    /// <summary>Counted from 1, the oldest.</summary>
    private int replayFrame;
    private int prevReplayKey;
    private bool wanted, autoPlay;
    private float autoPlaySpeed = 1, due;

    /// <summary>The game is paused and shows its past.</summary>
    public bool ReplayActive { get; private set; }
    public int ReplayableFrames => tape.Count;
    /// <summary>Another frame is shown.</summary>
    public event Action? FrameChanged;

    // ---------------------------------------------------------------- what one sees

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children = { new PlateButton("replay", Icons.Repeat) { Left = Theme.MarginX, Bottom = Theme.MarginBottom, Clicked = ToggleReplay } },
    };

    private Canvas BuildReplay() => new(WindowLayers.Result)
    {
        Solid = true, Visible = false,
        Children =
        {
            new Plate(Theme.Panel(Theme.Ink.Fade(0.82f)))
            {
                Bottom = 24, Solid = true,
                Children =
                {
                    new Row(16)
                    {
                        Padding = new Vector2(28, 14),
                        Children =
                        {
                            new PlateButton("back", Icons.Left) { Clicked = () => ChangeFrameButton(false) },
                            (play = new PlateButton("play", Icons.Play) { Clicked = ToggleAutoPlay }),
                            (pause = new PlateButton("pause replay", Icons.Pause) { Clicked = ToggleAutoPlay, Visible = false }),
                            new PlateButton("ahead", Icons.Right) { Clicked = () => ChangeFrameButton(true) },
                            (replayKeySlider = new KnobSlider("frame", 0) { Width = 780, Step = 1, Changed = ChangeReplayFrame }),
                            position,
                            Widgets.Icon(Icons.Clock, 36, Theme.Haze),
                            (replaySpeedSlider = new KnobSlider("speed", 0)
                            {
                                Width = 190, Least = Slowest, Most = Fastest, Changed = ChangeAutoPlaySpeed,
                            }),
                            new PlateButton("play on from here", Icons.Boot) { Clicked = PlayOnFromHere },
                            new PlateButton("leave", Icons.Cross) { Clicked = ToggleReplay },
                        },
                    },
                },
            },
        },
    };

    /// <summary>Shows or hides the button that opens the replay.</summary>
    public void ToggleCanvas(bool active)
    {
        if (active) Show(); else Hide();
    }

    private void SetupUI(bool active) => replayCanvas.Visible = active;

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        base.Awake();
        One.Value = this;
        tape = new Tape(World, MaxFrames);
        replayCanvas = World.Ui.Add(BuildReplay(), this);
        Show();
        World.FrameBegins += FrameBegins;
    }

    protected override void OnDestroyed()
    {
        World.FrameBegins -= FrameBegins;
        World.IsHeld = false;
    }

    private void FrameBegins(float dt)
    {
        if (World.Input.IsPressed(Key.R)) ToggleReplay();
        if (wanted != ReplayActive) Switch();
        if (!ReplayActive)
        {
            if (!World.IsHeld) tape.Record(Time.UnscaledDeltaTime);
            return;
        }
        ReadKeys();
        if (!ReplayActive) return;
        if (autoPlay) AutoPlay();
        if (replayFrame == prevReplayKey) return;
        prevReplayKey = replayFrame;
        ChangeFrame(replayFrame);
    }

    private void ReadKeys()
    {
        if (World.Input.IsPressed(Key.P)) ToggleAutoPlay();
        if (World.Input.IsHeld(Key.Left)) ChangeFrameButton(false);
        if (World.Input.IsHeld(Key.Right)) ChangeFrameButton(true);
        if (World.Input.IsPressed(Key.Enter)) PlayOnFromHere();
        if (World.Input.IsPressed(Key.Space)) ToggleReplay();
    }

    /// <summary>After the newest frame, it continues with the oldest.</summary>
    private void AutoPlay()
    {
        for (due += autoPlaySpeed; due >= 1; due--) SetFrame(replayFrame >= ReplayableFrames ? 1 : replayFrame + 1);
    }

    // ---------------------------------------------------------------- in and out

    public void ToggleReplay() => ReplayMode(!ReplayActive);

    /// <summary>Takes effect at the start of the next frame. The interrupted frame is played after the replay.</summary>
    public void ReplayMode(bool active) => wanted = active && ReplayableFrames > 0;

    private void Switch()
    {
        if (wanted) present = new Moment(World);
        else present!.Return();
        World.IsHeld = ReplayActive = wanted;
        DefaultValues();
        SetupUI(wanted);
    }

    /// <summary>Continues the game from this frame, and forgets everything after it.</summary>
    public void PlayOnFromHere()
    {
        if (!ReplayActive || replayFrame == 0) return;
        ChangeFrame(replayFrame); // the interface has changed during the replay
        tape.Cut(replayFrame - 1);
        ReplayActive = wanted = false;
        SetupUI(false);
        World.AtFrameEnd(() => World.IsHeld = false); // the next frame is the first new one
    }

    private void DefaultValues()
    {
        if (autoPlay) ToggleAutoPlay();
        ChangeAutoPlaySpeed(1);
        replayKeySlider.Least = Math.Min(1, ReplayableFrames);
        replayKeySlider.Most = ReplayableFrames;
        SetFrame(ReplayableFrames);
        prevReplayKey = replayFrame;
    }

    // ---------------------------------------------------------------- what the controls do

    public void ToggleAutoPlay()
    {
        autoPlay = !autoPlay;
        (play.Visible, pause.Visible, due) = (!autoPlay, autoPlay, 0);
    }

    public void ChangeAutoPlaySpeed(float value)
    {
        autoPlaySpeed = value;
        replaySpeedSlider.SetSilently(value);
    }

    public void ChangeReplayFrame(float value) => SetFrame((int)value);
    public void ChangeFrameButton(bool increase) => SetFrame(replayFrame + (increase ? 1 : -1));

    private void SetFrame(int frame)
    {
        replayFrame = Math.Clamp(frame, Math.Min(1, ReplayableFrames), ReplayableFrames);
        replayKeySlider.SetSilently(replayFrame);
        position.Value = string.Create(CultureInfo.InvariantCulture, $"{replayFrame} / {ReplayableFrames}");
    }

    private void ChangeFrame(int frame)
    {
        if (frame < 1 || frame > ReplayableFrames) return;
        tape.Show(frame - 1);
        World.IsHeld = true; // recorded frames weren't paused
        FrameChanged?.Invoke();
    }
}
