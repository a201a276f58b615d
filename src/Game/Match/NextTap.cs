using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.Match;

/// <summary>The match waits until the user has seen enough: a tap on the pitch, or a key, leads on.</summary>
internal sealed class NextTap(Game game) : MatchPart(game)
{
    /// <summary>Whoever has touched nothing for so many seconds is not there: nobody loses a match while he is away.</summary>
    private const float HasGone = 45;

    private Action? goOn;
    private Func<float, bool>? orWhen;
    private float atLeast, seenFor;
    /// <summary>Somebody has tapped before he may go on: it counts as soon as he may.</summary>
    private bool tappedEarly;

    public bool IsAwaited => goOn != null;
    /// <summary>It is there already, and no word need ask for it.</summary>
    public bool HasComeEarly => tappedEarly;

    /// <param name="next">What the tap leads to.</param>
    /// <param name="seconds">So long it waits in any case.</param>
    /// <param name="without">Whether to go on without a tap if somebody looks on; asked with the seconds that have passed.</param>
    public void Await(Action next, float seconds = 0, Func<float, bool>? without = null) =>
        (goOn, atLeast, orWhen, seenFor) = (next, seconds, without, 0);

    public void Forget() => (goOn, orWhen, seenFor, tappedEarly) = (null, null, 0, false);

    /// <summary>Called instead of <see cref="UpdateWaitForTap"/> while something still comes into the picture that is to be read first.</summary>
    public void KeepForLater() => tappedEarly |= Game.TapOnPitch();

    /// <summary>
    /// The keys for pass and shot lead on as well, so that no hand has to leave its place. Pressed too early they were meant for the ball, and
    /// are not kept.
    /// </summary>
    private bool IsPlayKeyPressed =>
        !Game.IsPaused && Game.Controls?.Keys is { } keys && (keys.IsPressed(ControlAction.Pass) || keys.IsPressed(ControlAction.Shoot));

    private bool IsSomebodyThere => Game.World.Input is var input && input.Now - input.LastUsed < HasGone;

    public void UpdateWaitForTap()
    {
        if (goOn is not { } next)
        {
            // The word "play" stands there while the picture still changes: whoever obeys at once need not press twice.
            if (!Screens.TapToPlay.IsHidden) tappedEarly |= Game.TapOnPitch() || IsPlayKeyPressed;
            return;
        }
        seenFor += Time.DeltaTime;
        if (seenFor < atLeast) KeepForLater();
        else if (tappedEarly || Game.TapOnPitch() || IsPlayKeyPressed || (IsSomebodyThere && orWhen?.Invoke(seenFor) == true))
        {
            Forget();
            next();
        }
    }
}
