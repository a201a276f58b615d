using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>Explains why a text was refused, long enough to read it, or how to write with a gamepad, until he has written.</summary>
internal sealed class Refusal : Plate
{
    private const float ReadingTime = 2.5f;
    public const string HowToWrite = "squad_pad";

    /// <summary>It may cover buttons.</summary>
    private static readonly Face Ground = Theme.Plate(Theme.Ink, 12);

    private readonly Text words = new("", Theme.Body(26, 700), Theme.Sun)
    {
        Left = 22, Right = 22, Top = 10, Bottom = 10, Wraps = true, Align = Align.Center,
    };

    /// <param name="widest">Longer texts are broken into lines.</param>
    public Refusal(float widest = 620) : base(Ground)
    {
        (Alpha, words.MaxWidth) = (0, widest);
        Children.Add(words);
    }

    /// <param name="why">Key of the text. Null removes the current one.</param>
    public void Tell(string? why)
    {
        if (why != null) words.Value = Loc.Get(why);
        if (why == HowToWrite) this.Animate(Change.Alpha, Alpha, 1, Theme.Small);
        else this.Animate(Change.Alpha, why == null ? Alpha : 1, 0, Theme.Standard, delay: why == null ? 0 : ReadingTime);
    }
}
