namespace Corvane.Engine.Graphics;

/// <summary>The visible part of a body in a picture.</summary>
public enum PhotoFrame { Head, Bust, Shirt, Whole }

/// <summary>
/// A picture of a dressed body with a transparent background, taken on first use. The pose is moment <paramref name="At"/> (0 to 1) of the clip
/// <paramref name="Clip"/>. <paramref name="Turn"/> is in degrees, positive to the viewer's right.
/// </summary>
public sealed record FigurePhoto(string Parts, Texture Cloth, Texture Skin, Colour Boots, FigurePrint? Print,
    int Width, int Height, PhotoFrame Frame = PhotoFrame.Whole, string Clip = "pose-proud", float At = 0, float Turn = 0)
    : Texture($"photo:{Parts}:{Cloth.Path}:{Skin.Path}:{Print?.Path}:{Frame}:{Clip}:{At}:{Turn}:{Width}x{Height}");
