using Corvane.Dravolin.Menu;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Common;

/// <summary>Screens of the club career. The menu stores these numbers, so they must not change.</summary>
public enum RealCareerSubscenes { None, Main, TeamManagement, Statistics, SeasonObjectives }

/// <summary>A screen of the club career. It is filled again each time it is opened, and its title appears in the top bar.</summary>
public abstract class RealCareerSubsceneUI(string title) : GameWindow
{
    protected static RealCareerProgress Tables => ProgressManager.Instance.Get<RealCareerProgress>();
    protected static RealCareerSchedule Schedule => ProgressManager.Instance.Get<RealCareerSchedule>();
    protected static int MyClub => Competitions.MyTeam(GameType.RealCareer);

    public string Title { get; } = title;

    /// <summary>Returns to the club's main screen.</summary>
    public required Action Leave { get; init; }

    /// <summary>Its own buttons in the top bar. Created once.</summary>
    protected internal virtual Widget? BarExtras => null;

    /// <summary>Everything between the top bar and the lower edge.</summary>
    protected Group Stage { get; } = new ContentRoom { Top = Theme.BelowBar - 12 };

    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        TakesKeys = true, Solid = true, Back = BackClicked,
        Children = { new Wallpaper(Backgrounds.Azure) { Comes = From.Here.AtOnce }, Stage },
    };

    /// <summary>Creates the content from the current state of the career.</summary>
    protected abstract void Fill();

    public override void Show()
    {
        if (Tables.Save == null || Schedule.Save == null) return;
        Stage.Children.Clear();
        Fill();
        base.Show();
    }

    /// <summary>Returns to one of its pages, by the number that the menu stores as a layer. By default the first page opens.</summary>
    public virtual void Return(int page) { }

    protected static void Remember(int page) => MainMenu.Instance!.Here = MainMenu.Instance.Here with { Layer = page };

    public virtual void BackClicked() => Leave();
}
