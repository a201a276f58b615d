namespace Corvane.Engine.Graphics;

/// <summary>How much of a body a picture shows.</summary>
public enum PhotoFrame { Head, Bust, Shirt, Whole }

/// <summary>
/// A picture of a dressed body before a transparent background, taken when it is first shown. <paramref name="Clip"/> names the
/// clip whose moment <paramref name="At"/> (0..1) is the pose; <paramref name="Turn"/> is in degrees, positive to the viewer's right.
/// </summary>
public sealed record FigurePhoto(string Parts, Texture Cloth, Texture Skin, Colour Boots, FigurePrint? Print,
    int Width, int Height, PhotoFrame Frame = PhotoFrame.Whole, string Clip = "pose-proud", float At = 0, float Turn = 0)
    : Texture($"photo:{Parts}:{Cloth.Path}:{Skin.Path}:{Print?.Path}:{Frame}:{Clip}:{At}:{Turn}:{Width}x{Height}");
