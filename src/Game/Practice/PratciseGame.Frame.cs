using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>Taps lead from one attempt to the next.</summary>
public sealed partial class PratciseGame
{
    /// <summary>So long the end of an attempt is looked at before keys that run lead on to the next; what went wrong is also read.</summary>
    private const float Seen = 0.5f, Read = 1.7f;
    private const float GetsUp = 0.35f;
    /// <summary>A new attempt on a course stands still for so long: everything in it is about to move.</summary>
    private const float FindsHimself = 0.45f;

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
    private double looksUntil;

    public void Restart(bool first = false)
    {
        phase = first ? Phase.Ready : Phase.Attempt;
        WhyFailed = "";
        if (first)
        {
            handsRested = false;
            Screens.TapToPlay.Show();
        }
        else referee.Attempt++;
        ShowCounts();
        Screens.HideBlocks();
        if (Data is not { } level) return;
        level.StopEmocie();
        level.Restart(first);
        level.ResetSprint();
        // The first picture must show the whole task, the last one whoever celebrates.
        Screens.TapToPlay.Aside = Screens.TapToContinue.Aside = true;
        if (RepeatsInstructions) Run(Instruct());
    }

    /// <summary>Time stands still while they are read: first he gets up. Whoever kicks already needs none.</summary>
    private IEnumerator<Wait> Instruct()
    {
        yield return Wait.Seconds(GetsUp);
        RepeatsInstructions = false;
        if (Controls.IsDown(ControlAction.Shoot) || Controls.IsDown(ControlAction.Pass)) yield break;
        HintClicked();
        cameUnasked = !HintBubble.IsHidden;
    }

    /// <summary>The instructions lie over the pitch because of his slips, not because he wanted to read them.</summary>
    private bool cameUnasked;

    /// <summary>They came between him and the ball: the key that was meant for it counts.</summary>
    private bool KicksAllTheSame => cameUnasked && !TapOnPitch()
        && (Controls.Keys.IsPressed(ControlAction.Shoot) || Controls.Keys.IsPressed(ControlAction.Pass)
            || Controls.Keys.IsPressed(ControlAction.Special));

    protected override void Update()
    {
        if (!IsReady) return;
        if (!HintBubble.IsHidden && Input.AnyPressed)
        {
            HintBubble.Hide();
            if (!KicksAllTheSame) Controls.UseUpPress();
            cameUnasked = false;
            return;
        }
        if (PausesByKey() || IsPaused) return;
        FollowHands();
        if (WaitForTap && (TapOnPitch() || RunsOff()))
        {
            GoOn();
            Controls.UseUpPress(); // it has led on: it is no pass as well
        }
        else if (IsPlaying && ClicksToRun())
        {
            PlayerSettings.Hands = Hands.OnMouse;
            HintClicked();
        }
        if (IsPlaying)
        {
            Data?.TeamA.TeamAI?.Tick(Time.DeltaTime);
            Data?.TeamB.TeamAI?.Tick(Time.DeltaTime);
        }
    }

    /// <summary>
    /// Whoever is told to run, or to chase somebody, and presses those keys has
    /// understood: he need not tap first, nor between two attempts.
    /// </summary>
    private bool RunsOff()
    {
        bool runs = Controls.Keys.Axes != default || (phase == Phase.Ready && Controls.WantsToChase);
        handsRested |= !runs; // a key still held from before means nothing
        return runs && handsRested && phase != Phase.LevelOver && (phase != Phase.AttemptOver || Time.UnscaledNow >= looksUntil);
    }

    /// <summary>
    /// Where there is nothing to do but run, sprint and trick, a mouse finds
    /// nothing: it gets a stick, and the keys are named to it.
    /// </summary>
    private bool ClicksToRun() =>
        Input.LastSource == InputSource.Mouse && !Controls.IsOnScreen && Controls.Allowed.HasFlag(Can.Move)
        && (Controls.Allowed & ~Can.Legs) == 0 && Controls.Keys.Axes == default && TapOnPitch();

    /// <summary>How loud the whistle is that only repeats the first one.</summary>
    private const float OnceMore = 0.3f;

    private void GoOn()
    {
        if (phase == Phase.LevelOver) PratciseFinished();
        else if (phase == Phase.AttemptOver)
        {
            Restart();
            if (Data is DailyChallengePratcise && Controls.Allowed.HasFlag(Can.Move)) Run(GetReady()); else WhistleAgain();
        }
        else if (Data?.Prepare() ?? true)
        {
            phase = Phase.Attempt;
            Screens.TapToPlay.Hide();
            Controls.LockJoystick(false);
            Controls.InputEnabled = true;
            Data?.Play();
            Sound(SoundType.WhistleShort);
        }
    }

    private IEnumerator<Wait> GetReady()
    {
        Time.Stop(Screens.Top);
        yield return Wait.RealSeconds(FindsHimself);
        Time.Go(Screens.Top);
        WhistleAgain();
    }

    private void WhistleAgain() => Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort, strength: OnceMore);
}
