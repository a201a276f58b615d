/*
 * Puts the round's name on a tall panel and, once the second leg is completed, the goals of both
 * legs added up.
 */
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>The card behind the two legs of a tie: the round, and later the total result.</summary>
internal sealed class LoCMatchInfo : Plate
{
    public const float Breadth = 262;

    public LoCMatchInfo(MapLook look, string round, CupMatchProgressNode first, CupMatchProgressNode? second)
        : base(Theme.Panel(look.Dark.Fade(0.6f)))
    {
        (Width, Height) = (Breadth, 745);
        Children.Add(new Text(round, Theme.Display(32)) { Top = 8, Left = 12, Right = 12, Align = Align.Center });
        // Also leaves here when there is no second leg. Legs of 2-1 and 0-1 would give 2-2 below.
        if (second is not { Completed: true }) return;
        int mine = first.MyScore + second.MyScore, theirs = first.TheirScore + second.TheirScore;
        Children.Add(new Text($"{Utils.Bright(mine)}-{theirs}", Theme.Figures(46)) { Top = 348 });
    }
}
