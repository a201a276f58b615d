using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI.Maps;

public enum NodeState { Locked, Open, Done }

/// <summary>
/// A place on a map: a disc with an icon or picture, and around it a name, stars, a tick or a lock. The next one to play is larger, in the map's own
/// colour, inside a pulsing double ring.
/// </summary>
public sealed class MapNode : Button
{
    private const float UsualSize = 132, OpenSize = 148, NextSize = 164;
    private const float LongestName = 230;
    private const float RingGap = 22, OuterRingGap = 38;

    private readonly MapLook look;
    private readonly Image picture;
    private readonly Widget rings;
    private readonly Plate badge, plate;
    private readonly Image badgeSign;
    private readonly Widget call = Signs.Badge("!");
    private readonly Text name = new("", new TextStyle(25, 800) { LineHeight = 1 }) { Left = 20, Right = 20, MaxWidth = LongestName };
    private readonly Text caption = new("", new TextStyle(23, 800) { LineHeight = 1 }) { Visible = false };
    private readonly StarRow stars = new(46) { Visible = false };
    private readonly Text number = new("", Theme.Figures(56), Colour.White.Fade(0.45f)) { Visible = false };
    private readonly Text condition = new("", new TextStyle(22, 800) { LineHeight = 1 }, Colour.White.Fade(0.9f))
    {
        Width = 150, Wraps = true, Align = Align.Center,
    };
    private Texture? sign;
    private NodeState state;
    private bool isNext, isSelected, above;

    public MapNode(string name, MapLook look, Vector2 at)
    {
        (Name, this.look, At, IsUpright) = (name, look, at, true);
        badgeSign = new Reminder(this) { Width = 28, Height = 28 };
        rings = new Rings(this)
        {
            Visible = false,
            Children =
            {
                new Plate(look.OuterRing) { Fill = -OuterRingGap }, new Plate(look.InnerRing) { Fill = -RingGap },
            },
        };
        rings.Fill = 0;
        badge = new Plate(DoneBadge) { Width = 50, Height = 50, Right = -4, Top = -4, Visible = false, Children = { badgeSign } };
        plate = new Plate(look.NamePlate) { Height = 44, Visible = false, Children = { this.name } };
        (call.Right, call.Top) = (-4, -4);
        Children.Add(rings, picture = new Image(), number, condition, badge, call, plate, caption, stars);
        Refresh();
    }

    /// <summary>Its centre on the map.</summary>
    public Vector2 At { get; }
    /// <summary>Where the map scrolls when this node is selected. Null for the node itself.</summary>
    public float? SeenWith { get; init; }
    /// <summary>A trophy, which is larger than a level.</summary>
    public bool IsPrize { get; init; }
    /// <summary>A flag, crest or cup instead of an icon. It keeps its own colours.</summary>
    public Texture? Picture { get; set { field = value; Refresh(); } }
    public Texture? Sign { set { sign = value; Refresh(); } }
    public NodeState State { get => state; set { state = value; Refresh(); } }
    /// <summary>The next thing to do.</summary>
    public bool IsNext { get => isNext; set { isNext = IsMain = value; Refresh(); } }
    /// <summary>Another node is selected, so this one stops shining.</summary>
    public bool StepsBack { get; set { if (field != value) { field = value; Refresh(); } } }
    /// <summary>Its panel is open.</summary>
    public bool IsSelected { get => isSelected; set { isSelected = value; Refresh(); } }
    /// <summary>Completed, but worth another try.</summary>
    public bool IsRepeatable { get; set { field = value; Refresh(); } }
    /// <summary>Locked, but already won elsewhere.</summary>
    public bool IsKnown { get; set { field = value; Refresh(); } }
    /// <summary>Something special is waiting here: a trophy, a special level, or a new start.</summary>
    public bool IsCalling { get; set { field = value; Refresh(); } }
    /// <summary>Hides tick and lock, if the stars say enough.</summary>
    public bool HidesBadge { get; init; }
    /// <summary>Stars and name are above the disc.</summary>
    public bool IsLabelledAbove { init { above = value; Refresh(); } }
    public string Label { get => name.Value; set { name.Value = value; plate.Visible = value.Length > 0; Refresh(); } }
    /// <summary>Shown instead of the icon while the node is locked.</summary>
    public int Number { init { number.Value = $"{value}"; Refresh(); } }
    /// <summary>What is still missing while it is locked. Empty if that is obvious.</summary>
    public string Condition { set { condition.Value = value; Refresh(); } }
    /// <summary>A second text on the other side of the disc.</summary>
    public string Caption { set => (caption.Value, caption.Visible) = (value, value.Length > 0); }
    /// <summary>Null hides the stars.</summary>
    public int? Stars { set { stars.Visible = value != null; stars.Count = value ?? 0; } }
    public StarRow StarRow => stars;

    private bool Shines => isSelected || isNext && !StepsBack;

    private void Refresh()
    {
        if (plate == null!) return; // still being created
        float size = IsPrize ? 180 : isNext ? NextSize : state == NodeState.Open ? OpenSize : UsualSize;
        (Left, Top, Width, Height) = (At.X - size / 2, At.Y - size / 2, size, size);
        bool isLocked = state == NodeState.Locked;
        ShowInside(size, isLocked);
        ShowBadge(isLocked);
        PlaceWords(size + (Shines ? 44 : 20), isLocked);
    }

