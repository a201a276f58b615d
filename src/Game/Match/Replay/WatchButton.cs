using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>"Watch replay", with its key.</summary>
public sealed class WatchButton : PlateButton
{
    private readonly DeviceKey key = new(46);

    public WatchButton(string name, ButtonLook look) : base(name, look)
    {
        const float widest = 215; // beside the buttons of the pause
        var words = new Text(Loc.Get("button_watch"), Theme.Display(36), look.Ink) { MaxWidth = widest };
        Children.Add(new Row(20) { Padding = new(36, 0), Children = { key.Cap, words, Widgets.Icon(Icons.Eye, 40, look.Ink) } });
    }

    /// <summary>Shows the key for the current input device.</summary>
    public void Follow(InputState hands) => key.Follow(hands);
}
