using System.Numerics;
using Corvane.Dravolin.Match.Windows;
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

    /// <summary>Over the head, in the world, and then over the pointer, on the screen.</summary>
    private const float HeadHeight = 4.1f, AbovePointer = 44, BelowFeet = 66;
    /// <summary>To the edge of the picture.</summary>
    private const float Margin = 20;
    /// <summary>So far beyond the edge, as a share of the picture, he has left it.</summary>
    private const float Gone = 0.02f;

    public void StandOver(World world, BallOwner? player, float higher = 0)
    {
        if (player is null || player.Destroyed || world.Stage.Camera is not { } camera) return;
        Vector3 seen = camera.WorldToViewport(player.Position + new Vector3(0, HeadHeight, 0));
        var head = new Vector2(seen.X, seen.Y);
        Offset = Whole(world, world.Ui.FromViewport(seen) - new Vector2(Frame.Width / 2, AbovePointer + Frame.Height / 2 + higher));
        float beyond = Vector2.Distance(head, Vector2.Clamp(head, Vector2.Zero, Vector2.One));
        Alpha = seen.Z > 0 && beyond < Gone ? 1 : 0;
    }

    /// <summary>It is never cut off: at the edge it stays whole. And in whole units: letters must not tremble.</summary>
    private Vector2 Whole(World world, Vector2 at)
    {
        Vector2 last = Vector2.Max(new(Margin), world.Ui.Size - Frame.Size - new Vector2(Margin));
        at = Vector2.Clamp(at, new(Margin), last);
        return new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
    }

    // ---------------------------------------------------------------- where it hides nobody

    /// <summary>Over his head, there to one side, or at his feet.</summary>
    private enum Place { Middle, Right, Left, Feet, Nowhere }

    /// <summary>Seconds between two thoughts, how far they see, and how long it is gone at least.</summary>
    private const float Thinks = 0.1f, Foresight = 1, StaysAway = 0.6f;
    /// <summary>Eyes do not follow a name that jumps between head and feet: so many seconds it stays up or down.</summary>
    private const float StaysUpOrDown = 4;
    private const int Looks = 4;
    /// <summary>Whom it hides already counts for more.</summary>
    private const float Now = 3;
    /// <summary>What it is worth to stay where it is, to go wholly and to leave the middle; in men whom it would hide.</summary>
    private const float Stays = 0.35f, Goes = 0.5f, Aside = 0.02f;
    private const float HintsReach = Theme.MarginBottom + 96;
    private const float Room = 8;
    private const float StepsPerSecond = 6;

    private BallOwner? of;
    /// <summary>None yet for a new man.</summary>
    private Place? place;
    private float thought, side, upOrDown;

    /// <summary>Whoever stands behind it shall be seen: it makes way in time, and where men stand all around it goes.</summary>
    public void MakeWay(World world, BallOwner? player)
    {
        if (player is null || player.Destroyed || !Visible) return;
        float dt = world.Time.DeltaTime;
        if (player != of) (of, place) = (player, null);
        bool isNew = place == null;
        thought += dt;
        upOrDown += dt;
        if (isNew || thought > Thinks)
        {
            Place? last = place;
            place = BestPlace(world, player);
            thought = place == Place.Nowhere ? -StaysAway : 0;
            if (last == null || Jumps(last, place)) upOrDown = 0;
        }
        side = isNew || place >= Place.Feet ? SideOf(place) : Mathx.MoveTowards(side, SideOf(place), StepsPerSecond * dt);
        Offset = At(world, player, place, side);
        if (place == Place.Nowhere) Alpha = 0; // at once: half-faded it would hide them all the same
    }

    private Place BestPlace(World world, BallOwner player)
    {
        Span<Rect> seen = stackalloc Rect[Looks * Behind.Most];
        for (int i = 0; i < Looks; i++) Behind.Look(world, seen.Slice(i * Behind.Most, Behind.Most), player, Foresight * i / Looks);
        Place best = Place.Nowhere;
        float least = Goes - (place == Place.Nowhere ? Stays : 0);
        for (Place next = Place.Middle; next < Place.Nowhere; next++)
        {
            if (upOrDown < StaysUpOrDown && Jumps(place, next)) continue;
            Vector2 at = At(world, player, next, SideOf(next));
            Rect ground = new Rect(at.X, at.Y, Frame.Width, Frame.Height).Grow(Room);
            float cost = (IsTaken(world, ground) ? 1 : Hides(ground, seen)) + (next == Place.Middle ? 0 : Aside) - (next == place ? Stays : 0);
            if (cost < least) (best, least) = (next, cost);
        }
        return best;
    }

    private static bool Jumps(Place? from, Place? to) => from is { } one && to is { } other
        && one != Place.Nowhere && other != Place.Nowhere && (one == Place.Feet) != (other == Place.Feet);

    private static float Hides(Rect ground, ReadOnlySpan<Rect> seen)
    {
        float all = 0;
        for (int i = 0; i < Looks; i++)
            all += Behind.Hidden(ground, seen.Slice(i * Behind.Most, Behind.Most)) * (i == 0 ? Now : (float)(Looks - i) / Looks);
        return all;
    }

    private static float SideOf(Place? place) => place switch { Place.Right => 1, Place.Left => -1, _ => 0 };

    private Vector2 At(World world, BallOwner player, Place? there, float aside)
    {
        if (there != Place.Feet || world.Stage.Camera is not { } camera) return Whole(world, Offset + new Vector2(aside * Frame.Width / 2, 0));
        return Whole(world, world.Ui.FromViewport(camera.WorldToViewport(player.Position)) + new Vector2(-Frame.Width / 2, BelowFeet));
    }

    /// <summary>By score, clock and pause at the top, or by hints at the foot of the picture.</summary>
    private static bool IsTaken(World world, Rect ground) => ground.Bottom > world.Ui.Size.Y - HintsReach
        || (ground.Y < GameScore.Bottom && (ground.X < GameTime.End || ground.Right > world.Ui.Size.X - PauseButton.Reach));
}
