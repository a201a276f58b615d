using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Number on the colour of his shirt, name on ink; leaned like all plates on the pitch.</summary>
internal sealed class NamePlate : Widget
{
    private const float Lean = 0.176f;
    private static readonly Colour Ink = Colour.Hex("#00071F");

    private static readonly TextStyle Figures = new(25, 900) { Condense = 0.9f, Tabular = true };
    private static readonly TextStyle Display = new(23, 900) { Condense = 0.84f, Lean = 8, Tracking = -0.025f, Capitals = true };

    private readonly Text number, name;
    private readonly Plate numberPlate, namePlate;
    private readonly Colour usual;

    public NamePlate(bool isOwn)
    {
        Name = isOwn ? "own name" : "opponent's name";
        usual = isOwn ? GroundPictures.Sun : GroundPictures.Coral;
        number = new Text("", Figures) { Left = 10, Right = 10 };
        name = new Text("", Display) { Left = 11, Right = 14 };
        numberPlate = new Plate(FaceOf(usual)) { Height = 36 };
        namePlate = new Plate(new Face(Ink.Fade(isOwn ? 1 : 0.9f)) { Radius = 7, Lean = Lean }) { Height = 36 };
        numberPlate.Children.Add(number);
        namePlate.Children.Add(name);
        var row = new Row(-3);
        row.Children.Add(numberPlate);
        row.Children.Add(namePlate);
        Children.Add(row);
        (Left, Top) = (0, 0);
    }

    private Face FaceOf(Colour ground) => new(ground) { Radius = 7, Lean = Lean, RimWidth = 3, Rim = usual };

    /// <param name="shirt">None: the colour of all who are for the user, or against him.</param>
    public void Set(string figure, string who, Colour? shirt = null)
    {
        (number.Value, name.Value) = (figure, who);
        (numberPlate.Visible, namePlate.Visible) = (figure.Length > 0, who.Length > 0);
        Colour ground = shirt ?? usual;
        (numberPlate.Face, number.Colour) = (FaceOf(ground), ground.InkOn());
    }

    // ---------------------------------------------------------------- where it stands

    /// <summary>Over his head, in the world.</summary>
    private const float OverHead = 0.3f;
    /// <summary>Canvas units: above the pointer that hangs over his head; below his feet; and to the edge of the picture.</summary>
    private const float AbovePointer = 50, BelowFeet = 48, Margin = 20;
    /// <summary>So far beyond the edge, as a share of the picture, he has left it.</summary>
    private const float Gone = 0.02f;

    /// <summary>The two places for it, as they are in this picture.</summary>
    private Vector2 overHead, atFeet;
    /// <summary>It stands there when something else is to be read behind his head: boards, a goal, the people beside the pitch.</summary>
    private bool isAtFeet;

