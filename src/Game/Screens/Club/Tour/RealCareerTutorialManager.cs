/*
 * Runs a tour of numbered steps on its own canvas and stores the current step in GameData.
 * SetTutorial clears the stage, finds the step and lets Present add its dialog, bubble, pointer or
 * copied button. NextTutorial counts on to the next step and ends the tour after the last; the
 * dialog, the copied button and a press during a bubble step call it. Clear undoes what a step has
 * set, both before the next step and on Hide.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Tour;

/// <summary>
/// A step-by-step tour of the club career that remembers where the player left it. It is currently switched off: the main screen always marks it as
/// finished.
/// </summary>
public sealed class RealCareerTutorialManager : GameWindow
{
    private const float BubbleWidth = 560, BubbleHeight = 180, PointerSize = 110;

    private static readonly Face Glow = new(Colour.Clear) { Radius = 26, RimWidth = 8, Rim = Theme.Sun };

    private readonly Plate mask = new(new Face(Theme.Ink.Fade(0.6f))) { Fill = 0 };
    private readonly Group stage = new() { Fill = 0 };
    /// <summary>
    /// Set when a step is shown, so that the press which led to it does not also skip it. The next
    /// Update clears it.
    /// </summary>
    private bool sameFrame;

    /// <summary>
    /// NextTutorial adds one to the id and compares it with the length, so the ids need to run from
    /// 1 to Steps.Length.
    /// </summary>
    public required RealCareerTutorialPart[] Steps { get; init; }
    /// <summary>Opens the screen and page of a step.</summary>
    public required Action<RealCareerTutorialPart> OpenPlace { get; init; }

    public bool IsTutorialFinished { get; private set; } = true;
    /// <summary>Counted from 1. 0 if no step is active.</summary>
    public int TutorialCurrentId { get; private set; }
    public RealCareerTutorialType TutorialCurrentType { get; private set; }
    /// <summary>The main screen's buttons are disabled during the tour.</summary>
    public bool BlocksButtons { get; private set; }

    protected override Canvas Build() => new(WindowLayers.Tutorial) { Children = { mask, stage } };

    public void Setup()
    {
        Hide();
        IsTutorialFinished = true;
        // Writes only if a step is stored, and leaves the stored finished flag alone.
        if (GameData.GetInt(Core.RealCareerTutorialCurrent, out int stored) && stored > 0) Keep(0);
        TutorialCurrentId = 0;
    }

    /// <summary>
    /// Only prepares and stores the state. SetTutorial must follow to show a step.
    /// </summary>
    public void ResetTutorial()
    {
        (IsTutorialFinished, TutorialCurrentId) = (false, 1);
        GameData.SetInt(Core.RealCareerTutorialFinished, 0);
        Keep(1);
    }

    private static void Keep(int id) => GameData.SetInt(Core.RealCareerTutorialCurrent, id);

    /// <param name="force">The tour is being resumed: starts at the next step that can stand on its own, and opens its screen.</param>
    public void SetTutorial(int id, bool force)
    {
        if (id <= 0) return;
        // Marks the tour as running from this id, unless it is already the current step.
        if (force && id != TutorialCurrentId)
        {
            (IsTutorialFinished, TutorialCurrentId) = (false, id);
            GameData.SetInt(Core.RealCareerTutorialFinished, 0);
            Keep(id);
        }
        Clear();
        // Without force only the exact id matches. With force the first step from id onwards with
        // BlockBackButton is taken: for id 4, if only 3 and 6 have it, step 6 is shown. If nothing
        // matches, the stage stays cleared.
        if (Array.Find(Steps, s => force ? s.Id >= id && s.BlockBackButton : s.Id == id) is not { } step) return;
        // The place has to be open and laid out before Present looks for the widget and reads its
        // position.
        if (force) OpenPlace(step);
        (TutorialCurrentId, TutorialCurrentType) = (step.Id, step.Type);
        World.Ui.Layout(); // the widget it points at may be new
        Present(step);
        (mask.Visible, BlocksButtons, sameFrame) = (step.ShowMask, step.BlockBackButton, true);
        // A step of type None does not store its id here, so the stored one stays as it was.
        if (step.Type != RealCareerTutorialType.None) Keep(step.Id);
        Show();
    }

    public void NextTutorial()
    {
        if (IsTutorialFinished || Steps.Length == 0) return;
        // With 5 steps, step 4 leads to 5. The next call counts to 6, which resets the id to 0,
        // stores the tour as finished and hides the window.
        if (++TutorialCurrentId <= Steps.Length)
        {
            SetTutorial(TutorialCurrentId, force: false);
            return;
        }
        (TutorialCurrentId, IsTutorialFinished) = (0, true);
        GameData.SetInt(Core.RealCareerTutorialFinished, 1);
        Keep(0);
        Hide();
    }

    public override void Hide()
    {
        base.Hide();
        // Without this, a hidden tour would keep BlocksButtons and the last step's type.
        Clear();
    }

    private void Clear()
    {
        stage.Children.Clear();
        (mask.Visible, BlocksButtons, TutorialCurrentType) = (false, false, RealCareerTutorialType.None);
        (MainCanvas.Solid, MainCanvas.TakesKeys) = (false, false);
    }

    // ---------------------------------------------------------------- display

    private void Present(RealCareerTutorialPart step)
    {
        // Null if no widget matches. An Ok step does not need one, while the other types then show
        // nothing on the stage.
        Widget? about = World.Ui.Find(step.At);
        (MainCanvas.Solid, MainCanvas.TakesKeys) =
            (step.Type != RealCareerTutorialType.Hand, step.Type is RealCareerTutorialType.Ok or RealCareerTutorialType.Button);
        if (step.Type == RealCareerTutorialType.Ok)
        {
            stage.Children.Add(new Dialog(Dialog.Title(Loc.Get(step.TextKeyTitle)), Dialog.Sentence(Loc.Get(step.TextKeyDesc)),
                new PlateButton("tour goes on", Loc.Get("label_gotit"), Theme.SunButton) { Clicked = NextTutorial }));
            return;
        }
        if (about == null) return;
        // If the widget is not a Button there is no copy, but the words and the pointer still
        // appear.
        if (step.Type == RealCareerTutorialType.Button && about is Button button) stage.Children.Add(new Copy(button, step.ShowMask, NextTutorial));
        if (step.TextKeyDesc.Length > 0) stage.Children.Add(Words(Loc.Get(step.TextKeyDesc), about.Seen));
        if (step.Type != RealCareerTutorialType.Bubble) stage.Children.Add(Pointer(about.Seen, step.HandDelay));
    }

    /// <summary>Placed below the widget, or above it if there is no room.</summary>
    private Widget Words(string text, Rect about)
    {
        // On a screen 1080 high, a widget ending at 800 has its bubble below, as 800 + 180 + 60 is
        // 1040. One ending at 900 gives 1140, so the bubble goes above.
        bool isBelow = about.Bottom + BubbleHeight + 60 < World.Ui.Size.Y;
        // Centred on the widget but kept inside the side margins. Clamp throws if its limits
        // cross, so the screen must be at least 560 plus both margins wide.
        float left = Math.Clamp(about.Center.X - BubbleWidth / 2, Theme.MarginX, World.Ui.Size.X - Theme.MarginX - BubbleWidth);
        // The offset is counted from the bubble's left edge, so it still follows the widget when a
        // margin shifts the bubble. It is 252 for a centred bubble and stays between 30 and 470.
        Widget bubble = Signs.Bubble(text, Math.Clamp(about.Center.X - left - 28, 30, BubbleWidth - 90), up: isBelow);
        (bubble.Left, bubble.Width) = (left, BubbleWidth);
        // Bottom counts from the lower edge of the screen: for a widget at 900 of 1080 it is 224,
        // which leaves a gap of 44 above the widget.
        if (isBelow) bubble.Top = about.Bottom + 44; else bubble.Bottom = World.Ui.Size.Y - about.Y + 44;
        return bubble;
    }

    private static Image Pointer(Rect about, float delay) => new(Icons.Click)
    {
        Left = about.Center.X - PointerSize / 4, Top = about.Center.Y, Width = PointerSize, Height = PointerSize, Comes = From.Small.After(delay),
    };

    protected override void Update()
    {
        bool isPressed = Input.AnyPressed && !sameFrame;
        sameFrame = false;
        // Only bubble steps go on at any press.
        if (isPressed && !IsHidden && TutorialCurrentType == RealCareerTutorialType.Bubble) NextTutorial();
    }

    /// <summary>A copy of the real button that does the same and then continues the tour.</summary>
    private sealed class Copy : Button
    {
        private readonly Button real;

        public Copy(Button real, bool glows, Action then)
        {
            this.real = real;
            // The position is read once, so the copy does not follow the button if the layout
            // changes later.
            Rect at = real.Seen;
            (Name, Left, Top, Width, Height) = (real.Name, at.X, at.Y, at.Width, at.Height);
            Clicked = () =>
            {
                // The real action runs first, so that whatever it opens is there when the next
                // step looks for its widget.
                real.Clicked?.Invoke();
                then();
            };
            if (glows) Children.Add(new Plate(Glow) { Fill = -12 });
        }

        protected override void Draw(Brush brush) => real.Paint(brush);
    }
}
