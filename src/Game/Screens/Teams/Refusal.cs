using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>Explains why a text was refused, long enough to read it.</summary>
internal sealed class Refusal : Text
{
    private const float ReadingTime = 2.5f;

    public Refusal() : base("", Theme.Body(26, 700), Theme.Sun) => (MaxWidth, Alpha) = (520, 0);

    /// <param name="why">Key of the text. Null removes the current one.</param>
    public void Tell(string? why)
    {
        if (why == null)
        {
            this.Animate(Change.Alpha, Alpha, 0, Theme.Small);
            return;
        }
        Value = Loc.Get(why);
        this.Animate(Change.Alpha, 1, 0, Theme.Standard, delay: ReadingTime);
    }
}
