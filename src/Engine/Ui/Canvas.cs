using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Ui;

/// <summary>
/// One layer of the interface, as large as the window: at least 1920 × 1080 units, spare room is added and never filled by
/// stretching. Canvases with a higher <see cref="Order"/> lie in front.
/// </summary>
public sealed class Canvas(int order = 0) : Widget
{
    public int Order { get; } = order;
    public UiRoot? Root { get; internal set; }
    /// <summary>The canvas is seen while this component's object is active, and goes with it.</summary>
    public Component? Owner { get; internal set; }
    internal bool NeedsLayout = true;
    /// <summary>Laid out since it was last painted.</summary>
    internal bool HasChanged;
    /// <summary>A window that takes every press lies over it.</summary>
    internal bool IsBehind;
    /// <summary>What the keys worked on when another window opened before this one.</summary>
    internal Widget? LeftAt;

    /// <summary>A window that is worked with the keys: arrows move the focus and do not reach the game.</summary>
    public bool TakesKeys { get; set; }
    /// <summary>A bar that belongs to whatever window is open behind it: the arrows reach its buttons from there.</summary>
    public bool SharesKeys { get; init; }
    /// <summary>Takes every press, so that nothing behind it can be touched.</summary>
    public bool Solid { get; set; }
    /// <summary>Opens by itself while the player does something else: presses too early to be meant for it are ignored.</summary>
    public bool ComesUnasked { get; set; }
    /// <summary>Escape or the pad's B, when <see cref="TakesKeys"/>. Without it the key goes on to the game.</summary>
    public Action? Back { get; set; }

    public bool IsOpen => Visible && !IsLeaving && Root != null && (Owner == null || !Owner.Destroyed && Owner.Object.Active);

    /// <summary>Closed, but still seen going: it takes nothing any more.</summary>
    public bool IsLeaving { get; private set; }

    internal bool IsSeen => IsOpen || IsLeaving;

    /// <summary>
    /// Seconds in which a player notices a window and reacts; between two presses of somebody who hammers a key; and after which every
    /// press counts.
    /// </summary>
    private const double Notices = 0.25, Hammers = 0.3, AtLast = 2;

    private double opened, unheard;

    /// <summary>
    /// Whether a press that begins now is meant for this canvas. Somebody who was already hammering a key is still busy with the other
    /// thing.
    /// </summary>
    internal bool Hears()
    {
        double now = Root?.World.Input.Now ?? 0;
        if (!ComesUnasked || now - opened > AtLast || (now - opened >= Notices && now - unheard >= Hammers)) return true;
        unheard = now;
        return false;
    }

    /// <summary>Shows the canvas; what says where it <see cref="Widget.Comes"/> from moves in.</summary>
    public void Open(bool atOnce = false)
    {
        if (Visible && !IsLeaving) return;
        From.Moment moment = atOnce ? From.Moment.IsThere : IsLeaving ? From.Moment.TurnsBack : From.Moment.Enters;
        Root?.Tweens.Stop(this, Change.Nothing);
        LeftAt = null;
        IsLeaving = false;
        Visible = true;
        (opened, unheard) = (Root?.World.Input.Now ?? 0, double.MinValue);
        Root?.Raise(this);
        From.Play(this, moment);
    }

    /// <summary>Closes it at once for the game and for input; it is still seen moving out.</summary>
    public void Close(bool atOnce = false)
    {
        if (IsLeaving && !atOnce) return;
        IsLeaving = !atOnce && IsOpen && From.Play(this, From.Moment.Closes);
        if (IsLeaving) From.WhenGone(this, () => Visible = IsLeaving = false);
        else Visible = false;
    }

    /// <summary>Things move out while the canvas stays open: for a window whose end decides what follows.</summary>
    public void Leave(Action then)
    {
        From.Play(this, From.Moment.Leaves);
        From.WhenGone(this, then);
    }

    protected internal override bool TakesPointer => Solid;

    internal void Layout(Vector2 size)
    {
        if (!NeedsLayout && Frame.Size == size) return;
        NeedsLayout = false;
        HasChanged = true;
        (Width, Height) = (size.X, size.Y);
        Arrange(new Rect(0, 0, size.X, size.Y));
        NeedsLayout = false;
    }
}
