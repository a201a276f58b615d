using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Startup;

/// <summary>The title, and in one and the same place the prompt and then the word that it loads.</summary>
public sealed class SplashScreen : GameWindow
{
    private TapPlate prompt = null!;
    private Text loading = null!;

    protected override Canvas Build() => new()
    {
        Children =
        {
            new Image(Backgrounds.Azure) { Fill = 0 },
            new Text("Dravolin", Theme.Display(220)) { Top = 300 },
            (prompt = new TapPlate(Loc.Get("taptostart")) { Bottom = 110, Visible = false }),
            (loading = new Text(Loc.Get("label_loading"), Theme.Display(52)) { Bottom = 130, Visible = false }),
        },
    };

    public void ShowPrompt()
    {
        prompt.Visible = true;
        prompt.Breathe();
    }

    public void ShowLoading() => (prompt.Visible, loading.Visible) = (false, true);
}
