using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The words below a result: how the match was decided if the goals alone don't tell, otherwise what follows from it, and below that a second score.
/// </summary>
public sealed class ScoreWords : Column
{
    /// <summary>Dark, because the players stand behind the words in shirts of any colour.</summary>
    private static readonly Face Ground = Theme.Plate(Theme.Ink.Fade(0.6f), 14);

    private readonly Text decider, penaltyScoreValue;

    public ScoreWords(float width) : base(10)
    {
        decider = new Text("", Theme.Body(30, 700), Theme.Aqua) { Name = "decider", Visible = false, Wraps = true, MaxWidth = width, Align = Align.Center };
        penaltyScoreValue = new Text("", Theme.Name(28), Theme.Mist) { Visible = false, MaxWidth = width };
        Children.Add(decider);
        Children.Add(penaltyScoreValue);
    }

    /// <summary>Explains how the match was decided, if the goals alone don't tell: after a shoot-out or a second leg.</summary>
    /// <param name="what">Key of the text, with {0} for the score. Null if no explanation is needed.</param>
    public void SetDecider(string? what, (int Home, int Away)? score = null)
    {
        decider.Visible = what != null;
        if (what != null) decider.Value = string.Format(Loc.Get(what), score is var (home, away) ? $"{home} - {away}" : "");
    }

    /// <param name="what">Key of the text, with {0} for the score. Null for no second score.</param>
    public void SetOther(string? what, string score = "")
    {
        penaltyScoreValue.Visible = what != null;
        if (what != null) penaltyScoreValue.Value = string.Format(Loc.Get(what), score);
    }

    /// <param name="both">Goals of both legs, if there were two.</param>
    public void SetShootout((int Home, int Away) kicks, (int Home, int Away)? both = null)
    {
        SetDecider("match_penalties", kicks);
        if (both is var (home, away) && penaltyScoreValue.Visible) SetOther("match_both", $"{home} - {away}"); // more would only confuse
    }

    /// <summary>Says whether the next match will be easier or harder. How the match was decided takes priority.</summary>
    /// <param name="what">Key of the text. Null if there is nothing to say.</param>
    public void TellNext(string? what)
    {
        if (!decider.Visible) SetDecider(what);
    }

    /// <summary>Shows the league position. How the match was decided takes priority.</summary>
    public void SetPlace((int Now, int Before) place)
    {
        if (place.Now == 0 || decider.Visible) return;
        decider.Visible = true;
        decider.Value = string.Format(CultureInfo.InvariantCulture, Loc.Get(place.Now < place.Before ? "match_place_up" : "match_place"), place.Now);
    }

    protected override void Draw(Brush brush)
    {
        if (Children.Any(static words => words.Visible)) brush.Plate(Frame.Grow(8), Ground, Colour.White);
    }
}