    /// <summary>Shows the picture or icon or, while locked, perhaps a number or what is missing.</summary>
    private void ShowInside(float size, bool isLocked)
    {
        picture.Texture = Picture ?? sign;
        number.Visible = isLocked && number.Value.Length > 0;
        condition.Visible = isLocked && condition.Value.Length > 0;
        picture.Visible = !number.Visible && !condition.Visible;
        bool isCup = IsPrize && Picture != null; // taller than wide, and slightly above the disc
        picture.Width = size * (Picture == null ? 0.46f : 0.72f);
        picture.Height = isCup ? size * 0.92f : picture.Width;
        picture.Top = isCup ? -size * 0.1f : Auto;
        picture.Tint = Picture == null ? SignInk : isLocked ? Theme.Ink.Fade(0.55f) : Colour.White;
    }

    private void ShowBadge(bool isLocked)
    {
        call.Visible = IsCalling && !isLocked;
        badge.Visible = !call.Visible && state != NodeState.Open && (!HidesBadge || IsRepeatable && !isLocked);
        badge.Right = badge.Top = condition.Visible ? -14 : -4; // beside the text
        bool hasLock = isLocked && !IsKnown;
        badge.Face = hasLock ? LockBadge : IsRepeatable ? AgainBadge : DoneBadge;
        (badgeSign.Texture, badgeSign.Tint) = hasLock ? (Icons.Lock, Theme.Haze) : (IsRepeatable ? Icons.Repeat : Icons.Check, Colour.White);
    }

    /// <summary>Name and stars on one side of the disc, the second text on the other.</summary>
    private void PlaceWords(float beside, bool isLocked)
    {
        (rings.Visible, plate.Face) = (Shines, isNext && Shines ? look.NextPlate : look.NamePlate);
        name.Colour = isNext && Shines ? Theme.Ink : Colour.White.Fade(isLocked ? 0.55f : 1);
        (plate.Top, plate.Bottom) = above ? (Auto, beside) : (beside, Auto);
        (stars.Top, stars.Bottom) = above ? (Auto, beside) : (beside, Auto);
        (caption.Top, caption.Bottom) = above ? (beside, Auto) : (Auto, beside);
        stars.IsArched = above;
    }

    private Colour SignInk => state switch
    {
        NodeState.Locked => Colour.White.Fade(0.35f),
        _ when isNext => look.NextInk,
        NodeState.Done => look.DoneInk,
        _ => Colour.White,
    };

    protected override bool IsRound => true;

    private static readonly Face LockBadge = Theme.Disc(Theme.Ink), DoneBadge = Theme.Disc(Theme.Done), AgainBadge = Theme.Disc(Theme.Azure);

    /// <summary>Reacts to the round disc and to its name.</summary>
    protected override bool Touches(Vector2 point) =>
        Vector2.Distance(point, Frame.Center) <= Frame.Width / 2 + 8
        || plate.Visible && plate.Frame.Contains(point)
        || stars.Visible && stars.Frame.Contains(point);

    private Face Disc => state switch
    {
        NodeState.Locked => look.LockedDisc,
        _ when isNext => look.NextDisc,
        _ when IsPrize => look.PrizeDisc,
        NodeState.Done => look.DoneDisc,
        _ => look.OpenDisc,
    };

    protected override void Draw(Brush brush) => brush.Plate(Frame, Disc, Colour.White);

    /// <summary>Pulsing rings around the next node.</summary>
    private sealed class Rings(MapNode node) : Group
    {
        private const double Breath = 1.6;
        private const float Swelling = 0.03f;

        protected override void Draw(Brush brush)
        {
            if (!node.isNext) return;
            float size = 1 + Swelling * (float)Math.Sin(node.Now / Breath * Math.Tau);
            brush.Transform = Matrix3x2.CreateScale(size, Frame.Center) * brush.Transform;
        }
    }

    /// <summary>Turns the icon of a level from time to time, as a reminder that it is worth another try.</summary>
    private sealed class Reminder(MapNode node) : Image
    {
        private const float RemindsEvery = 7;

        protected override void Draw(Brush brush)
        {
            if (node is { IsRepeatable: true, state: NodeState.Done })
            {
                float turn = Tweens.Eased(Ease.Sine, (float)Math.Min(1, node.Now % RemindsEvery));
                brush.Transform = Matrix3x2.CreateRotation(turn * MathF.Tau, Frame.Center) * brush.Transform;
            }
            base.Draw(brush);
        }
    }

    /// <summary>Hides texts beside the disc that would be cut off, until there is room for them.</summary>
    /// <param name="edge">Right edge of the visible part of the map.</param>
    public void KeepWordsWithin(float edge, float dt)
    {
        const float fadeSpeed = 5;
        foreach (Widget word in Children)
            if (word.Visible && (word.Frame.Y >= Frame.Bottom || word.Frame.Bottom <= Frame.Y))
                word.Alpha = Mathx.MoveTowards(word.Alpha, word.Frame.Right > edge ? 0 : 1, fadeSpeed * dt);
    }

    /// <summary>Pops open when the node is unlocked.</summary>
    public void ExplosionAnim()
    {
        this.Animate(Change.Scale, 0.4f, 1, 0.45f, Ease.Pop);
        rings.Animate(Change.Alpha, 0, 1, 0.4f, delay: 0.25f);
        Burst.At(this, IsPrize ? Theme.Sun : look.Way);
    }
}
