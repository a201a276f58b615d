using Corvane.Dravolin.Audio;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// A window of the menu. It receives the keys. Escape, the B button and the arrow in the top bar all call <see cref="BackClicked"/> of the front
/// window.
/// </summary>
public abstract class MenuWindow : GameWindow
{
    /// <summary>The main menu, which manages all windows.</summary>
    protected MainMenu Menu => MainMenu.Instance!;

    /// <summary>It is hidden, or about to be.</summary>
    public bool Closed => IsHidden;

    /// <summary>False while something is running that mustn't be interrupted.</summary>
    public virtual bool CanLeave => true;

    protected override void Awake()
    {
        base.Awake();
        (MainCanvas.TakesKeys, MainCanvas.Back) = (true, BackClicked);
    }

    /// <summary>The window's own widgets in the top bar, left of the coins. Created once.</summary>
    protected internal virtual Widget? BarExtras => null;

    /// <summary>
    /// Where a single line from the coach covers nothing, measured from the top. Null: in the top bar, or right below if that is full.
    /// </summary>
    protected internal virtual float? RoomForWord => null;

    /// <summary>It covers the whole window, so the shared background isn't needed.</summary>
    protected internal virtual bool HasOwnGround => false;

    /// <summary>Its background. Also used by the loading screen when a match is started from here.</summary>
    protected internal virtual Texture Backdrop => Backgrounds.Azure;

    /// <summary>The music in this window.</summary>
    protected internal virtual string Music => Cues.MenuMusic;

    /// <summary>Opens the window at the given item and layer. Most windows ignore these.</summary>
    public virtual void Open(Spot spot) => Show();

    /// <summary>Hides this window because another one takes its place.</summary>
    internal void GiveWay()
    {
        Hide();
        MainCanvas.Close(atOnce: true);
    }

    /// <summary>The home button was pressed.</summary>
    public virtual void HomeClicked() => Menu.ResetWindows();

    /// <summary>Goes one step back, which is the main menu for most windows.</summary>
    public virtual void BackClicked() => Menu.BackClicked();
}
