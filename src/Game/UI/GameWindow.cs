using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>
/// Every screen, popup and panel: a component with a canvas. It is built once and then shown and hidden; being hidden
/// stops neither its steps nor its sequences.
/// </summary>
public abstract class GameWindow : Component
{
    private bool presetupDone;

    protected Canvas MainCanvas { get; private set; } = null!;
    /// <summary>Shown and hidden together with the window.</summary>
    protected List<Canvas> SubCanvases { get; } = [];
    /// <summary>Usually shared by several windows: whoever is shown puts his own picture into it.</summary>
    protected Image? BgImage { get; private set; }
    protected Texture? BgSprite { get; set; }

    public virtual bool IsHidden => !MainCanvas.Visible;

    /// <summary>The window as it looks, hidden until <see cref="Show"/>.</summary>
    protected abstract Canvas Build();

    protected override void Awake()
    {
        World.Ui.FocusMark ??= Theme.FocusRing;
        MainCanvas = World.Ui.Add(Build(), this);
        MainCanvas.Visible = false;
    }

    protected override void Start()
    {
        if (!presetupDone) PreSetup();
    }

    /// <summary>Once, before the first frame or the first showing.</summary>
    public virtual void PreSetup() => presetupDone = true;

    public virtual void Show()
    {
        SetVisible(true);
        if (BgImage == null) return;
        BgImage.Visible = true;
        if (BgSprite != null) BgImage.Texture = BgSprite;
    }

    /// <summary>The shared background stays: the next window decides about it.</summary>
    public virtual void Hide() => SetVisible(false);

    private void SetVisible(bool visible)
    {
        MainCanvas.Visible = visible;
        foreach (Canvas canvas in SubCanvases) canvas.Visible = visible;
    }

    public virtual void SetBgImage(Image i) => BgImage = i;

    public virtual void SetBgSprite(Texture s)
    {
        if (BgImage != null) BgImage.Texture = s;
    }

    protected override void OnDestroyed()
    {
        World.Ui.Remove(MainCanvas);
        foreach (Canvas canvas in SubCanvases) World.Ui.Remove(canvas);
    }
}
