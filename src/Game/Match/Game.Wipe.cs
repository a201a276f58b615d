using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>Between two scenes of a match a wipe covers the pitch: behind it everybody is placed.</summary>
public sealed partial class Game
{
    private Action? behindWipe, afterWipe;

    /// <param name="behind">Done while the pitch is covered.</param>
    /// <param name="after">Done when it is seen again.</param>
    /// <param name="scorers">After a goal it comes in their colours.</param>
    private void Wipe(Action behind, Action after, Team? scorers = null)
    {
        if (scorers?.Jersey?.Kit is { } kit) Screens.Transition.SetColours(kit.First, kit.Second);
        else Screens.Transition.SetColours(Theme.Azure, Theme.Sun);
        (behindWipe, afterWipe, mayBeTaken) = (behind, after, false);
        Screens.Transition.Play();
    }

    public void TransitionPrePeaked()
    {
        if (restart != Restart.ThrowInAhead || isMatchFinishing || thrower is null) return;
        thrower.StopAll();
        thrower.Controller.ForceStopAnimations();
    }

    public void TransitionPeaked()
    {
        Action? place = behindWipe;
        behindWipe = null;
        place?.Invoke();
    }

    public void TransitionEnded()
    {
        Action? goOn = afterWipe;
        afterWipe = null;
        goOn?.Invoke();
    }
}
