using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Shows an important player who is outside the picture: his shirt number at the edge, with an arrow that points to him.</summary>
internal sealed class EdgeSign : Widget
{
    // Canvas units.
    private const float PlateWide = 54, PlateHigh = 40, Arrow = 32, Size = PlateWide + 2 * Arrow;
    // Distances to other things on the screen.
    private const float Margin = 4;
    private const float BelowScore = 8;
    private const float AboveThumbs = 250; // the touch buttons

    // The sign appears when the player's centre leaves the picture, and goes when it is this far inside (share of the picture).
    private const float ReturnMargin = 0.02f;
    private const float FadeTime = 0.12f; // seconds
    private const float ClickTime = 0.9f; // seconds that the player may need to click a sign he has seen

    private static readonly TextStyle Figures = new(29, 900) { Condense = 0.9f, Tabular = true };

    private readonly Text number = new("", Figures) { Align = Align.Center };
    private readonly Plate plate = new(Worn(Colour.White, Colour.White))
    {
        Width = PlateWide, Height = PlateHigh, Left = Arrow, Top = (Size - PlateHigh) / 2,
    };
    private readonly Image arrow = new(GroundPictures.Pointer.Texture) { Width = Arrow, Height = Arrow, Left = 0, Top = 0 };
    private SoccerPlayer? man;
    /// <summary>Whom the sign showed in the last moments, and where it was.</summary>
    private readonly Queue<(SoccerPlayer Man, Vector2 Offset, double At)> seen = [];

    public EdgeSign()
    {
        (Name, Width, Height, Left, Top, Alpha) = ("who is outside the picture", Size, Size, 0, 0, 0);
        plate.Children.Add(number);
        Children.Add(arrow);
        Children.Add(plate);
    }

    /// <summary>Updates the sign for every picture.</summary>
    /// <param name="wanted">The important player, visible or not.</param>
    /// <param name="colour">Colour of the ring that he would have.</param>
    /// <param name="hasThumbs">The touch buttons need space below the sign.</param>
    /// <param name="hasHints">There are hints at the lower right.</param>
    public void PointTo(World world, SoccerPlayer? wanted, string figure, Colour colour, bool hasThumbs, bool hasHints = false)
    {
        bool isOutside = wanted.Alive() != null && world.Stage.Camera is { } eye && !world.Stage.Light.IsCloseUp
            && IsOutside(eye.WorldToViewport(Middle(wanted!)), Alpha > 0 && wanted == man ? ReturnMargin : 0);
        if (isOutside && wanted != man)
        {
            (man, Alpha, number.Value) = (wanted, 0, figure);
            Colour shirt = wanted!.ParentTeam?.ShirtOf(wanted) ?? Colour.White;
            (plate.Face, number.Colour) = (Worn(shirt, colour), shirt.InkOn());
        }
        arrow.Tint = colour;
        Alpha = Mathx.MoveTowards(Alpha, isOutside ? 1 : 0, world.Time.DeltaTime / FadeTime);
        if (Alpha > 0 && man.Alive() != null && world.Stage.Camera is { } camera)
        {
            Vector3 place = camera.WorldToViewport(Middle(man!));
            Settle(world.Ui, place, roomBelow: hasThumbs ? AboveThumbs : hasHints && place.X > 0.5f ? HudReach.FromBottom : 0);
        }
        if (isOutside) seen.Enqueue((man!, Offset, world.Time.UnscaledNow));
        while (seen.TryPeek(out var oldest) && world.Time.UnscaledNow - oldest.At > ClickTime) seen.Dequeue();
    }

    /// <summary>
    /// The player meant by a click at this position. The sign may already have moved, faded or switched to another player, so this looks at what was
    /// visible a moment ago.
    /// </summary>
    public SoccerPlayer? ManAt(World world, Vector2 pixel)
    {
        const float reaction = 0.25f; // seconds between seeing and clicking
        Vector2 finger = world.Ui.ToCanvas(pixel) - new Vector2(Size / 2);
        (SoccerPlayer? meant, double least) = (null, double.MaxValue);
        foreach ((SoccerPlayer whose, Vector2 offset, double at) in seen)
        {
            Vector2 off = Vector2.Abs(finger - offset);
            double from = Math.Abs(world.Time.UnscaledNow - at - reaction);
            if (MathF.Max(off.X, off.Y) < Size / 2 && from < least) (meant, least) = (whose, from);
        }
        return meant.Alive();
    }

    private void Settle(UiRoot ui, Vector3 seen, float roomBelow)
    {
        Vector2 there = ui.FromViewport(seen), half = new(Size / 2), low = half + new Vector2(Margin), high = ui.Size - low;
        low.Y = HudReach.FromTop + BelowScore + PlateHigh / 2;
        high.Y -= roomBelow;
        Vector2 at = Vector2.Clamp(there, low, high);
        Offset = at - half;
        // He may already be back in the picture, beside the edge where he was outside.
        (float x, float y) = (seen.X - 0.5f, seen.Y - 0.5f);
        (float turn, Vector2 way) = MathF.Abs(x) > MathF.Abs(y) ? (90f * MathF.Sign(x), Vector2.UnitX * MathF.Sign(x))
            : y < 0 ? (180, Vector2.UnitY) : (0, -Vector2.UnitY);
        arrow.Rotation = turn;
        arrow.Offset = half - new Vector2(Arrow / 2) + way * (new Vector2(PlateWide, PlateHigh) + new Vector2(Arrow)) / 2;
    }

    private static Face Worn(Colour shirt, Colour rim) => new(shirt) { Radius = 7, Lean = 0.176f, RimWidth = 3, Rim = rim };

    private static Vector3 Middle(SoccerPlayer man) => man.Position.Flat() with { Y = PitchMeasures.SeenHeight / 2 };

    private static bool IsOutside(Vector3 seen, float by) => seen.Z > 0 && (seen.X < by || seen.X > 1 - by || seen.Y < by || seen.Y > 1 - by);
}