    public void StandBy(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || world.Stage.Camera is not { } camera) return;
        Vector3 feet = player.Controller.Indicators?.Object.Position ?? player.Position;
        float head = player.Controller.Indicators is { } marks ? marks.Top.Position.Y - feet.Y : PitchMeasures.BodyHeight; // he may lie
        Vector3 seen = camera.WorldToViewport(feet + new Vector3(0, head + OverHead, 0));
        var at = new Vector2(seen.X, seen.Y);
        Vector2 half = Frame.Size / 2;
        overHead = Whole(world, world.Ui.FromViewport(seen) - half - new Vector2(0, AbovePointer));
        atFeet = Whole(world, world.Ui.FromViewport(camera.WorldToViewport(feet)) - half + new Vector2(0, BelowFeet));
        Offset = isAtFeet ? atFeet : overHead;
        float beyond = Vector2.Distance(at, Vector2.Clamp(at, Vector2.Zero, Vector2.One));
        Alpha = seen.Z > 0 && beyond < Gone ? 1 : 0;
    }

    /// <summary>It is never cut off: at the edge it stays whole. And in whole units: letters must not tremble.</summary>
    private Vector2 Whole(World world, Vector2 at)
    {
        Vector2 last = Vector2.Max(new(Margin), world.Ui.Size - Frame.Size - new Vector2(Margin));
        at = Vector2.Clamp(at, new(Margin), last);
        return new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
    }

    // ---------------------------------------------------------------- how it comes and goes

    private const float Fades = 0.15f; // seconds
    private float shown;

    /// <summary>Called last in a frame. Until then Alpha only says whether it should be there; now it comes or goes softly.</summary>
    public void Settle(float dt) => Alpha = shown = Mathx.MoveTowards(shown, Alpha > 0 ? 1 : 0, dt / Fades);

    /// <summary>The next time it takes whomever it names for a new man, and looks anew where it has room.</summary>
    public void Forget() => named = null;

    public void VanishAtOnce() => Alpha = shown = 0;

    // ---------------------------------------------------------------- whom it hides

    // Seconds.
    /// <summary>Between two thoughts, and how far they look ahead: as long as the plate is there, and before it comes.</summary>
    private const float Thinks = 0.1f, Foresight = 0.3f, Far = 0.8f;
    /// <summary>For so long nobody must have been in its way before it comes back.</summary>
    private const float Patience = 0.6f;
    /// <summary>Until a new man is named: of those who pass the ball on at once nobody reads it.</summary>
    private const float SteeredFor = 0.3f;
    /// <summary>It may hide so much of a man; see <see cref="Behind"/>.</summary>
    private const float Hardly = 0.12f;
    /// <summary>Canvas units that it keeps free towards its own man, and on its other side: who stood there would seem to bear the name.</summary>
    private const float Between = 72, Beside = 24;
    private const float HintsReach = Theme.MarginBottom + 96;

    private BallOwner? named;
    /// <summary>Seconds since the last thought, and since anybody was in the way.</summary>
    private float thought, freeFor;
    /// <summary>0 over his head, 1 at his feet, and between them on its way.</summary>
    private float lowered;
    private bool isAway;

    public bool Names(BallOwner player) => Visible && ReferenceEquals(named, player);

    /// <summary>
    /// Eyes look for it over his head, or else at his feet. It goes while it would lie over somebody, and before it changes its place: at
    /// once, for a faint one looks like a smudge.
    /// </summary>
    public void MakeWay(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || !Visible) return;
        float dt = world.Time.DeltaTime;
        bool isNew = player != named;
        thought += dt;
        freeFor += dt;
        if (isNew || thought > Thinks)
        {
            thought = 0;
            bool belongsAtFeet = !Behind.IsLawn(world, new Rect(overHead.X, overHead.Y, Frame.Width, Frame.Height));
            if (isNew || isAway) isAtFeet = belongsAtFeet;
            Offset = isAtFeet ? atFeet : overHead;
            Rect place = PlaceAt(isAtFeet), his = ReachAt(isAtFeet);
            float hides = Behind.Men(world, his, player) + Behind.Men(world, his, player, Foresight);
            if (freeFor < Patience || isNew) hides += Behind.Men(world, his, player, Far); // it would only flash up
            if (belongsAtFeet != isAtFeet || IsTaken(world, place) || hides > Hardly) freeFor = 0;
            else if (isNew) freeFor = Patience - SteeredFor;
        }
        isAway = freeFor < Patience;
        named = player;
        if (isAway) Alpha = 0;
    }

    private Rect PlaceAt(bool feet) => new((feet ? atFeet : overHead).X, (feet ? atFeet : overHead).Y, Frame.Width, Frame.Height);

    /// <summary>With the room to his head or feet, and to the feet of whoever stands behind him: there it would seem to be that one's.</summary>
    private Rect ReachAt(bool feet)
    {
        Rect place = PlaceAt(feet);
        float above = feet ? Between : Beside;
        return place with { Y = place.Y - above, Height = place.Height + (feet ? above : above + Between) };
    }

    /// <summary>For a plate that must always be read: it changes its place when it would seem to be somebody else's.</summary>
    public void KeepClear(World world, BallOwner player)
    {
        const float stays = 1, changes = 0.25f; // seconds: eyes don't follow a plate that hops
        bool isNew = player != named;
        named = player;
        freeFor = isNew || OthersAt(!isAtFeet) + Hardly >= OthersAt(isAtFeet) ? 0 : freeFor + world.Time.DeltaTime;
        if (isNew) isAtFeet = OthersAt(feet: true) + Hardly < OthersAt(feet: false);
        else if (freeFor > stays) isAtFeet = !isAtFeet;
        lowered = isNew ? isAtFeet ? 1 : 0 : Mathx.MoveTowards(lowered, isAtFeet ? 1 : 0, world.Time.DeltaTime / changes);
        Vector2 at = Vector2.Lerp(overHead, atFeet, Tweens.Eased(Ease.Out, lowered));
        Offset = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));

        float OthersAt(bool feet) => Behind.Men(world, ReachAt(feet).Grow(Beside), player);
    }

    /// <summary>By score, clock and pause at the top, or by hints at the foot of the picture.</summary>
    private static bool IsTaken(World world, Rect ground) =>
        ground.Bottom > world.Ui.Size.Y - HintsReach || HudReach.Covers(ground, world.Ui.Size);
}
