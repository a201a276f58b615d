using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>
/// A transition between two scenes. While it covers the pitch, all players are placed. It shows the score after goals and breaks; after the ball went
/// out it is a quick one.
/// </summary>
internal sealed class Wipe(Game game) : MatchPart(game)
{
    private Action? behind, after;
    private bool isQuick;

    public bool IsOn => Screens.Transition.IsAnimating;
    /// <summary>The pitch isn't covered yet, so nobody has been placed.</summary>
    public bool IsAhead => behind != null;
    /// <summary>The ball has just gone out, and players still finish their last movements.</summary>
    public bool FollowsPlay => IsAhead && isQuick;

    /// <param name="behind">Called while the pitch is covered.</param>
    /// <param name="after">Called when it is visible again.</param>
    /// <param name="scorers">After a goal, the wipe has this team's colours.</param>
    public void WithScore(Action behind, Action after, Team? scorers = null)
    {
        UseColoursOf(scorers);
        Screens.Transition.SetResult(Game.LogoOf(Game.TeamA), Screens.Score.Goals, Game.LogoOf(Game.TeamB));
        Play(behind, after);
    }

    /// <summary>After a celebration. The score was shown before it, so this only shows who scored.</summary>
    public void ToKickOff(Team scorers, Action behind, Action after)
    {
        ShowTeam(scorers);
        Play(behind, after);
    }

    /// <summary>Tells at once what comes next, and by its colour for which team.</summary>
    public void ToRestart(string name, Team? takers, Action behind, Action after)
    {
        Screens.Verdict.Say(name, takers?.Jersey?.Kit?.First ?? Theme.Azure, isSmall: true);
        ShowTeam(takers);
        Play(behind, after, quick: true);
    }

    /// <summary>A crest always lies on its own team's colours.</summary>
    private void ShowTeam(Team? team)
    {
        UseColoursOf(team);
        Screens.Transition.SetCrest(team == null ? null : Game.LogoOf(team));
    }

    private void UseColoursOf(Team? team)
    {
        KitRecipe? kit = team?.Jersey?.Kit;
        Screens.Transition.SetColours(kit?.First ?? Theme.Azure, kit?.Second ?? Theme.Sun);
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
        if (Game.NearLook is not { IsOn: true }) Screens.Verdict.Hide(); // it was about the last scene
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
