using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Practice;

/// <summary>Taps lead from one attempt to the next.</summary>
public sealed partial class PratciseGame
{
    /// <summary>So long nothing leads on from the end of an attempt: hands are still busy with it.</summary>
    private const float Seen = 0.5f;
    /// <summary>And so much longer the ball in the net, for who shoots again: a pass is over when it has arrived.</summary>
    private const float GoalSeen = 0.7f;
    /// <summary>Sooner nobody can answer a prompt: such a press still belongs to the attempt.</summary>
    private const float SoonestAnswer = 0.2f;
    /// <summary>So long a key that runs is held before instructions that one has read before.</summary>
    private const float Impatient = 1;
    /// <summary>In a new attempt nobody moves for so long in any case: he has to see where all of them stand.</summary>
    private const float FindsHimself = 0.45f;
    /// <summary>And so much longer for whoever does nothing.</summary>
    private const float LooksRound = 0.8f;
    /// <summary>After so long the next attempt begins by itself: joy is short, and why it went wrong wants to be read.</summary>
    private const float Enjoys = 1.2f, Reads = 3;

    private enum Phase
    {
        Loading,
        /// <summary>The instructions are read.</summary>
        Ready,
        Attempt,
        /// <summary>An attempt has ended, or with it the level: one looks at what has happened.</summary>
        AttemptOver, LevelOver,
        Result,
    }

    private Phase phase;
    /// <summary>No key that runs has been held since the last attempt.</summary>
    private bool handsRested;
    private float heldFor;
    private double looksUntil;
    /// <summary>He has answered the prompt already, while the end was still to be seen.</summary>
    private bool hasAnswered;
    /// <summary>He has done something in this attempt. Nobody loses a level while he is away.</summary>
    private bool isThere;
    /// <summary>The attempt is there to be looked at and begins with his first move.</summary>
    public bool StandsBy { get; private set; }

