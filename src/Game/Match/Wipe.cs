using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Between two scenes of a match everybody is placed, behind a wipe: with the score after goals and breaks, a quick one where the ball only
/// went out.
/// </summary>
internal sealed class Wipe(Game game) : MatchPart(game)
{
    private Action? behind, after;
    private bool isQuick;

    public bool IsOn => Screens.Transition.IsAnimating;
    /// <summary>The pitch is not covered yet: nobody has been placed.</summary>
    public bool IsAhead => behind != null;
    /// <summary>The ball has just gone out, and one still sees men run on from their last moment of play.</summary>
    public bool FollowsPlay => IsAhead && isQuick;

    /// <param name="behind">Done while the pitch is covered.</param>
    /// <param name="after">Done when it is seen again.</param>
    /// <param name="scorers">After a goal it comes in their colours.</param>
    public void WithScore(Action behind, Action after, Team? scorers = null)
    {
        if (scorers?.Jersey?.Kit is { } kit) Screens.Transition.SetColours(kit.First, kit.Second);
        else Screens.Transition.SetColours(Theme.Azure, Theme.Sun);
        Screens.Transition.SetResult(Game.LogoOf(Game.TeamA), Screens.Score.Goals, Game.LogoOf(Game.TeamB));
        Play(behind, after);
    }

    /// <summary>After the joy over a goal: the score was there before it, now one sees who goes on.</summary>
    public void ToKickOff(Team takers, Action behind, Action after)
    {
        Screens.Transition.SetColours(Theme.Azure, Theme.Sun);
        Screens.Transition.SetTakers(Game.LogoOf(takers));
        Play(behind, after);
    }

    /// <summary>Says at once what comes, and for whom by the colour: one has seen the ball go out.</summary>
    public void ToRestart(string name, Team? takers, Action behind, Action after)
    {
        Screens.Verdict.Say(name, takers?.Jersey?.Kit?.First ?? Theme.Azure, isSmall: true);
        Screens.Transition.SetColours(Theme.Azure, Theme.Sun);
        Screens.Transition.SetTakers(takers == null ? null : Game.LogoOf(takers));
        Play(behind, after, quick: true);
    }

    private void Play(Action behind, Action after, bool quick = false)
    {
        (this.behind, this.after, isQuick) = (behind, after, quick);
        Game.SetPiece.MayBeTaken = false;
        Screens.Transition.Play(quick);
    }

    public void Covers()
    {
        Action? place = behind;
        behind = null;
        if (Game.NearLook is not { IsOn: true }) Screens.Verdict.Hide(); // it was about the last picture
        place?.Invoke();
        Cameras.Cut();
    }

    public void HasGone()
    {
        Action? goOn = after;
        after = null;
        goOn?.Invoke();
    }
}
