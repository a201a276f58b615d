using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Startup;

/// <summary>The title, and in one and the same place the prompt and then the word that it loads.</summary>
public sealed class SplashScreen : GameWindow
{
    private Text prompt = null!, loading = null!;

    protected override Canvas Build() => new()
    {
        Children =
        {
            new Text("Dravolin", Theme.Display(220)) { Top = 300 },
            (prompt = new Text(Loc.Get("taptostart"), Theme.Display(52), Theme.Sun) { Bottom = 130, Visible = false }),
            (loading = new Text(Loc.Get("label_loading"), Theme.Display(52)) { Bottom = 130, Visible = false }),
        },
    };

    public void ShowPrompt() => prompt.Visible = true;

    public void ShowLoading() => (prompt.Visible, loading.Visible) = (false, true);
}
