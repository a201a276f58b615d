namespace Corvane.Dravolin.Data;

/// <summary>Patterns of shirts. The content builder has a brush for each.</summary>
public enum KitPattern
{
    // Used by clubs and nations.
    Plain, Stripes, Hoop, Hoops, Sash, Half, Chevron, Sleeves,
    // Used by kits that are sold or won.
    Aurora, Belts, Blossom, Bolt, Braid, Breton, Brush, Camo, Candy, Checks, Circuit, Comet, Diamonds, Facets, Fade, Feathers, Flames,
    Frost, Galaxy, Halftone, Honeycomb, Laurel, Leaves, Marble, Mosaic, Patchwork, Peaks, Pinstripes, Pixels, Rays, Rings,
    Scales, Skyline, Splash, Stars, Swirl, Tartan, Teeth, Tiger, Waves, Web, Wings, Zigzag,
}

/// <summary>Patterns of balls.</summary>
public enum BallPattern { Classic, Stars, Beach, Moon, Blades, Net, Royal, Melon, Globe, Lava, Mirror, Dragon, Crystal }
