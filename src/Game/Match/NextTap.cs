using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Match;

/// <summary>Waits until the user has seen enough: a tap on the pitch or a key continues the match.</summary>
internal sealed class NextTap(Game game) : MatchPart(game)
{
    /// <summary>After this many seconds without any input, the user is considered away. Nobody should lose a match while away.</summary>
    private const float HasGone = 45;

    /// <summary>Seconds after a goal in which the keys for pass and shot are still pressed for the ball, and don't end the celebration.</summary>
    private const float HeatOfPlay = 1;

    private Action? goOn;
    private Func<float, bool>? mayGoOnAlone;
    private float atLeast, seenFor;
    /// <summary>The user has tapped too early. The tap counts as soon as it is allowed.</summary>
    private bool tappedEarly;

    public bool IsAwaited => goOn != null;
    /// <summary>The tap has already come, so no prompt is needed.</summary>
    public bool HasComeEarly => tappedEarly;

    /// <param name="next">What follows the tap.</param>
    /// <param name="seconds">Minimum time to wait.</param>
    /// <param name="without">Called with the seconds that have passed. Returns true to continue without a tap, as long as the user is there.</param>
    public void Await(Action next, float seconds = 0, Func<float, bool>? without = null) =>
        (goOn, atLeast, mayGoOnAlone, seenFor) = (next, seconds, without, 0);

    public void Forget() => (goOn, mayGoOnAlone, seenFor, tappedEarly) = (null, null, 0, false);

    /// <summary>Call this instead of <see cref="UpdateWaitForTap"/> while something is still appearing that the user should read first.</summary>
    /// <returns>Whether the user has tapped in this frame.</returns>
    public bool KeepForLater()
    {
        if (!IsTapped && !IsPlayKeyPressed) return false;
        Sounds?.Play(Cues.Move); // he is heard, even if there is something to see first
        return tappedEarly = true;
    }

    /// <summary>
    /// The keys for pass and shot also continue, so that no hand has to move. If pressed too early they were meant for the ball, and don't count
    /// later.
    /// </summary>
    private bool IsPlayKeyPressed => Game.GoalScene.Since > HeatOfPlay && Game.State != GameState.MatchPreview
        && !Game.IsPaused && Game.Controls?.Keys is { } keys && (keys.IsPressed(ControlAction.Pass) || keys.IsPressed(ControlAction.Shoot));

    /// <summary>A click on the wipe counts like one on the pitch behind it.</summary>
    private bool IsTapped => Game.TapOnPitch()
        || (Screens.Transition.TakesClicks && Game.World.Input.Touches.Any(static touch => touch.Phase == TouchPhase.Began));

    private bool IsSomebodyThere => Game.World.Input is var input && input.Now - input.LastUsed < HasGone;

    public void UpdateWaitForTap()
    {
        if (goOn is not { } next)
        {
            // The prompt is already visible while the picture is still changing: a press at that moment should count.
            if (!Screens.TapToPlay.IsHidden) tappedEarly |= IsTapped || IsPlayKeyPressed;
            else if (Game.GoalScene.ShowsScorer) KeepForLater();
            return;
        }
        seenFor += Time.DeltaTime;
        if (seenFor < atLeast) KeepForLater();
        else if (tappedEarly || IsTapped || IsPlayKeyPressed || (IsSomebodyThere && mayGoOnAlone?.Invoke(seenFor) == true))
        {
            Forget();
            next();
        }
    }
}
