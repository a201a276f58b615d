using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Ui;

/// <summary>
/// A layer of the interface that fills the window. It has at least 1920 × 1080 units; in other proportions, extra space is added instead of
/// stretching. Canvases with a higher <see cref="Order"/> are in front.
/// </summary>
public sealed class Canvas(int order = 0) : Widget
{
    public int Order { get; } = order;
    public UiRoot? Root { get; internal set; }
    /// <summary>The canvas is visible while this component's object is active, and is removed with it.</summary>
    public Component? Owner { get; internal set; }
    internal bool NeedsLayout = true;
    /// <summary>Its layout has changed since it was last drawn.</summary>
    internal bool HasChanged;
    /// <summary>A window that blocks all presses is in front of it.</summary>
    internal bool IsBehind;
    /// <summary>The focused widget when another window opened in front of this one.</summary>
    internal Widget? LeftAt;

    /// <summary>The keys control this window: arrows move the focus and don't reach the game.</summary>
    public bool TakesKeys { get; set; }
    /// <summary>A bar that belongs to the open window behind it. The arrows can reach its buttons from there.</summary>
    public bool SharesKeys { get; init; }
    /// <summary>Blocks every press on what is behind it.</summary>
    public bool Solid { get; set; }
    /// <summary>Opens by itself while the player is doing something else. Presses that come too early to be meant for it are ignored.</summary>
    public bool ComesUnasked { get; set; }
    /// <summary>Called for Escape or B on a gamepad, if <see cref="TakesKeys"/>. Null: the game gets the key.</summary>
    public Action? Back { get; set; }

    public bool IsOpen => Visible && !IsLeaving && Root != null && (Owner == null || !Owner.Destroyed && Owner.Object.Active);

    /// <summary>Closed but still being animated. It no longer reacts.</summary>
    public bool IsLeaving { get; private set; }

    internal bool IsSeen => IsOpen || IsLeaving;

    // Seconds.
    private const double Notices = 0.25; // to notice a new window and react
    private const double Hammers = 0.3; // between two presses of somebody who presses a key repeatedly
    private const double AtLast = 2; // after which every press counts

    private double opened, unheard;

    /// <summary>Whether a new press is meant for this canvas. A player who was already pressing a key repeatedly means something else.</summary>
    internal bool Hears()
    {
        double now = Root?.World.Input.Now ?? 0;
        if (!ComesUnasked || now - opened > AtLast || (now - opened >= Notices && now - unheard >= Hammers)) return true;
        unheard = now;
        return false;
    }

    /// <summary>Shows the canvas. Widgets with <see cref="Widget.Comes"/> are animated.</summary>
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

    /// <summary>Closes it at once for the game and for input. Its animation is still visible.</summary>
    public void Close(bool atOnce = false)
    {
        if (IsLeaving && !atOnce) return;
        IsLeaving = !atOnce && IsOpen && From.Play(this, From.Moment.Closes);
        if (IsLeaving) From.WhenGone(this, () => Visible = IsLeaving = false);
        else Visible = false;
    }

    /// <summary>Animates widgets out while the canvas stays open, for windows whose result decides what follows.</summary>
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
