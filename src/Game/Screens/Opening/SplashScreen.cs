using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Opening;

/// <summary>The title over the <see cref="SplashStage"/>, and below it the prompt or the loading message.</summary>
public sealed class SplashScreen : GameWindow
{
    private TapPlate prompt = null!;
    private Widget loading = null!;

    protected override Canvas Build() => new()
    {
        Children =
        {
            new Logo(168) { Top = 160, Comes = new From(0, 0, 1.25f) },
            (prompt = new TapPlate(Loc.Get("taptostart"), Loc.Get("pratcise_play")) { Bottom = 110, Visible = false }),
            (loading = new Plate(Theme.Plate(Theme.Ink.Fade(0.7f), 16))
            {
                Bottom = 110, Height = 92, Visible = false,
                Children = { new Text(Loc.Get("label_loading"), Theme.Display(46)) { Left = 56, Right = 62 } },
            }),
        },
    };

    protected override void LateUpdate() => prompt.Follow(Input);

    public void ShowPrompt()
    {
        prompt.Visible = true;
        prompt.Animate(Change.Alpha, 0, 1, Theme.Standard, delay: 0.2f);
        prompt.Breathe();
    }

    public void ShowLoading() => (prompt.Visible, loading.Visible) = (false, true);
}
