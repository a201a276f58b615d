using Corvane.Dravolin.Audio;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Practice;

/// <summary>Taps lead from one attempt to the next.</summary>
public sealed partial class PratciseGame
{
    /// <summary>An attempt was begun by a tap; an attempt has ended; the level is won or lost; the next tap leads on.</summary>
    private bool isPlaying, isSuccessOrFail, pratciseIsOver, waitForTap;

    public void Restart(bool first = false)
    {
        pratciseIsOver = false;
        if (first) (waitForTap, isPlaying) = (true, false);
        else UpdateAttempts(ActualAttempts + 1);
        Screens.HideBlocks();
        if (Data is not { } level) return;
        level.StopEmocie();
        level.Restart(first);
        level.ResetSprint();
    }

    protected override void Update()
    {
        if (!IsReady) return;
        if (Input.IsPressed(Key.Escape) || Input.IsPressed(Key.PadStart))
        {
            DeviceBackClicked();
            return;
        }
        if (IsPaused) return;
        if (waitForTap && TapOnPitch()) GoOn();
        if (isPlaying)
        {
            Data?.TeamA.TeamAI?.Tick(Time.DeltaTime);
            Data?.TeamB.TeamAI?.Tick(Time.DeltaTime);
        }
    }

    private void GoOn()
    {
        if (pratciseIsOver)
        {
            waitForTap = false;
            PratciseFinished();
        }
        else if (isSuccessOrFail)
        {
            isSuccessOrFail = waitForTap = false;
            Restart();
            Sound(SoundType.WhistleShort);
        }
        else if (!isPlaying && (Data?.Prepare() ?? true))
        {
            (waitForTap, isPlaying) = (false, true);
            Controls.LockJoystick(false);
            Controls.InputEnabled = true;
            Data?.Play();
            Sound(SoundType.WhistleShort);
        }
    }
}
