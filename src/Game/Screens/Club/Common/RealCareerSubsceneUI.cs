using Corvane.Dravolin.Menu;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Common;

/// <summary>What the club's hub leads to; the numbers are remembered places.</summary>
public enum RealCareerSubscenes { None, Main, TeamManagement, Statistics, SeasonObjectives }

/// <summary>A screen behind the club's hub, filled anew each time it is opened. Its title is that of the top bar.</summary>
public abstract class RealCareerSubsceneUI(string title) : GameWindow
{
    protected static RealCareerProgress Tables => ProgressManager.Instance.Get<RealCareerProgress>();
    protected static RealCareerSchedule Schedule => ProgressManager.Instance.Get<RealCareerSchedule>();
    protected static int MyClub => Competitions.MyTeam(GameType.RealCareer);

    public string Title { get; } = title;

    /// <summary>Leads back to the hub.</summary>
    public required Action Leave { get; init; }

    /// <summary>Its own buttons in the top bar. Made once.</summary>
    protected internal virtual Widget? BarExtras => null;

    /// <summary>Everything between the top bar and the lower edge.</summary>
    protected Group Stage { get; } = new ContentRoom { Top = Theme.BelowBar - 12 };

    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        TakesKeys = true, Solid = true, Back = BackClicked,
        Children = { new Wallpaper(Backgrounds.Azure) { Comes = From.Here.AtOnce }, Stage },
    };

    /// <summary>From the present state of the career.</summary>
    protected abstract void Fill();

    public override void Show()
    {
        if (Tables.Save == null || Schedule.Save == null) return;
        Stage.Children.Clear();
        Fill();
        base.Show();
    }

    /// <summary>To one of its pages, by the number that the menu remembers as a layer. It opens with the first.</summary>
    public virtual void Return(int page) { }

    protected static void Remember(int page) => MainMenu.Instance!.Here = MainMenu.Instance.Here with { Layer = page };

    public virtual void BackClicked() => Leave();
}
