using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Translations;

/// <summary>A text on the screen that follows the player's language.</summary>
public sealed class LocalizedUIText : Text
{
    private readonly string key;

    public LocalizedUIText(string key, TextStyle style, Colour? colour = null) : base("", style, colour)
    {
        this.key = key;
        LanguageChanged();
    }

    /// <summary>Updates the text.</summary>
    public void LanguageChanged() => Value = Loc.Get(key);
}
