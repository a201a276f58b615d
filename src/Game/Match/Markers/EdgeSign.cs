using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// For somebody who matters and whom the picture does not show: the number on his shirt, at the edge behind which he is, with an arrow to him.
/// </summary>
internal sealed class EdgeSign : Widget
{
    // Canvas units.
    private const float PlateWide = 54, PlateHigh = 40, Arrow = 32, Size = PlateWide + 2 * Arrow;
    /// <summary>From the sign to the edges of the picture, to score and hints above it, and to the buttons for thumbs.</summary>
    private const float Margin = 4, BelowScore = 8, AboveThumbs = 250;
    /// <summary>Shares of the picture: he has left it when his middle is outside, and is back when it is so far inside.</summary>
    private const float IsBack = 0.02f;
    /// <summary>Seconds.</summary>
    private const float Fades = 0.12f;
    /// <summary>Seconds that a hand may need to a sign that it has seen.</summary>
    private const float HandsWay = 0.9f;

    private static readonly TextStyle Figures = new(29, 900) { Condense = 0.9f, Tabular = true };

    private readonly Text number = new("", Figures) { Align = Align.Center };
    private readonly Plate plate = new(Worn(Colour.White, Colour.White))
    {
        Width = PlateWide, Height = PlateHigh, Left = Arrow, Top = (Size - PlateHigh) / 2,
    };
    private readonly Image arrow = new(GroundPictures.Pointer.Texture) { Width = Arrow, Height = Arrow, Left = 0, Top = 0 };
    private SoccerPlayer? man;
    /// <summary>Whose it has been in the last moments, and where.</summary>
    private readonly Queue<(SoccerPlayer Man, Vector2 Offset, double At)> seen = [];

    public EdgeSign()
    {
        (Name, Width, Height, Left, Top, Alpha) = ("who is outside the picture", Size, Size, 0, 0, 0);
        plate.Children.Add(number);
        Children.Add(arrow);
        Children.Add(plate);
    }

    /// <summary>Called for every picture.</summary>
    /// <param name="wanted">Who matters now, seen or not.</param>
    /// <param name="colour">Of the ring that he would have.</param>
    public void PointTo(World world, SoccerPlayer? wanted, string figure, Colour colour, bool hasThumbs)
    {
        bool isOutside = wanted.Alive() != null && world.Stage.Camera is { } eye && !world.Stage.Light.IsCloseUp
            && IsOutside(eye.WorldToViewport(Middle(wanted!)), Alpha > 0 && wanted == man ? IsBack : 0);
        if (isOutside && wanted != man)
        {
            (man, Alpha, number.Value) = (wanted, 0, figure);
            Colour shirt = wanted!.ParentTeam?.ShirtOf(wanted) ?? Colour.White;
            (plate.Face, number.Colour) = (Worn(shirt, colour), shirt.InkOn());
        }
        arrow.Tint = colour;
        Alpha = Mathx.MoveTowards(Alpha, isOutside ? 1 : 0, world.Time.DeltaTime / Fades);
        if (Alpha > 0 && man.Alive() != null && world.Stage.Camera is { } camera) Settle(world.Ui, camera.WorldToViewport(Middle(man!)), hasThumbs);
        if (isOutside) seen.Enqueue((man!, Offset, world.Time.UnscaledNow));
        while (seen.TryPeek(out var oldest) && world.Time.UnscaledNow - oldest.At > HandsWay) seen.Dequeue();
    }

    /// <summary>
    /// Whom a click there means. By the time a hand is there the sign may have moved on, have faded because the picture has found him, or be
    /// another one's: what the eye saw a moment ago counts.
    /// </summary>
    public SoccerPlayer? ManAt(World world, Vector2 pixel)
    {
        const float eye = 0.25f; // seconds
        Vector2 finger = world.Ui.ToCanvas(pixel) - new Vector2(Size / 2);
        (SoccerPlayer? meant, double least) = (null, double.MaxValue);
        foreach ((SoccerPlayer whose, Vector2 offset, double at) in seen)
        {
            Vector2 off = Vector2.Abs(finger - offset);
            double from = Math.Abs(world.Time.UnscaledNow - at - eye);
            if (MathF.Max(off.X, off.Y) < Size / 2 && from < least) (meant, least) = (whose, from);
        }
        return meant.Alive();
    }

    private void Settle(UiRoot ui, Vector3 seen, bool hasThumbs)
    {
        Vector2 there = ui.FromViewport(seen), half = new(Size / 2), low = half + new Vector2(Margin), high = ui.Size - low;
        low.Y = HudReach.FromTop + BelowScore + PlateHigh / 2;
        if (hasThumbs) high.Y -= AboveThumbs;
        Vector2 at = Vector2.Clamp(there, low, high);
        Offset = at - half;
        (float turn, Vector2 way) = seen.X < 0 ? (-90, -Vector2.UnitX) : seen.X > 1 ? (90, Vector2.UnitX)
            : seen.Y < 0 ? (180f, Vector2.UnitY) : (0, -Vector2.UnitY);
        arrow.Rotation = turn;
        arrow.Offset = half - new Vector2(Arrow / 2) + way * (new Vector2(PlateWide, PlateHigh) + new Vector2(Arrow)) / 2;
    }

    private static Face Worn(Colour shirt, Colour rim) => new(shirt) { Radius = 7, Lean = 0.176f, RimWidth = 3, Rim = rim };

    private static Vector3 Middle(SoccerPlayer man) => man.Position.Flat() with { Y = PitchMeasures.SeenHeight / 2 };

    private static bool IsOutside(Vector3 seen, float by) => seen.Z > 0 && (seen.X < by || seen.X > 1 - by || seen.Y < by || seen.Y > 1 - by);
}
