using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.Match;

/// <summary>Where the match waits until somebody has seen enough, a tap on the pitch goes on.</summary>
internal sealed class NextTap(Game game) : MatchPart(game)
{
    private Action? goOn;
    private Func<float, bool>? orWhen;
    private float atLeast, seenFor;
    /// <summary>Pressed before anything could be seen: it counts as soon as one may go on.</summary>
    private bool tappedEarly;

    public bool IsAwaited => goOn != null;

    /// <param name="next">What it leads to.</param>
    /// <param name="seconds">So long nobody gets past what is shown.</param>
    /// <param name="without">Goes on without a tap; asked with the seconds that have passed.</param>
    public void Await(Action next, float seconds = 0, Func<float, bool>? without = null) =>
        (goOn, atLeast, orWhen) = (next, seconds, without);

    public void Forget() => (goOn, orWhen, seenFor, tappedEarly) = (null, null, 0, false);

    /// <summary>Something still comes into the picture: it is not over before that can be read.</summary>
    public void KeepForLater() => tappedEarly |= Game.TapOnPitch();

    /// <summary>
    /// The keys one plays with lead on as well, so that no hand has to leave its place; pressed too early they were meant for the ball.
    /// </summary>
    private bool IsPlayed =>
        !Game.IsPaused && Game.Controls?.Keys is { } keys && (keys.IsPressed(ControlAction.Pass) || keys.IsPressed(ControlAction.Shoot));

    public void Update()
    {
        if (goOn is not { } next) return;
        seenFor += Time.DeltaTime;
        if (seenFor < atLeast) KeepForLater();
        else if (tappedEarly || Game.TapOnPitch() || IsPlayed || orWhen?.Invoke(seenFor) == true)
        {
            Forget();
            next();
        }
    }
}
