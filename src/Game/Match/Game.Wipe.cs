using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Between two scenes of a match everybody is placed, behind a wipe: with the score after goals and breaks, a quick one where the ball only
/// went out.
/// </summary>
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
        Screens.Transition.SetResult(LogoOf(DefinitionOf(TeamA)), Screens.Score.Goals, LogoOf(DefinitionOf(TeamB)));
        Change(behind, after);
    }

    /// <summary>Says at once what comes, and for whom by the colour: one has seen the ball go out.</summary>
    private void WipeToRestart(string name, Team? takers, Action behind, Action after)
    {
        Screens.Verdict.Say(name, takers?.Jersey?.Kit?.Ground() ?? Theme.Azure, isSmall: true);
        Screens.Transition.SetColours(Theme.Azure, Theme.Sun);
        Change(behind, after, quick: true);
    }

    private void Change(Action behind, Action after, bool quick = false)
    {
        (behindWipe, afterWipe, mayBeTaken) = (behind, after, false);
        Screens.Transition.Play(quick);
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
        VirtualCameraDirector.Cut();
        Screens.Verdict.PictureChanges();
    }

    public void TransitionEnded()
    {
        Action? goOn = afterWipe;
        afterWipe = null;
        goOn?.Invoke();
    }
}
