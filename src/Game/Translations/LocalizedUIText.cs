using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Translations;

/// <summary>A text by its key; it follows the player's language.</summary>
public class LocalizedUIText : Text
{
    private string localizationKey;

    public LocalizedUIText(string key, TextStyle style, Colour? colour = null) : base("", style, colour)
    {
        localizationKey = key;
        LanguageChanged();
    }

    /// <summary>Empty: the text stays as it is.</summary>
    public string LocalizationKey
    {
        get => localizationKey;
        set
        {
            localizationKey = value;
            LanguageChanged();
        }
    }

    /// <summary>Writes the text again; also an occasion to fit things around it.</summary>
    public virtual void LanguageChanged()
    {
        if (localizationKey.Length > 0) Value = Loc.Get(localizationKey);
    }
}
