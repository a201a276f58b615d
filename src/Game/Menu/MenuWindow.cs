using Corvane.Dravolin.Audio;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// A window of the menu. Its canvas takes the keys; Escape, the pad's B and the top bar's arrow all come to
/// <see cref="BackClicked"/> of the foremost one.
/// </summary>
public abstract class MenuWindow : GameWindow
{
    /// <summary>The hub that all windows hang on.</summary>
    protected MainMenu Menu => MainMenu.Instance!;

    /// <summary>Not there, or on its way out.</summary>
    public bool Closed => IsHidden;

    /// <summary>False while something runs that must not be cut off: then nobody goes home from here.</summary>
    public virtual bool CanLeave => true;

    protected override void Awake()
    {
        base.Awake();
        (MainCanvas.TakesKeys, MainCanvas.Back) = (true, BackClicked);
    }

    /// <summary>Buttons and figures of its own in the top bar, left of the coins. Made once.</summary>
    protected internal virtual Widget? BarExtras => null;

    /// <summary>Where from above one line of the coach hides nothing; null: in the bar, or right below a full one.</summary>
    protected internal virtual float? RoomForWord => null;

    /// <summary>It covers the whole window: the ground that all screens share is not needed behind it.</summary>
    protected internal virtual bool HasOwnGround => false;

    /// <summary>What lies behind it; also behind the ball that turns while a match is loaded from here.</summary>
    protected internal virtual Texture Backdrop => Backgrounds.Azure;

    /// <summary>What is heard in it.</summary>
    protected internal virtual string Music => Cues.MenuMusic;

    /// <summary>Opens at the item and layer that the spot names; most screens only show themselves.</summary>
    public virtual void Open(Spot spot) => Show();

    /// <summary>Another screen takes its place: two at once would only be in each other's way.</summary>
    internal void GiveWay()
    {
        Hide();
        MainCanvas.Close(atOnce: true);
    }

    /// <summary>The house in the bar.</summary>
    public virtual void HomeClicked() => Menu.ResetWindows();

    /// <summary>One step back; from most windows that is the hub.</summary>
    public virtual void BackClicked() => Menu.BackClicked();
}
