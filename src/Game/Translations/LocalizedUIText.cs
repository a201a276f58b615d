using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Translations;

/// <summary>A text on the screen that follows the player's language.</summary>
public class LocalizedUIText : Text
{
    private string localizationKey;

    public LocalizedUIText(string key, TextStyle style, Colour? colour = null) : base("", style, colour)
    {
        localizationKey = key;
        LanguageChanged();
    }

    /// <summary>If empty, the text never changes.</summary>
    public string LocalizationKey
    {
        get => localizationKey;
        set
        {
            localizationKey = value;
            LanguageChanged();
        }
    }

    /// <summary>Updates the text. Override it to adjust the layout too.</summary>
    public virtual void LanguageChanged()
    {
        if (localizationKey.Length > 0) Value = Loc.Get(localizationKey);
    }
}
