using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Practice;

/// <summary>Leads from one attempt to the next by taps.</summary>
public sealed partial class PratciseGame
{
    // All times in seconds.
    private const float SeeEnd = 0.5f; // after an attempt nothing leads on for so long: the player still presses the keys of play
    private const float SeeGoal = 0.7f; // in addition, if he presses the shoot key after a goal: the ball should be seen in the net
    private const float SoonestAnswer = 0.2f; // an earlier press can't be an answer to the prompt: it still belongs to the attempt
    private const float ImpatientHold = 1; // holding a direction this long skips instructions that the player has already read
    private const float FindHimself = 0.45f; // at the start of an attempt nobody moves: the player has to see where everybody stands
    private const float LookRound = 0.8f; // in addition, if he presses nothing
    // The next attempt starts by itself after this time. A failure takes longer, because its reason has to be read.
    private const float AfterSuccess = 1.2f;
    private const float AfterFailure = 3;

    private enum Phase
    {
        Loading,
        /// <summary>The instructions are shown.</summary>
        Ready,
        Attempt,
        /// <summary>The attempt, or with it the level, has ended: the player sees what happened.</summary>
        AttemptOver, LevelOver,
        Result,
    }

    private Phase phase;
    /// <summary>No direction key has been held since the last attempt.</summary>
    private bool handsRested;
    private float heldFor;
    private double looksUntil;
    /// <summary>The player has already answered the prompt, but the end is still being shown.</summary>
    private bool hasAnswered;
    /// <summary>The player has done something in this attempt. Nobody should lose a level while away from the desk.</summary>
    private bool isThere;
    /// <summary>The attempt is set up and starts with the player's first move.</summary>
    public bool StandsBy { get; private set; }

