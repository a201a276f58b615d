using Corvane.Dravolin.Audio;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>
/// Base of every screen, popup and panel: a component with a canvas. It is built once and then shown and hidden. Its updates and sequences keep
/// running while it is hidden. The tree returned by <see cref="Build"/> also says how its parts appear and disappear:
/// <code>
/// protected override Canvas Build() => new()
/// {
///     TakesKeys = true, Back = Hide, // arrows, Enter and Escape; they begin at the yellow button
///     Children =
///     {
///         new Text(Loc.Get("menu_shop"), Theme.Display(64)) { Top = Theme.MarginTop, Comes = From.Above },
///         new Row(30) { Comes = From.Below.OneByOne, Children = { new Card(...), new Card(...) } },
///         new PlateButton("buy", Loc.Get("label_use"), Theme.SunButton) { Bottom = Theme.MarginBottom, Clicked = Buy },
///     },
/// };
/// </code>
/// </summary>
public abstract class GameWindow : Component
{
    private bool presetupDone;

    protected Canvas MainCanvas { get; private set; } = null!;
    /// <summary>Shown and hidden together with the window.</summary>
    protected List<Canvas> SubCanvases { get; } = [];
    /// <summary>Usually shared by several windows: each one sets its own picture when it is shown.</summary>
    protected Image? BgImage { get; private set; }
    protected Texture? BgSprite { get; set; }

    public virtual bool IsHidden => !MainCanvas.Visible || MainCanvas.IsLeaving;

    /// <summary>Shows and hides the window without animation.</summary>
    protected virtual bool IsInstant => false;

    /// <summary>Builds the window's content. It stays hidden until <see cref="Show"/>.</summary>
    protected abstract Canvas Build();

    protected override void Awake()
    {
        World.Ui.FocusMark ??= Theme.FocusRing;
        World.Ui.ButtonPressed ??= static () => AudioManager.Instance?.PlayRandomSoundOfType(SoundType.ButtonClick);
        World.Ui.PressRefused ??= static () => AudioManager.Instance?.Play(Cues.Refused);
        World.Ui.FocusMoved ??= static () => AudioManager.Instance?.Play(Cues.Move);
        MainCanvas = World.Ui.Add(Build(), this);
        MainCanvas.Visible = false;
    }

    protected override void Start()
    {
        if (!presetupDone) PreSetup();
    }

    /// <summary>Called once, before the first frame or before it is first shown.</summary>
    public virtual void PreSetup() => presetupDone = true;

    public virtual void Show()
    {
        MainCanvas.Open(IsInstant);
        foreach (Canvas canvas in SubCanvases) canvas.Open(IsInstant);
        if (BgImage == null) return;
        BgImage.Visible = true;
        if (BgSprite != null) BgImage.Texture = BgSprite;
    }

    /// <summary>Keeps the shared background, because the next window decides about it.</summary>
    public virtual void Hide()
    {
        MainCanvas.Close(IsInstant);
        foreach (Canvas canvas in SubCanvases) canvas.Close(IsInstant);
    }

    public virtual void SetBgImage(Image i) => BgImage = i;

    public virtual void SetBgSprite(Texture s)
    {
        if (BgImage != null) BgImage.Texture = s;
    }
}
