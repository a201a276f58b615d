using Corvane.Engine.Desktop.Software;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>
/// How bodies look under lamps and sky, in numbers that <see cref="FigureShader"/> and the software painters (<see cref="BodyPainter"/>,
/// <see cref="Tailor"/>) share, so that both draw the same. Light counts in parts of what a lamp or the sky gives.
/// </summary>
internal static class FigureLight
{
    /// <summary>Units from the eye at which a body begins to be far away, and so many more until it is.</summary>
    public const float NearUntil = 25, AfarWithin = 40;

    /// <summary>What the sky's light has become when it comes back from the grass, and what comes from above.</summary>
    public static readonly Colour FromBelow = new(0.50f, 0.52f, 0.50f), FromAbove = new(0.96f, 0.90f, 0.84f);

    /// <summary>How far a lamp lights the far side. Skin lets more light through, which also warms the edge of its shadow.</summary>
    public const float Wrap = 0.12f, SkinWrap = 0.20f, WarmEdge = 3;
    public static readonly Colour Warmth = new(0.14f, 0.03f, 0);

    /// <summary>The lamp's light in folds and in the open. Pale skin gets less, or it would be white.</summary>
    public const float InNooks = 0.25f, InTheOpen = 1.13f, PaleSkin = 0.16f;

    /// <summary>Below its crown hair lies in its own shade: else a head would be a ball.</summary>
    public const float HairTurn = 0.55f, HairShade = 0.22f;

    /// <summary>Extra light in close-ups for somebody who turns his back to the lamp: he would be a black shape.</summary>
    public const float FromTheCamera = 0.42f;

    /// <summary>
    /// What is turned upwards and away catches the light of the stands: dark shirts stand out from the grass. Only a little of it: more would look
    /// like plastic from nearby, and from afar like a cape in another colour.
    /// </summary>
    public const float Rim = 0.35f, RimAtTheEdge = 1.1f, RimNearby = 0.45f, RimAfar = 0.22f;
    /// <summary>Lit at the few corners of a leg it would run together, and red socks would be pink.</summary>
    public const float RimAtCorners = 0.65f;

    /// <summary>How much cloth mirrors the lamp, and how much more the rest does.</summary>
    public const float Mirror = 0.03f, SkinMirrors = 0.07f, HairMirrors = 0.02f, BootsMirror = 0.22f;

    // ---------------------------------------------------------------- dark cloth

    /// <summary>Under so many lamps black cloth is dark grey: else a man in it would be a hole in the grass.</summary>
    public static readonly Colour Lift = new(0.085f, 0.09f, 0.115f);

    /// <summary>
    /// From afar one sees less of a colour: there dark ones are fuller, and dark green is darker than the grass. It remains the same green: a
    /// shirt has one colour in all pictures.
    /// </summary>
    public const float Fuller = 0.7f, Darker = 0.08f, DarkerGreen = 30;
    /// <summary>How bright the eye finds each colour.</summary>
    public static readonly Colour Grey = new(0.30f, 0.59f, 0.11f);

    /// <summary>The edges of dark cloth, of green above all, catch so much more light, from afar: one sees a man by them.</summary>
    public const float RimOfGreen = 2, RimOfDark = 0.8f;

    // ---------------------------------------------------------------- film

    /// <summary>What is bright comes closer together, as on film, so that white shirts keep their folds.</summary>
    public const float Brightest = 1.6f, Exposure = 1.10f, Shoulder = 0.17f;
}