    /// <param name="looksRound">If there are opponents to get past, the player may first see where everybody stands.</param>
    public void Restart(bool first = false, bool looksRound = false)
    {
        bool instructs = first || RepeatsInstructions;
        phase = instructs ? Phase.Ready : Phase.Attempt;
        WhyFailed = "";
        RepeatsInstructions = false;
        (handsRested, heldFor, hasAnswered, isThere) = (false, 0, false, false);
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
        if (!HintBubble.IsHidden && RunsOff()) CloseHint();
        else if (!HintBubble.IsHidden && Input.AnyPressed && !PressesButton) // the bubble's own button closes it by itself
        {
            CloseHint();
            if (!Kicks || Input.IsByPointer) // play goes on behind the bubble, so a pass or shot counts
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
        if (AnswersTooLate) GameControls.BlockInput();
        isThere |= phase == Phase.Attempt && (HoldsAWay || Input.AnyPressed);
        if (KicksOff)
        {
            GoOn();
            if (Mode == PratciseGameMode.Corner) GameControls.BlockInput(); // the player couldn't aim the corner behind the instructions
        }
        else if (phase == Phase.Ready ? TapOnPitch() || RunsOff() : HearAnswer() || HasSeenEnd && (RunsOn() || GoesOnAlone))
        {
            if (!hasAnswered && GoesOnAlone) (wentOnAlone, wonBefore) = (Time.UnscaledNow, Data is LevelFrame { HasWon: true });
            else if (phase == Phase.AttemptOver) answered = Time.UnscaledNow;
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
    private bool TurnsBack => phase == Phase.Ready && ActualAttempts <= 1 && Input.IsPressed(Key.PadB);

    private bool PressesButton => Input.Touches.Any(touch => touch.Phase == TouchPhase.Began && World.Ui.Covers(touch.Position));

    private bool HasSeenEnd => phase is Phase.AttemptOver or Phase.LevelOver && Time.UnscaledNow >= looksUntil;

    /// <summary>Remembers a press on the prompt, so that none is lost.</summary>
    /// <returns>Whether the answer leads on now.</returns>
    private bool HearAnswer()
    {
        if (phase is not (Phase.AttemptOver or Phase.LevelOver)) return false;
        bool couldRead = Time.UnscaledNow >= looksUntil - SeeEnd + SoonestAnswer;
        // The keyboard's answer key isn't used during play, and neither is A on a gamepad if the level has no passes.
        bool isClear = couldRead || Input.LastSource == InputSource.Keyboard
            || (Input.LastSource == InputSource.Gamepad && !GameControls.Allowed.HasFlag(Can.Pass));
        // A player who has won and presses the key for the next kick needn't look for another key.
        bool kicksOn = couldRead && phase == Phase.AttemptOver && Data is LevelFrame { HasWon: true } && Kicks;
        if (kicksOn && !hasAnswered && GameControls.Keys.IsPressed(ControlAction.Shoot)) looksUntil += SeeGoal;
        hasAnswered |= kicksOn || isClear && TapOnPitch();
        return hasAnswered && HasSeenEnd;
    }

    /// <summary>When the next attempt last started by itself. A press right after that was meant for the prompt that has just gone.</summary>
    private double wentOnAlone = double.NegativeInfinity;
    /// <summary>The attempt before that was won. Only then the key for the next kick also answers the prompt.</summary>
    private bool wonBefore;
    private const float Reaction = 0.5f;
    private const float ReactionAtPrompt = 1.5f; // the same for a click where the prompt was

    /// <summary>When he last answered the prompt after an attempt.</summary>
    private double answered = double.NegativeInfinity;

    /// <summary>He taps twice to continue, without a direction. The second tap must not pass the ball away.</summary>
    private bool AnswersTwice
    {
        get
        {
            const float secondTap = 0.8f; // seconds
            return phase == Phase.Attempt && Time.UnscaledNow - answered < secondTap && TapOnPitch()
                && (Input.IsByPointer ? Screens.TapToContinue.WasAt(Input.Pointer)
                    : Input.LastSource == InputSource.Gamepad && GameControls.Keys.Axes == default);
        }
    }

    private bool AnswersTooLate
    {
        get
        {
            if (AnswersTwice) return true;
            double since = Time.UnscaledNow - wentOnAlone;
            return (since < Reaction && Input.LastSource != InputSource.Keyboard && (TapOnPitch() || wonBefore && Kicks))
                || (since < ReactionAtPrompt && Input.IsByPointer && Screens.TapToContinue.WasAt(Input.Pointer) && TapOnPitch());
        }
    }

    private bool GoesOnAlone => phase == Phase.AttemptOver && isThere
        && Time.UnscaledNow >= looksUntil + (Data is LevelFrame { HasWon: true } ? AfterSuccess : AfterFailure);

    private bool HoldsAWay => GameControls.Keys.Axes != default || GameControls.WantsToChase;

    /// <summary>A player who is told to run or chase, and presses those keys, has understood: no tap is needed.</summary>
    private bool RunsOff()
    {
        bool runs = HoldsAWay;
        heldFor = runs ? heldFor + Time.UnscaledDeltaTime : 0;
        // A key still held from the last attempt doesn't count, unless the player knows the instructions and is waiting to run.
        handsRested |= !runs || (ActualAttempts > 1 && heldFor > ImpatientHold);
        return runs && handsRested;
    }

    /// <summary>After a success the player may simply keep running. After a failure only the button on the screen leads on.</summary>
    private bool RunsOn() => phase == Phase.AttemptOver && Data is LevelFrame { HasWon: true } && !GameControls.WantsToChase && RunsOff();

    /// <summary>Instructions repeated after failures don't get in the way of a kick: pressing its key starts the attempt and kicks.</summary>
    private bool KicksOff => phase == Phase.Ready && ActualAttempts > 1 && !TapOnPitch() && Kicks;

    private bool Kicks => GameControls.Keys.IsPressed(ControlAction.Shoot) || GameControls.Keys.IsPressed(ControlAction.Pass);

    /// <summary>In a level without a ball to kick, clicks do nothing. So a click opens the hint, which explains how to run with the mouse and names
    /// the keys.</summary>
    private bool ClicksToRun() =>
        Input.LastSource == InputSource.Mouse && !GameControls.OnlyPoints && GameControls.Allowed.HasFlag(Can.Move)
        && (GameControls.Allowed & ~Can.Legs) == 0 && GameControls.Keys.Axes == default && TapOnPitch();

    /// <summary>Volume of the whistle for repeated attempts.</summary>
    private const float RepeatedWhistle = 0.3f;

    private void GoOn()
    {
        if (phase == Phase.LevelOver) PratciseFinished();
        else if (phase == Phase.AttemptOver)
        {
            bool haveRested = handsRested || !HoldsAWay;
            Restart(looksRound: true);
            handsRested = haveRested;
            if (phase == Phase.Attempt && !StandsBy) WhistleAgain();
        }
        else if (Data?.Prepare() == false) ShowPrompt();
        else
        {
            phase = Phase.Attempt;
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

    /// <summary>All players stand at their places, and the clock waits until the player moves or has had time to. No prompt: the player has already
    /// tapped.</summary>
    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.RealSeconds(FindHimself);
        GameControls.InputEnabled = true;
        double latest = Time.UnscaledNow + LookRound;
        while (phase == Phase.Attempt && !BeginsToPlay && Time.UnscaledNow < latest)
        {
            yield return Wait.Frame;
            if (IsPaused) latest = Time.UnscaledNow + LookRound;
        }
        if (!StandsBy || phase != Phase.Attempt) yield break;
        StandsBy = false;
        Data?.Play();
        WhistleAgain();
    }

    /// <summary>A stick held since the last attempt counts too: otherwise the player would think it is broken.</summary>
    private bool BeginsToPlay => !IsPaused && (HoldsAWay || Input.AnyPressed || Input.IsHeld(Key.MouseRight) || Input.Touches.Count > 0);

    private void WhistleAgain() => Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort, strength: RepeatedWhistle);
}
