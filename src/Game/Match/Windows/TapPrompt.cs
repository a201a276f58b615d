using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The one thing to do now: "Tap to play", "Tap to continue".</summary>
public sealed class TapPrompt(string key) : GameWindow
{
    private TapPlate plate = null!;

    protected override Canvas Build() => new(WindowLayers.Prompt) { Children = { (plate = new TapPlate(Loc.Get(key)) { Bottom = 92, Comes = From.Below }) } };

    public override void Show()
    {
        if (!IsHidden) return;
        base.Show();
        plate.Breathe();
    }
}
