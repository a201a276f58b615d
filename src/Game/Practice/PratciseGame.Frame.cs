using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Practice;

/// <summary>Leads from one attempt to the next by taps.</summary>
public sealed partial class PratciseGame
{
    // Seconds.
    private const float FindHimself = 0.45f; // at the start of an attempt nobody moves: the player has to see where everybody stands
    private const float LookRound = 0.8f; // in addition, if he presses nothing

    private Answers Answers => field ??= new(this);
    internal LevelPhase Phase { get; private set; }
    /// <summary>The attempt is set up and starts with the player's first move.</summary>
    public bool StandsBy { get; private set; }

    /// <param name="looksRound">If there are opponents to get past, the player may first see where everybody stands.</param>
    public void Restart(bool first = false, bool looksRound = false)
    {
        bool instructs = first || RepeatsInstructions;
        Phase = instructs ? LevelPhase.Ready : LevelPhase.Attempt;
        WhyFailed = "";
        RepeatsInstructions = false;
        Answers.Begin(goesStraightOn: looksRound);
        if (!first) referee.Attempt++;
        ShowCounts();
        Screens.HideBlocks();
        if (Data is not { } level) return;
        level.StopEmocie();
        StandsBy = !instructs && looksRound && HasToRun;
        level.Restart(instructs);
        level.ResetSprint();
        if (instructs) ShowPrompt();
        if (StandsBy) Run(GetReady());
        // The first picture must show the whole task, the last one the celebrating player.
        Screens.TapToPlay.Aside = Screens.TapToContinue.Aside = true;
    }

    protected override void Update()
    {
        if (!IsReady) return;
        if (PausesByKey() || IsPaused) return;
        if (TurnsBack)
        {
            DeviceBackClicked();
            return;
        }
        if (!HintBubble.IsHidden && Answers.RunsOff()) CloseHint();
        else if (!HintBubble.IsHidden && Input.AnyPressed && !PressesButton) // the bubble's own button closes it by itself
        {
            CloseHint();
            if (!Answers.Kicks || Input.IsByPointer) // play goes on behind the bubble, so a pass or shot counts
            {
                GameControls.BlockInput();
                return;
            }
        }
        if (IsPlaying && ControlKeys.IsShowPressed(Input))
        {
            HintClicked();
            return;
        }
        FollowHands();
        if (Answers.ComeTooLate) GameControls.BlockInput();
        Answers.Watch();
        if (Answers.KicksOff)
        {
            GoOn();
            if (Mode == PratciseGameMode.Corner) GameControls.BlockInput(); // the player couldn't aim the corner behind the instructions
        }
        else if (Answers.LeadOn())
        {
            GoOn();
            GameControls.BlockInput(); // this tap has started the attempt: it must not also pass
        }
        else if (IsPlaying && ClicksToRun())
        {
            PlayerSettings.Hands = Hands.OnMouse;
            HintClicked();
        }
        if (IsPlaying && !StandsBy)
        {
            Data?.TeamA.TeamAI?.Tick(Time.DeltaTime);
            Data?.TeamB.TeamAI?.Tick(Time.DeltaTime);
        }
    }

    /// <summary>Before the first attempt the B button has no kick to do, so it means "back" as everywhere else.</summary>
    private bool TurnsBack => Phase == LevelPhase.Ready && ActualAttempts <= 1 && Input.IsPressed(Key.PadB);

    private bool PressesButton => Input.Touches.Any(touch => touch.Phase == TouchPhase.Began && World.Ui.Covers(touch.Position));

    /// <summary>
    /// In a level without a ball to kick, clicks do nothing. So a click opens the hint, which explains how to run with the mouse and names the keys.
    /// </summary>
    private bool ClicksToRun() =>
        Input.LastSource == InputSource.Mouse && !GameControls.OnlyPoints && GameControls.Allowed.HasFlag(Can.Move)
        && (GameControls.Allowed & ~Can.Legs) == 0 && GameControls.Keys.Axes == default && TapOnPitch();

    /// <summary>Volume of the whistle for repeated attempts.</summary>
    private const float RepeatedWhistle = 0.3f;

    private void GoOn()
    {
        if (Phase == LevelPhase.LevelOver) PratciseFinished();
        else if (Phase == LevelPhase.AttemptOver)
        {
            Restart(looksRound: true);
            if (Phase == LevelPhase.Attempt && !StandsBy) WhistleAgain();
        }
        else if (Data?.Prepare() == false) ShowPrompt();
        else
        {
            Phase = LevelPhase.Attempt;
            Screens.TapToPlay.Hide();
            GameControls.LockJoystick(false);
            GameControls.InputEnabled = true;
            Data?.Play();
            Sound(SoundType.WhistleShort);
        }
    }

    /// <summary>The prompt says whether the tap starts the attempt or turns a page.</summary>
    private void ShowPrompt()
    {
        (TapPrompt now, TapPrompt before) =
            Data is { HasMorePages: true } ? (Screens.TapToContinue, Screens.TapToPlay) : (Screens.TapToPlay, Screens.TapToContinue);
        before.MakeWay();
        now.Show();
    }

    /// <summary>Levels with sprints or tricks have opponents to get past: such an attempt starts with the player's first move.</summary>
    private bool HasToRun =>
        Mode == PratciseGameMode.Normal && GameControls.Allowed.HasFlag(Can.Move) && (GameControls.Allowed & (Can.Trick | Can.Special)) != 0;

    /// <summary>
    /// All players stand at their places, and the clock waits until the player moves or has had time to. No prompt: the player has already tapped.
    /// </summary>
    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.RealSeconds(FindHimself);
        GameControls.InputEnabled = true;
        double latest = Time.UnscaledNow + LookRound;
        while (Phase == LevelPhase.Attempt && !BeginsToPlay && Time.UnscaledNow < latest)
        {
            yield return Wait.Frame;
            if (IsPaused) latest = Time.UnscaledNow + LookRound;
        }
        if (!StandsBy || Phase != LevelPhase.Attempt) yield break;
        StandsBy = false;
        Data?.Play();
        WhistleAgain();
    }

    /// <summary>A stick held since the last attempt counts too: otherwise the player would think it is broken.</summary>
    private bool BeginsToPlay => !IsPaused && (Answers.HoldsAWay || Input.AnyPressed || Input.IsHeld(Key.MouseRight) || Input.Touches.Count > 0);

    private void WhistleAgain() => Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort, strength: RepeatedWhistle);
}
