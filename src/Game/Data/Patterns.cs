namespace Corvane.Dravolin.Data;

/// <summary>What is painted on a shirt. The content builder has a brush for each.</summary>
public enum KitPattern
{
    // Clubs and nations keep to these.
    Plain, Stripes, Hoop, Hoops, Sash, Half, Chevron, Sleeves,
    // Kits of the shop and of the quests.
    Aurora, Belts, Blossom, Bolt, Braid, Breton, Brush, Camo, Candy, Checks, Circuit, Comet, Diamonds, Facets, Fade, Feathers, Flames,
    Frost, Galaxy, Halftone, Honeycomb, Laurel, Leaves, Marble, Mosaic, Patchwork, Peaks, Pinstripes, Pixels, Rays, Rings,
    Scales, Skyline, Splash, Stars, Swirl, Tartan, Teeth, Tiger, Waves, Web, Wings, Zigzag,
}

/// <summary>What is painted on a ball.</summary>
public enum BallPattern { Classic, Stars, Beach, Moon, Blades, Net, Royal, Melon, Globe, Lava, Mirror, Dragon, Crystal }
