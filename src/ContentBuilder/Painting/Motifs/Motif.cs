/*
 * Links each kit pattern to the method that paints it and to the way its sleeves are coloured. A
 * caller looks up the pattern in All and runs Paint with a Cloth, while SleeveOf reads the same
 * table for the two sleeve colours. A new pattern needs a painting method and an entry here.
 * Without the entry, SleeveOf quietly falls back to Sleeves.First.
 */
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>
/// Names the kit colour that becomes the sleeve's ground. SleeveOf has no case of its own for
/// LikeTheBody and gives it the same colours as First, so the difference shows only to code that
/// reads Motif.Sleeves itself.
/// </summary>
public enum Sleeves { First, Second, Third, LikeTheBody }

/// <summary>How a pattern of a shop or prize kit is painted. There is one for each pattern.</summary>
public sealed record Motif(Action<Cloth> Paint, Sleeves Sleeves = Sleeves.First)
{
    /// <summary>Colours of the sleeve and its cuff.</summary>
    public static (SKColor Ground, SKColor Cuff) SleeveOf(KitRecipe kit)
    {
        // KitPattern.Sleeves has no entry in All and is decided here. For any other pattern
        // without an entry the lookup gives null, which becomes First.
        Sleeves sleeves = kit.Pattern == KitPattern.Sleeves ? Sleeves.Second : All.GetValueOrDefault(kit.Pattern)?.Sleeves ?? Sleeves.First;
        // The cuff takes another kit colour than the ground, so Second swaps the pair used for
        // First.
        return sleeves switch
        {
            Sleeves.Second => (kit.Second, kit.First), Sleeves.Third => (kit.Third, kit.Second), _ => (kit.First, kit.Second),
        };
    }

    /// <summary>
    /// Holds method references, so nothing is painted while the table is built. Entries without a
    /// second argument get Sleeves.First. A key written twice would not fail: the later entry
    /// replaces the earlier one.
    /// </summary>
    public static readonly Dictionary<KitPattern, Motif> All = new()
    {
        [KitPattern.Belts] = new(Bands.Belts),
        [KitPattern.Breton] = new(Bands.Breton, Sleeves.LikeTheBody),
        [KitPattern.Candy] = new(Bands.Candy, Sleeves.LikeTheBody),
        [KitPattern.Fade] = new(Bands.Fade),
        [KitPattern.Pinstripes] = new(Bands.Pinstripes, Sleeves.LikeTheBody),
        [KitPattern.Rings] = new(Bands.Rings, Sleeves.Second),
        [KitPattern.Swirl] = new(Bands.Swirl),
        [KitPattern.Tartan] = new(Bands.Tartan, Sleeves.LikeTheBody),
        [KitPattern.Waves] = new(Bands.Waves),
        [KitPattern.Zigzag] = new(Bands.Zigzag),

        [KitPattern.Checks] = new(Grids.Checks, Sleeves.LikeTheBody),
        [KitPattern.Circuit] = new(Grids.Circuit),
        [KitPattern.Diamonds] = new(Grids.Diamonds),
        [KitPattern.Facets] = new(Grids.Facets),
        [KitPattern.Halftone] = new(Grids.Halftone, Sleeves.Second),
        [KitPattern.Honeycomb] = new(Grids.Honeycomb),
        [KitPattern.Mosaic] = new(Grids.Mosaic, Sleeves.LikeTheBody),
        [KitPattern.Patchwork] = new(Grids.Patchwork, Sleeves.Second),
        [KitPattern.Pixels] = new(Grids.Pixels),
        [KitPattern.Scales] = new(Grids.Scales, Sleeves.LikeTheBody),

        [KitPattern.Aurora] = new(Skies.Aurora),
        [KitPattern.Bolt] = new(Skies.Bolt),
        [KitPattern.Comet] = new(Skies.Comet),
        [KitPattern.Frost] = new(Skies.Frost),
        [KitPattern.Galaxy] = new(Skies.Galaxy, Sleeves.LikeTheBody),
        [KitPattern.Peaks] = new(Skies.Peaks),
        [KitPattern.Rays] = new(Skies.Rays),
        [KitPattern.Skyline] = new(Skies.Skyline),
        [KitPattern.Stars] = new(Skies.Stars),

        [KitPattern.Blossom] = new(Nature.Blossom),
        [KitPattern.Camo] = new(Nature.Camo, Sleeves.LikeTheBody),
        [KitPattern.Feathers] = new(Nature.Feathers),
        [KitPattern.Flames] = new(Nature.Flames),
        [KitPattern.Leaves] = new(Nature.Leaves, Sleeves.LikeTheBody),
        [KitPattern.Marble] = new(Nature.Marble, Sleeves.LikeTheBody),
        [KitPattern.Tiger] = new(Nature.Tiger, Sleeves.LikeTheBody),
        [KitPattern.Web] = new(Nature.Web, Sleeves.Third),

        [KitPattern.Braid] = new(Costume.Braid),
        [KitPattern.Brush] = new(Costume.Brush),
        [KitPattern.Laurel] = new(Costume.Laurel),
        [KitPattern.Splash] = new(Costume.Splash),
        [KitPattern.Teeth] = new(Costume.Teeth),
        [KitPattern.Wings] = new(Costume.Wings),
    };
}
