/*
 * Builds a menu screen with one switch for sounds and one for music. Each switch starts from the
 * value in PlayerSettings and hands a change straight back to it, so there is nothing to confirm
 * or save here.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

public sealed class Settings : MenuWindow
{
    private const float Wide = 1400;

    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        Children =
        {
            new Column(20)
            {
                Top = 176, Comes = From.Below.OneByOne,
                Children =
                {
                    Line(Icons.Sound, "settings_sounds", new ToggleSwitch("sounds", PlayerSettings.Sounds) { Changed = PlayerSettings.SetSounds }),
                    Line(Icons.Music, "settings_music", new ToggleSwitch("music", PlayerSettings.Music) { Changed = PlayerSettings.SetMusic }),
                },
            },
        },
    };

    /// <summary>
    /// Changes the position of the control it is given to put it at the right end, so each line
    /// needs a control of its own.
    /// </summary>
    private static Widget Line(Texture icon, string key, Widget control)
    {
        (control.Right, control.Left) = (36, Widget.Auto);
        return new Plate(Theme.Panel(Theme.Ink.Fade(0.62f)))
        {
            Width = Wide, Height = 140,
            Children = { new Row(40) { Left = 48, Children = { Widgets.Icon(icon, 52, Theme.Sun), new Text(Loc.Get(key), Theme.Display(48)) } }, control },
        };
    }
}