    /// <param name="looksRound">Where he has to get past somebody he may see first who stands where.</param>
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
        // The first picture must show the whole task, the last one whoever celebrates.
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
        if (!HintBubble.IsHidden && Input.AnyPressed && !PressesButton) // its own one closes it by itself
        {
            HintBubble.Hide();
            GameControls.BlockInput();
            return;
        }
        if (IsPlaying && ControlKeys.IsShowPressed(Input))
        {
            HintClicked();
            return;
        }
        FollowHands();
        if (Time.UnscaledNow - wentOnAlone < Reaction && Input.LastSource != InputSource.Keyboard && (Kicks || TapOnPitch()))
            GameControls.BlockInput();
        isThere |= phase == Phase.Attempt && (HoldsAWay || Input.AnyPressed);
        if (KicksOff)
        {
            GoOn();
            if (Mode == PratciseGameMode.Corner) GameControls.BlockInput(); // nobody has aimed it behind the words
        }
        else if (phase == Phase.Ready ? TapOnPitch() || RunsOff() : HearAnswer() || HasSeenEnd && (RunsOn() || GoesOnAlone))
        {
            if (!hasAnswered && GoesOnAlone) wentOnAlone = Time.UnscaledNow;
            GoOn();
            GameControls.BlockInput(); // it has led on: it is no pass as well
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

    /// <summary>Before the first attempt the button that says "back" everywhere else has no kick to do yet.</summary>
    private bool TurnsBack => phase == Phase.Ready && ActualAttempts <= 1 && Input.IsPressed(Key.PadB);

    private bool PressesButton => Input.Touches.Any(touch => touch.Phase == TouchPhase.Began && World.Ui.Covers(touch.Position));

    private bool HasSeenEnd => phase is Phase.AttemptOver or Phase.LevelOver && Time.UnscaledNow >= looksUntil;

    /// <summary>No press on a prompt that stands there is lost.</summary>
    /// <returns>Whether the answer leads on now.</returns>
    private bool HearAnswer()
    {
        if (phase is not (Phase.AttemptOver or Phase.LevelOver)) return false;
        bool couldRead = Time.UnscaledNow >= looksUntil - Seen + SoonestAnswer;
        // There, other keys play; and where nobody passes, A of a gamepad has meant nothing else.
        bool isClear = couldRead || Input.LastSource == InputSource.Keyboard
            || (Input.LastSource == InputSource.Gamepad && !GameControls.Allowed.HasFlag(Can.Pass));
        // Who has won and takes the next kick has understood: he need not look for another key.
        bool kicksOn = couldRead && phase == Phase.AttemptOver && Data is LevelFrame { HasWon: true } && Kicks;
        if (kicksOn && !hasAnswered && GameControls.Keys.IsPressed(ControlAction.Shoot)) looksUntil += GoalSeen;
        hasAnswered |= kicksOn || isClear && TapOnPitch();
        return hasAnswered && HasSeenEnd;
    }

    /// <summary>When the next attempt last began without an answer. A press in this moment is for the button that stood there until now.</summary>
    private double wentOnAlone = double.NegativeInfinity;
    private const float Reaction = 0.5f;

    private bool GoesOnAlone => phase == Phase.AttemptOver && isThere
        && Time.UnscaledNow >= looksUntil + (Data is LevelFrame { HasWon: true } ? Enjoys : Reads);

    private bool HoldsAWay => GameControls.Keys.Axes != default || GameControls.WantsToChase;

    /// <summary>Whoever is told to run, or to chase somebody, and presses those keys has understood: he need not tap first.</summary>
    private bool RunsOff()
    {
        bool runs = HoldsAWay;
        heldFor = runs ? heldFor + Time.UnscaledDeltaTime : 0;
        // A key still held from before means nothing, unless somebody who knows the words waits for his man to run.
        handsRested |= !runs || (ActualAttempts > 1 && heldFor > Impatient);
        return runs && handsRested;
    }

    /// <summary>After a success there is nothing to lose: he need not stop. After a slip only the button that is shown leads on.</summary>
    private bool RunsOn() => phase == Phase.AttemptOver && Data is LevelFrame { HasWon: true } && !GameControls.WantsToChase && RunsOff();

    /// <summary>Instructions that come again because of his slips do not lie in the way of a kick: its key starts the attempt, and counts.</summary>
    private bool KicksOff => phase == Phase.Ready && ActualAttempts > 1 && !TapOnPitch() && Kicks;

    private bool Kicks => GameControls.Keys.IsPressed(ControlAction.Shoot) || GameControls.Keys.IsPressed(ControlAction.Pass);

    /// <summary>
    /// Where there is nothing to do but run, sprint and trick, a mouse finds
    /// nothing: it is told how it runs, and the keys are named to it.
    /// </summary>
    private bool ClicksToRun() =>
        Input.LastSource == InputSource.Mouse && !GameControls.OnlyPoints && GameControls.Allowed.HasFlag(Can.Move)
        && (GameControls.Allowed & ~Can.Legs) == 0 && GameControls.Keys.Axes == default && TapOnPitch();

    /// <summary>How loud the whistle is that only repeats the first one.</summary>
    private const float OnceMore = 0.3f;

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

    /// <summary>Its word says whether the tap begins the attempt or turns a page.</summary>
    private void ShowPrompt()
    {
        bool turnsPage = Data is { HasMorePages: true };
        if (turnsPage) Screens.TapToPlay.Hide(); else Screens.TapToContinue.Hide();
        (turnsPage ? Screens.TapToContinue : Screens.TapToPlay).Show();
    }

    /// <summary>Where one may sprint or trick there is somebody to get past: such an attempt begins with his first move.</summary>
    private bool HasToRun =>
        Mode == PratciseGameMode.Normal && GameControls.Allowed.HasFlag(Can.Move) && (GameControls.Allowed & (Can.Trick | Can.Special)) != 0;

    /// <summary>
    /// All stand at their places and breathe, and the clock waits, until he makes the first move, or has had time to. He has tapped already: no
    /// word asks for more.
    /// </summary>
    private IEnumerator<Wait> GetReady()
    {
        yield return Wait.RealSeconds(FindsHimself);
        GameControls.InputEnabled = true;
        double latest = Time.UnscaledNow + LooksRound;
        while (phase == Phase.Attempt && !BeginsToPlay && Time.UnscaledNow < latest)
        {
            yield return Wait.Frame;
            if (IsPaused) latest = Time.UnscaledNow + LooksRound;
        }
        if (!StandsBy || phase != Phase.Attempt) yield break;
        StandsBy = false;
        Data?.Play();
        WhistleAgain();
    }

    /// <summary>Also who has held his stick since the last attempt: he would think that it is broken.</summary>
    private bool BeginsToPlay => !IsPaused && (HoldsAWay || Input.AnyPressed || Input.IsHeld(Key.MouseRight) || Input.Touches.Count > 0);

    private void WhistleAgain() => Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort, strength: OnceMore);
}
